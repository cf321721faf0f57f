/*
 * Answers the routing's questions about cells from the states of the view, and converts
 * coordinates between the two. Positions go in through toPlace, which takes off zoom and
 * translation, and come back through toScreen. A line asks the view to update its fixed points and
 * then builds two ends, which share one terminal when both are held by the same vertex. Ends and
 * terminals convert their places once, when they are made, so they are only good while the view
 * and its states stay as they are; their getters look things up at each access.
 */
import type { qzCell } from '../../model/qzCell';
import type { StyleMap } from '../../types';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { readNumber } from '../../util/readNumber';
import { getLineBox } from '../lineBox';
import { findNameBox } from '../names';
import { qzCellState } from '../qzCellState';
import type { Diagram, Line, LineEnd, Obstacle, Terminal } from '../routing/Diagram';
import type { ExpectedRoute } from '../routing/expectedRoutes';
import type { Box, Place } from '../routing/places';
import { roundLength } from '../routing/roundLength';
import { TreeRows } from '../routing/treeRows';
import type { qzGraphView } from './qzGraphView';
import type { Step } from './Steps';

const { DIRECTION_MASK_ALL: ALL, DIRECTION_MASK_EAST: EAST, DIRECTION_MASK_WEST: WEST } = qzConstants;
const { DIRECTION_MASK_NORTH: NORTH, DIRECTION_MASK_SOUTH: SOUTH } = qzConstants;

const toRectangle = ({ left, top, right, bottom }: Box): qzRectangle =>
  new qzRectangle(left, top, right - left, bottom - top);

/**
 * A diagram as the routing sees it. Only here are the places of states turned into units of the model, and what the routing
 * has found into places on the screen.
 */
export class ShownDiagram implements Diagram {
  constructor(readonly view: qzGraphView) {}

  /**
   * With scale 2 and translate 10, a screen x of 100 becomes 100 / 2 - 10 = 40; toScreen gives (40
   * + 10) * 2 = 100 again, apart from the rounding.
   */
  toPlace({ x, y }: Place): Place {
    const { scale, translate } = this.view;
    return { x: roundLength(x / scale - translate.x), y: roundLength(y / scale - translate.y) };
  }

  /**
   * Both corners are converted, not the size, so two boxes that share a border on the screen get
   * the same rounded number for it.
   */
  toBox({ x, y, width, height }: qzRectangle): Box {
    const { x: left, y: top } = this.toPlace({ x, y });
    const { x: right, y: bottom } = this.toPlace({ x: x + width, y: y + height });
    return { left, top, right, bottom };
  }

  toScreen({ x, y }: Place): qzPoint {
    const { scale, translate } = this.view;
    return new qzPoint((x + translate.x) * scale, (y + translate.y) * scale);
  }

  /**
   * While the view has none, each access makes a new one, so nothing put into it is found the next
   * time.
   */
  get trees(): TreeRows {
    return this.view.treeRows ?? new TreeRows();
  }

  get expectedRoutes(): Map<qzCell, ExpectedRoute> | null {
    return this.view.expectedRoutes;
  }

  /**
   * The box ignores rotation, unlike the box of a ShownTerminal. Null when the vertex has no
   * state.
   */
  getBox(vertex: qzCell): Box | null {
    const state = this.view.getState(vertex);
    return state && this.toBox(state);
  }

  getTerminal(line: qzCell, isSource: boolean): qzCell | null {
    return this.view.getVisibleTerminal(line, isSource);
  }

  getLine(cell: qzCell): ShownLine {
    const { graph } = this.view;
    // It may have got a new style with the same change as the line that asks
    const style = graph.getCurrentCellStyle(cell, this.view.getState(cell)?.invalidStyle);
    // The line gets a state of its own instead of the one in the view, so remember stores nothing
    // for it.
    return new ShownLine(this, new qzCellState(this.view, cell, style));
  }

  visitSteps(pieces: readonly qzRectangle[], visitor: (step: Obstacle) => void): void {
    this.view.steps.visitOn(pieces, visitor);
  }

  /**
   * The cast isn't checked at run time: pass only steps that visitSteps has handed out.
   */
  isBelowOthers(step: Obstacle): boolean {
    return this.view.steps.isBelowOthers(step as Step);
  }
}

