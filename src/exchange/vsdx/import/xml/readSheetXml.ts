import type { XmlDocument, XmlElement, XmlNode } from './types';

/**
 * Reads the parts that hold shapes. A large drawing has hundreds of thousands of cells, for which the browser's own
 * documents take ten times as long.
 */

const startTag = /^<([^\s<>/!?="']+)((?:\s+[^\s<>/="']+\s*=\s*(?:"[^"<]*"|'[^'<]*'))*)\s*(\/?)>$/;
const declaration = /^\ufeff?\s*<\?xml\s[^>]*\?>/;

/** References that need the type of the document. */
const unknownReference = /&(?!(?:amp|lt|gt|quot|apos|#\d+|#x[\da-fA-F]+);)/;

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

/** A start tag. Those that are written alike are read once. */
class Tag {
  /** Names and values by turns. */
  private attributes: string[] | null = null;
  /** The element, if the tag is all of it. */
  leaf: SheetElement | null = null;
  /** The tag that came after the last one of these: mostly the same comes again. */
  next: Tag | null = null;

  constructor(
    readonly source: string,
    readonly name: string,
    private readonly text: string,
  ) {}

  getAttribute(name: string): string | null {
    this.attributes ??= this.readAttributes();
    const { attributes } = this;
    for (let i = 0; i < attributes.length; i += 2) if (attributes[i] === name) return attributes[i + 1];
    return null;
  }

  private readAttributes(): string[] {
    const { text } = this;
    const attributes: string[] = [];
    for (let end = -1; ; ) {
      const start = end + 1;
      const equals = text.indexOf('=', start);
      if (equals < 0) return attributes;
      let quote = equals + 1;
      while (text[quote] !== '"' && text[quote] !== "'") quote++;
      end = text.indexOf(text[quote], quote + 1);
      const value = text.slice(quote + 1, end).replace(/[\t\n]/g, ' ');
      attributes.push(text.slice(start, equals).trim(), decode(value));
    }
  }
}

/** Elements don't know what is around them: those that are written alike can be the same. */
class SheetElement implements XmlElement {
  readonly children: SheetElement[] = [];
  /** The children with the texts between them; null without texts. */
  private nodes: (SheetElement | SheetText)[] | null = null;

  constructor(
    private readonly tag: Tag,
    readonly ownerDocument: XmlDocument,
  ) {}

  get nodeName(): string {
    return this.tag.name;
  }

  get firstElementChild(): SheetElement | null {
    return this.children[0] ?? null;
  }

  get childNodes(): readonly (SheetElement | SheetText)[] {
    return this.nodes ?? this.children;
  }

  get textContent(): string {
    return this.childNodes.map(child => child.textContent).join('');
  }

  addElement(child: SheetElement): void {
    this.children.push(child);
    this.nodes?.push(child);
  }

  addText(text: string): void {
    this.nodes ??= [...this.children];
    this.nodes.push(new SheetText(text));
  }

  getAttribute(name: string): string | null {
    return this.tag.getAttribute(name);
  }

  getElementsByTagName(name: string): SheetElement[] {
    return this.children.flatMap(child => [
      ...(child.nodeName === name ? [child] : []),
      ...child.getElementsByTagName(name),
    ]);
  }
}

class SheetDocument implements XmlDocument {
  documentElement: SheetElement | null = null;

  get children(): SheetElement[] {
    return this.documentElement ? [this.documentElement] : [];
  }

  get firstElementChild(): SheetElement | null {
    return this.documentElement;
  }

  getElementsByTagName(name: string): SheetElement[] {
    const root = this.documentElement;
    return root ? [...(root.nodeName === name ? [root] : []), ...root.getElementsByTagName(name)] : [];
  }
}

const SECTION = 'Section';
const SECTION_END = `</${SECTION}>`;

class SheetReader {
  readonly document = new SheetDocument();
  private readonly tags = new Map<string, Tag>();
  private readonly sections = new Map<string, SheetElement>();

  /** The only element of a text. Null for anything unusual. */
  readElement(text: string): SheetElement | null {
    const open: SheetElement[] = [];
    let parent: SheetElement | undefined;
    let last = null as Tag | null;
    for (let at = 0; at < text.length; ) {
      const start = at;
      if (text[start] !== '<') {
        at = text.indexOf('<', start);
        const content = text.slice(start, at);
        if (!parent || at < 0 || unknownReference.test(content)) return null;
        parent.addText(decode(content));
        continue;
      }
      if (text[start + 1] === '/') {
        at = text.indexOf('>', start) + 1;
        if (!parent || at === 0 || text.slice(start + 2, at - 1).trimEnd() !== parent.nodeName) return null;
        const closed = open.pop()!;
        parent = open.at(-1);
        if (!parent) return at === text.length ? closed : null;
        continue;
      }
      const expected = last?.next;
      const tag: Tag | null =
        expected && text.startsWith(expected.source, start) ? expected : this.findTag(text, start);
      if (!tag) return null;
      if (last) last.next = tag;
      last = tag;
      at = start + tag.source.length;
      let element = tag.leaf;
      if (!element && parent && tag.name === SECTION) {
        at = text.indexOf(SECTION_END, at) + SECTION_END.length;
        element = this.readSection(text.slice(start, at));
        if (!element) return null;
      }
      if (element) {
        if (!parent) return at === text.length ? element : null;
        parent.addElement(element);
      } else {
        element = new SheetElement(tag, this.document);
        parent?.addElement(element);
        open.push(element);
        parent = element;
      }
    }
    return null;
  }

  /** Most shapes of a drawing have the same text formats, and many the same outline. */
  private readSection(text: string): SheetElement | null {
    const known = this.sections.get(text);
    if (known) return known;
    const section = this.readElement(text);
    if (section) this.sections.set(text, section);
    return section;
  }

  /** The start tag at a place. Null for anything else. */
  private findTag(text: string, start: number): Tag | null {
    // Values can hold the sign for the end.
    const next = text.indexOf('<', start + 1);
    for (let end = text.indexOf('>', start); end >= 0; end = text.indexOf('>', end + 1)) {
      if (next >= 0 && next < end) break;
      const source = text.slice(start, end + 1);
      const known = this.tags.get(source);
      if (known) return known;
      const match = startTag.exec(source);
      if (match) {
        const [, name, attributes, isLeaf] = match;
        if (unknownReference.test(attributes)) return null;
        const tag = new Tag(source, name, attributes);
        if (isLeaf) tag.leaf = new SheetElement(tag, this.document);
        this.tags.set(source, tag);
        return tag;
      }
    }
    return null;
  }
}

/** Null for a text that isn't well-formed or has more than elements and texts: that is for the browser to read. */
export function readSheetXml(source: string): XmlDocument | null {
  const reader = new SheetReader();
  reader.document.documentElement = reader.readElement(source.replace(declaration, '').replace(/\r\n?/g, '\n').trim());
  return reader.document.documentElement && reader.document;
}
