import type { qzGraphAbstractHierarchyCell } from './qzGraphAbstractHierarchyCell';

/** A cell on one of its ranks. */
export interface Slot {
  cell: qzGraphAbstractHierarchyCell;
  layer: number;
  /** Place on the rank, from the left. */
  index: number;
  /** Where the middle of the cell is. */
  x: number;
  width: number;
  /** What the cell should stand in line with, from left to right. */
  above: Slot[];
  below: Slot[];
}

/** The least distance between the middles of two neighbours. */
export type Distance = (left: Slot, right: Slot) => number;

/** The first slot of the column that each slot belongs to. */
type Columns = Map<Slot, Slot>;

/**
 * Gives the cells on all ranks their places: cells that are connected stand in line as far as they can, and in the
 * middle of several others. Four arrangements, which prefer lines up or down and to the left or right, are averaged.
 */
export function alignSlots(ranks: Slot[][], distance: Distance): void {
  const arrangements: Map<Slot, number>[] = [];
  for (const isDownwards of [true, false]) {
    const rows = isDownwards ? ranks : [...ranks].reverse();
    const side = isDownwards ? 'above' : 'below';
    for (const isFromLeft of [true, false]) {
      // From the right, everything is mirrored.
      const ordered = isFromLeft ? rows : rows.map(row => [...row].reverse());
      const apart: Distance = isFromLeft ? distance : (a, b) => distance(b, a);
      const columns = findColumns(ordered, side, isFromLeft);
      const places = placeColumns(ordered, columns, apart);
      if (!isFromLeft) for (const [slot, x] of places) places.set(slot, -x);
      arrangements.push(places);
    }
  }

  const extents = arrangements.map(places => getExtent(places));
  const narrowest = extents.reduce((a, b) => (b.right - b.left < a.right - a.left ? b : a));
  const shifts = extents.map((extent, i) =>
    i % 2 === 0 ? narrowest.left - extent.left : narrowest.right - extent.right,
  );
  for (const rank of ranks) {
    for (const slot of rank) {
      const places = arrangements.map((arrangement, i) => arrangement.get(slot)! + shifts[i]).sort((a, b) => a - b);
      slot.x = (places[1] + places[2]) / 2;
    }
  }
}

function getExtent(places: Map<Slot, number>): { left: number; right: number } {
  let left = Number.POSITIVE_INFINITY;
  let right = Number.NEGATIVE_INFINITY;
  for (const [slot, x] of places) {
    left = Math.min(left, x - slot.width / 2);
    right = Math.max(right, x + slot.width / 2);
  }
  return { left, right };
}

/** Joins each slot to the middle one of those before it, where that crosses no column. Long edges come first. */
function findColumns(rows: Slot[][], side: 'above' | 'below', isFromLeft: boolean): Columns {
  const top = new Map<Slot, Slot>();
  const taken = new Set<Slot>();
  const sign = isFromLeft ? 1 : -1;
  for (const row of rows) {
    let last = Number.NEGATIVE_INFINITY;
    const crossesLongEdge = findLongEdges(row, side);
    for (const slot of row) {
      top.set(slot, slot);
      const others = isFromLeft ? slot[side] : [...slot[side]].reverse();
      const middle = (others.length - 1) / 2;
      for (let i = Math.floor(middle); others.length > 0 && i <= Math.ceil(middle); i++) {
        const other = others[i];
        if (taken.has(other) || sign * other.index <= last || crossesLongEdge(slot, other)) continue;
        taken.add(other);
        top.set(slot, top.get(other)!);
        last = sign * other.index;
        break;
      }
    }
  }
  return top;
}

const isPassing = (slot: Slot, other: Slot | undefined): boolean => slot.cell.isEdge() && slot.cell === other?.cell;

/** Tells whether the line between two slots crosses an edge that passes both of their ranks. */
function findLongEdges(row: Slot[], side: 'above' | 'below'): (slot: Slot, other: Slot) => boolean {
  const byIndex = [...row].sort((a, b) => a.index - b.index);
  const leftOf: number[] = [];
  const rightOf: number[] = [];
  let bound = Number.NEGATIVE_INFINITY;
  for (const slot of byIndex) {
    leftOf.push(bound);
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

interface Column {
  x: number;
  /** The columns next to this one on some rank, with the distance to keep. */
  next: [Column, number][];
  waiting: number;
}

/** Packs the columns to the left, and then closes the gaps that this leaves in the middle. */
function placeColumns(rows: Slot[][], tops: Columns, distance: Distance): Map<Slot, number> {
  const columns = new Map<Slot, Column>();
  const columnOf = (slot: Slot): Column => {
    const key = tops.get(slot)!;
    let column = columns.get(key);
    if (!column) {
      column = { x: 0, next: [], waiting: 0 };
      columns.set(key, column);
    }
    return column;
  };
  for (const row of rows) {
    row.forEach((slot, i) => {
      const column = columnOf(slot);
      if (i === 0) return;
      columnOf(row[i - 1]).next.push([column, distance(row[i - 1], slot)]);
      column.waiting++;
    });
  }

  const order = [...columns.values()].filter(column => column.waiting === 0);
  for (const column of order) {
    for (const [next, apart] of column.next) {
      next.x = Math.max(next.x, column.x + apart);
      if (--next.waiting === 0) order.push(next);
    }
  }
  for (const column of order.reverse()) {
    const room = column.next.reduce((x, [next, apart]) => Math.min(x, next.x - apart), Number.POSITIVE_INFINITY);
    if (Number.isFinite(room)) column.x = Math.max(column.x, room);
  }
  return new Map([...tops.keys()].map(slot => [slot, columnOf(slot).x]));
}
