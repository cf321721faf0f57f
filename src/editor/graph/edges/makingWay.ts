import { getRotation } from '../../../core/layout/turnedContent';
import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { qzUtils } from '../../../core/util/qzUtils';
import { type Axis, axes, isAttached } from '../arranging/lanes';
import type { Graph } from '../Graph';
import { findBackgrounds, isBackground } from './backgrounds';
import { keepMargin } from './nextLane';

/** Room that an edge needs between the shapes that it connects. */
export const EDGE_ROOM = 20;

/** What has its place beside a cell, and holds the end of an edge: the end itself, or the container of a row. */
export function findNeighbour(cell: qzCell, end: qzCell | null): qzCell | null {
  let neighbour = end;
  while (neighbour && neighbour.parent !== cell.parent) neighbour = neighbour.parent;
  return neighbour === cell ? null : neighbour;
}

/** The neighbours that edges connect with a cell. These may end at rows and other contents of both. */
function findConnected({ model }: Graph, cell: qzCell): Set<qzCell> {
  const connected = new Set<qzCell>();
  for (const part of model.getDescendants(cell)) {
    for (const edge of model.getEdges(part)) {
      const neighbour = findNeighbour(cell, model.getTerminal(edge, edge.source !== part));
      if (neighbour) connected.add(neighbour);
    }
  }
  return connected;
}

/** Tells which neighbours are in the way of a cell at a place: it covers them, or leaves no room for its edge to them. */
export function watchWay(
  graph: Graph,
  cell: qzCell,
  edgeRoom = EDGE_ROOM,
  connected = findConnected(graph, cell),
): (place: qzRectangle, neighbour: qzCell, box?: qzRectangle) => boolean {
  return ({ x, y, width, height }, neighbour, box = neighbour.geometry!) => {
    const gap = Math.max(box.x - x - width, x - box.x - box.width, box.y - y - height, y - box.y - box.height);
    return gap < 0 || (gap < edgeRoom && connected.has(neighbour));
  };
}

const extend = (box: qzRectangle, { size }: Axis, length: number): qzRectangle =>
  Object.assign(qzRectangle.fromRectangle(box), { [size]: box[size] + length });

/** The room that a shape takes, turned or not. */
export function getBox(graph: Graph, cell: qzCell): qzRectangle {
  // Thousands are asked for each of thousands that grow together
  const rotation = cell.style?.includes('rotation=') ? getRotation(graph, cell) : 0;
  return rotation === 0 ? cell.geometry! : qzUtils.getBoundingBox(cell.geometry, rotation)!;
}

/** What takes room: where it was, and where it will cover others. */
interface Taking {
  cell: qzCell;
  box: qzRectangle;
  way: qzRectangle;
}

/** What has to move for something, and the backgrounds that grow with it. */
export interface InWay {
  cells: qzCell[];
  backgrounds: qzCell[];
}

/** A background keeps its place, and takes what lies behind it. */
function getGrowth(cell: qzCell, distance: number, axis: Axis): Taking {
  const { place, size } = axis;
  const box = cell.geometry!;
  const way = Object.assign(qzRectangle.fromRectangle(box), { [place]: box[place] + box[size], [size]: distance });
  return { cell, box, way };
}

/**
 * What lies behind a place and has to move for a cell that has come into its way. What lies on a moved shape, or would be
 * covered by it in turn, comes along, and so does what a straight edge joins to it, and in a flow each step that would no
 * longer be behind the one before it. All else stays where the user has put it. Shapes that can't be moved are named too.
 */
