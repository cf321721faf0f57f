/*
 * Shows a copy of one shape in a small graph of its own, with a marker on each connection point
 * that can be placed, and writes the markers back to the shape's style as a list. A marker's place
 * is known in two ways: as exact numbers kept on it, or worked out from its geometry once it has
 * been dragged. The selection joins the parts: a change of it recolours the markers and refills
 * the number fields, and a change in the fields moves the selected marker. The constructor builds
 * just the elements; init needs the area on the page, because it measures it.
 */
import plus from '@tabler/icons/outline/plus.svg?raw';
import trash from '@tabler/icons/outline/trash.svg?raw';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { transaction } from '../../core/model/transaction';
import { qzConnectionConstraint } from '../../core/shape/qzConnectionConstraint';
import { qzConstants } from '../../core/util/qzConstants';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzEventObject } from '../../core/util/qzEventObject';
import { qzPoint } from '../../core/util/qzPoint';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import type { qzCellState } from '../../core/view/qzCellState';
import type { Graph } from '../graph';
import { createDialogButton, createDialogTitle, placeCancel } from '../ui/dialogParts';
import type { EditorUi } from '../ui/EditorUi';
import { createDialogGraph } from './createDialogGraph';
import { createIconButton } from './iconButton';

/** From the corner of a marker to the point that it stands for. */
const CP_HLF_SIZE = 3;
const CP_SIZE = 2 * CP_HLF_SIZE;
/**
 * Markers can be moved and deleted, but not resized, turned, edited or connected.
 */
const MARKER_STYLE =
  'shape=qzgraph.basic.x;fillColor=#29b6f2;strokeColor=#29b6f2;points=[];rotatable=0;resizable=0;connectable=0;editable=0;';
const [COLOR, SELECTED_COLOR] = ['#29b6f2', '#e8590c'];

/** Free space around the shape, for points outside of it; and how much larger small shapes are shown. */
const MARGIN = 50;
const LARGEST_SCALE = 3;

/** A marker in the diagram of the dialog. One that was placed by numbers keeps them until it is moved. */
interface Marker extends qzCell {
  /**
   * Tells markers from the copy of the shape, which is a vertex in the same graph.
   */
  cp?: boolean;
  /**
   * The exact numbers of the point. When empty, they are worked out from the geometry.
   */
  constObj?: qzConnectionConstraint | null;
}

/** Fractions of the shape's size, and what lies beyond its edges in units of the diagram. */
interface PointRecord {
  x: number;
  y: number;
  dx: number;
  dy: number;
}

const fields = ['x', 'y', 'dx', 'dy'] as const;
type Field = (typeof fields)[number];

/**
 * Keeps two decimals, so a dragged point lands on whole percents of a side.
 */
const round = (value: number): number => Math.round(value * 100) / 100;
/**
 * An empty or unreadable field counts as 0.
 */
const toWhole = (text: string): number => Number.parseInt(text, 10) || 0;

/** Splits a place along a side into a fraction of the side and what lies beyond its ends. */
function split(place: number, size: number): [fraction: number, beyond: number] {
  // With a side of 80, a place of 1.25 gives [1, 20], -0.25 gives [0, -20] and 0.5 gives [0.5, 0].
  // The "|| 0" turns -0 into 0.
  const fraction = Math.min(1, Math.max(0, place));
  return [fraction, Math.trunc((place - fraction) * size) || 0];
}

/** Sets the points of a shape at which edges can end. */
export class ConnectionPointsDialog {
  readonly container = document.createElement('div');
  private readonly area = document.createElement('div');
  /**
   * Holds what concerns the selected marker, and is hidden unless exactly one is selected.
   */
  private readonly pointRow = document.createElement('fieldset');
  private readonly inputs = new Map<Field, HTMLInputElement>();
  private graph: Graph | null = null;
  private mainCell!: qzCell;
  private mainState!: qzCellState;
  /**
   * The list as it was on opening, in the form of getPoints, to tell whether anything has changed.
   */
  private formerPoints = '';

  constructor(
    private readonly editorUi: EditorUi,
    private readonly cell: qzCell,
  ) {
    this.container.className = 'geConnectionPointsDialog';
    // A div takes the focus, and with it the keys, only with a tab index.
    this.area.tabIndex = 0;
    this.area.role = 'application';
    this.area.ariaLabel = qzResources.get('connectionPoints');
    const hint = document.createElement('p');
    hint.className = 'geDialogHint';
    hint.textContent = qzResources.get('connectionPointsHint');
    const apply = createDialogButton(qzResources.get('apply'), () => this.apply());
    apply.classList.add('gePrimaryBtn');
    const cancel = createDialogButton(qzResources.get('cancel'), () => editorUi.hideDialog(true));
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    buttons.append(...placeCancel(cancel, apply));
    const title = createDialogTitle(qzResources.get('connectionPoints'));
    this.container.append(title, this.area, this.createPointRow(), hint, buttons);
  }

