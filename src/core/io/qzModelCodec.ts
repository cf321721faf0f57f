import { qzGraphModel } from '../model/qzGraphModel';
import { qzUtils } from '../util/qzUtils';
import { decodeTree } from './cellTree';
import type { qzCodec } from './qzCodec';
import { qzObjectCodec } from './qzObjectCodec';

/** A model: an element "root" with the cells side by side, each naming its parent. */
export class qzModelCodec extends qzObjectCodec {
  constructor() {
    super(new qzGraphModel(), [], [], {}, 'qzGraphModel');
  }

  override encode(enc: qzCodec, obj: qzGraphModel): Element {
    const node = enc.document.createElement(this.getName());
    enc.encodeCell(obj.getRoot(), node.appendChild(enc.document.createElement('root')));
    return node;
  }

  /** The given model stays as it is when the reading fails. */
  override decode(dec: qzCodec, node: Element, into?: qzGraphModel | null): qzGraphModel {
    const cells = qzUtils.getChildNodes(node).find(child => child.nodeName === 'root');
    if (cells === undefined) return into ?? new qzGraphModel();
    const root = decodeTree(dec, cells);
    if (into == null) return new qzGraphModel(root);
    into.setRoot(root ?? into.createRoot());
    return into;
  }
}
