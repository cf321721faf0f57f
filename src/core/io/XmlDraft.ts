import { qzConstants } from '../util/qzConstants';
import { qzUtils } from '../util/qzUtils';
import { xmlReferences } from './xmlReferences';

const writeValue = (value: string): string =>
  /[&<>"\t\n\r]/.test(value) ? value.replace(/[&<>"\t\n\r]/g, character => xmlReferences[character]) : value;

/** The length of a piece of text, in characters. */
const PIECE = 0x10000;

/** An element with as much as codecs ask of those that they write. */
class DraftElement {
  declare readonly nodeType: number;
  /** Names and values by turns. */
  private attributes: string[] = [];
  readonly children: DraftElement[] = [];

  constructor(readonly nodeName: string) {}

  private find(name: string): number {
    const { attributes } = this;
    for (let i = 0; i < attributes.length; i += 2) if (attributes[i] === name) return i;
    return -1;
  }

  getAttributeNames(): string[] {
    return this.attributes.filter((_, i) => i % 2 === 0);
  }

  getAttribute(name: string): string | null {
    const at = this.find(name);
    return at < 0 ? null : this.attributes[at + 1];
  }

  setAttribute(name: string, value: string): void {
    const at = this.find(name);
    if (at < 0) this.attributes.push(name, value);
    else this.attributes[at + 1] = value;
  }

  removeAttribute(name: string): void {
    const at = this.find(name);
    if (at >= 0) this.attributes.splice(at, 2);
  }

  appendChild(child: DraftElement): DraftElement {
    this.children.push(child);
    return child;
  }

  copy(): DraftElement {
    const copy = new DraftElement(this.nodeName);
    copy.attributes = [...this.attributes];
    copy.children.push(...this.children.map(child => child.copy()));
    return copy;
  }

  getStart(): string {
    const { nodeName, attributes } = this;
    let text = `<${nodeName}`;
    for (let i = 0; i < attributes.length; i += 2) text += ` ${attributes[i]}="${writeValue(attributes[i + 1])}"`;
    return this.children.length ? `${text}>` : `${text}/>`;
  }

  getEnd(): string {
    return this.children.length ? `</${this.nodeName}>` : '';
  }
}
Object.assign(DraftElement.prototype, { nodeType: qzConstants.NODETYPE_ELEMENT });

/**
 * Makes elements that are only to be written as text. The browser takes several times as long for its own, most of the
 * time of writing a large diagram.
 */
export class XmlDraft {
  createElement(name: string): Element {
    return new DraftElement(name) as unknown as Element;
  }

  importNode(element: Element): Element {
    return (element as unknown as DraftElement).copy() as unknown as Element;
  }

  /**
   * The same text that the browser has for an element of its own, without the characters that no parser accepts. It
   * comes in pieces, since that of a large diagram would take tens of megabytes.
   */
  *getTexts(element: Element): Iterable<string> {
    let text = '';
    const rest: (DraftElement | string)[] = [element as unknown as DraftElement];
    for (let next = rest.pop(); next !== undefined; next = rest.pop()) {
      if (typeof next === 'string') text += next;
      else {
        text += next.getStart();
        rest.push(next.getEnd());
        for (const child of next.children.toReversed()) rest.push(child);
      }
      if (text.length < PIECE) continue;
      yield qzUtils.zapGremlins(text);
      text = '';
    }
    yield qzUtils.zapGremlins(text);
  }
}