  private createPointRow(): HTMLElement {
    const row = document.createElement('div');
    row.className = 'gePointRow';
    const add = createIconButton(plus, qzResources.get('addPoint'), () => this.addInMiddle());
    this.pointRow.append(createIconButton(trash, qzResources.get('delete'), () => this.removeSelected()));
    for (const field of fields) {
      const label = document.createElement('label');
      const input = document.createElement('input');
      input.type = 'number';
      input.step = '1';
      // Only the percentages have limits; dx and dy may be negative, for points to the left of the
      // shape or above it.
      if (field === 'x' || field === 'y') Object.assign(input, { min: '0', max: '100' });
      input.title = qzResources.get(`pointField_${field}`);
      input.addEventListener('change', () => this.applyPointProp());
      this.inputs.set(field, input);
      label.append(field === 'x' || field === 'y' ? `${field} %` : field, input);
      this.pointRow.append(label);
    }
    // The button for adding stays outside of the fieldset, so that it can be used while no marker
    // is selected.
    row.append(add, this.pointRow);
    return row;
  }

  /** Call it once the dialog is shown. */
  init(): void {
    // Whole lists are compared, so a point that is added and deleted again counts as no change.
    this.editorUi.dialog!.isChanged = () => this.getPoints() !== this.formerPoints;
    const graph = createDialogGraph(this.editorUi, this.area);
    this.graph = graph;
    const isMarker = (cell: qzCell | null): boolean => !!(cell as Marker | null)?.cp;
    // The copy of the shape can be neither selected nor moved, which keeps it in place as the
    // measure for the markers.
    graph.isCellSelectable = isMarker;
    graph.isCellMovable = isMarker;
    graph.isCellEditable = () => false;
    graph.dblClick = (event, cell) => this.onDoubleClick(event, cell);
    this.addMainCell(graph);
    this.addExistingPoints(graph);
    // Must follow addExistingPoints. The list comes from the markers instead of from the style, so
    // that another way of writing the same points does not look like a change.
    this.formerPoints = this.getPoints();
    graph.getSelectionModel().addListener(qzEvent.CHANGE, () => this.showSelection());
    graph.addListener(qzEvent.CELLS_MOVED, (_sender: unknown, event: qzEventObject) => {
      // The kept numbers tell the old place; without dropping them, a dragged marker would be
      // saved where it was before.
      for (const marker of event.getProperty('cells') as Marker[]) marker.constObj = null;
      this.fillCPointProp();
    });
    this.area.addEventListener('keydown', event => this.onKeyDown(event));
    this.fillCPointProp();
    this.area.focus();
  }

  /**
   * Does no harm before init, when there is no graph yet.
   */
  destroy(): void {
    this.graph?.destroy();
    this.graph = null;
  }

  /** The shape as it is without being turned, since its points are told in that position. */
  private addMainCell(graph: Graph): void {
    const source = this.editorUi.editor.graph;
    const geometry = source.getCellGeometry(this.cell)!;
    const style = source.getCurrentCellStyle(this.cell);
    // Whether the points turn along with the shape's direction, which they do unless the style
    // says otherwise.
    const turnsPoints = Number(style[qzConstants.STYLE_ANCHOR_POINT_DIRECTION] ?? 1) === 1;
    const isUpright = !['north', 'south'].includes(style['direction']) || !turnsPoints;
    // A shape of 120 by 60 that points north is laid out as 60 by 120. This goes together with
    // taking "direction" away below; where the points don't turn, both the size and the direction
    // stay.
    const [width, height] = isUpright ? [geometry.width, geometry.height] : [geometry.height, geometry.width];
    const cell = new qzCell('', new qzGeometry(0, 0, width, height), this.cell.getStyle());
    cell.vertex = true;
    this.mainCell = transaction(graph.model, () => {
      const added = graph.addCell(cell);
      for (const key of ['rotation', 'flipH', 'flipV', 'stencilFlipH', 'stencilFlipV', 'childLayout']) {
        graph.setCellStyles(key, null, [added]);
      }
      if (turnsPoints) graph.setCellStyles('direction', null, [added]);
      return added;
    });
    const { clientWidth, clientHeight } = this.area;
    // In an area of 400 by 300, a shape of 600 by 100 gets the scale min(3, 300/600, 200/100) =
    // 0.5. The Math.max keeps a shape without width or height from causing a division by zero.
    const scale = Math.min(
      LARGEST_SCALE,
      (clientWidth - 2 * MARGIN) / Math.max(1, width),
      (clientHeight - 2 * MARGIN) / Math.max(1, height),
    );
    // The shift is in units of the diagram: for that shape, (400/0.5 - 600)/2 = 100 units, which
    // are 50 pixels on the screen, just the margin.
    graph.view.scaleAndTranslate(scale, (clientWidth / scale - width) / 2, (clientHeight / scale - height) / 2);
    // Taken last, when the cell is in the model and the view has its scale. The places of points
    // are measured against it from here on.
    this.mainState = graph.view.getState(this.mainCell)!;
  }

