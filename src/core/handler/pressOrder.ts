import { qzEvent } from '../util/qzEvent';
import { qzMouseEvent } from '../util/qzMouseEvent';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';
import { BODY, isNearMiddle } from './isNearMiddle';
import type { CellHandler } from './qzSelectionCellsHandler';

/** Something above the cells that can be pressed. */
export interface PressTarget {
  /** The cell that it belongs to. */
  state: qzCellState;
  /** Only handles of selected cells have these: whom the press is for, and which handle it means. */
  handler?: CellHandler;
  handle?: number;
  /** Begins a gesture, once the graph's listeners have heard of the press as one that is taken. */
  press?(me: qzMouseEvent): void;
  /** Answers to a press that is released where it was. */
  click?(me: qzMouseEvent): void;
  /** Everything from the press to the release counts as taken. Without this, it also goes to the cell. */
  isAlone?: boolean;
}

/** One kind of what can be pressed above the cells. */
export interface TargetKind {
  name: string;
  /** The target under the pointer. Fingers and pens may miss it a little. */
  find(graph: qzGraph, me: qzMouseEvent): PressTarget | null;
}

export interface FoundTarget extends PressTarget {
  kind: string;
}

/** Looks through the handles of selected cells. */
const findHandle = (graph: qzGraph, find: (handler: CellHandler) => number | null): PressTarget | null => {
  for (const handler of graph.selectionCellsHandler?.getHandlers() ?? []) {
    const handle = find(handler);
    if (handle !== null) return { state: handler.state, handler, handle };
  }
  return null;
};

/**
 * What lies above the cells, from the top. All follows from this order: who gets a press, how the kinds are painted
 * above each other, and what isn't shown because nobody could press it. The label that is being edited lies above
 * all of this, and below it are the cells.
 */
const order: TargetKind[] = [
  { name: 'foldingIcon', find: (graph, me) => graph.cellRenderer.findIcon(graph, me, 'foldingIcon') },
  { name: 'overlay', find: (graph, me) => graph.cellRenderer.findIcon(graph, me, 'overlay') },
  { name: 'detailHandle', find: (graph, me) => findHandle(graph, handler => handler.findDetailHandle(me)) },
  {
    name: 'vertexHandle',
    find: (graph, me) => findHandle(graph, handler => (handler.state.cell.edge ? null : handler.findHandle(me))),
  },
  {
    name: 'edgeHandle',
    find: (graph, me) => findHandle(graph, handler => (handler.state.cell.edge ? handler.findHandle(me) : null)),
  },
  { name: 'connectionPoint', find: (graph, me) => graph.connectionHandler?.findConnectionPoint(me) ?? null },
];

/** Adds a kind directly below another one. */
export const addTargetKind = (kind: TargetKind, above: string): void => {
  order.splice(getRank(above) + 1, 0, kind);
};

/** The place of a kind in the order; 0 is on top. */
export const getRank = (kind: string): number => order.findIndex(({ name }) => name === kind);

/** True for what lies above the connection points: nothing shows there how an edge could begin. */
export const isAboveCell = ({ kind }: FoundTarget): boolean => getRank(kind) < getRank('connectionPoint');

const findIn = (kinds: TargetKind[], graph: qzGraph, me: qzMouseEvent): FoundTarget | null => {
  for (const kind of kinds) {
    const target = kind.find(graph, me);
    if (target) return { ...target, kind: kind.name };
  }
  return null;
};

/** The event that a mouse would send from a place of the graph. */
const createProbe = (x: number, y: number): qzMouseEvent => {
  const me = new qzMouseEvent({ pointerType: 'mouse' });
  me.graphX = x;
  me.graphY = y;
  return me;
};

/** What presses were for when they came, where the handles have moved since. */
const formerTargets = new WeakMap<qzMouseEvent, FoundTarget | null>();

/**
 * Ends the editing of a label by a press beside it. Handles stand further out until then: the press is for what the user
 * has seen there.
 */
export const endEditingByPress = (graph: qzGraph, me: qzMouseEvent): void => {
  const target = findTarget(graph, me);
  graph.stopEditing(false);
  if (!target) formerTargets.set(me, null);
  const handler = target?.handler && graph.selectionCellsHandler.getHandler(target.state.cell);
  if (handler) formerTargets.set(me, { ...target, state: handler.state, handler });
};

/** What a press here would be for; null for the cells themselves. */
export const findTarget = (graph: qzGraph, me: qzMouseEvent): FoundTarget | null => {
  const former = formerTargets.get(me);
  if (former !== undefined) return former;
  if (qzEvent.isMouseEvent(me.getEvent())) return findIn(order, graph, me);
  // What lies exactly below a finger comes before what it has missed. Browsers send touches to elements nearby.
  const below = findIn(order, graph, createProbe(me.getGraphX(), me.getGraphY()));
  if (below) return below;
  const missed = findIn(order, graph, me);
  return missed && !missed.state.cell.edge && isNearMiddle(missed.state, me, BODY) ? null : missed;
};

/** True for a place on the screen where something above this kind would get the press. */
export const isCovered = (graph: qzGraph, kind: string, { x, y }: { x: number; y: number }): boolean =>
  findIn(order.slice(0, getRank(kind)), graph, createProbe(x, y)) !== null;
