import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';

/** A page's element with its model as an element or as compressed text. What is stored so already is copied as it is. */
export function convertPage(diagram: Element, uncompressed: boolean): Element {
  const [model] = diagram.getElementsByTagName('qzGraphModel');
  const copy = diagram.cloneNode(false) as Element;
  if (model) {
    if (uncompressed) return diagram.cloneNode(true) as Element;
    qzUtils.setTextContent(copy, Graph.compressNode(model));
    return copy;
  }
  const text = qzUtils.trim(qzUtils.getTextContent(diagram), '\\s');
  if (!text || !uncompressed) return diagram.cloneNode(true) as Element;
  const xml = Graph.decompress(text);
  if (!xml) return diagram.cloneNode(true) as Element;
  copy.appendChild(copy.ownerDocument.importNode(qzUtils.parseXml(xml).documentElement, true));
  return copy;
}
