import { qzUtils } from '../../../core/util/qzUtils';
import { Editor } from '../../../editor/ui/Editor';

const isPdf = (title: string): boolean => title.endsWith('.pdf');

/** What is kept in these can only be read from the unchanged bytes. */
export const needsBytes = (title: string, mimeType?: string): boolean => mimeType === 'image/png' || isPdf(title);

/** The document of a diagram or shape library, whatever file carries it. Throws when there is none. */
export function readDocument(content: string, title: string, mimeType?: string): XMLDocument {
  let text: string | null = content;
  if (mimeType === 'image/png') {
    text = Editor.extractGraphModelFromPng(`data:image/png;base64,${Editor.base64Encode(content)}`);
  } else if (isPdf(title)) {
    text = Editor.extractGraphModelFromPdf(`data:application/pdf;base64,${Editor.base64Encode(content)}`);
  }
  const root = text ? qzUtils.parseXml(text).documentElement : null;
  const node = root?.nodeName === 'qzlibrary' ? root : Editor.extractGraphModel(root, true);
  if (!node) throw new Error('No diagram');
  return node.ownerDocument;
}