export function findInWay(
  graph: Graph,
  first: Taking,
  end: number,
  distance: number,
  axis: Axis,
  isInFlow = false,
): InWay {
  const { place, size } = axis;
  const getMiddle = (box: qzRectangle): number => box[place] + box[size] / 2;
  // What only leans over the border is behind it, too. Backgrounds begin further ahead
  const isLeaning = (box: qzRectangle): boolean =>
    getMiddle(box) >= end && box[place] > getMiddle(first.box) && qzUtils.intersects(box, first.box);
  let staying: { cell: qzCell; box: qzRectangle }[] = [];
  for (const cell of first.cell.parent!.children!) {
    if (!cell.vertex || !cell.geometry || getMiddle(cell.geometry) < end || isAttached(cell)) continue;
    const box = getBox(graph, cell);
    if ((box[place] >= end || isLeaning(box)) && cell !== first.cell) staying.push({ cell, box });
  }

  const found: qzCell[] = [];
  const backgrounds: qzCell[] = [];
  const moving = [first];
  for (let i = 0; ; i++) {
    if (i === moving.length) {
      const growing = findBackgrounds(graph, found, distance, axis).filter(
        cell => cell !== first.cell && !backgrounds.includes(cell),
      );
      if (growing.length === 0) break;
      backgrounds.push(...growing);
      moving.push(...growing.map(background => getGrowth(background, distance, axis)));
    }
    const { cell, box, way } = moving[i];
    const connected = findConnected(graph, cell);
    const isInWay = watchWay(graph, cell, EDGE_ROOM, connected);
    const isJoined = (other: { cell: qzCell; box: qzRectangle }): boolean =>
      cell !== first.cell && getMiddle(other.box) === getMiddle(box) && connected.has(other.cell);
    const isOvertaken = (other: { cell: qzCell; box: qzRectangle }): boolean => {
      const gap = other.box[place] - box[place] - box[size];
      return isInFlow && cell !== first.cell && gap >= 0 && gap < distance + EDGE_ROOM && connected.has(other.cell);
    };
    const reached = staying.filter(
      other => isInWay(way, other.cell, other.box) || isJoined(other) || isOvertaken(other),
    );
    if (reached.length === 0) continue;
    staying = staying.filter(other => !reached.includes(other));
    for (const other of reached) {
      const isMovable = graph.isCellMovable(other.cell);
      // Steps may lie anywhere on a background that is locked
      if (!isMovable && isBackground(graph, other.cell)) continue;
      found.push(other.cell);
      if (isMovable) moving.push({ ...other, way: extend(other.box, axis, distance) });
    }
  }
  return { cells: found, backgrounds };
}

/** Moves what is in the way, as far as it can be moved. */
export function push(graph: Graph, { cells, backgrounds }: InWay, distance: number, axis: Axis): void {
  const { place } = axis;
  const pushed = cells.filter(cell => graph.isCellMovable(cell));
  graph.cellsMoved(pushed, place === 'x' ? distance : 0, place === 'y' ? distance : 0);
  for (const cell of pushed) keepMargin(graph, cell, [axis]);
  const grown = backgrounds.map(background => extend(background.geometry!, axis, distance));
  graph.cellsResized(backgrounds, grown);
}

/** Moves what a container has grown over. */
function pushByGrowth(graph: Graph, cell: qzCell, before: qzGeometry, axis: Axis): void {
  const { place, size } = axis;
  const after = cell.geometry!;
  // Another container may have pushed this one to the right or down since then
  const end = Math.max(before[place], after[place]) + before[size];
  // What had a gap before it shouldn't touch the container now
  const way = extend(after, axis, 1);
  const distance = after[size] - before[size];
  push(graph, findInWay(graph, { cell, box: before, way }, end, distance, axis), distance, axis);
}

/** A container with the size that it had. */
export type Sized = [qzCell, qzGeometry];

/** A container and those around it that have neighbours, as they are or as former cells were. */
export function findGrowing(graph: Graph, container: qzCell | null, former?: FormerCells): Sized[] {
  const sizes: Sized[] = [];
  for (let cell = container; cell?.parent && graph.isContainer(cell); cell = cell.parent) {
    // Rows and lanes are put in their places by the layout of what holds them
    if (graph.holdsRows(cell.parent)) continue;
    const before = former ? former.getGeometry(cell) : cell.geometry;
    if (before && getRotation(graph, cell) === 0) sizes.push([cell, before]);
  }
  return sizes;
}

/** The sizes for which neighbours have made way in an edit already: what comes later in it needs room beyond these only. */
const givenWay = new WeakMap<qzUndoableEdit, Map<qzCell, qzGeometry>>();

/** Lets neighbours make way for a container if it has grown. */
export function makeWayFor(graph: Graph, [cell, first]: Sized): void {
  const { openEdit } = graph.model;
  const known = givenWay.get(openEdit) ?? new Map<qzCell, qzGeometry>();
  const before = known.get(cell) ?? first;
  const grown = axes.filter(({ size }) => cell.geometry![size] > before[size]);
  if (grown.length === 0) return;
  keepMargin(graph, cell, grown);
  for (const axis of grown) pushByGrowth(graph, cell, before, axis);
  givenWay.set(openEdit, known.set(cell, cell.geometry!));
}
