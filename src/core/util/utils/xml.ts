import { qzConstants } from '../qzConstants';
import { qzUtils } from '../qzUtils';

/** Elements that start on a line of their own. */
const BLOCKS = new Set('BLOCKQUOTE DIV H1 H2 H3 H4 H5 H6 LI OL P PRE TABLE TR UL'.split(' '));
const CELLS = new Set(['TD', 'TH']);
/** Elements in which white space between others shows nothing. */
const FRAMES = new Set('OL TABLE TBODY TFOOT THEAD TR UL'.split(' '));

const markupOf = (node: Node): string | undefined => (node as Element).innerHTML;

const isLineBreak = (node: Node): boolean => node.nodeName === 'BR' || markupOf(node) === '\n';

const isText = (node: Node): boolean =>
  node.nodeType === qzConstants.NODETYPE_TEXT || node.nodeType === qzConstants.NODETYPE_CDATA;

const isBlank = (node: Node): boolean => isText(node) && !node.nodeValue?.trim();

/** What stands between the text of a node and that of the next one. */
const getSeparator = (node: Node, next: Node | undefined): string => {
  if (!next) return '';
  if (CELLS.has(next.nodeName)) return CELLS.has(node.nodeName) ? '\t' : '';
  const endsLine = BLOCKS.has(node.nodeName) && !isLineBreak(next) && !isBlank(next);
  return BLOCKS.has(next.nodeName) || endsLine ? '\n' : '';
};

