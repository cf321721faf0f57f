import type { qzShape } from '../../shape/qzShape';
import { enclose } from '../../util/enclose';
import { encloses } from '../../util/encloses';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { whenAtRest, whenStillAtRest } from '../../util/whenIdle';
import { qzCellState } from '../qzCellState';
import type { qzGraphView } from './qzGraphView';
import type { DiagramPlace } from './scaling';

/** How long the page may be kept busy at a time, in milliseconds. */
const PORTION = 5;
/** After this time the rest is painted even if the page never comes to rest. */
const PATIENCE = 500;
/** So many cells are painted at once when they come into sight; the others follow in the next frames. */
const SEEN_AT_ONCE = 2000;
/** Cells as near as that to what the container shows are painted with it, in pixels: their labels may be seen. */
const MARGIN = 100;
/** Diagrams with fewer cells are painted at once. */
const MANY = 1000;

/** Where the label of a state will be if that may be far from the cell. Those of edges have a point of their own. */
function getLabelArea(state: qzCellState): qzRectangle | null {
  const { cell, givenOffset, x, y, width, height } = state;
  if (!cell.edge) return givenOffset && new qzRectangle(x + givenOffset.x, y + givenOffset.y, width, height);
  const isOnLine = !cell.geometry?.y && !cell.geometry?.offset;
  return isOnLine ? null : new qzRectangle(state.absoluteOffset.x, state.absoluteOffset.y, 0, 0);
}

/**
 * Paints what nobody sees in small portions, while the page has nothing better to do: cells that are new or have changed,
 * and single shapes.
 */
export class PaintQueue {
  private view: qzGraphView;
  private waiting = new Set<qzCellState | qzShape>();
  /** States with folding icons that other shapes may cover. */
  private unchecked = new Set<qzCellState>();
  private isPainting = false;
  /** Whether it paints in a pause, when nobody waits for it. */
  isAtLeisure = false;
  private cancelPortion: (() => void) | null = null;
  private nextFrame: number | null = null;
  /** What the container shows, in its own coordinates, and somewhat more around it; null until somebody asks after a scroll. */
  private knownArea: qzRectangle | null = new qzRectangle();
  /** The same in the diagram, as long as that stays at this place. */
  private sight: qzRectangle | null = null;
  private sightFrom: DiagramPlace = { scale: 0, translate: new qzPoint() };
  private hasLooked = false;
  /** Cells without their folding icon: icons lie above the drawing, so each of them would have to follow the view. */
  private withoutIcon = new Set<qzCellState>();

  constructor(view: qzGraphView) {
    this.view = view;
  }

  /**
   * Takes up where the container is scrolled to. Call while nothing has changed on the page: this reads its layout.
   * So it does that once until the running event has been handled; a scroll event follows if the container moves on.
   */
  look(): void {
    if (this.hasLooked) return;
    this.hasLooked = true;
    queueMicrotask(() => {
      this.hasLooked = false;
    });
    this.lookAgain();
  }

  /** All is compared in the units of the diagram. */
  private get area(): qzRectangle {
    if (!this.knownArea) this.lookAgain();
    const { scale, translate } = this.view.screenPlace ?? this.view;
    const { sightFrom } = this;
    if (!this.sight || scale !== sightFrom.scale || !translate.equals(sightFrom.translate)) {
      this.sightFrom = { scale, translate: translate.clone() };
      this.sight = this.view.onScreen(() => this.view.toModelUnits(this.knownArea!));
    }
    return this.sight;
  }

  /** Whether it is worth it to leave some cells for later. */
  areMany(): boolean {
    return this.view.states.map.size >= MANY;
  }

  /**
   * The container was scrolled. To read where it is now may take a layout of the page, so that waits where nothing can come
   * into sight.
   */
  followScroll(): void {
    this.knownArea = this.sight = null;
    // The coming frame shows more anyway
    if (this.nextFrame !== null) return;
    if (this.waiting.size > 0 || this.withoutIcon.size > 0) this.paintVisible();
  }

  private lookAgain(): void {
    const { container, panDx, panDy } = this.view.graph;
    const { scrollLeft, scrollTop, clientWidth, clientHeight } = container!;
    this.knownArea = new qzRectangle(scrollLeft - panDx, scrollTop - panDy, clientWidth, clientHeight).grow(MARGIN);
    this.sight = null;
  }

  /** Takes a shape that has to be painted, unless it is seen before or after that. */
  add(shape: qzShape): boolean {
    if (this.isPainting || !this.areMany()) return false;
    shape.updateBoundsFromPoints();
    const before = shape.boundingBox;
    if (this.isVisible(shape) || (before && this.isInSight(before))) {
      this.waiting.delete(shape);
      return false;
    }
    this.waiting.add(shape);
    this.waitForPause();
    return true;
  }

