import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { parseDocument } from '../parseDocument';

const parse = (text: string | null | undefined): Element | null =>
  text ? qzUtils.parseXml(text).documentElement : null;

/** The XML of a model as pages hold it: compressed, encoded or as it is. */
export function unpack(text: string): string {
  if (text.startsWith('<')) return text;
  return text.startsWith('%') ? decodeURIComponent(text) : Graph.decompress(text);
}

/** The model and the file around it, from any text that carries a diagram. */
export function readDiagram(text: string): { model: Element; file: Element | null } {
  const document = parseDocument(text);
  const error = Editor.extractParserError(document);
  if (error) throw new Error(error);
  let node: Element = document.documentElement;
  const carrier = node.nodeName.toLowerCase() === 'html' ? node.getElementsByTagName('div')[0] : null;
  if (carrier?.getAttribute('class') === 'qzgraph') {
    node = parse(unpack(carrier.getElementsByTagName('div')[0]?.textContent?.trim() ?? '')) ?? node;
  }
  if (node.nodeName === 'svg') node = Editor.extractGraphModel(node, true) ?? node;
  const file = node.nodeName === 'qzfile' ? node : null;
  const page = file?.getElementsByTagName('diagram')[0];
  const model = page ? Editor.parseDiagramNode(page) : node;
  if (model?.nodeName !== 'qzGraphModel') throw new Error('no diagram');
  return { model, file };
}
