import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import type { qzGraphView } from '../qzGraphView';
import { areOverlapping, holds, toBox } from './boxes';
import { getLineBox } from './lineBox';
import { type Box, lengthOver } from './RouteSearch';

/** What is no larger than this and has no edges of its own marks the line that it lies on. */
const MARK = 40;
/** A line that runs this near to a border looks as if it were a part of it. */
const CLEARANCE = 3;

/** The length of a segment inside a box or close to its border. */
export const lengthNear = (
  { left, top, right, bottom }: Box,
  x0: number,
  y0: number,
  x1: number,
  y1: number,
): number => {
  const around = { left: left - CLEARANCE, top: top - CLEARANCE, right: right + CLEARANCE, bottom: bottom + CLEARANCE };
  // An end may come close to a neighbour.
  return Math.max(0, lengthOver(around, x0, y0, x1, y1) - 2 * CLEARANCE);
};

/** Edges that run closer to each other look like one. */
const LANE = 6;
/** Shorter pieces are told apart by what lies around them. */
const MIN_SHARED = 10;

/** A piece of an edge that runs across or down, from its upper left end. */
export interface Segment {
  x0: number;
  y0: number;
  x1: number;
  y1: number;
}

export const toSegment = (x0: number, y0: number, x1: number, y1: number): Segment => ({
  x0: Math.min(x0, x1),
  y0: Math.min(y0, y1),
  x1: Math.max(x0, x1),
  y1: Math.max(y0, y1),
});

/** How far two segments look like one. */
export const getSharedLength = (a: Segment, b: Segment): number => {
  const isLevel = a.x1 - a.x0 > a.y1 - a.y0;
  if (isLevel !== b.x1 - b.x0 > b.y1 - b.y0) return 0;
  if (Math.abs(isLevel ? a.y0 - b.y0 : a.x0 - b.x0) >= LANE) return 0;
  return Math.max(
    0,
    isLevel ? Math.min(a.x1, b.x1) - Math.max(a.x0, b.x0) : Math.min(a.y1, b.y1) - Math.max(a.y0, b.y0),
  );
};

/** One end of an edge: what it is connected to, and what that covers. */
export interface ConnectedEnd {
  cell: qzCell | null;
  box: Box;
}

/** A piece of another edge that a way runs on. */
export interface SharedLine {
  edge: qzCellState;
  segment: Segment;
  length: number;
}

/** What an edge comes across. */
export interface Met {
  shapes: Map<qzCell, Box>;
  lines: SharedLine[];
}

/** Longer pieces on one line are a reason to leave the usual way. */
const MAX_SHARED = 30;

/** Whether an edge should look for another way than its usual one. */
export const isInWay = ({ shapes, lines }: Met): boolean =>
  shapes.size > 0 || lines.some(({ length }) => length > MAX_SHARED);

const getMarker = ({ style }: qzCellState, isSource: boolean): string =>
  style[isSource ? qzConstants.STYLE_STARTARROW : qzConstants.STYLE_ENDARROW] ?? qzConstants.NONE;

/** Whether edges may run on one line, as the branches of a tree do: they end at the same cell, and look alike there. */
const mayJoin = (a: qzCellState, b: qzCellState): boolean =>
  [true, false].some(isSource => {
    const terminal = a.cell.getTerminal(isSource);
    return (
      terminal !== null &&
      [true, false].some(
        isOther => b.cell.getTerminal(isOther) === terminal && getMarker(a, isSource) === getMarker(b, isOther),
      )
    );
  });

const isRelated = (a: qzCell, b: qzCell): boolean => {
  const isAbove = (upper: qzCell, cell: qzCell): boolean => {
    for (let next: qzCell | null = cell; next; next = next.parent) if (next === upper) return true;
    return false;
  };
  return isAbove(a, b) || isAbove(b, a);
};

const isPainted = ({ style }: qzCellState): boolean =>
  [qzConstants.STYLE_FILLCOLOR, qzConstants.STYLE_STROKECOLOR, qzConstants.STYLE_IMAGE].some(
    key => (style[key] ?? qzConstants.NONE) !== qzConstants.NONE,
  );

/**
 * Finds the shapes that an edge has to go around though it has nothing to do with them. Everything has to be in its place
 * meanwhile, since it remembers what it has found.
 */
