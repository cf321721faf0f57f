import type { qzCell } from '../../model/qzCell';
import { BoxIndex } from '../../util/BoxIndex';
import { encloses } from '../../util/encloses';
import { qzRectangle } from '../../util/qzRectangle';
import { getLineBox } from '../lineBox';
import { addName } from '../names';
import type { qzCellState } from '../qzCellState';
import { getSpan } from '../routing/Outlook';
import { roundLength } from '../routing/roundLength';
import type { qzGraphView } from './qzGraphView';

/** Where more boxes have changed, all edges are looked at. */
const MAX_SEARCHES = 50;
/** So few boxes are compared one by one. */
const FEW = 8;

/** What a step covers, with a name above or below the shape. */
export class Step extends qzRectangle {
  readonly cell: qzCell;
  /** The same without the name. */
  readonly shape: qzRectangle;

  constructor(cell: qzCell, { x, y, width, height }: qzRectangle, shape: qzRectangle | null) {
    super(x, y, width, height);
    this.cell = cell;
    this.shape = shape ?? this;
  }

  get box(): qzRectangle {
    return this;
  }
}

const getVertices = (cell: qzCell): qzCell[] => cell.children?.filter(child => child.vertex) ?? [];

const hasEdges = (cell: qzCell): boolean => Boolean(cell.edges?.length) || getVertices(cell).some(hasEdges);

/** Whether two boxes share more than a corner. A line that runs along the border of a box does. */
const isMeeting = (a: qzRectangle, b: qzRectangle): boolean => {
  const across = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
  const down = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
  return across >= 0 && down >= 0 && across + down > 0;
};

/** Tells whether a box overlaps one of many. */
const createTouchTest = (boxes: qzRectangle[]): ((box: qzRectangle) => boolean) => {
  if (boxes.length <= FEW) return box => boxes.some(other => isMeeting(other, box));
  // Where most of a diagram has changed, hardly anybody asks
  let index: BoxIndex<{ box: qzRectangle }> | null = null;
  return box => {
    if (!index) {
      index = new BoxIndex();
      for (const other of boxes) index.add({ box: other });
    }
    return index.some(box, other => isMeeting(other.box, box));
  };
};

/**
 * The steps of flows: shapes with a text, or signs, with edges of their own, and tables and classes with such rows. Other edges
 * that find their way themselves go around them, wherever they stand. What is only laid onto edges, or behind them, has
 * no edges.
 */
export class Steps {
  private readonly view: qzGraphView;
  private readonly boxes = new BoxIndex<Step>();
  /** Cells that may have become steps, or be none any more. */
  private readonly doubtful = new Set<qzCell>();
  /** What has happened since the edges were told. Null while no edge has found its way yet. */
  private changes: { boxes: qzRectangle[]; come: qzRectangle[] } | null = null;

  constructor(view: qzGraphView) {
    this.view = view;
  }

  /** Call once a vertex has its place, before any edge looks for its way. */
  place(state: qzCellState): void {
    const { cell } = state;
    const known = state.routingBox;
    const shape = this.isStep(state) ? this.getBox(state) : null;
    const box = shape && addName(state, shape);
    if (box ? known?.equals(box) : !known) return;
    this.remove(cell);
    if (!box) return;
    const step = new Step(cell, box, shape === box ? null : shape);
    state.routingBox = step;
    this.boxes.add(step);
    this.note(box, true);
  }

  /** Call when a cell is no longer shown. */
  remove(cell: qzCell): void {
    const step = this.takeStep(cell);
    if (!step) return;
    this.boxes.delete(step);
    this.note(step, false);
  }

  private takeStep(cell: qzCell): Step | null {
    const state = this.view.getState(cell);
    const step = state?.routingBox;
    if (!(step instanceof Step)) return null;
    state!.routingBox = null;
    return step;
  }

  /** Call when a cell has got or lost an edge, a part or a text: what it is a part of may be a step for that. */
  reconsider(cell: qzCell): void {
    for (let next: qzCell | null = cell; next?.vertex; next = next.parent) this.doubtful.add(next);
  }

  /** Another diagram is shown, whose edges all have to find their ways anyway. */
  clear(): void {
    this.boxes.clear();
    this.doubtful.clear();
    this.changes = null;
  }

  /** Calls the visitor with the steps that some lines run through, with some of them several times. */
  visitOn(lines: readonly qzRectangle[], visitor: (step: Step) => void): void {
    let line = lines[0];
    // One for all lines, since there are many searches
    const look = (step: Step): boolean => {
      if (isMeeting(step, line)) visitor(step);
      return false;
    };
    for (line of lines) this.boxes.some(line, look);
  }

  /** Whether steps stand on a cell, which is an area behind them then. */
  isBelowOthers({ cell, shape }: Step): boolean {
    return this.boxes.some(shape, other => other.cell !== cell && encloses(shape, other.shape));
  }

