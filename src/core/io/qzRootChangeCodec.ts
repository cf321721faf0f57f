/*
 * Writes a root change with the new root's cells side by side in its element, and rebuilds their
 * tree before the other fields are read.
 */
import { qzRootChange } from '../model/changes';
import { decodeTree } from './cellTree';
import type { qzCodec } from './qzCodec';
import { qzObjectCodec } from './qzObjectCodec';

/** Executed changes of a model's root, with all cells of the new one. */
export class qzRootChangeCodec extends qzObjectCodec {
  constructor() {
    super(new qzRootChange(), ['model', 'root', 'previous'], [], {}, 'qzRootChange');
  }

  override afterEncode(enc: qzCodec, obj: qzRootChange, node: Element): Element {
    enc.encodeCell(obj.root, node);
    return node;
  }

  override beforeDecode(dec: qzCodec, node: Element, obj: qzRootChange): Element {
    obj.root = obj.previous = decodeTree(dec, node)!;
    // The shallow copy keeps the attributes but drops the cells, which decodeNode could not assign
    // to a field.
    return node.cloneNode(false) as Element;
  }
}
