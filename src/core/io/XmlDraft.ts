import { qzConstants } from '../util/qzConstants';
import { qzUtils } from '../util/qzUtils';
import { xmlReferences } from './xmlReferences';

const writeValue = (value: string): string =>
  /[&<>"\t\n\r]/.test(value) ? value.replace(/[&<>"\t\n\r]/g, character => xmlReferences[character]) : value;

/** An element with as much as codecs ask of those that they write. */
class DraftElement {
  declare readonly nodeType: number;
  /** Names and values by turns. */
  private attributes: string[] = [];
  private readonly children: DraftElement[] = [];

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

  /** Adds the pieces of the same text that the browser has for an element of its own. */
  write(text: string[], starts: Map<string, string>): void {
    const { nodeName, attributes, children } = this;
    text.push('<', nodeName);
    for (let i = 0; i < attributes.length; i += 2) {
      const name = attributes[i];
      const start = starts.get(name) ?? ` ${name}="`;
      starts.set(name, start);
      text.push(start, writeValue(attributes[i + 1]), '"');
    }
    if (!children.length) {
      text.push('/>');
      return;
    }
    text.push('>');
    for (const child of children) child.write(text, starts);
    text.push('</', nodeName, '>');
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

  /** Without the characters that no parser accepts. */
  getText(element: Element): string {
    const text: string[] = [];
    (element as unknown as DraftElement).write(text, new Map());
    return qzUtils.zapGremlins(text.join(''));
  }
}