/** Reading, building, escaping and printing XML and other documents. */
export const xml = {
  /** Malformed text gives a document with an element "parsererror", whose "div" tells the cause. */
  parseXml(text: string): XMLDocument {
    return new DOMParser().parseFromString(text, 'text/xml');
  },

  /**
   * The node as XML text that reads back as the same tree. Line feeds in attributes are written as references,
   * since a parser takes others for blanks; those in text become `linefeed`.
   */
  getXml(node: Node | null | undefined, linefeed = '\n'): string {
    if (node == null) return '';
    // Control characters may stand in a tree, but no parser accepts them in a file
    const text = qzUtils.zapGremlins(new XMLSerializer().serializeToString(node));
    return linefeed === '\n' ? text : text.replaceAll('\n', linefeed);
  },

  createXmlDocument(): XMLDocument {
    return document.implementation.createDocument('', '', null);
  },

  getTextContent(node: Node | null | undefined): string {
    return node?.textContent ?? '';
  },

  setTextContent(node: Node, text: string): void {
    node.textContent = text;
  },

  /** The elements directly below a node. */
  getChildNodes(node: Node): Element[] {
    const elements: Element[] = [];
    let child = (node as Element).firstElementChild;
    for (; child != null; child = child.nextElementSibling) elements.push(child);
    return elements;
  },

  /** The element that holds the definitions of an SVG document, made when there is none. */
  getSvgDefs(svgRoot: Element): Element {
    const existing = qzUtils.getChildNodes(svgRoot).find(child => child.localName === 'defs');
    if (existing) return existing;
    const defs = qzUtils.createElementNs(svgRoot.ownerDocument, qzConstants.NS_SVG, 'defs');
    svgRoot.prepend(defs);
    return defs;
  },

  getOuterHtml(node: Node | null | undefined): string {
    if (node == null) return '';
    return (node as Element).outerHTML ?? new XMLSerializer().serializeToString(node);
  },

  /** Indented XML for people to read. Sets "xmlns" on elements that begin a namespace and don't say so. */
  getPrettyXml(
    node: Node | null | undefined,
    tab?: string | null,
    indent?: string | null,
    newline?: string | null,
    ns: string | null = null,
  ): string {
    tab ??= '  ';
    indent ??= '';
    newline ??= '\n';
    if (node == null) return '';
    let namespace = ns;
    const own = (node as Element).namespaceURI;
    if (own && own !== ns) {
      namespace = own;
      if (!(node as Element).hasAttribute('xmlns')) (node as Element).setAttribute('xmlns', own);
    }
    const printChildren = (at: string): string => {
      let text = '';
      for (let child = node.firstChild; child; child = child.nextSibling) {
        text += qzUtils.getPrettyXml(child, tab, at, newline, namespace);
      }
      return text;
    };

    switch (node.nodeType) {
      case qzConstants.NODETYPE_DOCUMENT:
        return qzUtils.getPrettyXml((node as Document).documentElement, tab, indent, newline, namespace);
      case qzConstants.NODETYPE_DOCUMENT_FRAGMENT:
        return printChildren(indent);
      case qzConstants.NODETYPE_COMMENT:
        return node.nodeValue ? `${indent}<!--${node.nodeValue}-->${newline}` : '';
      case qzConstants.NODETYPE_CDATA:
        return node.nodeValue ? `${indent}<![CDATA[${node.nodeValue}]]>${newline}` : '';
      case qzConstants.NODETYPE_TEXT: {
        const text = node.nodeValue!.trim();
        return text ? `${indent}${qzUtils.htmlEntities(text, false, false)}${newline}` : '';
      }
      default: {
        const element = node as Element;
        let start = `${indent}<${node.nodeName}`;
        for (const name of element.getAttributeNames()) {
          // A parser takes plain carriage returns for blanks
          start += ` ${name}="${qzUtils.htmlEntities(element.getAttribute(name)).replaceAll('\r', '&#xd;')}"`;
        }
        return node.hasChildNodes()
          ? `${start}>${newline}${printChildren(indent + tab)}${indent}</${node.nodeName}>${newline}`
          : `${start} />${newline}`;
      }
    }
  },

  /** Escapes text for markup. Each flag left out counts as set. */
  htmlEntities(value: unknown, newline?: boolean | null, quotes?: boolean | null, tab?: boolean | null): string {
    const plain = String(value ?? '');
    // Nearly all texts of a large document, which is written often
    if (!/[&<>"'\n\t]/.test(plain)) return plain;
    let text = plain.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;');
    if (quotes !== false) text = text.replace(/"/g, '&quot;').replace(/'/g, '&#39;');
    if (newline !== false) text = text.replace(/\n/g, '&#xa;');
    if (tab !== false) text = text.replace(/\t/g, '&#x9;');
    return text;
  },

  /** The text directly in a node, without that of the elements in it. */
  getNodeValue(node: Node): string {
    return Array.from(node.childNodes)
      .filter(isText)
      .map(child => qzUtils.trim(child.nodeValue))
      .join('');
  },

  /** The plain text of HTML nodes, with line feeds where the page shows line breaks. */
  extractTextWithWhitespace(nodes: ArrayLike<Node>): string {
    const list = Array.from(nodes).filter(node => !isBlank(node) || !FRAMES.has(node.parentNode?.nodeName ?? ''));
    if (list.length === 1 && isLineBreak(list[0])) return '';

    let text = '';
    list.forEach((node, index) => {
      const isEmptyLine = index === 0 && node.nodeName === 'DIV' && markupOf(node)!.toLowerCase() === '<br>';
      if (isLineBreak(node) || isEmptyLine) {
        text += '\n';
        return;
      }
      if (isText(node)) text += node.nodeValue;
      else if (node.nodeType !== qzConstants.NODETYPE_COMMENT)
        text += qzUtils.extractTextWithWhitespace(node.childNodes);
      text += getSeparator(node, list[index + 1]);
    });
    return text;
  },

  /**
   * True for an element of an XML document, such as the value of a cell, but not of the page. Optionally it must
   * have a name, in any letter case, and an attribute with a value; null stands for a missing attribute.
   */
  isNode(
    value: any,
    nodeName?: string | null,
    attributeName?: string | null,
    attributeValue?: string | number | null,
  ): value is Element {
    // The tag, unlike the class, also tells elements of other windows
    if (value?.nodeType !== qzConstants.NODETYPE_ELEMENT) return false;
    if (Object.prototype.toString.call(value) !== '[object Element]') return false;
    if (nodeName != null && value.nodeName.toLowerCase() !== nodeName.toLowerCase()) return false;
    // biome-ignore lint/suspicious/noDoubleEquals: a number matches the text that reads as it
    return attributeName == null || value.getAttribute(attributeName) == attributeValue;
  },

  /** True when the node is the ancestor or lies inside it. */
  isAncestorNode(ancestor: Node | null | undefined, node: Node | null | undefined): boolean {
    return ancestor != null && node != null && ancestor.contains(node);
  },

  /** Calls the visitor for an element and all elements below it, in document order. */
  visitNodes(node: Node, visitor: (element: Element) => void): void {
    if (node.nodeType !== qzConstants.NODETYPE_ELEMENT) return;
    visitor(node as Element);
    for (let child = node.firstChild; child !== null; child = child.nextSibling) qzUtils.visitNodes(child, visitor);
  },

  removeChildNodes(node: Node): void {
    while (node.lastChild) node.removeChild(node.lastChild);
  },

  /** A copy of the node that belongs to the document. */
  importNode<T extends Node>(doc: Document, node: T, deep?: boolean): T {
    return doc.importNode(node, deep);
  },
};
