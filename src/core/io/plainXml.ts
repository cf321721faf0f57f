import { qzConstants } from '../util/qzConstants';
import { qzUtils } from '../util/qzUtils';

/**
 * What a diagram usually consists of. Whatever else stands in a text is left to the browser's parser, and so to codecs
 * that may ask more of an element than is offered here.
 */
const usualElements = new Map(
  ['qzGraphModel', 'root', 'qzCell', 'UserObject', 'object', 'qzGeometry', 'qzRectangle', 'qzPoint', 'Array'].map(
    name => [name, name],
  ),
);

const entities: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };

/** Browsers refuse what is nested much deeper, and so does the stack of whoever walks through it. */
const DEEPEST = 1000;

const SPACE = 32;
const QUOTE = 34;
const AMPERSAND = 38;
const SLASH = 47;
const LESS = 60;
const EQUALS = 61;
const GREATER = 62;

/**
 * An element with what is asked of those that are read and printed. The browser takes ten times as long to make its own.
 */
export class PlainElement {
  declare readonly nodeType: number;
  firstElementChild: PlainElement | null = null;
  nextElementSibling: PlainElement | null = null;

  constructor(
    readonly ownerDocument: PlainDocument,
    readonly nodeName: string,
    private readonly names: string[],
    private readonly values: string[],
  ) {}

  getAttribute(name: string): string | null {
    return this.values[this.names.indexOf(name)] ?? null;
  }

  hasAttribute(name: string): boolean {
    return this.names.includes(name);
  }

  getAttributeNames(): string[] {
    return this.names;
  }

  get firstChild(): PlainElement | null {
    return this.firstElementChild;
  }

  get nextSibling(): PlainElement | null {
    return this.nextElementSibling;
  }

  hasChildNodes(): boolean {
    return this.firstElementChild !== null;
  }

  get childNodes(): PlainElement[] {
    const children: PlainElement[] = [];
    for (let child = this.firstElementChild; child; child = child.nextElementSibling) children.push(child);
    return children;
  }

  /** Only those that can be read here: most are asked for to find out that there are none. */
  getElementsByTagName(name: string): PlainElement[] {
    if (!usualElements.has(name)) return [];
    const found = (element: PlainElement): PlainElement[] => (element.nodeName === name ? [element] : []);
    return this.childNodes.flatMap(child => [...found(child), ...child.getElementsByTagName(name)]);
  }

  /** The same as an element of the browser. */
  copyInto(document: Document, deep: boolean): Element {
    const element = document.createElement(this.nodeName);
    for (const [i, name] of this.names.entries()) element.setAttribute(name, this.values[i]);
    if (deep) element.append(...this.childNodes.map(child => child.copyInto(document, true)));
    return element;
  }
}
Object.assign(PlainElement.prototype, { nodeType: qzConstants.NODETYPE_ELEMENT });

interface PlainDocument {
  documentElement: PlainElement | null;
}

class UnusualXml extends Error {}

function decodeReference(_text: string, name?: string, decimal?: string, hexadecimal?: string): string {
  if (name !== undefined && Object.hasOwn(entities, name)) return entities[name];
  const code = decimal ? Number.parseInt(decimal, 10) : Number.parseInt(hexadecimal ?? '', 16);
  const character = code <= 0x10ffff ? qzUtils.zapGremlins(String.fromCodePoint(code)) : '';
  if (character === '') throw new UnusualXml();
  return character;
}

