/*
 * Fills the menus for opening documents, opening libraries and importing with the storages that
 * can be used. All three go through addPlaces, which walks one ordered list and hands the picked
 * mode to the function it was given. What is offered is worked out each time a menu is filled, so
 * a service that becomes ready later shows up the next time.
 */
import type { qzPopupMenu } from '../../core/util/qzPopupMenu';
import { qzResources } from '../../core/util/qzResources';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import { App } from '../App/App';
import { importFromService, openAddress } from '../import/fromStorages';

type Open = (mode: string) => void;

const SEPARATOR = '-';

/** Storages in the order of the menus. */
const places = [
  ...[App.MODE_GOOGLE, App.MODE_ONEDRIVE, App.MODE_DROPBOX, SEPARATOR],
  ...[App.MODE_GITHUB, App.MODE_GITLAB, App.MODE_TRELLO, SEPARATOR],
  ...[App.MODE_BROWSER, App.MODE_DEVICE, App.MODE_HOLDBAY],
];

/**
 * A place without an entry here is judged by app.isModeReady instead.
 */
const conditions: Record<string, () => boolean> = {
  [App.MODE_BROWSER]: () => isLocalStorage && urlParams.browser !== '0',
  [App.MODE_DEVICE]: () => urlParams.noDevice !== '1',
};

/** Offers the storages that can be used now, and tells which are on their way. */
function addPlaces(app: App, menu: qzPopupMenu, parent: any, open: Open, isServicesOnly = false): void {
  for (const place of places) {
    if (place === SEPARATOR) {
      menu.addSeparator(parent);
      continue;
    }
    const title = app.getTitleForService(place);
    // With isServicesOnly, having an entry in conditions is enough to keep a place from being
    // offered, whatever its condition says.
    const isOffered = conditions[place] ? !isServicesOnly && conditions[place]() : app.isModeReady(place);
    if (isOffered) menu.addItem(`${title}...`, null, () => open(place), parent);
    else if (app.isModeEnabled(place)) {
      // This entry has no function to run. It gives way to a working one when the menu is filled
      // again after the service has become ready.
      menu.addItem(`${title} (${qzResources.get('loading')}...)`, null, null, parent, null, false);
    }
  }
}

defineMenus(menus => {
  const app = menus.editorUi as App;

  return {
    openFrom: (menu, parent) => {
      addPlaces(app, menu, parent, mode => void app.pickFile(mode));
      // Leaving before the separator is added keeps the menu from ending in an empty group when
      // offline.
      if (app.isOffline()) return;
      menu.addSeparator(parent);
      menu.addItem(`${qzResources.get('webAddress')}...`, null, () => openAddress(app), parent);
    },

    openLibraryFrom: (menu, parent) => addPlaces(app, menu, parent, mode => void app.pickLibrary(mode)),

    importFrom: (menu, parent) => {
      addPlaces(app, menu, parent, mode => importFromService(app, mode), true);
      menu.addSeparator(parent);
      menus.addMenuItem(menu, 'import', parent);
    },
  };
});