  private note(box: qzRectangle, hasCome: boolean): void {
    this.changes?.boxes.push(box);
    if (hasCome) this.changes?.come.push(box);
  }

  /** Marks the edges that may take another way since steps have come or gone. */
  tellEdges(): void {
    const { view, doubtful, changes } = this;
    for (const cell of doubtful) {
      const state = view.getState(cell);
      if (state) this.place(state);
    }
    doubtful.clear();
    this.changes = { boxes: [], come: [] };
    if (!changes?.boxes.length) return;
    for (const edge of this.findConcerned(changes.boxes)) view.invalidate(edge, true, false);
    // Those that ran through a step that has gone have met it
    if (changes.come.length === 0) return;
    for (const edge of this.findEdgesThrough(changes.come)) view.invalidate(edge, true, false);
  }

  /** Where thousands of cells have moved, most edges are marked already. Others have yet to find their first way. */
  private isMarked(state: qzCellState): boolean {
    return (state.invalid && !this.view.placed.has(state)) || this.view.unrouted.has(state);
  }

  /** The edges that have looked at one of the boxes when they met steps. */
  private findConcerned(boxes: qzRectangle[]): qzCell[] {
    const isTouched = createTouchTest(boxes);
    const isQuick = boxes.length <= FEW;
    const found: qzCell[] = [];
    for (const state of this.view.states.map.values()) {
      const { cell, routingBox: area } = state;
      if (!area || !cell.edge || (isQuick && !isTouched(area))) continue;
      if (!this.isMarked(state) && isTouched(area)) found.push(cell);
    }
    return found;
  }

  /** The edges that run through one of the boxes. */
  private findEdgesThrough(boxes: qzRectangle[]): Set<qzCell> {
    const { stateIndex, states } = this.view;
    // What rounding leaves of a place mustn't decide about lines along a border
    const areas = boxes.map(box => qzRectangle.fromRectangle(box).grow(0.01));
    const isTouched = createTouchTest(areas);
    const runsThrough = (state: qzCellState): boolean => {
      const { cell } = state;
      if (!cell.edge || this.isMarked(state)) return false;
      const { absolutePoints: points } = state;
      if (!points || !isTouched(state)) return false;
      return points.some((to, i) => i > 0 && isTouched(getSpan(points[i - 1].x, points[i - 1].y, to.x, to.y)));
    };
    // The first search makes the index, which takes longer than a look at all edges
    const hasIndex = stateIndex.isMade() && areas.length <= MAX_SEARCHES;
    const near = hasIndex ? areas.flatMap(area => stateIndex.getStatesIn(area)) : states.map.values();
    const found = new Set<qzCell>();
    for (const state of near) if (runsThrough(state)) found.add(state.cell);
    return found;
  }

  private isStep(state: qzCellState): boolean {
    const { cell, view } = state;
    if (!isWhole(view, cell) || !hasEdges(cell) || !(hasText(view, cell) || isSign(state))) return false;
    for (let { parent } = cell; parent; parent = parent.parent) {
      if (parent.edge || (parent.vertex && isWhole(view, parent))) return false;
    }
    return !getLineBox(state);
  }

  private getBox(state: qzCellState): qzRectangle {
    const { x, y, width, height } = this.view.getTurnedBounds(state);
    return new qzRectangle(roundLength(x), roundLength(y), roundLength(width), roundLength(height));
  }
}

/** Whether a cell is one piece with all that is in it, as tables and classes are. Pools and groups hold steps. */
const isWhole = (view: qzGraphView, cell: qzCell): boolean => {
  const { graph } = view;
  // A group of thousands is asked by each of them: mostly the first one answers
  if (!cell.children?.some(child => child.vertex)) return true;
  const layout = (view.getState(cell)?.style ?? graph.getCellStyle(cell))['childLayout'];
  if (layout == null) return false;
  const parts = getVertices(cell);
  // Tables may stand for pools, with steps in their cells
  if (layout === 'tableLayout') return parts.every(row => getVertices(row).every(field => !getVertices(field).length));
  return !parts.some(part => graph.isSwimlane(part));
};

/** Smaller shapes without a text join lines, as dots do. */
const LEAST_SIGN = 20;
/** Larger ones may be areas. */
const LARGEST_SIGN = 80;
/** Bars fork and join lines. */
const LONGEST_SHARE = 1.5;

/** True for the gateways and events of processes, and for other signs that need no text. */
function isSign({ cell: { geometry } }: qzCellState): boolean {
  if (!geometry) return false;
  const [short, long] = [geometry.width, geometry.height].sort((a, b) => a - b);
  return short >= LEAST_SIGN && long <= LARGEST_SIGN && long <= LONGEST_SHARE * short;
}

const hasText = (view: qzGraphView, cell: qzCell): boolean =>
  Boolean(view.graph.convertValueToString(cell)) || getVertices(cell).some(part => hasText(view, part));
