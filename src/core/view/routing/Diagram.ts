import type { qzCell } from '../../model/qzCell';
import type { qzRectangle } from '../../util/qzRectangle';
import type { ExpectedRoute } from './expectedRoutes';
import type { Box, Place } from './places';
import type { TreeRows } from './treeRows';

/** A shape at an end of a line, in units of the diagram like everything here. */
export interface Terminal {
  readonly cell: qzCell;
  /** What it covers, as it is turned. */
  readonly box: Box;
  /** The same before it was turned, and by how many degrees that is. */
  readonly upright: Box;
  readonly degrees: number;
  /** The point that lines are drawn towards. */
  readonly centre: Place;
  /** The vertices around it, the nearest first. */
  readonly holders: readonly Box[];
  /** Set for a shape that is fixed to the border of what holds it. */
  readonly isAtHolder: boolean;
  /** Its name above or below it. */
  readonly name: Box | null;
  /** What its outline covers if that is only a line, as that of a life line. */
  readonly line: Box | null;
  /** Where a level or upright line from a point meets its outline. */
  meet(from: Place): Place | null;
}

/** One end of a line, as it is given. */
export interface LineEnd {
  readonly isSource: boolean;
  readonly terminal: Terminal | null;
  /** Set for an end that is pinned, hangs loose, or lies at another line. */
  readonly fixed: Place | null;
  /** The sides, as a set of directions, from which the other line can be met where this one ends. */
  readonly sidesOfLine: number | null;
  /** The sides where a style wants lines to end; none if it doesn't say. */
  readonly wantedSides: number;
  /** Set for cables that lead out of a rack: they would cover its other devices if they left theirs above or below. */
  readonly leavesRack: boolean;
  /** Set where a line may only end at the middle of a side. */
  readonly isSnapped: boolean;
  /** Length of the first segment, so that the arrow fits. */
  readonly stub: number;
  /** Whether it is seen from outside as well, without the style of the line: ports and life lines aren't. */
  readonly isPlain: boolean;
}

/** A line that is looking for its way. */
export interface Line {
  readonly diagram: Diagram;
  readonly cell: qzCell | null;
  /** The style by which it finds its way. */
  readonly style: unknown;
  /** True while nothing leads it but where its ends are. */
  readonly isFree: boolean;
  /** Takes the area of all that the line has looked at, if it has met steps: its way has to be found anew when these move. */
  remember(area: qzRectangle | null): void;
}

/** A step that lines go around, with its name above or below it, and without. */
export interface Obstacle {
  readonly box: qzRectangle;
  readonly shape: qzRectangle;
}

/** What lines can find out about the diagram around them. */
export interface Diagram {
  readonly trees: TreeRows;
  /** What is known of lines by now; null while that may still change. */
  readonly expectedRoutes: Map<qzCell, ExpectedRoute> | null;
  getBox(vertex: qzCell): Box | null;
  /** The cell that a line is seen to connect. */
  getTerminal(line: qzCell, isSource: boolean): qzCell | null;
  /** Another line, and its ends if nothing leads it but these. */
  getLine(cell: qzCell): Line & { findEnds(): [LineEnd, LineEnd] | null };
  /** Calls the visitor with the steps that some pieces of a way run through, with some of them several times. */
  visitSteps(pieces: readonly qzRectangle[], visitor: (step: Obstacle) => void): void;
  /** Whether other steps stand on a step, which is an area behind them then. */
  isBelowOthers(step: Obstacle): boolean;
}
