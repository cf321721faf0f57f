import { qzChildChange } from '../model/changes';
import type { qzCell } from '../model/qzCell';
import { qzUtils } from '../util/qzUtils';
import type { qzCodec } from './qzCodec';
import { qzObjectCodec } from './qzObjectCodec';

/**
 * The cells in the element, as one branch that is connected with nothing outside yet.
 *
 * A change is written as its edit has left the cells. So the branch may hold cells that the reader has elsewhere: later
 * changes of the edit move them there.
 */
const decodeBranch = (dec: qzCodec, node: Element): qzCell | null => {
  const isNew = (element: Element): boolean => dec.lookup(element.getAttribute('id') ?? '') === null;
  const elements = qzUtils.getChildNodes(node).filter((element, index) => index === 0 || isNew(element));
  const cells = elements.map(element => dec.decodeCell(element, false)!);
  // The change connects the edges when it inserts the branch
  const parents = cells.map(cell => cell.parent);
  for (const cell of cells) cell.parent = null;
  const branch = new Set(cells);
  cells.forEach((cell, index) => {
    const parent = parents[index];
    if (index > 0) (parent && branch.has(parent) ? parent : cells[0]).insert(cell);
  });
  return cells[0] ?? null;
};

/**
 * Executed changes of a cell's place. A cell that came into the model is written with everything in it, others by
 * their id.
 */
export class qzChildChangeCodec extends qzObjectCodec {
  constructor() {
    super(new qzChildChange(), ['model', 'child', 'previousIndex'], ['parent', 'previous'], {}, 'qzChildChange');
  }

  override afterEncode(enc: qzCodec, obj: qzChildChange, node: Element): Element {
    if (obj.previous === null && obj.parent !== null) enc.encodeCell(obj.child, node);
    else enc.setAttribute(node, 'child', obj.child.getId());
    return node;
  }

  override beforeDecode(dec: qzCodec, node: Element, obj: qzChildChange): Element {
    const id = node.getAttribute('child') ?? node.firstElementChild?.getAttribute('id');
    obj.child = (id ? dec.lookup(id) : null) ?? decodeBranch(dec, node);
    return node.cloneNode(false) as Element;
  }

  override afterDecode(_dec: qzCodec, node: Element, obj: qzChildChange): qzChildChange {
    // Without its parent the change would remove the cell
    const parent = node.getAttribute('parent');
    if (parent && obj.parent === null) throw new Error(`${parent}: Unknown parent`);
    obj.previous = obj.parent;
    obj.previousIndex = obj.index;
    return obj;
  }
}
