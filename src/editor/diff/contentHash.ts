import { extend, feature } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzUtils } from '../../core/util/qzUtils';
import type { DiagramPage } from '../pages/DiagramPage';
import { EditorUi } from '../ui/EditorUi/EditorUi';

/**
 * A hash by which windows tell whether they hold the same document. Its value leaves the program and is stored, so
 * every step must stay as it is.
 */

interface HashDetails {
  byteCount: number;
  attrCount: number;
  eltCount: number;
  nodeCount: number;
}

/** Gives the value to count for an attribute, or nothing to leave it out. */
type Replacer = (element: Element, name: string, value: string, isXml: boolean) => unknown;

/** Only the fact that there is a text or a comment counts, not what it says. */
const otherNodes: Record<number, string> = {
  [Node.TEXT_NODE]: '[object Text]',
  [Node.COMMENT_NODE]: '[object Comment]',
};

const coordinates = new Set(['x', 'y', 'width', 'height']);

/** Rounded coordinates, so that windows that round differently agree. */
const replaceAttribute: Replacer = (element, name, value) => {
  const isGeometry = element.nodeName === 'qzGeometry' || element.nodeName === 'qzPoint';
  if (isGeometry && coordinates.has(name)) return Math.round(Number(value));
  return element.nodeName === 'qzCell' && name === 'previous' ? null : value;
};

export function hashText(text: string, details?: HashDetails): number {
  let hash = 0;
  for (let i = 0; i < text.length; i++) hash = (Math.imul(hash, 31) + text.charCodeAt(i)) | 0;
  if (details) details.byteCount += text.length;
  return hash;
}

function hashElement(element: Element, replacer?: Replacer, details?: HashDetails): number {
  let hash = hashText(element.nodeName, details);
  for (const { name, value } of element.attributes) {
    const counted = replacer ? replacer(element, name, value, true) : value;
    if (counted != null) hash ^= (hashText(name, details) + hashText(String(counted), details)) | 0;
  }
  if (details) details.attrCount += element.attributes.length;
  for (let child = element.firstChild; child; child = child.nextSibling) {
    const childHash =
      child.nodeType === Node.ELEMENT_NODE
        ? hashElement(child as Element, replacer, details)
        : hashText(otherNodes[child.nodeType] ?? '[object Node]', details);
    hash = (Math.imul(hash, 31) + childHash) | 0;
  }
  return hash;
}

const contentHash = feature<EditorUi>()({
  hashValue(value: unknown, replacer?: Replacer, details?: HashDetails): number {
    return (value as Node | null)?.nodeType === Node.ELEMENT_NODE
      ? hashElement(value as Element, replacer, details)
      : hashText(String(value), details);
  },

  /** The checksum of a document's content. Names and sizes of pages don't count. */
  getHashValueForPages(pages: DiagramPage[], details?: HashDetails): number {
    if (details) Object.assign(details, { byteCount: 0, attrCount: 0, eltCount: 0, nodeCount: 0 });
    let hash = 0;
    for (const page of pages) {
      const isReadable = this.canReadPage(page);
      const diagram = page.node.cloneNode(!isReadable) as Element;
      diagram.removeAttribute('name');
      if (!isReadable) {
        hash = (Math.imul(hash, 31) + this.hashValue(diagram.textContent, undefined, details)) | 0;
        continue;
      }
      const document = diagram.ownerDocument ?? qzUtils.createXmlDocument();
      const model = new qzCodec(document).encode(new qzGraphModel(page.root)) as Element;
      this.editor.graph.saveViewState(page.viewState, model, true);
      model.removeAttribute('pageWidth');
      model.removeAttribute('pageHeight');
      diagram.appendChild(model);
      if (details) {
        details.eltCount += diagram.getElementsByTagName('*').length;
        details.nodeCount += diagram.getElementsByTagName('qzCell').length;
      }
      hash = (Math.imul(hash, 31) + this.hashValue(diagram, replaceAttribute, details)) | 0;
    }
    return hash;
  },
});

type ContentHash = typeof contentHash;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends ContentHash {}
}
extend(EditorUi, contentHash);
