import { qzCell } from '../model/qzCell';
import { qzGeometry } from '../model/qzGeometry';
import { qzUtils } from '../util/qzUtils';
import type { qzCodec } from './qzCodec';

/** Layers and plain containers, unlike what is drawn. */
const isStructure = (cell: qzCell): boolean => !cell.isVertex() && !cell.isEdge();

/** Adds a cell and everything below it to the set. */
const collect = (top: qzCell, cells: Set<qzCell>): void => {
  const rest = [top];
  for (let cell = rest.pop(); cell !== undefined; cell = rest.pop()) {
    if (cells.has(cell)) continue;
    cells.add(cell);
    for (const child of cell.children ?? []) rest.push(child);
  }
};

/** Ends at the edge itself or at something that is no cell of the tree become loose. */
const disconnectStrays = (cells: qzCell[], tree: Set<qzCell>): void => {
  for (const cell of cells) {
    for (const isSource of [true, false]) {
      const terminal = cell.getTerminal(isSource);
      if (terminal && (terminal === cell || !tree.has(terminal))) cell.removeFromTerminal(isSource);
    }
  }
};

/** Scripts that write diagrams leave out geometries that say nothing. Without one, an edge would never be drawn. */
const addMissingGeometries = (cells: qzCell[]): void => {
  for (const cell of cells) {
    if (!cell.isEdge() || cell.geometry) continue;
    cell.geometry = new qzGeometry();
    cell.geometry.relative = true;
  }
};

/**
 * Reads the cells in an element, which stand side by side and name their parents, as one sound tree and returns its
 * root: the first cell that names no parent. No cell gets lost: those without a parent, with an unknown one or in a
 * circle of parents go to the first layer. Returns null when there are no cells.
 */
export const decodeTree = (dec: qzCodec, element: Element): qzCell | null => {
  const withoutParent = new Set<qzCell>();
  const cells = qzUtils.getChildNodes(element).map(child => {
    const cell = dec.decodeCell(child)!;
    // Elements that are no cells are kept, but none of them holds the diagram
    if (dec.getCellElement(child)?.hasAttribute('parent') === false) withoutParent.add(cell);
    return cell;
  });
  if (cells.length === 0) return null;

  const root = cells.find(cell => withoutParent.has(cell) && isStructure(cell)) ?? new qzCell();
  const tree = new Set<qzCell>();
  collect(root, tree);
  const adopt = (parent: qzCell, cell: qzCell): void => {
    if (tree.has(cell)) return;
    parent.insert(cell);
    collect(cell, tree);
  };
  // What isn't drawn itself can only have been a layer
  for (const cell of cells) if (cell.parent === null && isStructure(cell)) adopt(root, cell);
  const lost = cells.filter(cell => !tree.has(cell));
  if (lost.length > 0) {
    const layer = root.children?.find(isStructure) ?? root.insert(new qzCell());
    for (const cell of lost) adopt(layer, cell);
  }
  disconnectStrays(cells, tree);
  addMissingGeometries(cells);
  return root;
};
