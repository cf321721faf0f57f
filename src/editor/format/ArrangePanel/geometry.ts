import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import { qzResources } from '../../../core/util/qzResources';
import type { SelectionState, SharedValue } from '../../ui/EditorUi/selectionState';
import type { Refresh } from '../BaseFormatPanel';
import { isTyped, readNumber, readTyped, roundTo, showText } from '../fieldTexts';
import { showMixed } from '../mixedValues';
import { ArrangePanel } from './ArrangePanel';

/** Changes a copy of a cell's geometry; true leaves the cell as it is. */
type ChangeGeometry = (geometry: qzGeometry, value: number, cell: qzCell) => unknown;

/** Two fields on a line, with their captions below: how far each is from the line at which fields end. */
const columns = [
  { right: 88, caption: 84 },
  { right: 16, caption: 12 },
];
const [FIELD, CAPTION] = [52, 68];

type Position = { x: number; y: number };
const getPosition = (geometry: qzGeometry): Position => (geometry.relative && geometry.offset) || geometry;

const geometry = feature<ArrangePanel>()({
  /** Appends the fields for the size and the place of vertices. */
  addGeometry(container: HTMLElement): void {
    const { graph } = this.editorUi.editor;
    const { vertices, x, y, width, height, containsLabel } = this.selection;
    if (vertices.length === 0 || vertices.length !== graph.getSelectionCount()) return;
    if (!containsLabel && width !== null && height !== null) container.append(this.addSize());
    if (x !== null && y !== null) container.append(this.addPosition());
  },

  addSize(): HTMLElement {
    const panel = this.createPanel();
    const row = this.addFieldRow(panel, qzResources.get('size'));
    // What has no size can't be seen or pressed any more
    const setWidth: ChangeGeometry = (geo, value, cell) => this.setSize(geo, cell, Math.max(1, value), null);
    const setHeight: ChangeGeometry = (geo, value, cell) => this.setSize(geo, cell, null, Math.max(1, value));
    const width = this.addLengthField(
      row,
      0,
      qzResources.get('width'),
      selection => selection.width,
      setWidth,
      geo => geo.width,
    );
    // Rows are as wide as their table.
    width.disabled = this.selection.row;
    this.addLengthField(
      row,
      1,
      qzResources.get('height'),
      selection => selection.height,
      setHeight,
      geo => geo.height,
    );
    panel.append(this.createCellOption(qzResources.get('constrainProportions'), 'aspect', null, 'fixed', 'null'));
    return panel;
  },

  /**
   * Gives a cell a width or a height, and with fixed proportions the other one too. Rows and columns of tables change
   * for the whole table.
   */
  setSize(geo: qzGeometry, cell: qzCell, width: number | null, height: number | null): boolean {
    const { graph } = this.editorUi.editor;
    const { model } = graph;
    if (graph.isTableCell(cell) && width !== null) {
      graph.setTableColumnWidth(cell, width - geo.width, true);
      return true;
    }
    if (graph.isTablePart(cell) && height !== null) {
      graph.setTableRowHeight(graph.isTableRow(cell) ? cell : model.getParent(cell)!, height - geo.height);
      return true;
    }
    const isFixed = graph.getCurrentCellStyle(cell).aspect === 'fixed' && geo.width > 0 && geo.height > 0;
    const ratio = geo.width / geo.height;
    if (width !== null) {
      if (isFixed) geo.height = Math.max(1, roundTo(width / ratio, 2));
      geo.width = width;
    }
    if (height !== null) {
      if (isFixed) geo.width = Math.max(1, roundTo(height * ratio, 2));
      geo.height = height;
    }
    return false;
  },

  addPosition(): HTMLElement {
    const { graph } = this.editorUi.editor;
    const panel = this.createPanel();
    const row = this.addFieldRow(panel, qzResources.get('position'));
    const move =
      (axis: 'x' | 'y'): ChangeGeometry =>
      (geo, value) => {
        getPosition(geo)[axis] = value;
      };
    const { vertices } = this.selection;
    const fields = [
      this.addLengthField(
        row,
        0,
        qzResources.get('leftDistance'),
        ({ x }) => x,
        move('x'),
        geo => getPosition(geo).x,
      ),
      this.addLengthField(
        row,
        1,
        qzResources.get('topDistance'),
        ({ y }) => y,
        move('y'),
        geo => getPosition(geo).y,
      ),
    ];
    // Tables and stacks put their parts into place themselves.
    const isPlaced = vertices.some(cell => graph.isTablePart(cell) || graph.isStackChild(cell));
    for (const field of fields) field.disabled = isPlaced;

    const [first] = vertices;
    const firstGeometry = graph.getCellGeometry(first);
    if (firstGeometry?.relative) this.addOffsets(panel, first);
    return panel;
  },

  /** Where a cell stands on its parent: in percent, but the distance of a label from its edge is a length. */
  addOffsets(panel: HTMLElement, cell: qzCell): void {
    const { graph } = this.editorUi.editor;
    const row = this.addFieldRow(panel, qzResources.get('offset'));
    const get = (axis: 'x' | 'y') => (): number => graph.getCellGeometry(cell)?.[axis] ?? 0;
    const set =
      (axis: 'x' | 'y', factor: number): ChangeGeometry =>
      (geo, value) => {
        if (geo.relative) geo[axis] = value / factor;
      };
    this.addPercentageField(row, 0, qzResources.get('horizontalOffset'), get('x'), set('x', 100));
    const label = qzResources.get('verticalOffset');
    if (graph.model.isEdge(graph.model.getParent(cell))) this.addLengthField(row, 1, label, get('y'), set('y', 1));
    else this.addPercentageField(row, 1, label, get('y'), set('y', 100));
  },

  addFieldRow(panel: HTMLElement, title: string): HTMLElement {
    const row = this.createRow(this.createTitle(title));
    row.classList.add('geCaptioned');
    panel.append(row);
    return row;
  },

  /**
   * Adds a field for a length in the first or the second column. Where cells differ in it, `getOwn` tells each one's, so
   * that the arrows change all of them by a step.
   */
  addLengthField(
    row: HTMLElement,
    column: number,
    label: string,
    read: (selection: SelectionState) => SharedValue,
    change: ChangeGeometry,
    getOwn?: (geometry: qzGeometry) => number,
  ): HTMLInputElement {
    const show = (): string => this.formatLength(read(this.editorUi.getSelectionState()));
    const apply: ChangeGeometry = (geo, value, cell) => change(geo, this.fromUnit(value), cell);
    const changeBy: ChangeGeometry | undefined =
      getOwn && ((geo, difference, cell) => change(geo, getOwn(geo) + this.fromUnit(difference), cell));
    return this.addGeometryField(row, column, label, show, this.getUnit(), apply, changeBy);
  },

  addPercentageField(
    row: HTMLElement,
    column: number,
    label: string,
    read: () => number,
    change: ChangeGeometry,
  ): HTMLInputElement {
    return this.addGeometryField(row, column, label, () => `${(read() * 100).toFixed(1)} %`, '%', change);
  },

  addGeometryField(
    row: HTMLElement,
    column: number,
    label: string,
    show: () => string,
    unit: string,
    change: ChangeGeometry,
    changeBy?: ChangeGeometry,
  ): HTMLInputElement {
    const { right, caption } = columns[column];
    const step = unit === '%' ? 1 : this.getUnitStep();
    const update = (_event?: Event, difference?: number): void => {
      if (difference !== undefined && changeBy) this.changeGeometries(changeBy, difference);
      else apply();
    };
    const input = this.addUnitInput(row, unit, right, FIELD, update, step, undefined, undefined, true);
    input.ariaLabel = label;
    this.addLabel(row, label, caption, CAPTION);
    const refresh: Refresh = (_sender, _event, force) => {
      if (!force && document.activeElement === input) return;
      showText(input, show());
      showMixed(input, input.value === '');
    };
    const apply = this.addGeometryHandler(input, change, unit);
    this.addKeyHandler(input, refresh);
    this.followModel(refresh);
    refresh();
    return input;
  },

  /** Lets a field change the geometries of the selected vertices. */
  addGeometryHandler(input: HTMLInputElement, fn: ChangeGeometry, unit?: string): () => void {
    return this.addNumberHandler(input, unit ?? this.getUnit(), value => this.changeGeometries(fn, value));
  },

  /**
   * Changes the geometries of the selected vertices, in one step of the history. What lies in one of them belongs to it,
   * also when a band has selected both.
   */
  changeGeometries(change: ChangeGeometry, value: number): void {
    const { graph } = this.editorUi.editor;
    const { model } = graph;
    transaction(model, () => {
      for (const cell of model.getTopmostCells(this.getCells())) {
        const geo = model.isVertex(cell) ? graph.getCellGeometry(cell)?.clone() : null;
        if (!geo || change(geo, value, cell) === true) continue;
        const { width, height } = graph.getCellGeometry(cell)!;
        if (geo.width === width && geo.height === height) model.setGeometry(cell, geo);
        else graph.setCellSize(cell, geo);
      }
    });
  },

  /** Applies what is typed into a field. Anything but another number brings the former text back. */
  addNumberHandler(input: HTMLInputElement, unit: string, change: (value: number) => void): () => void {
    const apply = (): void => {
      if (!isTyped(input)) return;
      const value = readTyped(input, true, unit);
      if (Number.isNaN(value) || value === readNumber(input.defaultValue, true)) {
        showText(input, input.defaultValue);
        return;
      }
      const former = input.defaultValue;
      showText(input, `${value} ${unit}`);
      change(value);
      // Some cells can't be where the user wants them: those of tables, for one.
      if (!this.format.isStale) showText(input, former);
    };
    input.addEventListener('change', apply);
    input.addEventListener('blur', apply);
    return apply;
  },
});

type Geometry = typeof geometry;
declare module './ArrangePanel' {
  interface ArrangePanel extends Geometry {}
}
extend(ArrangePanel, geometry);
