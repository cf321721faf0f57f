import { copyElement } from './elementValue';
import type { qzCodec } from './qzCodec';
import { qzCodecRegistry } from './qzCodecRegistry';
import { qzObjectCodec } from './qzObjectCodec';

/**
 * Executed changes of one cell. A change is read as it was before its execution, so that executing it applies the
 * same to the reader's model; whoever reads it sets its `model`.
 */
export class qzChangeCodec extends qzObjectCodec {
  /** The field with the state that the change applies. */
  variable: string;

  constructor(name: string, template: object, variable: string, idrefs: string[] = []) {
    super(template, ['model', 'previous'], ['cell', ...idrefs], {}, name);
    this.variable = variable;
  }

  override decodeChild(dec: qzCodec, child: Element, obj: any): void {
    // The value of a cell may be an element of any name
    const isValue = child.getAttribute('as') === 'value' && child.nodeName !== 'add';
    if (!isValue || qzCodecRegistry.getCodec(child.nodeName) !== null) {
      super.decodeChild(dec, child, obj);
      return;
    }
    obj.value = copyElement(child, true);
    obj.value.removeAttribute('as');
  }

  override afterDecode(_dec: qzCodec, _node: Element, obj: any): any {
    obj.previous = obj[this.variable];
    return obj;
  }
}
