import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { OpenDialog } from '../../editor/dialogs/OpenDialog';
import { Editor } from '../../editor/ui/Editor';
import { OpenFile } from '../../editor/ui/OpenFile';
import { LocalLibrary } from '../files/LocalLibrary';
import { StorageFile } from '../files/StorageFile';
import { StorageLibrary } from '../files/StorageLibrary';
import { offerBrowserFiles } from '../import/browserFiles';
import { findForeignFormat, getConvertedName } from '../import/documentFormats';
import { App } from './App';

/** Lets the user choose a file of the machine. */
function chooseFile(accept: string): Promise<File> {
  return new Promise(resolve => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = accept;
    input.addEventListener('change', () => {
      if (input.files?.[0]) resolve(input.files[0]);
    });
    input.click();
  });
}

const picking = feature<App>()({
  /** "Open": lets the user choose a document of a storage, by default the one that new documents go to. */
  async pickFile(mode?: string | null): Promise<void> {
    const storage = mode ?? this.mode;
    const client = storage && this.getServiceForName(storage);
    if (client) client.pickFile();
    else if (storage === App.MODE_BROWSER) this.pickBrowserFile();
    else if (this.nativeFileSupport) this.showOpenFilePicker();
    else this.openFiles([await chooseFile('')]);
  },

  /** Offers the documents of the browser's store. */
  pickBrowserFile(): void {
    this.offerStored('F', (data, name, file) => {
      this.whenDiscardable(() => {
        if (file) this.storeInBrowser(data, name ?? this.defaultFilename, file);
        // It may have changed while the user was asked
        else this.loadBrowserFile(name ?? this.defaultFilename);
      });
    });
  },

  /** Opens a file of the device as a document of the browser's store. */
  async storeInBrowser(data: string, name: string, file: Blob): Promise<void> {
    const fail = (error?: unknown): void => {
      if (error) this.handleError(error, qzResources.get('errorLoadingFile'));
      this.restoreHash();
    };
    try {
      const format = findForeignFormat(this, { name, data });
      const text = format ? await format.convert(this, { name, data, getFile: async () => file }) : data;
      const title = format ? getConvertedName(name) : name;
      const { nodeName } = this.parseDocument(text) ?? {};
      if (nodeName !== 'qzfile' && nodeName !== 'qzGraphModel') throw new Error(qzResources.get('notADiagramFile'));
      StorageFile.insertFile(this, title, text, (stored: StorageFile) => this.fileLoaded(stored), fail);
    } catch (error) {
      fail(error);
    }
  },

  pickBrowserLibrary(): void {
    this.offerStored('L', (data, name) => this.loadLibrary(new StorageLibrary(this, data, name ?? '')));
  },

  /** `use` also gets the file if the user has chosen one of the device instead. */
  offerStored(type: 'F' | 'L', use: (data: string, name?: string | null, file?: Blob) => void): void {
    this.hideDialog();
    const { useLocalStorage } = Editor;
    Editor.useLocalStorage = true;
    const stopOffering = offerBrowserFiles(this, type, 'open');
    const handOver = new OpenFile(cancel => this.hideDialog(cancel));
    globalThis.openFile = handOver;
    handOver.setConsumer((data, name, _temp, file) =>
      // The dialog's page is gone by now, and with it what belongs to it.
      this.tryAndHandle(() => use(data, name, file && new Blob([file]))),
    );
    this.openDialog(new OpenDialog().container, {
      width: 640,
      height: 480,
      onClose: cancel => {
        globalThis.openFile = null;
        Editor.useLocalStorage = useLocalStorage;
        stopOffering();
        if (cancel && !this.getCurrentFile()) this.showSplash();
      },
    });
  },

  /** Opens a library of a storage in the sidebar. */
  async pickLibrary(mode?: string | null): Promise<void> {
    const storage = mode ?? this.mode;
    const client = storage && this.getServiceForName(storage);
    if (client) {
      client.pickLibrary((id: string, library: any) => this.openServiceLibrary(client, id, library));
      return;
    }
    if (storage === App.MODE_BROWSER) {
      this.pickBrowserLibrary();
      return;
    }
    // Earlier editions gave libraries the ending of diagrams.
    const file = await chooseFile('.xml,.kestle');
    try {
      this.loadLibrary(new LocalLibrary(this, await file.text(), file.name));
    } catch (error) {
      this.handleError(error, qzResources.get('errorLoadingFile'));
    }
  },

  /** Choosers of some storages bring the library along. */
  openServiceLibrary(client: any, id: string, library?: any): void {
    const show = (file: any): void => this.tryAndHandle(() => this.loadLibrary(file));
    if (library) {
      show(library);
      return;
    }
    if (!this.spinner.spin(document.body, qzResources.get('loading'))) return;
    const finish = (file: any): void => {
      this.spinner.stop();
      show(file);
    };
    const fail = (error?: any): void => {
      this.spinner.stop();
      if (error) this.handleError(error, qzResources.get('errorLoadingFile'));
    };
    client.getLibrary(id, finish, fail);
  },

  loadBrowserFile(title: string, success?: (() => void) | null): void {
    const fail = (error?: unknown): void => this.openingFailed(error ?? { message: qzResources.get('fileNotFound') });
    StorageFile.getFileContent(
      this,
      title,
      (data: string | null) => {
        if (data === null) {
          fail();
          return;
        }
        const file = new StorageFile(this, data, title);
        file.isStored = true;
        if (!this.fileLoaded(file)) return;
        file.takeLeftChanges();
        success?.();
      },
      fail,
    );
  },
});

type Picking = typeof picking;
declare module './App' {
  interface App extends Picking {}
}
extend(App, picking);
