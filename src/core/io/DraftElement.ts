/*
 * Keeps the name, attributes and children of an element in plain arrays and writes its tags.
 * Attribute values are stored raw and escaped by getStart, whereas text among the children must be
 * escaped before it is added. The start and end tags come from separate methods, so that the
 * caller walks through the children in between.
 */
import { qzConstants } from '../util/qzConstants';
import { xmlReferences } from './xmlReferences';

/**
 * Parsers turn raw tabs and line breaks in attributes into spaces, so these are escaped too. The
 * test first spares plain values the replacement.
 */
const writeValue = (value: string): string =>
  /[&<>"\t\n\r]/.test(value) ? value.replace(/[&<>"\t\n\r]/g, character => xmlReferences[character]) : value;

/** An element that is only to be written as text, with as much as codecs ask of those that they write. */
export class DraftElement {
  /**
   * With declare, no field is created that would hide the value on the prototype, set below the
   * class.
   */
  declare readonly nodeType: number;
  /** Names and values by turns. */
  protected attributes: string[] = [];
  /** Elements, and text as it stands in XML. */
  readonly children: (DraftElement | string)[] = [];

  constructor(readonly nodeName: string) {}

  /** A copy of an element of the browser. */
  static from(element: Element): DraftElement {
    const copy = new DraftElement(element.nodeName);
    for (const { name, value } of element.attributes) copy.attributes.push(name, value);
    for (const child of element.childNodes) copy.children.push(new XMLSerializer().serializeToString(child));
    return copy;
  }

  private find(name: string): number {
    const { attributes } = this;
    // Steps over the values, so that one equal to the name isn't taken for it.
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
    // A new value keeps the place of the old one, as in the browser.
    if (at < 0) this.attributes.push(name, value);
    else this.attributes[at + 1] = value;
  }

  removeAttribute(name: string): void {
    const at = this.find(name);
    if (at >= 0) this.attributes.splice(at, 2);
  }

  appendChild<T extends DraftElement>(child: T): T {
    // Unlike in the DOM, the child isn't taken away from an earlier parent.
    this.children.push(child);
    return child;
  }

  copy(): DraftElement {
    const copy = new DraftElement(this.nodeName);
    copy.attributes = [...this.attributes];
    copy.children.push(...this.children.map(child => (typeof child === 'string' ? child : child.copy())));
    return copy;
  }

  getStart(): string {
    const { nodeName, attributes } = this;
    let text = `<${nodeName}`;
    for (let i = 0; i < attributes.length; i += 2) text += ` ${attributes[i]}="${writeValue(attributes[i + 1])}"`;
    // Must agree with getEnd, so no first child may be added between the two calls.
    return this.children.length ? `${text}>` : `${text}/>`;
  }

  getEnd(): string {
    return this.children.length ? `</${this.nodeName}>` : '';
  }
}
Object.assign(DraftElement.prototype, { nodeType: qzConstants.NODETYPE_ELEMENT });
