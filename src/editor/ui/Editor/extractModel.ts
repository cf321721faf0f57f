import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../graph';
import { Editor } from './Editor';

/** Finds the diagram inside whatever carries it: a file, a page, a picture or a web page. */

/** Replaces escapes of the forms %XX and %uXXXX by the characters with these codes. */
const decodeLegacyEscapes = (text: string): string =>
  text.replace(/%u([0-9a-f]{4})|%([0-9a-f]{2})/gi, (_match, long, short) =>
    String.fromCharCode(Number.parseInt(long ?? short, 16)),
  );

/** The text of an SVG picture's attribute, which may be plain, escaped, or in Base64. */
function decodeContent(content: string): string {
  if (content.startsWith('<')) return content;
  if (content.startsWith('%')) return decodeURIComponent(content);
  const text = decodeLegacyEscapes(atob(content));
  return text.startsWith('%') ? decodeURIComponent(text) : text;
}

/** Diagrams of their own, whatever markup their labels hold. */
const diagramElements = ['svg', 'qzfile', 'diagram', 'qzGraphModel'];

/** The diagram's XML in an exported web page, or null. */
function findInHtml(element: Element): string | null {
  if (diagramElements.includes(element.nodeName)) return null;
  const carrier = [...element.ownerDocument.getElementsByTagName('div')].find(
    div => div.getAttribute('class') === 'qzgraph',
  );
  if (!carrier) return null;
  const config = carrier.getAttribute('data-qzgraph');
  if (config !== null) return JSON.parse(config).xml ?? null;
  const text = carrier.getElementsByTagName('div')[0]?.textContent;
  return text ? Graph.decompress(text) : null;
}

/** What users are told when the text of a diagram is not well-formed. */
export const createParserError = (cause: string): Error =>
  new Error(`${qzResources.get('notADiagramFile')} (${cause})`, { cause: new Error(cause) });

/** The diagram inside a picture or a web page. What could be read of a damaged one must not pass for all of it. */
function parseEmbedded(xml: string): Element {
  const { documentElement } = qzUtils.parseXml(xml);
  const cause = Editor.extractParserError(documentElement, qzResources.get('invalidOrMissingFile'));
  if (cause) throw createParserError(cause);
  return documentElement;
}

/** The page that the start-up parameters ask for. */
export function getRequestedIndex(count: number): number {
  const index = Number.parseInt(urlParams.page ?? '', 10) || 0;
  return Math.max(0, Math.min(index, count - 1));
}

/** The model in the text of a page. Other programs may have written it as it is. */
function decompressPage(text: string, checked: boolean): string {
  if (text.startsWith('<')) return text;
  try {
    return Graph.decompress(text, null, checked);
  } catch (cause) {
    throw new Error(qzResources.get('damagedPage', null, 'The page is damaged'), { cause });
  }
}

const statics = {
  /** The model of a diagram or, with `allowQzFile`, its whole file element; null when there is none. */
  extractGraphModel(node: Element | null, allowQzFile = false, checked = false): Element | null {
    let element = node;
    const html = element && findInHtml(element);
    if (html) element = parseEmbedded(html);
    if (element?.nodeName === 'svg') {
      const content = element.getAttribute('content');
      const xml = content ? decodeContent(content) : '';
      if (!xml) throw new Error(qzResources.get('notADiagramFile'));
      element = parseEmbedded(xml);
    }
    if (element && !allowQzFile) {
      const pages = element.nodeName === 'qzfile' ? element.getElementsByTagName('diagram') : [];
      const page = element.nodeName === 'diagram' ? element : pages[getRequestedIndex(pages.length)];
      if (page) element = Editor.parseDiagramNode(page, checked);
    }
    const isDiagram = element?.nodeName === 'qzGraphModel' || (allowQzFile && element?.nodeName === 'qzfile');
    return isDiagram ? element : null;
  },

  /** The model of a page, in a document of its own, so that ids are looked up within the page only. */
  parseDiagramNode(diagramNode: Element, checked = false, allowRecurse = false): Element | null {
    Editor.validateDiagramNode(diagramNode);
    const child = diagramNode.firstElementChild;
    // Objects in a plain model may hold text as well.
    const text = child ? '' : qzUtils.trim(qzUtils.getTextContent(diagramNode), '\\s');
    if (text) {
      const xml = decompressPage(text, checked);
      if (xml) return qzUtils.parseXml(xml).documentElement;
    }
    const model = child && allowRecurse ? Editor.parseDiagramNode(child, checked) : child;
    if (!model) return null;
    const document = qzUtils.createXmlDocument();
    document.appendChild(document.importNode(model, true));
    return document.documentElement;
  },

  /** The text of a page's model, however it is stored; null for a page without one. */
  getDiagramNodeXml(diagramNode: Element): string | null {
    Editor.validateDiagramNode(diagramNode);
    const [model] = diagramNode.getElementsByTagName('qzGraphModel');
    if (model) return qzUtils.getXml(model);
    const text = qzUtils.trim(qzUtils.getTextContent(diagramNode), '\\s');
    return text ? decompressPage(text, false) : null;
  },

  /** Later layers throw here to refuse a page. */
  validateDiagramNode(_diagramNode: Element): void {},

  /** Why a text could not be parsed, or null when it could. */
  extractParserError(node: Element | Document | null, defaultCause?: string | null): string | null {
    const error = node && [...node.getElementsByTagName('parsererror')][0];
    const failed = error ?? ((node as Element | null)?.nodeName === 'parsererror' ? (node as Element) : null);
    if (!failed) return null;
    const cause = failed.getElementsByTagName('div')[0]?.textContent ?? defaultCause ?? qzResources.get('invalidChars');
    return cause.trim();
  },
};

type Statics = typeof statics;
declare module './Editor' {
  interface Editor {
    extractGraphModel: Statics['extractGraphModel'];
  }
  namespace Editor {
    let extractGraphModel: Statics['extractGraphModel'];
    let parseDiagramNode: Statics['parseDiagramNode'];
    let getDiagramNodeXml: Statics['getDiagramNodeXml'];
    let validateDiagramNode: Statics['validateDiagramNode'];
    let extractParserError: Statics['extractParserError'];
  }
}
Object.assign(Editor, statics);
Editor.prototype.extractGraphModel = (node, allowQzFile, checked) =>
  Editor.extractGraphModel(node, allowQzFile, checked);
