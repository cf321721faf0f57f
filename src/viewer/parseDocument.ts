import { qzUtils } from '../core/util/qzUtils';
import { Editor } from '../editor/ui/Editor';

/** Parses any text that may carry a diagram. Damaged text gives an element "parsererror" beside its first half. */
export function parseDocument(text: string): Document {
  const document = qzUtils.parseXml(text);
  if (!Editor.extractParserError(document)) return document;
  // Web pages need not be XML.
  const page = new DOMParser().parseFromString(text, 'text/html');
  return page.querySelector('div.qzgraph') ? page : document;
}
