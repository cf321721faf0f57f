import type { ShapeRecord } from '../../editor/sidebar/libraries';
import { mergeLists } from '../storage/mergeLists';
import { expandXml, readLibrary, writeLibrary } from './libraryText';

/** What an entry is known by: compressed cells are the same as plain ones. */
const getKey = (entry: ShapeRecord): string => {
  try {
    return JSON.stringify(entry.xml ? { ...entry, xml: expandXml(entry.xml) } : entry);
  } catch {
    return JSON.stringify(entry);
  }
};

const readEntries = (text: string): ShapeRecord[] | null => {
  try {
    return readLibrary(text).entries;
  } catch {
    return null;
  }
};

/** What a library becomes that other windows have changed since this one read it as `base`. */
export function mergeLibraries(base: string, own: string, latest: string): string {
  const theirs = latest === base || latest === own ? null : readEntries(latest);
  // Nobody has removed anything where the text is damaged
  return theirs ? writeLibrary(mergeLists(readEntries(base) ?? [], readEntries(own) ?? [], theirs, getKey)) : own;
}
