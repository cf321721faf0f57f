import { qzUtils } from '../util/qzUtils';
import { qzStyleRegistry } from '../view/qzStyleRegistry';
import { qzStylesheet } from '../view/qzStylesheet';
import type { qzCodec } from './qzCodec';
import { qzObjectCodec } from './qzObjectCodec';

/**
 * Themes. Each entry is a named style, written like the style of a cell; "defaultVertex" and "defaultEdge" replace
 * the defaults. Entries may build on the ones before them by naming them:
 *
 *     <qzStylesheet>
 *       <add as="defaultVertex" value="shape=rectangle;perimeter=rectanglePerimeter;fillColor=#FFFFFF"/>
 *       <add as="text" value="fillColor=none;strokeColor=none;align=left"/>
 *       <add as="title" value="text;fontSize=18"/>
 *     </qzStylesheet>
 */
export class qzStylesheetCodec extends qzObjectCodec {
  constructor() {
    super(new qzStylesheet(), [], [], {}, 'qzStylesheet');
  }

  override encode(enc: qzCodec, obj: qzStylesheet): Element {
    const node = enc.document.createElement(this.getName());
    for (const [name, style] of Object.entries(obj.styles)) {
      const entry = node.appendChild(enc.document.createElement('add'));
      enc.setAttribute(entry, 'as', name);
      const tokens = Object.entries(style).map(
        ([key, value]) => `${key}=${typeof value === 'function' ? qzStyleRegistry.getName(value) : value}`,
      );
      enc.setAttribute(entry, 'value', tokens.join(';'));
    }
    return node;
  }

  override decode(_dec: qzCodec, node: Element, into?: qzStylesheet | null): qzStylesheet {
    const stylesheet = into ?? (this.cloneTemplate() as qzStylesheet);
    for (const entry of qzUtils.getChildNodes(node)) {
      const name = entry.getAttribute('as');
      const value = entry.getAttribute('value');
      // "none" stays: it switches off what the default of the cell has
      if (name && value !== null) stylesheet.putCellStyle(name, stylesheet.getCellStyle(value, {}, false));
    }
    return stylesheet;
  }
}
