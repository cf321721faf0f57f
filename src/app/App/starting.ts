import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../../editor/graph';
import type { DialogOptions } from '../../editor/ui/Dialog';
import { EditorUi } from '../../editor/ui/EditorUi';
import { CreateDialog } from '../dialogs/CreateDialog';
import { SplashDialog } from '../dialogs/SplashDialog';
import { StorageDialog } from '../dialogs/StorageDialog';
import { LocalFile } from '../files/LocalFile';
import { extractDiagram } from '../formats/embeddedDiagrams';
import { getService } from '../storage/services';
import { App } from './App';

/** Uncaught errors that browsers report although nothing is wrong. */
const harmless = /ResizeObserver loop/;

const starting = feature<App>()({
  /** Starts the application. On the desktop its main process then says what to open. */
  load(): void {
    this.loadStorageClients();
    if (urlParams.embed === '1') {
      this.initializeEmbedMode();
      this.restoreLibraries();
      return;
    }
    if (!this.spinner.spin(document.body, qzResources.get('starting'))) return;
    try {
      this.applyStartState();
      this.editor.graph.setEnabled(this.getCurrentFile() !== null);
      if (getService(this.mode) && !this.isModeEnabled(this.mode!)) this.mode = null;
      this.start();
    } catch (error) {
      this.handleError(error);
    }
  },

  start(): void {
    window.onerror = (message, url, line, column, error) => {
      if (harmless.test(String(message))) return;
      EditorUi.logError(`Uncaught: ${message ?? ''}`, url, line, column, error);
      this.spinner.stop();
      this.handleError({ message: String(message) }, qzResources.get('unknownError'));
    };
    this.restoreLibraries();
    this.spinner.stop();
    this.setDiagramVisible(false);
    if (!EditorUi.isElectronApp) this.whenClientReady(this.mode, () => this.openFirstFile());
  },

  /** What the window was opened for or its address names, else what was left unsaved, else the start dialog. */
  openFirstFile(): void {
    const { openedFor, createdFrom } = this;
    const { create } = urlParams;
    const id = this.getDiagramId();
    // The start dialog is for whoever comes without a wish: this one is fulfilled once, or nobody is there to do it.
    delete urlParams.create;
    this.createdFrom = null;
    // A file in the address was made of the diagram before the page was loaded again.
    if (createdFrom && !id) {
      this.offerToCreate(createdFrom);
      return;
    }
    if (openedFor) {
      this.openedFor = null;
      this.fileLoaded(openedFor);
      return;
    }
    if (urlParams.client === '1' && window.opener) {
      this.loadFromOpener();
      return;
    }
    const address = urlParams.url ? `U${urlParams.url}` : (urlParams.open ?? '');
    if (id || address) this.loadFile(id || address);
    else if (create === '1') this.createDocument(this.defaultFilename, { replace: true, tempFile: true });
    else this.checkDrafts();
  },

  /** Windows that were opened for a diagram get it as a message. */
  loadFromOpener(): void {
    const opener: Window = window.opener;
    const load = ({ source, data }: MessageEvent): void => {
      if (source !== opener || typeof data !== 'string') return;
      window.removeEventListener('message', load);
      this.tryAndHandle(() => {
        this.fileLoaded(new LocalFile(this, extractDiagram(data), this.getOpenedTitle(), true));
      });
    };
    window.addEventListener('message', load);
    opener.postMessage('ready', '*');
  },

  /** Shows a diagram and asks where it is to be saved as a new file. */
  offerToCreate(xml: string): void {
    if (!this.fileLoaded(new LocalFile(this, xml, null, true)) || urlParams.splash === '0') return;
    this.editor.graph.setEnabled(false);
    const create = (name: string, mode: string | null): void => {
      this.hideDialog();
      // Who gives up signing in or choosing a folder goes on with a document that isn't saved yet.
      this.editor.graph.setEnabled(true);
      const title = name || this.defaultFilename;
      const data = this.getFileText({ form: 'xml' });
      if (mode === null) this.createDocument(title, { data, replace: true, tempFile: true });
      else {
        const insert = (folder: string): void =>
          this.createDocument(title, { data, mode, replace: true, folderId: folder });
        this.pickFolder(mode, insert);
      }
    };
    const isBrowserOffered = urlParams.browser === '1';
    const dialog = new CreateDialog(this, this.getOpenedTitle(), create, null, null, null, true, isBrowserOffered);
    this.openDialog(dialog.container, {
      width: 420,
      closable: false,
      onClose: cancel => {
        if (!cancel) return;
        this.fileLoaded(null);
        this.showSplash();
      },
    });
    dialog.init();
  },

  /** Opens the file that an id names: the letter of its storage and its place there. */
  loadFile(id?: string | null, sameWindow = false, _file?: unknown, success?: (() => void) | null): void {
    if (!id) {
      this.showSplash();
      return;
    }
    let reference = '';
    try {
      reference = decodeURIComponent(id.slice(1));
    } catch (error) {
      this.openingFailed(error);
      return;
    }
    const loaders: Record<string, () => void> = {
      L: () => this.loadBrowserFile(reference, success),
      U: () => this.loadAddress(id, reference, success),
      R: () => this.loadFromLink(reference, success),
      J: () => this.loadDescribed(reference, success),
      _: () => this.offerConfiguration(id),
      // The start has read parameters that stood there, unless they are damaged.
      P: () => this.openingFailed({ message: qzResources.get('damagedAddress') }),
    };
    const load = loaders[id[0]] ?? (() => this.loadServiceFile(id, reference, success));
    if (sameWindow) load();
    else this.whenDiscardable(load);
  },

  loadServiceFile(id: string, reference: string, success?: (() => void) | null): void {
    const mode = this.getModeForChar(id[0]);
    if (mode && Object.hasOwn(this.loadingClients, mode)) {
      this.whenClientReady(mode, () => this.loadServiceFile(id, reference, success));
      return;
    }
    const client = mode && this.getServiceForName(mode);
    if (!client) {
      this.openingFailed({ message: qzResources.get('serviceUnavailableOrBlocked') });
      return;
    }
    if (!this.spinner.spin(document.body, qzResources.get('loading'))) return;
    client.getFile(
      reference,
      (file: any) => {
        this.spinner.stop();
        if (this.fileLoaded(file)) success?.();
      },
      (error: any) => {
        this.spinner.stop();
        // The user has changed their mind.
        if (!error || error.name === 'AbortError') this.restoreHash();
        else this.openingFailed(error);
      },
    );
  },

  /** The address keeps naming the file that is open. */
  restoreHash(): void {
    const file = this.getCurrentFile();
    location.hash = file?.getHash() ?? '';
    if (!file) this.showSplash();
  },

  /** Tells why nothing was opened. The window then shows what it had, or asks what to begin with. */
  openingFailed(error: unknown): void {
    this.spinner.stop();
    this.handleError(error, qzResources.get('errorLoadingFile'), () => this.restoreHash());
  },

  loadAddress(id: string, address: string, success?: (() => void) | null): void {
    if (!this.spinner.spin(document.body, qzResources.get('loading'))) return;
    const fail = (reason: string): void => this.openingFailed({ message: `${address}: ${qzResources.get(reason)}` });
    this.loadTemplate(
      address,
      text => {
        this.spinner.stop();
        const title = urlParams.title ? decodeURIComponent(urlParams.title) : this.getNameFromAddress(address);
        const file = new LocalFile(this, text, title, true);
        file.getHash = () => id;
        if (text && this.fileLoaded(file, true)) success?.();
        else fail('notADiagramFile');
      },
      (error: any) => fail(error?.code === 404 ? 'fileNotFound' : 'cannotOpenFile'),
    );
  },

  /** Opens a document that a link carries itself. */
  loadFromLink(content: string, success?: (() => void) | null): void {
    let text: string | null = null;
    try {
      text = content.startsWith('<') ? content : Graph.decompress(content);
    } catch {
      // Mail programs and chats cut long links short.
    }
    if (text && this.fileLoaded(new LocalFile(this, text, this.getOpenedTitle(), true), true)) success?.();
    else this.openingFailed({ message: qzResources.get('damagedAddress') });
  },

  /** Opens what a link describes as JSON, such as a table or a diagram that a server keeps up to date. */
  loadDescribed(text: string, success?: (() => void) | null): void {
    const fail = (error?: unknown): void => this.openingFailed(error);
    try {
      const descriptor = JSON.parse(text);
      if (!this.spinner.spin(document.body, qzResources.get('loading'))) return;
      const finish = (): void => {
        this.spinner.stop();
        success?.();
      };
      this.loadDescriptor(descriptor, finish, fail);
    } catch (error) {
      fail(error);
    }
  },

  getNameFromAddress(address: string): string {
    const [, name, extension] = /\/([^/?#]+)(\.(?:svg|xml|html|png|kestle))(?:[?#].*)?$/i.exec(address) ?? [];
    return name && urlParams.notitle !== '1' ? name + extension : this.defaultFilename;
  },

  /** Asks what to begin with; a user who only closes the dialog gets an empty document. */
  showSplash(force = false): void {
    if (urlParams.noFileMenu === '1') return;
    if (this.editor.isChromelessView()) {
      const message = qzResources.get('noFileSelected');
      this.handleError({ message }, qzResources.get('errorLoadingFile'), () => this.showSplash());
      return;
    }
    if (urlParams.splash === '0') {
      this.createBlankFile();
      return;
    }
    if (!this.mode || force) {
      const count = this.getServiceCount(true);
      const proceed = (): void => {
        this.hideDialog();
        this.showStartDialog();
      };
      const dialog = new StorageDialog(this, proceed, count > 4 ? 3 : 2);
      this.openDialog(dialog.container, { width: count > 4 ? 440 : 340, closable: false });
    } else if (!urlParams.create) {
      this.showStartDialog();
    }
  },

  showStartDialog(): void {
    const dialog = new SplashDialog(this);
    this.askWithoutDocument(dialog.container, { width: 560 }, () => this.createBlankFile());
    dialog.init();
  },

  /**
   * Shows a dialog about what to begin with. A document may come by another way, as by a drop, a link or from a storage,
   * which has dialogs of its own: then the question is over. `goOn` runs when the user closes the dialog without an answer.
   */
  askWithoutDocument(content: HTMLElement, options: DialogOptions, goOn: () => void): void {
    const { editor } = this;
    const close = (): void => {
      if (this.getCurrentFile()) this.hideDialog(false, false, content);
    };
    editor.addListener('fileLoaded', close);
    this.openDialog(content, {
      ...options,
      onClose: isCancelled => {
        editor.removeListener(close);
        if (isCancelled && !this.getCurrentFile()) goOn();
      },
    });
  },

  createBlankFile(): void {
    const name = this.defaultFilename + (EditorUi.isElectronApp ? '.kestle' : '');
    this.createDocument(name, { tempFile: urlParams.local !== '1' });
  },
});

type Starting = typeof starting;
declare module './App' {
  interface App extends Starting {}
}
extend(App, starting);
