import type { CellHandler } from '../../../core/handler/qzSelectionCellsHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { icons } from '../../../core/util/look';
import { qzConstants } from '../../../core/util/qzConstants';
import type { qzImage } from '../../../core/util/qzImage';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../../graph';

/** Milliseconds for which the pointer rests on a cell before its signs appear. */
const DELAY = 250;
/** Distance between a shape and the arrows around it, in pixels. */
const GAP = 8;
/** How far the pointer may miss a sign, and how near it must come to a loose end for the sign there to appear. */
const TOLERANCE = 4;
const REACH = 24;

/** What an item offers to the cells that it is dragged over. */
interface DropOffer {
  /** The item has something that can be connected with a vertex, and something that an edge can lead to. */
  toVertices: boolean;
  toEdges: boolean;
  /** The item has a look that vertices, or edges, can take over. */
  styleForVertices: boolean;
  styleForEdges: boolean;
  /** Whether a drop on the edge puts the item into it. */
  fitsInto(edge: qzCell): boolean;
}

/**
 * The signs that appear around the cell below a dragged item. A drop on an arrow connects the item on that side, a
 * drop on the loose end of an edge puts it there, and one on the middle gives the cell the item's look.
 */
export class DropSigns {
  readonly source = this.create(icons.end, 20);
  readonly target = this.create(icons.end, 20);
  readonly style = this.create(icons.replace, 30, qzResources.get('replaceShape'));
  readonly up = this.create(icons.arrowUp, 20);
  readonly right = this.create(icons.arrowRight, 20);
  readonly down = this.create(icons.arrowDown, 20);
  readonly left = this.create(icons.arrowLeft, 20);

  /** The cell to connect with, and the one to give another look. */
  hovered: qzCellState | null = null;
  styleTarget: qzCellState | null = null;
  /** The sign under the pointer. */
  active: HTMLElement | null = null;

  /** What is selected shows its handles again when the signs are gone. */
  private handler: CellHandler | null = null;
  private shown: qzCell | null = null;
  private awaited: qzCell | null = null;
  private timer: number | undefined;

  /**
   * `endPreview` brings cells back to their own places before signs are put beside them. `onAppear` is called when signs
   * have appeared below a resting pointer.
   */
  constructor(
    private readonly graph: Graph,
    private readonly offer: DropOffer,
    private readonly endPreview: () => void,
    private readonly onAppear: () => void,
  ) {}

  private create(image: qzImage, opacity: number, tooltip?: string): HTMLImageElement {
    const sign = document.createElement('img');
    sign.src = image.src;
    sign.draggable = false;
    sign.className = 'geDropSign';
    if (tooltip) sign.title = tooltip;
    sign.style.cssText = `position: absolute; width: ${image.width}px; height: ${image.height}px; cursor: crosshair`;
    qzUtils.setOpacity(sign, opacity);
    return sign;
  }

  private get all(): HTMLImageElement[] {
    const { source, target, style, up, right, down, left } = this;
    return [source, target, style, up, right, down, left];
  }

  /** The side of the active arrow. The source end of an edge counts as north and its target end as south. */
  get direction(): string {
    const { active } = this;
    if (active === this.up || active === this.source) return qzConstants.DIRECTION_NORTH;
    if (active === this.right) return qzConstants.DIRECTION_EAST;
    return active === this.left ? qzConstants.DIRECTION_WEST : qzConstants.DIRECTION_SOUTH;
  }

  /** Follows the pointer at a position on the drawing. */
  update(x: number, y: number, isOff: boolean): void {
    if (isOff) {
      this.reset();
      return;
    }
    const sign = this.getSignAt(x, y);
    this.setActive(sign);
    if (sign) {
      this.cancelTimer();
      return;
    }
    const end = this.findLooseEnd(x, y);
    if (end && end !== this.shown) {
      this.show(end);
      this.setActive(this.getSignAt(x, y));
      return;
    }
    const cell = end ?? this.findCell(x, y);
    if (cell === this.shown) {
      this.cancelTimer();
      return;
    }
    // Signs stay while the pointer is on its way to one of them
    if (this.shown && !this.isNear(x, y)) this.hide();
    if (cell) this.showSoon(cell);
    else this.cancelTimer();
  }

  reset(): void {
    this.cancelTimer();
    this.hide();
  }

  cancelTimer(): void {
    window.clearTimeout(this.timer);
    this.awaited = null;
  }

  private showSoon(cell: qzCell): void {
    if (this.awaited === cell) return;
    this.cancelTimer();
    this.awaited = cell;
    this.timer = window.setTimeout(() => {
      this.awaited = null;
      this.show(cell);
      this.onAppear();
    }, DELAY);
  }

  private hide(): void {
    this.setActive(null);
    for (const sign of this.all) sign.remove();
    this.handler?.setHandlesVisible(true);
    this.handler = this.shown = this.hovered = this.styleTarget = null;
  }

  private setActive(sign: HTMLElement | null): void {
    if (this.active === sign) return;
    this.active?.classList.remove('geActive');
    sign?.classList.add('geActive');
    this.active = sign;
  }

  private getBounds({ offsetLeft, offsetTop, offsetWidth, offsetHeight }: HTMLElement): qzRectangle {
    return new qzRectangle(offsetLeft, offsetTop, offsetWidth, offsetHeight);
  }

  private getSignAt(x: number, y: number): HTMLElement | null {
    const isHit = (sign: HTMLElement): boolean =>
      sign.isConnected && qzUtils.contains(this.getBounds(sign).grow(TOLERANCE), x, y);
    return this.all.find(isHit) ?? null;
  }

