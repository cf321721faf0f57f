import { qzCodec } from '../../core/io/qzCodec';
import type { qzCell } from '../../core/model/qzCell';

/** References are written as ids, which a cell may get anew when it moves to another page. */
const refer = (cell: qzCell | null): qzCell | null => cell && ({ id: cell.id } as qzCell);

function capture(cell: qzCell): qzCell {
  const copy: qzCell = Object.assign(new (cell.constructor as new () => qzCell)(), cell);
  copy.value = cell.cloneValue();
  copy.geometry = cell.geometry?.clone() ?? null;
  copy.parent = refer(cell.parent);
  copy.source = refer(cell.source);
  copy.target = refer(cell.target);
  copy.children = copy.edges = copy.overlays = null;
  return copy;
}

/**
 * Copies of a cell and all below it, in the order of files. Copying takes a tenth of the time that writing them does,
 * and what happens to the cells afterwards doesn't matter.
 */
export function captureCells(top: qzCell): qzCell[] {
  const copies: qzCell[] = [];
  const rest = [top];
  for (let cell = rest.pop(); cell !== undefined; cell = rest.pop()) {
    copies.push(capture(cell));
    for (const child of cell.children?.toReversed() ?? []) rest.push(child);
  }
  return copies;
}

/** Makes the elements of cells when they are asked for. */
export function* encodeCells(cells: qzCell[]): Generator<Element> {
  const codec = new qzCodec();
  for (const cell of cells) {
    const element = codec.encode(cell);
    if (element) yield element;
  }
}
