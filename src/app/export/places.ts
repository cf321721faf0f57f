import { extend, feature } from '../../core/compose';
import { isSandboxed } from '../../core/util/isSandboxed';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { FilenameDialog } from '../../editor/ui/FilenameDialog';
import { MODE_BROWSER, MODE_DEVICE } from '../files/modes';

/** Where an export goes: a mode of storage, or one of these. */
export const DOWNLOAD = 'download';
export const NEW_WINDOW = '_blank';

/** Gets the name, the chosen place, and the folder in it when one was chosen. */
type Save = (name: string, mode: string, folderId?: string | null) => void;

/** What is exported, as far as it is known before the user has chosen the place. */
interface ExportContent {
  data: string | null;
  mimeType: string;
  base64Encoded: boolean;
}

interface StorageWindow {
  pickFolder(mode: string, fn: (folderId: string) => void): void;
  exportFile(
    data: string,
    filename: string,
    mimeType: string,
    base64Encoded: boolean,
    mode: string,
    folderId?: string | null,
  ): void;
}

/** How long a browser may take to begin with a download, in milliseconds. */
const downloadDelay = 20_000;

let isRefusalExplained = false;

const hasKnownExtension = (name: string): boolean => /\.(kestle|xml|svg|html)$/i.test(name);

/** Hands exports over to the user or a storage. The desktop, which has dialogs and files of its own, replaces this. */
const places = feature<EditorUi>()({
  /** Content can be saved by the page itself; else a service sends it back as a download. */
  isLocalFileSave(): boolean {
    return 'download' in HTMLAnchorElement.prototype;
  },

  /** Asks for the name of an export. Layers with more places than downloads ask for the place too. */
  askForPlace(filename: string, _disabledModes: string[], save: Save, _content?: ExportContent | null): void {
    const dialog = new FilenameDialog(this, filename, qzResources.get('save'), name => {
      if (name) save(name, DOWNLOAD);
    });
    this.openDialog(dialog.container, { width: 340 });
    dialog.init();
  },

  saveLocalFile(
    data: string,
    filename: string,
    mimeType: string,
    base64Encoded = false,
    format?: string | null,
    allowBrowser = false,
    allowTab?: boolean | null,
    defaultExtension?: string | null,
  ): void {
    allowTab ??= format !== 'vsdx';
    const disabled = [...(allowBrowser ? [] : [MODE_BROWSER]), ...(allowTab ? [] : [NEW_WINDOW])];
    const save: Save = (name, mode, folderId) =>
      this.tryAndHandle(() => {
        if (mode === NEW_WINDOW) this.openInNewWindow(data, mimeType, base64Encoded);
        else if (mode === MODE_DEVICE || mode === DOWNLOAD) {
          this.doSaveLocalFile(data, name, mimeType, base64Encoded, format, defaultExtension);
        } else if (name) this.storeExport(data, name, mimeType, base64Encoded, mode, folderId);
      });
    this.askForPlace(filename, disabled, save, { data, mimeType, base64Encoded });
  },

  /** Writes an export into a storage, after asking for a folder when none was chosen. */
  storeExport(
    data: string,
    name: string,
    mimeType: string,
    base64Encoded: boolean,
    mode: string,
    folderId?: string | null,
  ): void {
    const storage = this as unknown as StorageWindow;
    const store = (folder: string): void =>
      this.tryAndHandle(() => storage.exportFile(data, name, mimeType, base64Encoded, mode, folder));
    if (folderId == null) storage.pickFolder(mode, store);
    else store(folderId);
  },

  /** Gives content to the browser as a download. */
  doSaveLocalFile(
    data: string,
    filename: string,
    mimeType: string,
    base64Encoded = false,
    format?: string | null,
    defaultExtension?: string | null,
  ): void {
    const isNamed = mimeType !== 'text/xml' || hasKnownExtension(filename);
    const name = isNamed ? filename : `${filename}.${defaultExtension ?? 'kestle'}`;
    if (!this.isLocalFileSave()) {
      this.createEchoRequest(data, name, mimeType, base64Encoded, format).simulate(document, '_blank');
      return;
    }
    const blob = base64Encoded ? this.base64ToBlob(data, mimeType) : new Blob([data], { type: mimeType });
    const link = document.createElement('a');
    link.href = URL.createObjectURL(blob);
    link.download = name;
    document.body.append(link);
    link.click();
    link.remove();
    setTimeout(() => URL.revokeObjectURL(link.href), downloadDelay);
    // Where the page around the editor allows no downloads, nothing happens, and nobody is told.
    if (isRefusalExplained || !isSandboxed()) return;
    isRefusalExplained = true;
    this.alert(qzResources.get('downloadMaybeRefused'));
  },

  /** Shows pictures as they are and other content as text. */
  openInNewWindow(data: string, mimeType: string, base64Encoded = false): void {
    const target = window.open('about:blank');
    const isPicture = mimeType.startsWith('image/');
    if (!target && !isPicture) {
      qzUtils.popup(data);
      return;
    }
    const page = target?.document ?? document;
    if (isPicture) {
      const image = page.createElement('img');
      image.style.maxWidth = '100%';
      const text = base64Encoded ? data : encodeURIComponent(data);
      image.src = `data:${mimeType}${base64Encoded ? ';base64' : ''},${text}`;
      if (target) page.body.append(image);
      else this.showPictureToSave(image);
    } else {
      const text = page.createElement('pre');
      text.textContent = data;
      page.body.append(text);
    }
  },

  /** For browsers that open no window: the picture's own menu can save it. */
  showPictureToSave(image: HTMLImageElement): void {
    const container = document.createElement('div');
    const text = document.createElement('p');
    text.textContent = qzResources.get('savePictureByMenu');
    image.style.maxHeight = '60vh';
    container.append(text, image);
    this.openDialog(container, { width: 640 });
  },
});

type Places = typeof places;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Places {}
}
extend(EditorUi, places);