  /**
   * Needs mainState from addMainCell. A shape without constraints starts with no markers.
   */
  private addExistingPoints(graph: Graph): void {
    const constraints = graph.getAllConnectionConstraints(this.mainState, true) ?? [];
    transaction(graph.model, () => {
      for (const constraint of constraints) {
        const point = graph.getConnectionPoint(this.mainState, constraint, false);
        // A point that the shape moves to its outline is told by the place that it has there.
        if (point) this.createCPoint(...this.toCorner(point), constraint.perimeter ? null : constraint);
      }
    });
  }

  /** Half the size of markers: large shapes are shown small, but not the markers on them. */
  private get reach(): number {
    // In units of the diagram: at a scale of 0.5 it is 6, which is 3 pixels on the screen. Above a
    // scale of 1 it stays 3, and the markers grow with the shape.
    return CP_HLF_SIZE / Math.min(1, this.graph!.view.scale);
  }

  /** Where the corner of a marker is whose point is at a place of the view. */
  private toCorner({ x, y }: qzPoint): [x: number, y: number] {
    // With a scale of 0.5 and a shift of 100, a point at 50 in the view gives 50/0.5 - 6 - 100 =
    // -6. The middle of the marker is then at 0, the left edge of the shape.
    const { scale, translate } = this.graph!.view;
    return [x / scale - this.reach - translate.x, y / scale - this.reach - translate.y];
  }

  createCPoint(x: number, y: number, constObj?: qzConnectionConstraint | null): qzCell {
    const graph = this.graph!;
    // Twice the reach, so that corner plus reach is the middle of the marker, as
    // getConstraintFromCPoint takes it to be.
    const size = (this.reach / CP_HLF_SIZE) * CP_SIZE;
    const marker: Marker = new qzCell('', new qzGeometry(x, y, size, size), MARKER_STYLE);
    marker.vertex = true;
    marker.cp = true;
    marker.constObj = constObj;
    return graph.addCell(marker);
  }

  private getMarkers(): Marker[] {
    return this.graph!.getChildVertices().filter((cell: Marker) => cell.cp);
  }

  /** The selected marker, if it is the only one. */
  private getSelectedMarker(): Marker | null {
    // With several markers selected there is none to show in the fields, hence null.
    const cells = this.graph?.getSelectionCells() ?? [];
    return cells.length === 1 ? cells[0] : null;
  }

  /**
   * Kept numbers go first, since those from the geometry are rounded to hundredths of the side.
   */
  getConstraintFromCPoint(marker: Marker): PointRecord {
    const { constObj } = marker;
    if (constObj?.point) {
      return { x: constObj.point.x, y: constObj.point.y, dx: constObj.dx ?? 0, dy: constObj.dy ?? 0 };
    }
    const main = this.mainCell.geometry!;
    const { x: left, y: top } = marker.geometry!;
    // The middle of the marker counts. On a side of 200 with a reach of 3, a corner at 247 gives
    // 250/200 = 1.25, so x is 1 and dx is 50.
    const [x, dx] = split(round((left + this.reach - main.x) / main.width), main.width);
    const [y, dy] = split(round((top + this.reach - main.y) / main.height), main.height);
    return { x, y, dx, dy };
  }

  private showSelection(): void {
    const graph = this.graph!;
    for (const marker of this.getMarkers()) {
      const color = graph.isCellSelected(marker) ? SELECTED_COLOR : COLOR;
      // These changes touch just the dialog's own graph and have no part in the list of points.
      for (const key of ['fillColor', 'strokeColor']) graph.setCellStyles(key, color, [marker]);
    }
    this.fillCPointProp();
  }

  /** Shows the selected point in the fields. */
  fillCPointProp(): void {
    const marker = this.getSelectedMarker();
    this.pointRow.hidden = !marker;
    if (!marker) return;
    const { x, y, dx, dy } = this.getConstraintFromCPoint(marker);
    // The fields show whole percents, while a kept fraction such as 0.333 stays as it is on the
    // marker.
    const values = { x: Math.round(x * 100), y: Math.round(y * 100), dx, dy };
    for (const [field, input] of this.inputs) input.value = String(values[field]);
  }

