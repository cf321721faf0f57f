import type { qzCell } from './qzCell';

/** Names a cell by its place: the indices of the children on the way from the root. */
export const qzCellPath = {
  PATH_SEPARATOR: '.',

  create(cell: qzCell | null): string {
    const indices: number[] = [];
    for (let child = cell; child?.parent; child = child.parent) indices.push(child.parent.getIndex(child));
    return indices.reverse().join(qzCellPath.PATH_SEPARATOR);
  },
};
