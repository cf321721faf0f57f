import { qzCell } from '../model/qzCell';
import { qzGeometry } from '../model/qzGeometry';
import { qzConstants } from '../util/qzConstants';
import { qzUtils } from '../util/qzUtils';
import { copyElement } from './elementValue';
import type { qzCodec } from './qzCodec';
import { qzObjectCodec } from './qzObjectCodec';

/** Follow from the parents and terminals of other cells, or belong to the view. */
const NOT_WRITTEN = ['children', 'edges', 'overlays'];

const isElement = (value: any): value is Element => value?.nodeType === qzConstants.NODETYPE_ELEMENT;

/**
 * Cells. When the value is an element, it is written around the cell's element and takes the id:
 * `<UserObject id="2" label="A"><qzCell vertex="1" …/></UserObject>`.
 */
export class qzCellCodec extends qzObjectCodec {
  constructor() {
    super(new qzCell(), NOT_WRITTEN, ['parent', 'source', 'target'], {}, 'qzCell');
    this.order = ['vertex', 'edge', 'connectable', 'visible', 'collapsed', 'parent', 'source', 'target'];
    this.fieldClasses = { geometry: qzGeometry, style: String, parent: qzCell, source: qzCell, target: qzCell };
  }

  override isCellCodec(): boolean {
    return true;
  }

  override encodeValue(enc: qzCodec, obj: any, fieldName: string | null, value: any, node: Element): void {
    if (fieldName !== 'value' || !isElement(value)) super.encodeValue(enc, obj, fieldName, value, node);
  }

  override afterEncode(enc: qzCodec, obj: any, node: Element): Element {
    if (!isElement(obj.value)) return node;
    const wrapper = qzUtils.importNode(enc.document, obj.value as Element, true);
    node.removeAttribute('id');
    enc.setAttribute(wrapper, 'id', obj.id);
    wrapper.appendChild(node);
    return wrapper;
  }

  override beforeDecode(dec: qzCodec, node: Element, obj: any): Element | null {
    obj.id = node.getAttribute('id') || null;
    const inner = dec.getCellElement(node);
    if (inner === node) return node;
    const value = copyElement(node, false);
    value.removeAttribute('id');
    for (const child of node.childNodes) {
      // Blanks between elements come from indentation
      const isBlank = child.nodeType === qzConstants.NODETYPE_TEXT && child.nodeValue!.trim() === '';
      if (child !== inner && !isBlank) value.appendChild(copyElement(child, true));
    }
    obj.value = value;
    return inner;
  }
}
