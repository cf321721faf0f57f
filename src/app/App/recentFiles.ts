import { extend, feature } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

export interface RecentEntry {
  id: string;
  title: string;
  mode: string | null;
  /** Orders the list when several windows add to it; it may be missing. */
  time?: number;
  [field: string]: unknown;
}

const keyOf = (type = ''): string => `.recent${type}`;

const split = ({ id }: RecentEntry): string[] => id.split(/[\\/]/);

/** What tells a file from others of its name: the innermost folder that none of them lies in at the same depth. */
export function getTellingFolder(entry: RecentEntry, entries: RecentEntry[]): string {
  const others = entries.filter(other => other !== entry && other.title === entry.title).map(split);
  if (!others.length) return '';
  const folders = split(entry).slice(0, -1).reverse();
  return folders.find((folder, depth) => others.every(other => other.at(-2 - depth) !== folder)) ?? folders[0] ?? '';
}

function readEntries(key: string): RecentEntry[] | null {
  try {
    return isLocalStorage ? JSON.parse(localStorage.getItem(key) ?? 'null') : null;
  } catch {
    return null;
  }
}

const isSameFile = (a: RecentEntry, b: RecentEntry): boolean => a.mode === b.mode && a.id === b.id;

/** What this window has added last to each list, and how long that may get. */
const ownEntries = new Map<string, { entry: RecentEntry; max: number }>();

/** The newest comes first, and no file twice. */
function storeEntry(key: string, entry: RecentEntry, max: number): void {
  const others = (readEntries(key) ?? []).filter(other => !isSameFile(other, entry));
  const newer = others.filter(({ time = 0 }) => time > entry.time!).length;
  if (newer >= max) return;
  try {
    localStorage.setItem(key, JSON.stringify(others.toSpliced(newer, 0, entry).slice(0, max)));
  } catch {
    // A full storage must not make the opening or saving of the file fail.
  }
}

/** Windows that open files at the same moment overwrite each other's lists: each puts its own entry back. */
window.addEventListener('storage', ({ key, newValue }) => {
  const own = ownEntries.get(key ?? '');
  if (!own) return;
  // The user has emptied the list.
  if (newValue === null) ownEntries.delete(key!);
  else if (!readEntries(key!)?.some(other => isSameFile(other, own.entry))) storeEntry(key!, own.entry, own.max);
});

const recentFiles = feature<EditorUi>()({
  getRecent(type?: string | null): RecentEntry[] | null {
    return readEntries(keyOf(type ?? ''));
  },

  addRecent(entry: RecentEntry, type?: string | null, max = 10): void {
    if (!isLocalStorage) return;
    const key = keyOf(type ?? '');
    const newest = readEntries(key)?.[0]?.time ?? 0;
    const own = { entry: { ...entry, time: Math.max(Date.now(), newest + 1) }, max };
    ownEntries.set(key, own);
    storeEntry(key, own.entry, max);
  },

  resetRecent(type?: string | null): void {
    const key = keyOf(type ?? '');
    ownEntries.delete(key);
    if (isLocalStorage) localStorage.removeItem(key);
  },
});

type RecentFiles = typeof recentFiles;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends RecentFiles {}
}
extend(EditorUi, recentFiles);
