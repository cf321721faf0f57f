import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';

/** Null for a page without content, and for damaged text. */
function decompressModel(text: string): Element | null {
  try {
    const xml = Graph.decompress(text);
    const model = xml ? qzUtils.parseXml(xml).documentElement : null;
    return Editor.extractParserError(model) ? null : model;
  } catch {
    return null;
  }
}

/**
 * A page's element with its model as an element or as compressed text. What is stored so already is copied as it is, and
 * so is damaged text: one such page must not keep the others from being saved.
 */
export function convertPage(diagram: Element, uncompressed: boolean): Element {
  const [model] = diagram.getElementsByTagName('qzGraphModel');
  const copy = diagram.cloneNode(false) as Element;
  if (model) {
    if (uncompressed) return diagram.cloneNode(true) as Element;
    qzUtils.setTextContent(copy, Graph.compressNode(model));
    return copy;
  }
  const text = qzUtils.trim(qzUtils.getTextContent(diagram), '\\s');
  const stored = uncompressed ? decompressModel(text) : null;
  if (!stored) return diagram.cloneNode(true) as Element;
  copy.appendChild(copy.ownerDocument.importNode(stored, true));
  return copy;
}