const decodeReferences = (value: string): string =>
  value.replace(/&(?:([a-z]+);|#(\d+);|#x([\da-fA-F]+);)?/g, decodeReference);

const isBlank = (code: number): boolean => code === SPACE || code === 10 || code === 9 || code === 13;

class Reader {
  private at = 0;
  private readonly document: PlainDocument = { documentElement: null };
  // The same object for texts that are equal: that takes less memory, and is compared sooner
  private readonly names = new Map<string, string>();
  private readonly styles = new Map<string, string>();
  /** The names of the attributes that the last element of each kind had: mostly, the next one has the same. */
  private readonly lastNames = new Map<string, string[]>();

  constructor(
    private readonly text: string,
    private readonly isKept: boolean,
  ) {}

  readDocument(): PlainDocument {
    const open: PlainElement[] = [];
    let previous: PlainElement | null = null;
    for (this.skipBlanks(); this.at < this.text.length; this.skipBlanks()) {
      this.expect(LESS);
      if (this.text.charCodeAt(this.at) === SLASH) {
        previous = this.readEnd(open.pop());
        continue;
      }
      const element = this.readElement();
      if (previous && open.length) previous.nextElementSibling = element;
      else if (open.length) open.at(-1)!.firstElementChild = element;
      else if (previous) throw new UnusualXml();
      else this.document.documentElement = element;
      const isEmpty = this.text.charCodeAt(this.at) === SLASH;
      if (isEmpty) this.at++;
      else if (open.push(element) > DEEPEST) throw new UnusualXml();
      previous = isEmpty ? element : null;
      this.expect(GREATER);
    }
    if (open.length || !previous) throw new UnusualXml();
    return this.document;
  }

  private expect(code: number): void {
    if (this.text.charCodeAt(this.at++) !== code) throw new UnusualXml();
  }

  private skipBlanks(): void {
    while (isBlank(this.text.charCodeAt(this.at))) this.at++;
  }

  private readEnd(element: PlainElement | undefined): PlainElement {
    if (!element || !this.text.startsWith(element.nodeName, this.at + 1)) throw new UnusualXml();
    this.at += element.nodeName.length + 1;
    this.expect(GREATER);
    return element;
  }

  /** The start of an element, up to its "/" or ">". */
  private readElement(): PlainElement {
    const start = this.at;
    while (this.text.charCodeAt(this.at) > GREATER) this.at++;
    const nodeName = usualElements.get(this.text.slice(start, this.at));
    if (nodeName === undefined) throw new UnusualXml();

    const expected = this.lastNames.get(nodeName) ?? [];
    let names = expected;
    const values: string[] = [];
    while (isBlank(this.text.charCodeAt(this.at))) {
      this.skipBlanks();
      const code = this.text.charCodeAt(this.at);
      if (code === SLASH || code === GREATER) break;
      if (names !== expected || !this.skipName(expected[values.length])) {
        if (names === expected) names = expected.slice(0, values.length);
        const name = this.readAttributeName();
        if (names.includes(name)) throw new UnusualXml();
        names.push(name);
      }
      const value = this.readValue();
      values.push(names[values.length] === 'style' ? share(this.styles, value) : value);
    }
    if (names.length > values.length) names = names.slice(0, values.length);
    this.lastNames.set(nodeName, names);
    return new PlainElement(this.document, nodeName, names, values);
  }

  /** Goes past the name of an attribute if it is the expected one. */
  private skipName(expected: string | undefined): boolean {
    if (expected === undefined || !this.text.startsWith(expected, this.at)) return false;
    const end = this.at + expected.length;
    if (this.text.charCodeAt(end) !== EQUALS) return false;
    this.at = end + 1;
    return true;
  }

  private readAttributeName(): string {
    const end = this.text.indexOf('=', this.at);
    const name = this.text.slice(this.at, end);
    this.at = end + 1;
    const known = this.names.get(name);
    if (known !== undefined) return known;
    if (!/^(?!xml)[a-z_][\w.-]*$/i.test(name)) throw new UnusualXml();
    return share(this.names, name);
  }

  private readValue(): string {
    const { text } = this;
    this.expect(QUOTE);
    const start = this.at;
    let hasReferences = false;
    let end = start;
    for (let code = text.charCodeAt(end); code !== QUOTE; code = text.charCodeAt(++end)) {
      if (code === AMPERSAND) hasReferences = true;
      // Not a number at the end of the text. Parsers change line breaks and tabs in values.
      else if (!(code >= SPACE) || code === LESS) throw new UnusualXml();
    }
    this.at = end + 1;
    const value = text.slice(start, end);
    if (hasReferences) return decodeReferences(value);
    return this.isKept ? value : detach(value);
  }
}

/** A part of a text keeps the whole text in memory, unless it has been put together anew. */
const detach = (part: string): string => ` ${part}`.slice(1);

function share(known: Map<string, string>, text: string): string {
  const same = known.get(text);
  if (same !== undefined) return same;
  known.set(text, text);
  return text;
}

/**
 * Reads a diagram's model without the browser's parser, which takes most of the time of opening a large one. Null when
 * the text is damaged or holds anything unusual. `isKept` tells that the text stays in memory anyway.
 */
export function readPlainXml(text: string, isKept = true): Element | null {
  if (qzUtils.zapGremlins(text) !== text) return null;
  try {
    return new Reader(text, isKept).readDocument().documentElement as Element | null;
  } catch (error) {
    if (error instanceof UnusualXml) return null;
    throw error;
  }
}

/**
 * The element of a text that is only to be decoded. Of a damaged text, it is the one by which the browser's parser
 * tells so.
 */
export const readXml = (text: string): Element => readPlainXml(text, false) ?? qzUtils.parseXml(text).documentElement;