  private isNear(x: number, y: number): boolean {
    const state = this.shown && this.graph.view.getState(this.shown);
    if (!state) return false;
    const area = qzRectangle.fromRectangle(state);
    for (const sign of this.all) if (sign.isConnected) area.add(this.getBounds(sign));
    return qzUtils.contains(area.grow(TOLERANCE), x, y);
  }

  private isLoose(state: qzCellState, isSource: boolean): boolean {
    return this.offer.toEdges && !this.graph.model.getTerminal(state.cell, isSource);
  }

  private findLooseEnd(x: number, y: number): qzCell | null {
    if (!this.offer.toEdges) return null;
    const { view, model } = this.graph;
    const isNear = (state: qzCellState, isSource: boolean): boolean => {
      const end = state.absolutePoints?.at(isSource ? 0 : -1);
      return !!end && this.isLoose(state, isSource) && Math.hypot(end.x - x, end.y - y) < REACH;
    };
    const found = view.stateIndex
      .getStatesAt(x, y, REACH)
      .find(
        state =>
          model.isEdge(state.cell) &&
          !this.graph.isCellLocked(state.cell) &&
          (isNear(state, true) || isNear(state, false)),
      );
    return found?.cell ?? null;
  }

  /** The cell below the pointer, or the shape that it is a part of. */
  private findCell(x: number, y: number): qzCell | null {
    const { graph } = this;
    const { model } = graph;
    let cell = graph.findCellAt(x, y, { ignore: state => this.isOpenAt(state, x, y) });
    if (cell && model.isVertex(cell) && !graph.isCellConnectable(cell)) {
      const parent = model.getParent(cell);
      if (model.isVertex(parent) && graph.isCellConnectable(parent)) cell = parent;
    }
    return !cell || graph.isCellLocked(cell) || graph.isLabelOfEdge(cell) ? null : cell;
  }

  /** True where the pointer passes through a shape, as in the middle of a room: an item that is dropped there lies in it. */
  private isOpenAt(state: qzCellState, x: number, y: number): boolean {
    const { graph } = this;
    const { cell, paintedShape: shape, paintedText: text } = state;
    if (!shape || !graph.model.isVertex(cell) || graph.takesShapesIn(cell)) return false;
    const { scrollLeft, scrollTop } = graph.container!;
    const { left, top } = graph.container!.getBoundingClientRect();
    const met = document.elementsFromPoint(x - scrollLeft + left, y - scrollTop + top);
    return !met.some(element => shape.node.contains(element) || text?.node.contains(element));
  }

  private show(cell: qzCell): void {
    const { graph } = this;
    this.hide();
    this.endPreview();
    const state = graph.view.getState(cell);
    if (!state) return;
    this.shown = cell;
    if (graph.model.isEdge(cell)) this.showAtEdge(state);
    else this.showAroundVertex(state);
    this.handler = graph.selectionCellsHandler.getHandler(cell);
    this.handler?.setHandlesVisible(false);
  }

  private place(sign: HTMLImageElement, x: number, y: number): void {
    this.graph.container!.append(sign);
    sign.style.left = `${Math.round(x - sign.offsetWidth / 2)}px`;
    sign.style.top = `${Math.round(y - sign.offsetHeight / 2)}px`;
  }

  /**
   * What is dropped on an edge is meant to go into it, and so is what is dropped in a container: not beside another one that
   * stands close to it.
   */
  private placeArrow(arrow: HTMLImageElement, cell: qzCell, x: number, y: number): void {
    const { graph } = this;
    const edge = graph.findCellAt(x, y, { vertices: false });
    if (edge && this.offer.fitsInto(edge)) return;
    const neighbour = graph.isContainer(cell)
      ? graph.findCellAt(x, y, { edges: false, ignore: state => !graph.isContainer(state.cell) })
      : null;
    if (!neighbour || graph.model.isAncestor(neighbour, cell)) this.place(arrow, x, y);
  }

  private showAtEdge(state: qzCellState): void {
    const points = state.absolutePoints;
    if (!points) return;
    for (const [sign, isSource] of [
      [this.source, true],
      [this.target, false],
    ] as const) {
      const end = points.at(isSource ? 0 : -1);
      if (!end || !this.isLoose(state, isSource)) continue;
      this.hovered = state;
      this.place(sign, end.x, end.y);
    }
    const middle = this.offer.styleForEdges && this.graph.view.getPoint(state);
    if (!middle) return;
    this.styleTarget = state;
    this.place(this.style, middle.x, middle.y);
  }

  private showAroundVertex(state: qzCellState): void {
    const { graph, offer } = this;
    const { cell, style } = state;
    const bounds = qzUtils.getBoundingBox(state, style[qzConstants.STYLE_ROTATION]) ?? state;
    const [x, y] = [bounds.getCenterX(), bounds.getCenterY()];
    const hasArrows = graph.connectionArrowsEnabled && String(style['allowArrows'] ?? 1) !== '0';
    if (offer.toVertices && hasArrows && graph.isCellConnectable(cell)) {
      this.hovered = state;
      const far = GAP + icons.arrowUp.width / 2;
      // Rows of tables have their neighbours above and below
      if (style['portConstraint'] !== 'eastwest') {
        this.placeArrow(this.up, cell, x, bounds.y - far);
        this.placeArrow(this.down, cell, x, bounds.y + bounds.height + far);
      }
      this.placeArrow(this.left, cell, bounds.x - far, y);
      this.placeArrow(this.right, cell, bounds.x + bounds.width + far, y);
    }
    // What is dropped on the middle of a container goes into it
    if (!offer.styleForVertices || graph.takesShapesIn(cell)) return;
    this.styleTarget = state;
    this.place(this.style, x, y);
  }
}