export class ShownLine implements Line {
  constructor(
    readonly diagram: ShownDiagram,
    private readonly state: qzCellState,
  ) {}

  get cell(): qzCell {
    return this.state.cell;
  }

  get style(): unknown {
    return this.state.style[qzConstants.STYLE_EDGE];
  }

  /**
   * An empty list of points counts as none.
   */
  get isFree(): boolean {
    const { graph } = this.diagram.view;
    return graph.isOrthogonal(this.state) && !graph.getCellGeometry(this.cell)?.points?.length;
  }

  /** Previews of lines aren't told when their way has to be found anew. */
  remember(area: qzRectangle | null): void {
    const { state } = this;
    if (state.cell && this.diagram.view.getState(state.cell) === state) state.routingBox = area;
  }

  findEnds(): [LineEnd, LineEnd] | null {
    const { view } = this.diagram;
    if (!this.isFree) return null;
    // Source comes first. A terminal that is no vertex, sits on an edge or has no state makes the
    // whole result null.
    const [source, target] = [true, false].map(isSource => {
      const cell = view.getVisibleTerminal(this.cell, isSource);
      return cell?.vertex && !cell.parent?.edge ? view.getState(cell) : null;
    });
    if (!source || !target) return null;
    // This has to come before getEnds, because each end reads its point from the edge when it is
    // constructed.
    view.updateFixedTerminalPoints(this.state, source, target);
    return this.getEnds(source, target);
  }

  /** What holds an end may be another line, or a port that its style names. */
  getEnds(source: qzCellState | null, target: qzCellState | null): [LineEnd, LineEnd] {
    const getTerminal = (state: qzCellState | null): ShownTerminal | null =>
      state && !state.cell?.edge ? new ShownTerminal(this.diagram, state) : null;
    const first = getTerminal(source);
    // A loop gets the same terminal object at both ends.
    const last = source === target ? first : getTerminal(target);
    return [
      new ShownEnd(this.diagram, this.state, source, first, true),
      new ShownEnd(this.diagram, this.state, target, last, false),
    ];
  }
}

/** The sides from which the middle of an edge can be met without running along it. */
function getSidesOfEdge(edge: qzCellState): number {
  const { scale } = edge.view;
  const middle = edge.view.getPoint(edge);
  // Ends that are still to be found have no point yet.
  const points = (edge.absolutePoints ?? []).filter(point => point !== null);
  // Without a middle the loop doesn't run, and all sides are allowed.
  for (let i = 1; middle && i < points.length; i++) {
    const [from, to] = [points[i - 1], points[i]];
    // Squared distances are compared, so the middle may be one unit of the model off the segment:
    // 2 pixels at scale 2.
    if (qzUtils.ptSegDistSq(from.x, from.y, to.x, to.y, middle.x, middle.y) > scale ** 2) continue;
    // A level segment from (0, 50) to (100, 50) is met from above or below. A slanted one decides
    // nothing, and the search goes on.
    if (Math.abs(from.y - to.y) < scale) return NORTH | SOUTH;
    if (Math.abs(from.x - to.x) < scale) return WEST | EAST;
  }
  return ALL;
}

class ShownEnd implements LineEnd {
  readonly fixed: Place | null;
  readonly sidesOfLine: number | null;

  constructor(
    diagram: ShownDiagram,
    private readonly edge: qzCellState,
    attachedTo: qzCellState | null,
    readonly terminal: ShownTerminal | null,
    readonly isSource: boolean,
  ) {
    // The list must exist by now, though its entries may be null. An end with neither a point nor
    // a terminal needs attachedTo.
    const points = edge.absolutePoints as (qzPoint | null)[];
    // Other edges are met at a point of theirs, and from aside.
    const fixed = points[isSource ? 0 : points.length - 1] ?? (terminal ? null : diagram.view.getPoint(attachedTo!));
    this.fixed = fixed && diagram.toPlace(fixed);
    this.sidesOfLine = attachedTo && !terminal ? getSidesOfEdge(attachedTo) : null;
  }

  private get styles(): (StyleMap | undefined)[] {
    return [this.terminal?.state.style, this.edge.style];
  }

  get wantedSides(): number {
    return qzUtils.getPortConstraints(this.terminal?.state ?? null, this.edge, this.isSource, 0);
  }

