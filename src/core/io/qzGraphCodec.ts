import { qzGraph } from '../view/qzGraph';
import type { qzCodec } from './qzCodec';
import { qzObjectCodec } from './qzObjectCodec';

const PARTS = ['model', 'stylesheet'];

/** A graph: its options, which have their defaults on the prototype, its stylesheet and its model. */
export class qzGraphCodec extends qzObjectCodec {
  constructor() {
    super(qzGraph.prototype, [], [], {}, 'qzGraph');
  }

  /** Everything else belongs to the window and to the running program. */
  override isExcluded(fieldName: string): boolean {
    return !(fieldName in this.template || PARTS.includes(fieldName));
  }

  /** Only into a graph that exists: a document must not open new ones. */
  override decode(dec: qzCodec, node: Element, into?: qzGraph | null): qzGraph | null {
    return into ? super.decode(dec, node, into) : null;
  }
}