export class ShapesInWay {
  private readonly view: qzGraphView;
  private readonly boxes = new Map<qzCellState, Box | null>();

  constructor(view: qzGraphView) {
    this.view = view;
  }

  /** What an edge comes across on a way, given by its points, x and y in turn. */
  find(points: number[], edge: qzCellState, ends: ConnectedEnd[]): Met {
    const met: Met = { shapes: new Map(), lines: [] };
    for (let i = 2; i < points.length; i += 2) {
      const [x0, y0, x1, y1] = points.slice(i - 2, i + 2);
      const own = toSegment(x0, y0, x1, y1);
      for (const state of this.getStatesAlong(own)) {
        if (state.cell.edge) {
          met.lines.push(...this.findShared(own, edge, state));
          continue;
        }
        const box = met.shapes.has(state.cell) ? null : this.getBox(state);
        const isAtEnd = ({ box: end, cell }: ConnectedEnd): boolean =>
          areOverlapping(box!, end) || (cell !== null && isRelated(cell, state.cell));
        if (box && lengthNear(box, x0, y0, x1, y1) > 0 && !ends.some(isAtEnd)) met.shapes.set(state.cell, box);
      }
    }
    return met;
  }

  /** The pieces of another edge that a piece of this one would be mistaken for. */
  private findShared(own: Segment, edge: qzCellState, other: qzCellState): SharedLine[] {
    const { absolutePoints: points } = other;
    // Those that are out of date will look out for this one.
    if (other.cell === edge.cell || other.invalid || !points || mayJoin(edge, other)) return [];
    const { scale } = this.view;
    return points.slice(1).flatMap((to, i) => {
      const from = points[i];
      const segment = toSegment(from.x / scale, from.y / scale, to.x / scale, to.y / scale);
      const length = getSharedLength(own, segment);
      return length > MIN_SHARED ? [{ edge: other, segment, length }] : [];
    });
  }

  /** The place of a shape that edges go around; null for all others. */
  getObstacle(cell: qzCell): Box | null {
    const state = this.view.getState(cell);
    return state && this.getBox(state);
  }

  private getStatesAlong({ x0, y0, x1, y1 }: Segment): qzCellState[] {
    const { scale, stateIndex } = this.view;
    const area = new qzRectangle(x0, y0, x1 - x0, y1 - y0);
    area.grow(LANE);
    return stateIndex.getStatesIn(
      new qzRectangle(area.x * scale, area.y * scale, area.width * scale, area.height * scale),
    );
  }

  /** What an edge has to keep away from; null for what edges may cross. */
  private getBox(state: qzCellState): Box | null {
    const known = this.boxes.get(state);
    if (known !== undefined) return known;
    const box = this.isObstacle(state) ? toBox(this.view.getTurnedBounds(state), this.view.scale) : null;
    this.boxes.set(state, box);
    return box;
  }

  private isObstacle(state: qzCellState): boolean {
    const { cell } = state;
    const { view } = this;
    if (!cell.vertex || !isPainted(state) || view.carried?.has(cell)) return false;
    const mark = MARK * view.scale + 0.1;
    if (!cell.edges?.length && state.width <= mark && state.height <= mark) return false;
    for (let parent = cell.parent; parent; parent = parent.parent) {
      const around = view.getState(parent);
      // Labels of edges, parts of an obstacle, and what lies on a life line
      if (parent.edge || (parent.vertex && around && (this.getBox(around) || getLineBox(around)))) return false;
    }
    return !this.isOpen(state) && !getLineBox(state);
  }

  /** Whether edges lead through a shape to others in it: a container, or a coloured area behind them. */
  private isOpen(state: qzCellState): boolean {
    const { view } = this;
    const isArranged = state.style['childLayout'] != null;
    if (!isArranged && state.cell.children?.some(child => child.vertex && view.getState(child))) return true;
    const box = toBox(state, 1);
    return view.stateIndex
      .getStatesIn(state)
      .some(
        other =>
          other.cell.vertex &&
          other.cell.edges?.length &&
          !isRelated(other.cell, state.cell) &&
          holds(box, toBox(other, 1)),
      );
  }
}