  get leavesRack(): boolean {
    // The holders are listed from the inside out, so this is the nearest one.
    const rack = this.terminal?.holderStates[0];
    if (rack?.style['childLayout'] !== 'rack') return false;
    // An end of the edge without a visible terminal also counts as outside the rack.
    return this.edge.getVisibleTerminalState(!this.isSource)?.cell.parent !== rack.cell;
  }

  get isSnapped(): boolean {
    return this.styles.some(style => Number(style?.snapToPoint) === 1);
  }

  /** By default it leaves room for the arrow. */
  get stub(): number {
    const { style } = this.edge;
    const value = style?.jettySize == null ? Number.NaN : Number.parseFloat(style.jettySize);
    // A size that isn't a number falls through to the calculation below, while 0 is taken as it
    // is.
    if (!Number.isNaN(value)) return value;
    const arrow = style?.[this.isSource ? qzConstants.STYLE_STARTARROW : qzConstants.STYLE_ENDARROW];
    if (!arrow || arrow === qzConstants.NONE) return 20;
    const size = readNumber(style, this.isSource ? 'startSize' : 'endSize', 6);
    const width = readNumber(style, qzConstants.STYLE_STROKEWIDTH, 1);
    // The defaults 6 and 1 give 7, rounded up to 10, plus 10: 20, the same as without an arrow. A
    // size of 12 gives 13, then 20, then 30.
    return Math.ceil((size + width) / 10) * 10 + 10;
  }

  get isPlain(): boolean {
    const { edge, isSource } = this;
    const state = this.terminal?.state;
    // The last comparison rules out an end held by something other than the visible terminal.
    return state?.cell?.vertex === true && !state.cell.parent?.edge && state === edge.getVisibleTerminalState(isSource);
  }
}

class ShownTerminal implements Terminal {
  readonly box: Box;
  readonly centre: Place;
  readonly degrees: number;

  constructor(
    private readonly diagram: ShownDiagram,
    readonly state: qzCellState,
  ) {
    this.degrees = qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0);
    // This encloses the turned shape: one of 100 by 20 turned by 90 degrees gets a box of 20 by
    // 100. The box before turning is in upright.
    this.box = diagram.toBox(qzUtils.getBoundingBox(state, this.degrees)!);
    this.centre = diagram.toPlace(diagram.view.getRoutingCenter(state));
  }

  get cell(): qzCell {
    return this.state.cell;
  }

  get upright(): Box {
    return this.diagram.toBox(this.state);
  }

  get isAtHolder(): boolean {
    return Boolean(this.diagram.view.graph.getCellGeometry(this.cell)?.relative);
  }

  get name(): Box | null {
    // The box passed in is already in units of the model, so the result is used without
    // conversion.
    const name = findNameBox(this.state, toRectangle(this.box));
    return name && { left: name.x, top: name.y, right: name.x + name.width, bottom: name.y + name.height };
  }

  get line(): Box | null {
    const box = getLineBox(this.state);
    const { x, y } = this.diagram.view.translate;
    // Only the translation is taken off here, with no division by the scale as in toBox.
    return box && { left: box.left - x, top: box.top - y, right: box.right - x, bottom: box.bottom - y };
  }

  get holderStates(): qzCellState[] {
    const { view } = this.diagram;
    const holders: qzCellState[] = [];
    for (let { cell } = this.state; cell; ) {
      // A parent noted in nextParents takes precedence over the current one. The walk ends at the
      // current root, at a parent that is no vertex or at one without a state.
      const parent: qzCell | null = view.nextParents?.get(cell) ?? cell.parent;
      const holder = parent?.vertex && parent !== view.currentRoot ? view.getState(parent) : null;
      if (!holder) break;
      holders.push(holder);
      cell = holder.cell;
    }
    return holders;
  }

  get holders(): Box[] {
    return this.holderStates.map(holder => this.diagram.toBox(holder));
  }

  meet(from: Place): Place | null {
    // The outline is searched on the screen, so the point is converted on the way in and the
    // result on the way out.
    const point = this.diagram.view.getOutlinePoint(this.state, this.diagram.toScreen(from), true);
    return point && this.diagram.toPlace(point);
  }
}
