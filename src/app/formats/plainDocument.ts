import { readPlainXml } from '../../core/io/plainXml';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';

/** A document that is about to be shown. */
export interface StoredDocument {
  file: Element | null;
  /** What stands in the file's pages, if that could be read without the browser's parser: then the file lacks it. */
  models: { text: string; element: Element }[];
}

/** Whether a document may have pages as compressed text. */
export const mayHavePackedPages = (text: string): boolean => /<diagram\b[^>]*>\s*[^<\s]/.test(text);

/**
 * Reads a document as it is usually written, in a fraction of the time that the browser's parser takes. `isKept` tells
 * that the text stays in memory anyway.
 */
export function readPlainDocument(text: string, isKept = true): StoredDocument | null {
  // Otherwise every "<" begins a tag
  if (!text || text.includes('<!')) return null;
  if (text.startsWith('<qzGraphModel')) {
    const file = readPlainXml(text, isKept);
    return file && { file, models: [] };
  }
  const models: StoredDocument['models'] = [];
  let outside = '';
  let end = 0;
  for (let page = text.indexOf('<diagram'); page >= 0; page = text.indexOf('<diagram', end)) {
    const start = text.indexOf('>', page) + 1;
    outside += text.slice(end, start);
    end = text.indexOf('</diagram>', start);
    if (end < 0) return null;
    const model = text.slice(start, end);
    const element = readPlainXml(model, isKept);
    if (element?.nodeName !== 'qzGraphModel') return null;
    models.push({ text: model, element });
  }
  if (!models.length) return null;
  const file = qzUtils.parseXml(outside + text.slice(end)).documentElement;
  const isSound = file.nodeName === 'qzfile' && !Editor.extractParserError(file);
  return isSound && file.getElementsByTagName('diagram').length === models.length ? { file, models } : null;
}