  /** Leaves a state for later that isn't seen, neither as it was nor as it is. False when it needs its shapes now. */
  postpone(state: qzCellState): boolean {
    const { cell, view } = state;
    if (!(cell.vertex || cell.edge) || !this.areMany() || !view.canBeBare(state) || this.isVisible(state)) return false;
    state.isBare = true;
    this.waiting.add(state);
    this.waitForPause();
    return true;
  }

  /** Leaves the folding icon of a cell for later that isn't seen. */
  postponeIcon(state: qzCellState): boolean {
    const isPostponed = this.areMany() && !this.isInSight(this.view.getTurnedBounds(state));
    if (isPostponed) this.withoutIcon.add(state);
    return isPostponed;
  }

  private addIcons(): void {
    const { view } = this;
    const added = new Set<qzCellState>();
    for (const state of this.withoutIcon) {
      const isShown = view.getState(state.cell) === state;
      if (isShown && !this.isInSight(view.getTurnedBounds(state))) continue;
      this.withoutIcon.delete(state);
      if (isShown) added.add(state);
    }
    const { cellRenderer } = view.graph;
    for (const state of added) {
      cellRenderer.createControl(state);
      cellRenderer.redrawControl(state);
    }
    if (added.size > 0) cellRenderer.hideCoveredControls(view, added);
  }

  /** For a state that is about to be destroyed. */
  leave(state: qzCellState): void {
    this.waiting.delete(state);
  }

  /** Whether what a state covers is only known once more of it is painted. */
  isWaiting(state: qzCellState): boolean {
    return this.getWaitingParts(state).length > 0;
  }

  /** Whether a shape still has to be painted as it is now. */
  has(shape: qzShape): boolean {
    return this.waiting.has(shape);
  }

  private getWaitingParts(state: qzCellState): (qzCellState | qzShape)[] {
    const parts = state.isBare ? [state] : [state.shape, state.text];
    return parts.filter(part => part !== null && this.waiting.has(part)) as (qzCellState | qzShape)[];
  }

  /** Whether something is on the screen of what is painted for a state. It may be out of date, and lie elsewhere now. */
  private isSeen(state: qzCellState): boolean {
    const isOnScreen = (shape: qzShape | null): boolean => {
      const box = shape?.boundingBox;
      return box != null && this.isInSight(box);
    };
    const { paintedShape, paintedText } = state;
    return isOnScreen(paintedShape) || isOnScreen(paintedText);
  }

  /** Whether anybody sees the graph, however little of it: some are only there to be exported or measured. */
  isOnScreen(): boolean {
    if (!this.knownArea) this.lookAgain();
    return this.knownArea!.width > 2 * MARGIN + 1;
  }

  isInSight(box: qzRectangle): boolean {
    return qzUtils.intersects(this.area, box, true);
  }

  isSightIn(box: qzRectangle): boolean {
    return encloses(box, this.area);
  }

  /** What is in sight, and as much again on each side. */
  getSurroundings(): qzRectangle {
    const { x, y, width, height } = this.area;
    return new qzRectangle(x - width, y - height, 3 * width, 3 * height);
  }

  private isVisible(next: qzCellState | qzShape): boolean {
    if (next instanceof qzCellState) {
      if (this.isInSight(this.view.getKnownBounds(next))) return true;
      if (this.view.unrouted.has(next)) return false;
      const label = getLabelArea(next);
      return (label !== null && this.isInSight(label)) || this.isSeen(next);
    }
    const shape = next;
    const { bounds, rotation, state } = shape;
    let box = rotation ? qzUtils.getBoundingBox(bounds, rotation) : bounds;
    if (bounds && shape === state?.text) {
      // The text of a label may reach from its anchor into every direction. Labels of edges have a box without a size.
      box = new qzRectangle(bounds.x, bounds.y, 0, 0);
      box.grow(Math.max(bounds.width, bounds.height));
    }
    return box !== null && this.isInSight(box);
  }

  /**
   * Paints what has come into sight, so that all is seen soon, but nobody has to wait for it. A zoom about a point of the
   * container shows more or less than there is now.
   */
  paintVisible(zoom = 1, x = 0, y = 0): void {
    if (this.waiting.size + this.withoutIcon.size === 0) return;
    const { view } = this;
    const place = view.toModelUnits(new qzRectangle(x, y));
    const { area } = this;
    this.sight = new qzRectangle(
      place.x + (area.x - place.x) / zoom,
      place.y + (area.y - place.y) / zoom,
      area.width / zoom,
      area.height / zoom,
    );
    const visible = view.inModelUnits(() => [...this.waiting].filter(part => this.isVisible(part)));
    if (visible.length > 0) this.paint(visible.slice(0, SEEN_AT_ONCE));
    if (visible.length > SEEN_AT_ONCE) this.paintNextFrame();
    view.inModelUnits(() => this.addIcons());
    this.sight = null;
  }

