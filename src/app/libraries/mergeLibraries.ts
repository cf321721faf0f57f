import type { ShapeRecord } from '../../editor/sidebar/libraries';
import { mergeLists } from '../storage/mergeLists';
import { expandXml, type LibraryContent, nameLibrary, readLibrary, writeLibrary } from './libraryText';

/** What an entry is known by: compressed cells are the same as plain ones. */
const getKey = (entry: ShapeRecord): string => {
  try {
    return JSON.stringify(entry.xml ? { ...entry, xml: expandXml(entry.xml) } : entry);
  } catch {
    return JSON.stringify(entry);
  }
};

const read = (text: string): LibraryContent | null => {
  try {
    return readLibrary(text);
  } catch {
    return null;
  }
};

/** What a library becomes that other windows have changed since this one read it as `base`. */
export function mergeLibraries(base: string, own: string, latest: string): string {
  const theirs = latest === base || latest === own ? null : read(latest);
  // Nobody has removed anything where the text is damaged
  if (!theirs) return own;
  const [before, ours] = [read(base), read(own)];
  const entries = mergeLists(before?.entries ?? [], ours?.entries ?? [], theirs.entries, getKey);
  const isRenamed = ours && ours.title !== before?.title;
  return nameLibrary(writeLibrary(entries), isRenamed ? ours.title : theirs.title);
}
