import type { qzCell } from '../../model/qzCell';
import type { Lanes } from './treeLanes';

/** Cells with more edges than this don't look out for others, nor do longer rows. */
export const MAX_NEIGHBOURS = 30;

/** The other ends of the edges that begin at a cell or, without `isSource`, end there. */
export const getChildNodes = (cell: qzCell, isSource: boolean): qzCell[] => {
  const found: qzCell[] = [];
  for (const edge of cell.edges ?? []) {
    const opposite = edge.getTerminal(!isSource);
    if (edge.getTerminal(isSource) === cell && opposite?.vertex && opposite !== cell) found.push(opposite);
  }
  return found;
};

const getNextRow = (row: Iterable<qzCell>, isSource: boolean): Set<qzCell> | null => {
  const next = new Set<qzCell>();
  for (const cell of row) {
    if ((cell.edges?.length ?? 0) > MAX_NEIGHBOURS) return null;
    for (const child of getChildNodes(cell, isSource)) next.add(child);
    if (next.size > MAX_NEIGHBOURS) return null;
  }
  return next;
};

/** How far up a tree is followed. */
const MAX_LEVELS = 4;

const findRowBelow = (node: qzCell, isSource: boolean): Set<qzCell> => {
  const ancestors = [node];
  while (ancestors.length < MAX_LEVELS) {
    const next = getChildNodes(ancestors[ancestors.length - 1], !isSource)[0];
    if (!next || ancestors.includes(next)) break;
    ancestors.push(next);
  }
  while (ancestors.length > 0) {
    let row: Set<qzCell> | null = new Set([ancestors[ancestors.length - 1]]);
    for (let i = 0; row && i < ancestors.length; i++) row = getNextRow(row, isSource);
    if (row) return row;
    ancestors.pop();
  }
  return new Set();
};

/**
 * Finds out which cells lie beside each other in trees. The edges of a tree begin at its root or, without `isSource`,
 * at its leaves. It remembers all answers, so that it serves only while no edge changes.
 */
export class TreeRows {
  private readonly rows = { true: new Map<qzCell, Set<qzCell>>(), false: new Map<qzCell, Set<qzCell>>() };
  readonly lanes = new Map<qzCell, Lanes>();

  /** What lies as deep in a tree as the children of a node, as far as that are few cells. */
  getBelow(node: qzCell, isSource: boolean): ReadonlySet<qzCell> {
    const rows = this.rows[`${isSource}`];
    const row = rows.get(node) ?? findRowBelow(node, isSource);
    rows.set(node, row);
    return row;
  }

  /** The row of a cell. */
  getAround(cell: qzCell, isSource: boolean): ReadonlySet<qzCell> {
    const parent = getChildNodes(cell, !isSource)[0];
    return parent ? this.getBelow(parent, isSource) : new Set();
  }
}
