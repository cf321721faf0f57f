import type { qzGraphAbstractHierarchyCell } from './qzGraphAbstractHierarchyCell';

/** A cell on one of its ranks. */
export interface Slot {
  /** Number among all slots. */
  id: number;
  cell: qzGraphAbstractHierarchyCell;
  layer: number;
  /** Place on the rank, from the left. */
  index: number;
  /** Where the middle of the cell is. */
  x: number;
  /** With the name of the cell. */
  width: number;
  /** Where lines can meet the cell. */
  ownWidth: number;
  /** What the cell should stand in line with, from left to right. */
  above: Slot[];
  below: Slot[];
}

/** The least distance between the middles of two neighbours. */
export type Distance = (left: Slot, right: Slot) => number;

type Side = 'above' | 'below';

const NONE = -1;

/** Slots that stand in line. Everything is looked up by the numbers of the slots, as there can be very many. */
interface Columns {
  /** The first slot of the column that a slot belongs to. */
  top: Int32Array;
  /** The next slot of the same column. */
  next: Int32Array;
}

/**
 * Gives the cells on all ranks their places: cells that are connected stand in line as far as they can, and in the
 * middle of several others. Four arrangements, which prefer lines up or down and to the left or right, are averaged.
 */
export function alignSlots(ranks: Slot[][], distance: Distance): void {
  const slots = ranks.flat();
  const arrangements: Float64Array[] = [];
  for (const side of ['above', 'below'] as const) {
    const rows = side === 'above' ? ranks : [...ranks].reverse();
    for (const isFromLeft of [true, false]) {
      // From the right, everything is mirrored.
      const ordered = isFromLeft ? rows : rows.map(row => [...row].reverse());
      const columns = findColumns(ordered, side, isFromLeft, slots.length);
      const places = placeColumns(ordered, columns, isFromLeft ? distance : (a, b) => distance(b, a));
      arrangements.push(isFromLeft ? places : places.map(x => -x));
    }
  }

  const extents = arrangements.map(places => getExtent(slots, places));
  const narrowest = extents.reduce((a, b) => (b.right - b.left < a.right - a.left ? b : a));
  const shifts = extents.map((extent, i) =>
    i % 2 === 0 ? narrowest.left - extent.left : narrowest.right - extent.right,
  );
  for (const slot of slots) {
    const places = arrangements.map((arrangement, i) => arrangement[slot.id] + shifts[i]).sort((a, b) => a - b);
    slot.x = (places[1] + places[2]) / 2;
  }
}

function getExtent(slots: Slot[], places: Float64Array): { left: number; right: number } {
  let left = Number.POSITIVE_INFINITY;
  let right = Number.NEGATIVE_INFINITY;
  for (const { id, width } of slots) {
    left = Math.min(left, places[id] - width / 2);
    right = Math.max(right, places[id] + width / 2);
  }
  return { left, right };
}

/** Joins each slot to the middle one of those before it, where that crosses no column. Long edges come first. */
function findColumns(rows: Slot[][], side: Side, isFromLeft: boolean, count: number): Columns {
  const top = new Int32Array(count).fill(NONE);
  const next = new Int32Array(count).fill(NONE);
  const sign = isFromLeft ? 1 : -1;
  for (const row of rows) {
    let last = Number.NEGATIVE_INFINITY;
    const crossesLongEdge = findLongEdges(row, side);
    for (const slot of row) {
      top[slot.id] = slot.id;
      const others = slot[side];
      if (others.length === 0) continue;
      // If two stand in the middle, the nearer one is tried first.
      const middle = (others.length - 1) / 2;
      const [first, second] = isFromLeft
        ? [Math.floor(middle), Math.ceil(middle)]
        : [Math.ceil(middle), Math.floor(middle)];
      for (const i of first === second ? [first] : [first, second]) {
        const other = others[i];
        if (next[other.id] !== NONE || sign * other.index <= last || crossesLongEdge(slot, other)) continue;
        next[other.id] = slot.id;
        top[slot.id] = top[other.id];
        last = sign * other.index;
        break;
      }
    }
  }
  return { top, next };
}

const isPassing = (slot: Slot, other: Slot | undefined): boolean => slot.cell.isEdge() && slot.cell === other?.cell;

/** Tells whether the line between two slots crosses an edge that passes both of their ranks. */
function findLongEdges(row: Slot[], side: Side): (slot: Slot, other: Slot) => boolean {
  if (!row.some(slot => isPassing(slot, slot[side][0]))) return () => false;
  const byIndex = [...row].sort((a, b) => a.index - b.index);
  const leftOf: number[] = [];
  const rightOf: number[] = [];
  let bound = Number.NEGATIVE_INFINITY;
  for (const slot of byIndex) {
    leftOf[slot.index] = bound;
    if (isPassing(slot, slot[side][0])) bound = Math.max(bound, slot[side][0].index);
  }
  bound = Number.POSITIVE_INFINITY;
  for (const slot of byIndex.reverse()) {
    rightOf[slot.index] = bound;
    if (isPassing(slot, slot[side][0])) bound = Math.min(bound, slot[side][0].index);
  }
  return (slot, other) =>
    !isPassing(slot, other) && (leftOf[slot.index] > other.index || rightOf[slot.index] < other.index);
}

/** Packs the columns to the left, and then closes the gaps that this leaves in the middle. */
function placeColumns(rows: Slot[][], { top, next }: Columns, distance: Distance): Float64Array {
  const count = top.length;
  const places = new Float64Array(count);
  /** The neighbour on the right of each slot, and the distance to keep from it. */
  const right = new Int32Array(count).fill(NONE);
  const apart = new Float64Array(count);
  const waiting = new Int32Array(count);
  for (const row of rows) {
    for (let i = 1; i < row.length; i++) {
      right[row[i - 1].id] = row[i].id;
      apart[row[i - 1].id] = distance(row[i - 1], row[i]);
      waiting[top[row[i].id]]++;
    }
  }

  const order: number[] = [];
  for (let id = 0; id < count; id++) if (top[id] === id && waiting[id] === 0) order.push(id);
  for (const column of order) {
    for (let id = column; id !== NONE; id = next[id]) {
      if (right[id] === NONE) continue;
      const neighbour = top[right[id]];
      places[neighbour] = Math.max(places[neighbour], places[column] + apart[id]);
      if (--waiting[neighbour] === 0) order.push(neighbour);
    }
  }
  for (const column of order.reverse()) {
    let room = Number.POSITIVE_INFINITY;
    for (let id = column; id !== NONE; id = next[id]) {
      if (right[id] !== NONE) room = Math.min(room, places[top[right[id]]] - apart[id]);
    }
    if (Number.isFinite(room)) places[column] = Math.max(places[column], room);
  }
  return places.map((_, id) => places[top[id]]);
}
