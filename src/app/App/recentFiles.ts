import { extend, feature } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

export interface RecentEntry {
  id: string;
  title: string;
  mode: string | null;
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

const recentFiles = feature<EditorUi>()({
  getRecent(type?: string | null): RecentEntry[] | null {
    try {
      return isLocalStorage ? JSON.parse(localStorage.getItem(keyOf(type ?? '')) ?? 'null') : null;
    } catch {
      return null;
    }
  },

  /** The newest comes first, and no file twice. */
  addRecent(entry: RecentEntry, type?: string | null, max = 10): void {
    if (!isLocalStorage) return;
    const others = (this.getRecent(type) ?? []).filter(other => other.mode !== entry.mode || other.id !== entry.id);
    try {
      localStorage.setItem(keyOf(type ?? ''), JSON.stringify([entry, ...others].slice(0, max)));
    } catch {
      // A full storage must not make the opening or saving of the file fail.
    }
  },

  resetRecent(type?: string | null): void {
    if (isLocalStorage) localStorage.removeItem(keyOf(type ?? ''));
  },
});

type RecentFiles = typeof recentFiles;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends RecentFiles {}
}
extend(EditorUi, recentFiles);
