import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import type { ShapeRecord } from '../../editor/sidebar/libraries';
import { Editor } from '../../editor/ui/Editor';

export interface LibraryContent {
  entries: ShapeRecord[];
  /** Replaces the name of the file. */
  title: string | null;
}

export function readLibrary(text: string): LibraryContent {
  const root = qzUtils.parseXml(text).documentElement;
  const entries = root.nodeName === 'qzlibrary' ? JSON.parse(root.textContent ?? '') : null;
  if (!Array.isArray(entries)) throw new Error(qzResources.get('notALibraryFile'));
  // Other programs leave gaps, which hold nothing
  return { entries: entries.filter(entry => entry !== null), title: root.getAttribute('title') };
}

/** The XML of an entry's cells. */
export const expandXml = (xml: string): string => (xml.startsWith('<') ? xml : Graph.decompress(xml).trim());

function expand(entry: ShapeRecord): void {
  try {
    if (entry.xml) entry.xml = expandXml(entry.xml);
  } catch {
    // An entry that nobody can read must not keep the others from being saved.
  }
}

/** Where documents are written as plain text, libraries are too: what was read compressed is expanded for good. */
export function writeLibrary(entries: ShapeRecord[]): string {
  if (!Editor.defaultCompressed) entries.forEach(expand);
  const text = qzUtils.zapGremlins(JSON.stringify(entries, null, 2));
  return `<qzlibrary>${text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')}</qzlibrary>`;
}

/** Gives the text of a library the name that is shown instead of that of its file. */
export const nameLibrary = (text: string, title: string | null): string =>
  title === null
    ? text
    : text.replace(/<qzlibrary(?=[\s>])/, () => `<qzlibrary title="${qzUtils.htmlEntities(title)}"`);