  private paintNextFrame(): void {
    this.nextFrame ??= requestAnimationFrame(() => {
      this.nextFrame = null;
      this.paintVisible();
    });
  }

  isEmpty(): boolean {
    return this.waiting.size === 0;
  }

  paintAll(): void {
    this.view.findWays();
    this.paint(this.waiting);
  }

  /**
   * Brings the extent of the view up to date with all that will be painted. For that only those cells have to be painted
   * that may reach out of all others.
   */
  measureExtent(): void {
    this.view.findWays();
    this.paintReaching(
      () => [...this.waiting],
      () => this.view.getShownBounds(),
    );
  }

  /** What some states will cover once they are painted, found out the same way. */
  measureStates(states: qzCellState[]): qzRectangle | null {
    const measure = (): qzRectangle | null =>
      enclose(add => {
        for (const state of states) add(state.boundingBox);
      });
    for (const state of states) this.view.findWay(state);
    this.paintReaching(() => states.flatMap(state => this.getWaitingParts(state)), measure);
    return measure();
  }

  private paintReaching(getParts: () => (qzCellState | qzShape)[], measure: () => qzRectangle | null): void {
    const { view } = this;
    let unknown: (qzCellState | qzShape)[];
    do {
      unknown = view.inModelUnits(() => {
        const area = measure();
        const isKnown = (part: qzCellState | qzShape): boolean =>
          part instanceof qzCellState && part.isBare && view.isSurelyWithin(part, area);
        return getParts().filter(part => !isKnown(part));
      });
      this.paint(unknown);
    } while (unknown.length > 0);
  }

  /** Paints what still waits of these states, for whoever needs the size of their labels: there is none before. */
  paintStates(states: qzCellState[]): void {
    this.paint(states.flatMap(state => this.getWaitingParts(state)));
  }

  private waitForPause(hasBegun = false): void {
    this.cancelPortion ??= (hasBegun ? whenStillAtRest : whenAtRest)(() => {
      this.cancelPortion = null;
      this.paint(this.waiting, performance.now() + PORTION);
    }, PATIENCE);
  }

  private paint(parts: Iterable<qzCellState | qzShape>, end = Number.POSITIVE_INFINITY): void {
    const painted = new Set<qzCellState>();
    const isPortion = end < Number.POSITIVE_INFINITY;
    this.isPainting = true;
    this.isAtLeisure = isPortion;
    try {
      this.view.inModelUnits(() => {
        for (const part of parts) {
          this.waiting.delete(part);
          const state = this.paintPart(part);
          if (state) painted.add(state);
          if (performance.now() > end) break;
        }
      });
    } finally {
      this.isPainting = false;
      this.isAtLeisure = false;
      // A shape that can't be painted keeps none of the others from it
      if (this.waiting.size > 0) this.waitForPause(isPortion);
      this.view.placeLateStates();
      this.view.measureLate(painted);
      for (const state of painted) if (state.control) this.unchecked.add(state);
      if (!isPortion || this.waiting.size === 0) this.hideCoveredControls();
      if (isPortion) this.view.followStrayed();
    }
  }

  /** To know which shapes cover the icons, the order of all cells is needed. So this waits until they can be seen. */
  private hideCoveredControls(): void {
    this.view.graph.cellRenderer.hideCoveredControls(this.view, this.unchecked);
    this.unchecked.clear();
  }

  /** The state that has to be measured anew; null for what has gone in the meantime. */
  private paintPart(part: qzCellState | qzShape): qzCellState | null {
    const { cellRenderer } = this.view.graph;
    const state = part instanceof qzCellState ? part : part.state;
    const isBare = state?.isBare === true;
    if (isBare) this.view.makeShapes(state);
    // A shape that was waiting before its state became bare is only painted by that if it has changed since
    if (part === state?.text) cellRenderer.redrawLabelShape(state.text);
    else if (part === state?.shape) cellRenderer.doRedrawShape(state);
    else if (!isBare) return null;
    return state;
  }

  /** Forgets all that was to be painted, since no state is left. */
  clear(): void {
    this.waiting.clear();
    this.unchecked.clear();
    this.withoutIcon.clear();
  }

  destroy(): void {
    this.cancelPortion?.();
    if (this.nextFrame !== null) cancelAnimationFrame(this.nextFrame);
    this.clear();
  }
}
