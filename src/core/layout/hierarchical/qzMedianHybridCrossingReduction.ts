import type { qzCell } from '../../model/qzCell';
import type { qzHierarchicalLayout } from '../qzHierarchicalLayout';
import { MedianCellSorter } from './MedianCellSorter';
import type { qzGraphAbstractHierarchyCell } from './qzGraphAbstractHierarchyCell';
import type { qzGraphHierarchyModel } from './qzGraphHierarchyModel';
import { qzHierarchicalLayoutStage } from './qzHierarchicalLayoutStage';

/** A cell on a rank, with what it is connected to on the next ones. */
interface Entry {
  sorter: MedianCellSorter;
  /** Place on the rank, from the left. */
  index: number;
  above: Connections;
  below: Connections;
}

interface Connections {
  entries: Entry[];
  /** The places of the entries from left to right, as they were when they were last looked up. */
  places: number[];
}

type Side = 'above' | 'below';

const MAX_SWEEPS = 24;
/** Sweeps in a row that may bring next to nothing. */
const PATIENCE = 4;
const PROGRESS = 0.99;
const MAX_EXCHANGES = 4;

const ascending = (a: number, b: number): number => a - b;

/** The places that a cell is connected to, from left to right. The same list is used each time. */
const getPlaces = ({ entries, places }: Connections): number[] => {
  for (let i = 0; i < entries.length; i++) places[i] = entries[i].index;
  return entries.length > 1 ? places.sort(ascending) : places;
};

const median = (places: number[]): number => {
  const middle = places.length >> 1;
  return places.length % 2 === 1 ? places[middle] : (places[middle - 1] + places[middle]) / 2;
};

/** How often the lines to these places cross when the first cell stands left of the second one. */
const countBetween = (left: number[], right: number[]): number => {
  let count = 0;
  let passed = 0;
  for (const place of left) {
    while (passed < right.length && right[passed] < place) passed++;
    count += passed;
  }
  return count;
};

/** Orders the cells on the ranks, so that few edges cross. The order from before stays where it's as good. */
export class qzMedianHybridCrossingReduction extends qzHierarchicalLayoutStage {
  layout: qzHierarchicalLayout;

  constructor(layout: qzHierarchicalLayout) {
    super();
    this.layout = layout;
  }

  override execute(_parent: qzCell | null): void {
    const model = this.layout.getModel()!;
    const rows = createRows(model);
    let best = countCrossings(rows);
    let order = [...rows];
    let idle = 0;
    for (let sweep = 0; best > 0 && sweep < MAX_SWEEPS && idle < PATIENCE; sweep++) {
      sortByMedians(rows, sweep % 2 === 0);
      exchangeNeighbours(rows);
      const crossings = countCrossings(rows);
      idle = crossings < best * PROGRESS ? 0 : idle + 1;
      if (crossings >= best) continue;
      best = crossings;
      order = [...rows];
    }
    order.forEach((row, i) => {
      const layer = model.maxRank - i;
      const cells = row.map(entry => entry.sorter.cell as qzGraphAbstractHierarchyCell);
      model.ranks.set(layer, cells);
      cells.forEach((cell, index) => {
        cell.setGeneralPurposeVariable(layer, index);
      });
    });
  }
}

/** The ranks from above. */
function createRows(model: qzGraphHierarchyModel): Entry[][] {
  const rows: Entry[][] = [];
  for (let layer = model.maxRank; layer >= 0; layer--) {
    const row = model.ranks.get(layer)!.map((cell, index): Entry => {
      const sorter = Object.assign(new MedianCellSorter(), { cell });
      return { sorter, index, above: { entries: [], places: [] }, below: { entries: [], places: [] } };
    });
    const last = rows.at(-1);
    for (const entry of last ?? []) {
      for (const cell of (entry.sorter.cell as qzGraphAbstractHierarchyCell).getConnectedCells(layer + 1, false)) {
        const other = row[cell.getGeneralPurposeVariable(layer)];
        entry.below.entries.push(other);
        other.above.entries.push(entry);
      }
    }
    rows.push(row);
  }
  return rows;
}

const setRow = (rows: Entry[][], at: number, row: Entry[]): void => {
  rows[at] = row;
  row.forEach((entry, i) => {
    entry.index = i;
  });
};

/** Puts the cells of each rank below, or above, the middle of what they are connected to. */
function sortByMedians(rows: Entry[][], isDownwards: boolean): void {
  const side: Side = isDownwards ? 'above' : 'below';
  for (let i = 1; i < rows.length; i++) {
    const at = isDownwards ? i : rows.length - 1 - i;
    const row = rows[at];
    if (row.length < 2) continue;
    const connected = row.filter(entry => entry[side].entries.length > 0);
    for (const { sorter, [side]: connections } of connected) sorter.medianValue = median(getPlaces(connections));
    connected.sort((a, b) => MedianCellSorter.compare(a.sorter, b.sorter));
    // Cells without a connection on this side keep their place.
    let next = 0;
    setRow(
      rows,
      at,
      row.map(entry => (entry[side].entries.length > 0 ? connected[next++] : entry)),
    );
  }
}

/** Exchanges neighbours on a rank as long as that saves crossings. */
function exchangeNeighbours(rows: Entry[][]): void {
  let changed = new Set(rows.keys());
  for (let round = 0; changed.size > 0 && round < MAX_EXCHANGES; round++) {
    const again = new Set<number>();
    for (const at of changed) {
      if (!exchangeInRow(rows, at)) continue;
      for (const near of [at - 1, at, at + 1]) if (rows[near]) again.add(near);
    }
    changed = again;
  }
}

function exchangeInRow(rows: Entry[][], at: number): boolean {
  if (rows[at].length < 2) return false;
  const row = [...rows[at]];
  for (const entry of row) for (const side of ['above', 'below'] as const) getPlaces(entry[side]);
  let hasChanged = false;
  for (let i = 1; i < row.length; i++) {
    const [left, right] = [row[i - 1], row[i]];
    const now = countCrossingsOf(left, right);
    if (now === 0 || countCrossingsOf(right, left) >= now) continue;
    row[i - 1] = right;
    row[i] = left;
    hasChanged = true;
  }
  if (hasChanged) setRow(rows, at, row);
  return hasChanged;
}

const countCrossingsOf = (left: Entry, right: Entry): number =>
  countBetween(left.above.places, right.above.places) + countBetween(left.below.places, right.below.places);

function countCrossings(rows: Entry[][]): number {
  return rows.slice(1).reduce((count, below, i) => {
    if (rows[i].length < 2 || below.length < 2) return count;
    const places = rows[i].flatMap(entry => getPlaces(entry.below));
    return count + countInversions(places, below.length);
  }, 0);
}

/** Counts the pairs of which the greater one comes first, by a tree of partial sums. */
function countInversions(places: number[], size: number): number {
  const sums = new Int32Array(size + 1);
  let inversions = 0;
  places.forEach((place, seen) => {
    let notGreater = 0;
    for (let i = place + 1; i > 0; i -= i & -i) notGreater += sums[i];
    inversions += seen - notGreater;
    for (let i = place + 1; i <= size; i += i & -i) sums[i]++;
  });
  return inversions;
}
