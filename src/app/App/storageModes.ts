import { extend, feature, wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { getService, storageServices } from '../storage/services';
import { App } from './App';

const storedModeKey = '.mode';

/** Pages without local storage remember the mode in a cookie. */
function writeModeCookie(mode: string, years: number): void {
  const expires = new Date();
  expires.setFullYear(expires.getFullYear() + years);
  // biome-ignore lint/suspicious/noDocumentCookie: not every browser has the cookie store.
  document.cookie = `MODE=${mode}; expires=${expires.toUTCString()}`;
}

/** The storage that the user has chosen for new documents. */
App.getStoredMode = () => {
  let mode: string | null = null;
  try {
    if (isLocalStorage) mode = localStorage.getItem(storedModeKey);
    if (mode) return mode;
    mode = /(?:^|;\s*)MODE=([^;]+)/.exec(document.cookie)?.[1] ?? null;
    if (mode && isLocalStorage) {
      localStorage.setItem(storedModeKey, mode);
      writeModeCookie('', -1);
    }
  } catch {
    // What was found counts for this window.
  }
  return mode;
};

const storageModes = feature<App>()({
  getModeForChar(letter: string): string | null {
    return storageServices.find(service => service.letter === letter)?.mode ?? null;
  },

  getTitleForService(mode: string): string {
    return qzResources.get(getService(mode)?.title ?? mode);
  },

  /** How many storages a new file can go to, for the size of the dialog that asks. */
  getServiceCount(allowBrowser = false): number {
    const outside = storageServices.filter(({ mode }) => this.isModeEnabled(mode)).length;
    const device = urlParams.noDevice === '1' ? 0 : 1;
    const browser = allowBrowser && isLocalStorage && urlParams.browser === '1' ? 1 : 0;
    return outside + device + browser;
  },

  setMode(mode: string | null, remember = false): void {
    this.mode = mode;
    if (mode) Editor.useLocalStorage = mode === App.MODE_BROWSER;
    if (!remember || !mode) return;
    try {
      if (isLocalStorage) localStorage.setItem(storedModeKey, mode);
      else writeModeCookie(mode, 1);
    } catch {
      // The choice holds for this window only.
    }
  },
});

type StorageModes = typeof storageModes;
declare module './App' {
  interface App extends StorageModes {}
  namespace App {
    let getStoredMode: () => string | null;
  }
}
extend(App, storageModes);

wrap(
  App.prototype,
  'initSettings',
  previous =>
    function (lightbox) {
      previous.call(this, lightbox);
      if (EditorUi.isElectronApp) {
        this.mode = App.MODE_DEVICE;
        return;
      }
      this.mode =
        (urlParams.offline === '1' ? null : urlParams.mode) ?? (urlParams.embed === '1' ? null : App.getStoredMode());
    },
);
