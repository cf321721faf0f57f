/** Documents and libraries that local storage holds under their titles, beside the settings of the application. */

/** "F" for a diagram, "L" for a library. */
export type StoredType = 'F' | 'L';

/** What lists show of a stored document. */
export interface FileInfo {
  title: string;
  /** Length of the text. */
  size?: number;
  /** Milliseconds since 1970. */
  lastModified?: number;
  type?: StoredType;
}

export const scratchpadTitle = '.scratchpad';

const isDiagram = (text: string): boolean =>
  ['<qzfile ', '<?xml', '<!--[if IE]>'].some(start => text.startsWith(start));

function getType(text: string): StoredType | null {
  if (text.startsWith('<qzlibrary>')) return 'L';
  return isDiagram(text) ? 'F' : null;
}

/** All of them in the order of the storage. Other names with a dot in front belong to the application. */
export function findLocalDocuments(type?: StoredType | null): Required<FileInfo>[] {
  const found: Required<FileInfo>[] = [];
  for (let i = 0; i < localStorage.length; i++) {
    const title = localStorage.key(i);
    if (!title || (title.startsWith('.') && title !== scratchpadTitle)) continue;
    const text = localStorage.getItem(title) ?? '';
    const foundType = getType(text);
    if (!foundType || (type && type !== foundType)) continue;
    found.push({ title, type: foundType, size: text.length, lastModified: Date.now() });
  }
  return found;
}
