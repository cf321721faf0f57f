import type { qzCell } from '../../core/model/qzCell';
import { qzResources } from '../../core/util/qzResources';
import { openWindow } from '../ui/openWindow.testing';
import { type EntryFunction, Sidebar } from '.';

/** A sidebar in a window of its own, with the palettes of the loaded families and these texts. */
export function openSidebar(texts: Record<string, string> = {}): Sidebar {
  const { ui } = openWindow();
  ui.sidebar?.destroy();
  qzResources.resources = { ...texts };
  ui.sidebarContainer.replaceChildren();
  ui.sidebar = new Sidebar(ui, ui.sidebarContainer);
  return ui.sidebar;
}

/** The titles of the entries that a search finds, and what else it reports. */
export function search(
  sidebar: Sidebar,
  terms: string,
  { count = 100, page = 0, closed = true } = {},
): { found: EntryFunction[]; length: number | null; more: boolean | null } {
  let answer = { found: [] as EntryFunction[], length: null as number | null, more: null as boolean | null };
  sidebar.searchEntries(
    terms,
    count,
    page,
    (found, length, more) => {
      answer = { found, length, more };
    },
    null,
    closed,
  );
  return answer;
}

/** The cells that an entry inserts. */
export function getInsertedCells(sidebar: Sidebar, entry: EntryFunction): qzCell[] {
  let inserted: qzCell[] = [];
  sidebar.itemRecorder = cells => {
    inserted = cells;
  };
  entry();
  sidebar.itemRecorder = null;
  return inserted;
}

/** What the entries of a palette insert that an operation adds, in their order. */
export function getPaletteCells(sidebar: Sidebar, operation: string, ...values: unknown[]): Promise<qzCell[][]> {
  return new Promise(resolve => {
    sidebar.fillPalette = (_content, entries) => resolve(entries.map(entry => getInsertedCells(sidebar, entry)));
    sidebar.addPalette = (_id, _title, _expanded, fill) => {
      const content = document.createElement('div');
      fill?.(content);
      return content;
    };
    (sidebar as any)[operation](...values);
  });
}
