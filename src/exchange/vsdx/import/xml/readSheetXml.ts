import type { XmlDocument, XmlElement, XmlNode } from './types';

/**
 * Reads the parts that hold shapes. A large drawing has hundreds of thousands of cells, for which the browser's own
 * documents take ten times as long.
 */

/** An element with its attributes as they are written, or a text; then everything else has to be in order. */
const token =
  /<(?:\/([^\s<>]+)\s*|([^\s<>/!?="']+)((?:\s+[^\s<>/="']+\s*=\s*(?:"[^"<]*"|'[^'<]*'))*)\s*(\/?))>|([^<]+)/y;
const declaration = /^\ufeff?\s*<\?xml\s[^>]*\?>/;

/** Comments, instructions, character data sections, types of documents and references that need one. */
const unusual = /<[!?]|&(?!(?:amp|lt|gt|quot|apos|#\d+|#x[\da-fA-F]+);)/;

const characters: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };

const decodeReference = (_reference: string, name: string): string => {
  if (!name.startsWith('#')) return characters[name];
  return String.fromCodePoint(name[1] === 'x' ? Number.parseInt(name.slice(2), 16) : Number(name.slice(1)));
};

const decode = (text: string): string => (text.includes('&') ? text.replace(/&([^;]+);/g, decodeReference) : text);

class SheetText implements XmlNode {
  readonly nodeName = '#text';

  constructor(readonly textContent: string) {}
}

class SheetElement implements XmlElement {
  firstElementChild: SheetElement | null = null;
  lastElementChild: SheetElement | null = null;
  nextElementSibling: SheetElement | null = null;
  childNodes: (SheetElement | SheetText)[] = [];

  constructor(
    readonly nodeName: string,
    private readonly attributes: string,
    readonly ownerDocument: XmlDocument,
  ) {}

  addElement(child: SheetElement): void {
    if (this.lastElementChild) this.lastElementChild.nextElementSibling = child;
    else this.firstElementChild = child;
    this.lastElementChild = child;
    this.childNodes.push(child);
  }

  /** Looks through the text each time: most elements have two or three attributes and are asked once for each. */
  getAttribute(name: string): string | null {
    const { attributes } = this;
    for (let end = -1; ; ) {
      const start = end + 1;
      const equals = attributes.indexOf('=', start);
      if (equals < 0) return null;
      let quote = equals + 1;
      while (attributes[quote] !== '"' && attributes[quote] !== "'") quote++;
      end = attributes.indexOf(attributes[quote], quote + 1);
      if (attributes.slice(start, equals).trim() === name) {
        return decode(attributes.slice(quote + 1, end).replace(/[\t\n]/g, ' '));
      }
    }
  }

  get textContent(): string {
    return this.childNodes.map(child => child.textContent).join('');
  }

  getElementsByTagName(name: string): SheetElement[] {
    const found: SheetElement[] = [];
    for (let child = this.firstElementChild; child; child = child.nextElementSibling) {
      if (child.nodeName === name) found.push(child);
      found.push(...child.getElementsByTagName(name));
    }
    return found;
  }
}

class SheetDocument implements XmlDocument {
  documentElement: SheetElement | null = null;

  get firstElementChild(): SheetElement | null {
    return this.documentElement;
  }

  getElementsByTagName(name: string): SheetElement[] {
    const root = this.documentElement;
    return root ? [...(root.nodeName === name ? [root] : []), ...root.getElementsByTagName(name)] : [];
  }
}

/** Null for a text that isn't well-formed or has more than elements and texts: that is for the browser to read. */
export function readSheetXml(source: string): XmlDocument | null {
  const text = source.replace(declaration, '').replace(/\r\n?/g, '\n').trim();
  if (unusual.test(text)) return null;
  const document = new SheetDocument();
  const open: SheetElement[] = [];
  let parent: SheetElement | null = null;
  token.lastIndex = 0;
  while (token.lastIndex < text.length) {
    const match = token.exec(text);
    if (!match) return null;
    const [, closed, name, attributes, isEmpty, content] = match;
    if (name) {
      const element = new SheetElement(name, attributes, document);
      if (parent) parent.addElement(element);
      else if (document.documentElement) return null;
      else document.documentElement = element;
      if (!isEmpty) {
        open.push(element);
        parent = element;
      }
    } else if (closed) {
      if (open.pop()?.nodeName !== closed) return null;
      parent = open.at(-1) ?? null;
    } else if (parent) parent.childNodes.push(new SheetText(decode(content)));
    else return null;
  }
  return document.documentElement && !parent ? document : null;
}