  /** Moves the selected marker to the point in the fields. */
  applyPointProp(): void {
    const graph = this.graph!;
    const read = (field: Field, isPercent: boolean): number => {
      const input = this.inputs.get(field)!;
      const value = toWhole(input.value);
      const allowed = isPercent ? Math.min(100, Math.max(0, value)) : value;
      // Writes back what was understood: 140 becomes 100, and an empty field becomes 0.
      input.value = String(allowed);
      return allowed;
    };
    const place = new qzPoint(read('x', true) / 100, read('y', true) / 100);
    const constraint = new qzConnectionConstraint(place, false, null, read('dx', false), read('dy', false));
    const point = graph.getConnectionPoint(this.mainState, constraint, false);
    const marker = this.getSelectedMarker();
    if (!marker || !point) return;
    // With the numbers kept on the marker, the point is saved as typed and not as measured from
    // its new geometry.
    marker.constObj = constraint;
    // The model gets a new geometry, instead of having the present one changed behind its back.
    const geometry = marker.geometry!.clone();
    [geometry.x, geometry.y] = this.toCorner(point);
    graph.model.setGeometry(marker, geometry);
  }

  /**
   * On a marker it selects; elsewhere, on the shape too, it adds a point. That one gets no numbers
   * of its own, so its place is measured from the geometry.
   */
  private onDoubleClick(event: any, cell?: qzCell | null): void {
    const graph = this.graph!;
    if ((cell as Marker | undefined)?.cp) {
      graph.setSelectionCell(cell!);
      return;
    }
    const point = qzUtils.convertPoint(graph.container!, qzEvent.getClientX(event), qzEvent.getClientY(event));
    qzEvent.consume(event);
    graph.setSelectionCell(this.createCPoint(...this.toCorner(point)));
  }

  private addInMiddle(): void {
    const middle = new qzConnectionConstraint(new qzPoint(0.5, 0.5), false, null, 0, 0);
    const point = this.graph!.getConnectionPoint(this.mainState, middle, false)!;
    // Selecting fills the fields and shows their row, so it has to come before the text in the x
    // field is selected for typing.
    this.graph!.setSelectionCell(this.createCPoint(...this.toCorner(point), middle));
    this.inputs.get('x')!.select();
  }

  private removeSelected(): void {
    this.graph!.removeCells(this.graph!.getSelectionCells());
    // The delete button sits in the row that is hidden once no marker is selected; without this,
    // the focus would go with it.
    this.area.focus();
    this.editorUi.announce(qzResources.get('deleted'));
  }

  private select(marker: Marker): void {
    this.graph!.setSelectionCell(marker);
    // Read after the selection, whose listener has put the new marker's numbers into the fields by
    // then.
    const [x, y] = (['x', 'y'] as const).map(field => `${this.inputs.get(field)!.value}%`);
    this.editorUi.announce(qzResources.get('cellPlace', [x, y]));
  }

  /** Arrow keys go from point to point; the fields place them. */
  private onKeyDown(event: KeyboardEvent): void {
    const step = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }[event.key];
    if (event.key === 'Delete' || event.key === 'Backspace') this.removeSelected();
    else if (event.key === 'Insert') this.addInMiddle();
    else if (step) {
      const markers = this.getMarkers();
      const index = markers.indexOf(this.getSelectedMarker()!);
      // Without a single selected marker it starts at the first. Otherwise it goes round: of three
      // markers, the step right from the last gives 3 mod 3 = 0, and the step left from the first
      // gives 2.
      if (markers.length) this.select(markers[qzUtils.mod(index < 0 ? 0 : index + step, markers.length)]);
    } else return;
    // Other keys have returned by now and keep their usual effect.
    event.preventDefault();
  }

  /** The points in the form of the style. */
  private getPoints(): string {
    const records = this.getMarkers().map(marker => this.getConstraintFromCPoint(marker));
    // In a fixed order, so that the order in which markers were added makes no difference to the
    // comparison.
    records.sort((a, b) => a.x - b.x || a.y - b.y || a.dx - b.dx || a.dy - b.dy);
    // The third number keeps the point where it is, instead of moving it to the outline.
    const points = records.map(({ x, y, dx, dy }) => `[${x},${y},0,${dx},${dy}]`);
    // As texts, equal points are the same to the Set, so markers on one place are saved once. Two
    // points can give [[0,0.5,0,0,0],[1,0.5,0,0,0]]; no markers give [].
    return `[${[...new Set(points)].join(',')}]`;
  }

  /** Unless the user changes them, the points go on following the shape. */
  private apply(): void {
    // Read before the dialog is closed, while its graph is still there.
    const points = this.getPoints();
    if (points !== this.formerPoints) this.editorUi.editor.graph.setCellStyles('points', points, [this.cell]);
    this.editorUi.hideDialog();
  }
}
