import type { qzShape } from '../../shape/qzShape';
import { enclose } from '../../util/enclose';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { whenAtRest, whenStillAtRest } from '../../util/whenIdle';
import type { qzCellState } from '../qzCellState';
import type { qzGraphView } from '../qzGraphView/qzGraphView';
import type { DiagramPlace } from '../qzGraphView/scaling';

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
 * Paints what nobody sees in small portions, while the page has nothing better to do: cells that are new or have changed.
 */
export class PaintQueue {
  private view: qzGraphView;
  private waiting = new Set<qzCellState>();
  private cancelPortion: (() => void) | null = null;
  private nextFrame: number | null = null;
  /** What the container shows, in its own coordinates, and somewhat more around it; null until somebody asks after a scroll. */
  private knownArea: qzRectangle | null = new qzRectangle();
  /** The same in the diagram, as long as that stays at this place. */
  private sight: qzRectangle | null = null;
  private sightFrom: DiagramPlace = { scale: 0, translate: new qzPoint() };
  private hasLooked = false;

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
    const known = this.getSight();
    const { scale, translate } = this.view.screenPlace ?? this.view;
    const { sightFrom } = this;
    if (!this.sight || scale !== sightFrom.scale || !translate.equals(sightFrom.translate)) {
      this.sightFrom = { scale, translate: translate.clone() };
      this.sight = this.view.onScreen(() => this.view.toModelUnits(known));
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
    if (this.waiting.size > 0) this.paintVisible();
  }

  private lookAgain(): void {
    const { container, panDx, panDy } = this.view.graph;
    const { scrollLeft, scrollTop, clientWidth, clientHeight } = container!;
    this.knownArea = new qzRectangle(scrollLeft - panDx, scrollTop - panDy, clientWidth, clientHeight).grow(MARGIN);
    this.sight = null;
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

  /** For a state that is about to be destroyed. */
  leave(state: qzCellState): void {
    this.waiting.delete(state);
  }

  /** Whether what a state covers is only known once more of it is painted. */
  isWaiting(state: qzCellState): boolean {
    return state.isBare && this.waiting.has(state);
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
    return this.getSight().width > 2 * MARGIN + 1;
  }

  isInSight(box: qzRectangle): boolean {
    return qzUtils.intersects(this.area, box, true);
  }

  /** What the container shows, and somewhat more around it, on the screen. */
  getSight(): qzRectangle {
    if (!this.knownArea) this.lookAgain();
    return this.knownArea!;
  }

  private isVisible(state: qzCellState): boolean {
    if (this.isInSight(this.view.getKnownBounds(state))) return true;
    if (state.isUnrouted) return false;
    const label = getLabelArea(state);
    return (label !== null && this.isInSight(label)) || this.isSeen(state);
  }

  /**
   * Paints what has come into sight, so that all is seen soon, but nobody has to wait for it. A zoom about a point of the
   * container shows more or less than there is now.
   */
  paintVisible(zoom = 1, x = 0, y = 0): void {
    if (this.waiting.size === 0) return;
    const { view } = this;
    const place = view.toModelUnits(new qzRectangle(x, y));
    const { area } = this;
    this.sight = new qzRectangle(
      place.x + (area.x - place.x) / zoom,
      place.y + (area.y - place.y) / zoom,
      area.width / zoom,
      area.height / zoom,
    );
    const visible = view.inModelUnits(() => [...this.waiting].filter(state => this.isVisible(state)));
    if (visible.length > 0) this.paint(visible.slice(0, SEEN_AT_ONCE));
    if (visible.length > SEEN_AT_ONCE) this.paintNextFrame();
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
    this.paintReaching(() => states.filter(state => this.isWaiting(state)), measure);
    return measure();
  }

  private paintReaching(getStates: () => qzCellState[], measure: () => qzRectangle | null): void {
    const { view } = this;
    let unknown: qzCellState[];
    do {
      unknown = view.inModelUnits(() => {
        const area = measure();
        return getStates().filter(state => !view.isSurelyWithin(state, area));
      });
      this.paint(unknown);
    } while (unknown.length > 0);
  }

  /** Paints what still waits of these states, for whoever needs the size of their labels: there is none before. */
  paintStates(states: qzCellState[]): void {
    this.paint(states.filter(state => this.isWaiting(state)));
  }

  private waitForPause(hasBegun = false): void {
    this.cancelPortion ??= (hasBegun ? whenStillAtRest : whenAtRest)(() => {
      this.cancelPortion = null;
      this.paint(this.waiting, performance.now() + PORTION);
    }, PATIENCE);
  }

  private paint(states: Iterable<qzCellState>, end = Number.POSITIVE_INFINITY): void {
    const painted = new Set<qzCellState>();
    const isPortion = end < Number.POSITIVE_INFINITY;
    try {
      this.view.inModelUnits(() => {
        for (const state of states) {
          this.waiting.delete(state);
          // Somebody may have asked for it by now
          if (!state.isBare) continue;
          this.view.makeShapes(state);
          painted.add(state);
          if (performance.now() > end) break;
        }
      });
    } finally {
      // A shape that can't be painted keeps none of the others from it
      if (this.waiting.size > 0) this.waitForPause(isPortion);
      this.view.placeLateStates();
      this.view.measureLate(painted);
      // To know which shapes cover the icons, the order of all cells is needed
      if (!isPortion || this.waiting.size === 0) this.view.graph.cellRenderer.hideCoveredControls(this.view);
      if (isPortion) this.view.followStrayed();
    }
  }

  /** Forgets all that was to be painted, since no state is left. */
  clear(): void {
    this.waiting.clear();
  }

  destroy(): void {
    this.cancelPortion?.();
    if (this.nextFrame !== null) cancelAnimationFrame(this.nextFrame);
    this.clear();
  }
}
