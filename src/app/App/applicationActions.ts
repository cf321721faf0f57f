import { extend, feature } from '../../core/compose';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import { App } from './App';
import type { RecentEntry } from './recentFiles';

const recentEntries = feature<App>()({
  /** Opens a file of the list of recent ones; the desktop opens its path. */
  openRecentEntry(entry: RecentEntry): void {
    this.loadFile(entry.id);
  },

  exit(): void {
    window.close();
  },
});

type RecentEntries = typeof recentEntries;
declare module './App' {
  interface App extends RecentEntries {}
}
extend(App, recentEntries);

defineActions(({ ui }) => {
  const app = ui as App;
  return {
    new: () => app.createFile(app.defaultFilename, null, null, null, null, null, null, true),
    'open...': () => app.pickFile(app.mode),
    save: () => app.saveFile(false),
    'saveAs...': () => app.saveFile(true),
    close: () => {
      const close = (): void => {
        app.fileLoaded(null);
        app.showSplash();
      };
      if (app.getCurrentFile()?.isModified()) app.confirmDiscarding(close);
      else close();
    },
    exit: () => app.exit(),
  };
});

defineMenus(menus => ({
  file: [
    ...['new', 'open', '>openRecent', '-'],
    ...['save', 'saveAs', '-'],
    ...['import', '>exportAs', '-'],
    ...['pageSetup', 'print', '-'],
    ...['close', 'exit'],
  ],
  openRecent: (menu, parent) => {
    const app = menus.editorUi as App;
    for (const entry of app.getRecent() ?? []) {
      menu.addItem(entry.title, null, () => app.openRecentEntry(entry), parent);
    }
    menu.addSeparator(parent);
    menus.addMenuItem(menu, 'resetRecent', parent);
  },
}));

defineActions(({ ui }) => ({ resetRecent: () => (ui as App).resetRecent() }));
