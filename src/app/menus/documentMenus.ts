/*
 * Fills the menus for files, saving, sharing and recent documents. Each function runs with the
 * menu to fill and an optional parent item, and picks its entries by platform, embedding,
 * connection and the kind of the current file. Most entries are only names of commands; recent
 * documents and the network status are items made on the spot.
 */
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import type { App } from '../App/App';
import { getTellingFolder } from '../App/recentFiles';
import { isEmbedded, leavesOnSave } from '../embed/hostChannel';
import { MovableFile } from '../storage/MovableFile';
import { storageServices } from '../storage/services';
import { unlessEmbedded } from './unlessEmbedded';

/** Menus of files. What this window can't do isn't registered as a command, and so isn't shown. */
defineMenus(menus => {
  const app = menus.editorUi as App;

  return {
    file: (menu, parent) => {
      // One enabled service is enough. It adds moving and sharing, and turns the plain import
      // command into a submenu.
      const hasServices = storageServices.some(({ mode }) => app.isModeEnabled(mode));
      /** The desktop has only one place for documents: the disk. */
      const choosePlace = (menuName: string, command: string): string =>
        EditorUi.isElectronApp ? command : `>${menuName}`;
      // A leading ">" names a submenu instead of a command: choosePlace('openFrom', 'open') gives
      // 'open' on the desktop and '>openFrom' elsewhere.
      menus.addContents(
        menu,
        [
          ...unlessEmbedded('new', choosePlace('openFrom', 'open'), '>openRecent', '-'),
          ...[
            'save',
            ...(isEmbedded && leavesOnSave ? ['saveAndExit'] : []),
            ...unlessEmbedded('saveAs'),
            'saveAsTemplates',
          ],
          ...(EditorUi.isElectronApp ? [] : [...unlessEmbedded('rename'), 'makeCopy']),
          ...(hasServices ? ['moveToFolder', 'share'] : []),
          ...['-', hasServices ? '>importFrom' : 'import', '>exportAs', '-'],
          ...['newLibrary', choosePlace('openLibraryFrom', 'openLibrary'), '-'],
          ...['revisionHistory', 'properties', '-'],
          ...['pageSetup', 'print', '-'],
          ...unlessEmbedded('close', '-'),
          'exit',
        ],
        parent,
      );
    },

    save: (menu, parent) => {
      const file = app.getCurrentFile();
      const mayUpload = navigator.onLine && urlParams.stealth !== '1' && urlParams.lockdown !== '1';
      // In the offline application, uploading takes the place of copying, and is itself left out
      // without a connection or in stealth or lockdown mode.
      const copies = app.isOfflineApp() ? (mayUpload ? ['upload'] : []) : ['makeCopy'];
      // For a file that isn't a MovableFile, outside the offline application, this gives saveAs, a
      // separator, rename and makeCopy.
      const places =
        file instanceof MovableFile
          ? ['makeCopy', '-', 'rename', 'moveToFolder']
          : ['saveAs', '-', 'rename', ...copies];
      const history = file?.isRevisionHistorySupported() ? ['-', 'revisionHistory'] : [];
      menus.addMenuItems(menu, ['save', ...places, '-', 'autosave', ...history], parent);
    },

    share: (menu, parent) => {
      // Being offline hides any other network status. With a null status, neither the line nor its
      // separator is added.
      const status = app.isOffline(true) ? qzResources.get('offline') : app.getNetworkStatus();
      if (status !== null) {
        // The last argument disables the item: it informs and can't be chosen.
        menu.addItem(status, null, null, parent, null, false);
        menu.addSeparator(parent);
      }
      menus.addMenuItems(menu, ['share', 'accounts'], parent);
    },

    openRecent: (menu, parent) => {
      const entries = app.getRecent() ?? [];
      for (const entry of entries) {
        const item = menu.addItem(entry.title, null, () => app.openRecentEntry(entry), parent);
        item.title = entry.id;
        // The folder goes into the last cell of the row, so the row must have at least one. All
        // entries are handed over along with the one described.
        item.lastElementChild!.append(getTellingFolder(entry, entries));
      }
      menu.addSeparator(parent);
      if (entries.length) menus.addMenuItem(menu, 'resetRecent', parent);
    },
  };
});
