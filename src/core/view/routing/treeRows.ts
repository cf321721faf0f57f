import type { qzCell } from '../../model/qzCell';
import type { Lanes } from './treeLanes';

/** Cells with more edges than this don't look out for others, nor do longer rows. */
export const MAX_EDGES = 30;

/** The other end of an edge that begins at a cell or, without `isSource`, ends there; null if it leads to no other node. */
const getChildNode = (cell: qzCell, edge: qzCell, isSource: boolean): qzCell | null => {
  const opposite = edge.getTerminal(!isSource);
  return edge.getTerminal(isSource) === cell && opposite?.vertex && opposite !== cell ? opposite : null;
};

export const getChildNodes = (cell: qzCell, isSource: boolean): qzCell[] => {
  const nodes: qzCell[] = [];
  for (const edge of cell.edges ?? []) {
    const node = getChildNode(cell, edge, isSource);
    if (node) nodes.push(node);
  }
  return nodes;
};

const getOnlyChild = (cell: qzCell, isSource: boolean): qzCell | null => {
  const edges = cell.edges ?? [];
  if (edges.length > MAX_EDGES) return null;
  let only: qzCell | null = null;
  for (const edge of edges) {
    const node = getChildNode(cell, edge, isSource);
    if (node && only && node !== only) return null;
    only ??= node;
  }
  return only;
};

/** Ids end in a number that counts up. */
export const getEarlier = (one: qzCell, other: qzCell): qzCell => {
  const [a, b] = [one.id ?? '', other.id ?? ''];
  return a.length < b.length || (a.length === b.length && a < b) ? one : other;
};

/**
 * What a node hangs from. Of several edges the earliest counts, whatever their order at the node: that is another one once
 * the drawing is opened again.
 */
const getParentNode = (node: qzCell, isSource: boolean): qzCell | null => {
  let earliest: qzCell | null = null;
  for (const edge of node.edges ?? []) {
    if (getChildNode(node, edge, !isSource)) earliest = earliest ? getEarlier(earliest, edge) : edge;
  }
  return earliest?.getTerminal(isSource) ?? null;
};

type Row = Set<qzCell> | null;

const getNextRow = (row: Iterable<qzCell>, isSource: boolean): Row => {
  const next = new Set<qzCell>();
  for (const cell of row) {
    if ((cell.edges?.length ?? 0) > MAX_EDGES) return null;
    for (const child of getChildNodes(cell, isSource)) next.add(child);
    if (next.size > MAX_EDGES) return null;
  }
  return next;
};

const isPartOf = (cells: ReadonlySet<qzCell>, others: ReadonlySet<qzCell>): boolean => {
  for (const cell of cells) if (!others.has(cell)) return false;
  return true;
};

/** How far up a tree is followed. */
const MAX_LEVELS = 4;

/** A node with those above it, the nearest first. */
const getAncestors = (node: qzCell, isSource: boolean): qzCell[] => {
  const ancestors = [node];
  while (ancestors.length < MAX_LEVELS) {
    const next = getParentNode(ancestors[ancestors.length - 1], isSource);
    if (!next || ancestors.includes(next)) break;
    ancestors.push(next);
  }
  return ancestors;
};

/**
 * Finds out which cells lie beside each other in trees. The edges of a tree begin at its root or, without `isSource`,
 * at its leaves. It remembers all answers, so that it serves only while no edge changes.
 */
export class TreeRows {
  private readonly rows = { true: new Map<qzCell, Set<qzCell>>(), false: new Map<qzCell, Set<qzCell>>() };
  /** The rows at each depth below a node, beginning with itself; null for long ones. Many nodes ask for the same. */
  private readonly levels = { true: new Map<qzCell, Row[]>(), false: new Map<qzCell, Row[]>() };
  private readonly beside = new Map<qzCell, ReadonlySet<qzCell>>();
  readonly lanes = new Map<qzCell, Lanes>();
  /** From where to where nodes and their children lie along each axis. */
  readonly spans = { x: new Map<qzCell, [number, number]>(), y: new Map<qzCell, [number, number]>() };

  /** What lies as deep in a tree as the children of a node, as far as that are few cells. */
  getBelow(node: qzCell, isSource: boolean): ReadonlySet<qzCell> {
    const rows = isSource ? this.rows.true : this.rows.false;
    const known = rows.get(node);
    if (known) return known;
    const row = this.findBelow(node, isSource);
    rows.set(node, row);
    return row;
  }

  private findBelow(node: qzCell, isSource: boolean): Set<qzCell> {
    const parent = getParentNode(node, isSource);
    const own = parent && (isSource ? this.rows.true : this.rows.false).get(parent);
    // In a chain, which most flow charts are, a node that is alone in its row has the next one for itself
    if (own?.size === 1 && node.edges!.length <= MAX_EDGES) return new Set(getChildNodes(node, isSource));
    const ancestors = getAncestors(node, isSource);
    for (let depth = ancestors.length; depth > 0; depth--) {
      const row = this.getLevel(ancestors[depth - 1], depth, isSource);
      if (row) return row;
    }
    return new Set();
  }

  private getLevel(top: qzCell, depth: number, isSource: boolean): Row {
    // Where a tree has one branch only, its rows are those of the nodes further down, which others ask for as well
    let node = top;
    let left = depth;
    for (let next = getOnlyChild(node, isSource); next && left > 0; next = getOnlyChild(node, isSource)) {
      node = next;
      left--;
    }
    return this.getLevels(node, left, isSource)[left];
  }

  /**
   * The rows of all nodes whose edges may run elsewhere when a node moves: those that it stands in itself, and those of
   * what it hangs from.
   */
  *getRowsAround(node: qzCell, isSource: boolean): Generator<Row> {
    const above = this.getLevels(node, MAX_LEVELS + 1, !isSource);
    for (let distance = 1; distance < above.length; distance++) {
      for (const ancestor of above[distance] ?? []) {
        yield this.getLevel(ancestor, distance, isSource);
        yield this.getLevel(ancestor, distance - 1, isSource);
      }
    }
  }

  /** The same for a node that has got or lost an edge, which brings all below beside other nodes. */
  *getRelatives(node: qzCell, isSource: boolean): Generator<Row> {
    for (const row of this.getLevels(node, MAX_LEVELS, !isSource)) {
      for (const ancestor of row ?? []) yield* this.getLevels(ancestor, MAX_LEVELS, isSource);
    }
  }

  private getLevels(top: qzCell, depth: number, isSource: boolean): Row[] {
    const known = isSource ? this.levels.true : this.levels.false;
    let levels = known.get(top);
    if (!levels) {
      levels = [new Set([top])];
      known.set(top, levels);
    }
    while (levels.length <= depth) {
      const last = levels[levels.length - 1];
      levels.push(last && getNextRow(last, isSource));
    }
    return levels;
  }

  /** The rows of a cell in the trees whose edges lead to it and in those whose edges lead away. */
  getBeside(cell: qzCell): ReadonlySet<qzCell> {
    const known = this.beside.get(cell);
    if (known) return known;
    const [above, below] = [this.getAround(cell, true), this.getAround(cell, false)];
    // Leaves have no row of the second kind, so that most cells of a tree share theirs
    const row = isPartOf(below, above) ? above : new Set([...above, ...below]);
    this.beside.set(cell, row);
    return row;
  }

  /** The row of a cell. */
  getAround(cell: qzCell, isSource: boolean): ReadonlySet<qzCell> {
    const parent = getParentNode(cell, isSource);
    return parent ? this.getBelow(parent, isSource) : new Set();
  }
}
