import { extend, feature } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

export interface RecentEntry {
  id: string;
  title: string;
  mode: string | null;
  [field: string]: unknown;
}

const keyOf = (type = ''): string => `.recent${type}`;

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
