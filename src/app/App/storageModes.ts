import { extend, feature, wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { App } from './App';

/** Each storage with the letter that stands for it in addresses, and the field of its client. */
const storages: Record<string, { letter: string; client: keyof App }> = {
  [App.MODE_GOOGLE]: { letter: 'G', client: 'drive' },
  [App.MODE_DROPBOX]: { letter: 'D', client: 'dropbox' },
  [App.MODE_ONEDRIVE]: { letter: 'W', client: 'oneDrive' },
  [App.MODE_GITHUB]: { letter: 'H', client: 'gitHub' },
  [App.MODE_GITLAB]: { letter: 'A', client: 'gitLab' },
  [App.MODE_TRELLO]: { letter: 'T', client: 'trello' },
  [App.MODE_HOLDBAY]: { letter: '7', client: 'holdBay' },
};

const titleKeys: Record<string, string> = {
  [App.MODE_GOOGLE]: 'googleDrive',
  [App.MODE_ONEDRIVE]: 'oneDrive',
  [App.MODE_HOLDBAY]: 'holdBay',
};

const storedModeKey = '.mode';

const storageModes = feature<App>()({
  getModeForChar(letter: string): string | null {
    return Object.keys(storages).find(mode => storages[mode].letter === letter) ?? null;
  },

  /** Whether an outside storage can be used in this window. */
  isModeEnabled(mode: string): boolean {
    if (mode === App.MODE_HOLDBAY) return !qzIsElectron && urlParams.tavro === '1';
    return !!this.getServiceForName(mode);
  },

  getServiceForName(mode: string): any {
    return Object.hasOwn(storages, mode) ? this[storages[mode].client] : null;
  },

  getTitleForService(mode: string): string {
    return qzResources.get(Object.hasOwn(titleKeys, mode) ? titleKeys[mode] : mode);
  },

  /** How many storages a new file can go to, for the size of the dialog that asks. */
  getServiceCount(allowBrowser = false): number {
    const outside = Object.keys(storages).filter(mode => this.isModeEnabled(mode)).length;
    const device = urlParams.noDevice === '1' ? 0 : 1;
    const browser = allowBrowser && isLocalStorage && urlParams.browser === '1' ? 1 : 0;
    return outside + device + browser;
  },

  setMode(mode: string | null, remember = false): void {
    this.mode = mode;
    if (mode) Editor.useLocalStorage = mode === App.MODE_BROWSER;
    if (!remember || !mode || !isLocalStorage) return;
    try {
      localStorage.setItem(storedModeKey, mode);
    } catch {
      // The choice holds for this window only.
    }
  },

  getStoredMode(): string | null {
    try {
      return isLocalStorage ? localStorage.getItem(storedModeKey) : null;
    } catch {
      return null;
    }
  },
});

type StorageModes = typeof storageModes;
declare module './App' {
  interface App extends StorageModes {}
}
extend(App, storageModes);

wrap(
  App.prototype,
  'initSettings',
  previous =>
    function (lightbox) {
      previous.call(this, lightbox);
      if (EditorUi.isDesktopApp) {
        this.mode = App.MODE_DEVICE;
        return;
      }
      this.mode =
        (urlParams.offline === '1' ? null : urlParams.mode) ?? (urlParams.embed === '1' ? null : this.getStoredMode());
    },
);
