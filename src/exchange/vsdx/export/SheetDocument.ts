/*
 * Builds an XML tree from plain objects and strings and writes it as text. Elements start without
 * a parent; `append`, `prepend` and `replaceWith` pass them through `adopt`, which takes them from
 * their old parent first, so that each stands in one place. `write` walks the tree and collects
 * pieces in one array, which `toText` joins. `finish` does the same early for one element and then
 * drops its attributes and content.
 */
import { xmlReferences } from '../../../core/io/xmlReferences';

type Child = SheetElement | string;

/**
 * The second pattern is built only for text that needs it. Line ends become `\n` first, so `\r` is
 * never looked up; it is in the patterns to bring such text here.
 */
const escapeText = (text: string, special: RegExp): string =>
  text.search(special) < 0
    ? text
    : text.replace(/\r\n?/g, '\n').replace(new RegExp(special, 'g'), character => xmlReferences[character]);
const specialInText = /[&<>\r]/;
const specialInValue = /[&<>"\t\n\r]/;

/** An element of a `SheetDocument`. Its operations are those of the browser's elements. */
export class SheetElement {
  private parent: SheetElement | null = null;
  /** Names and values in turn. */
  private readonly attributes: string[] = [];
  private readonly content: Child[] = [];
  /**
   * Null until `finish`; from then on `write` gives this text alone.
   */
  private text: string | null = null;

  constructor(
    readonly ownerDocument: SheetDocument,
    readonly nodeName: string,
  ) {}

  get firstChild(): Child | null {
    return this.content[0] ?? null;
  }

  /**
   * A new array each time, so children may be removed while going over it.
   */
  get children(): SheetElement[] {
    return this.content.filter(child => typeof child !== 'string');
  }

  get childElementCount(): number {
    return this.children.length;
  }

  getAttribute(name: string): string | null {
    const { attributes } = this;
    for (let i = 0; i < attributes.length; i += 2) if (attributes[i] === name) return attributes[i + 1];
    return null;
  }

  /**
   * The search stops at the name or at the end, so a known name keeps its place and a new one is
   * added last.
   */
  setAttribute(name: string, value: string): void {
    const { attributes } = this;
    let i = 0;
    while (i < attributes.length && attributes[i] !== name) i += 2;
    attributes[i] = name;
    attributes[i + 1] = value;
  }

  setAttributeNS(_namespace: string, name: string, value: string): void {
    this.setAttribute(name, value);
  }

  private adopt(children: Child[]): Child[] {
    for (const child of children) {
      if (typeof child === 'string') continue;
      child.remove();
      child.parent = this;
    }
    return children;
  }

  append(...children: Child[]): void {
    this.content.push(...this.adopt(children));
  }

  prepend(...children: Child[]): void {
    this.content.unshift(...this.adopt(children));
  }

  remove(): void {
    const siblings = this.parent?.content;
    siblings?.splice(siblings.indexOf(this), 1);
    this.parent = null;
  }

  replaceWith(other: SheetElement): void {
    const { parent } = this;
    if (!parent || other === this) return;
    // Adopting comes before the index is looked up: if `other` was an earlier sibling, its removal
    // moves this element forward by one.
    parent.adopt([other]);
    parent.content[parent.content.indexOf(this)] = other;
    this.parent = null;
  }

  /** Keeps the text instead of what it is made of. Nothing may change any more. */
  finish(): void {
    const pieces: string[] = [];
    this.write(pieces);
    this.text = pieces.join('');
    this.content.length = 0;
    this.attributes.length = 0;
  }

  /** Appends its text to `pieces`. */
  write(pieces: string[]): void {
    if (this.text !== null) {
      pieces.push(this.text);
      return;
    }
    let start = `<${this.nodeName}`;
    const { attributes } = this;
    for (let i = 0; i < attributes.length; i += 2) {
      start += ` ${attributes[i]}="${escapeText(attributes[i + 1], specialInValue)}"`;
    }
    // An empty string as a child still counts as content and gives a start and an end tag.
    if (!this.content.length) {
      pieces.push(`${start}/>`);
      return;
    }
    pieces.push(`${start}>`);
    for (const child of this.content) {
      if (typeof child === 'string') pieces.push(escapeText(child, specialInText));
      else child.write(pieces);
    }
    pieces.push(`</${this.nodeName}>`);
  }
}

/**
 * A document that is only there to be written: pages have millions of elements, for which those of the browser take
 * several times as long. All elements are in the namespace of the root.
 */
export class SheetDocument {
  readonly documentElement: SheetElement;

  constructor(namespace: string, rootName: string) {
    this.documentElement = this.createElementNS(namespace, rootName);
    // Only the root writes the namespace; the elements within inherit it, which is why
    // `createElementNS` can ignore its own.
    this.documentElement.setAttribute('xmlns', namespace);
  }

  createElementNS(_namespace: string, name: string): SheetElement {
    return new SheetElement(this, name);
  }

  toText(): string {
    const pieces: string[] = [];
    this.documentElement.write(pieces);
    return pieces.join('');
  }
}
