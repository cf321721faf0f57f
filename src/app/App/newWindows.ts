import { extend, feature, wrap } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { OpenFile } from '../../editor/ui/OpenFile';
import { PopupDialog } from '../dialogs/PopupDialog';
import { LocalFile } from '../files/LocalFile';
import { parseQuery, toQuery } from '../start/startParameters';
import { App } from './App';

type Action = (() => void) | null;

declare global {
  /**
   * Opens an address in a new window, and gives that if it opens at once; `fallback` is for browsers that open none,
   * `cancel` for users who want neither.
   */
  var geOpenWindow: (url: string, pre?: Action, fallback?: Action, cancel?: Action) => Window | null;
  /** Tells why a document that another page was to hand over doesn't come. */
  var showOpenAlert: (error: unknown) => void;
  /** The document that is being handed over, see `OpenFile`. */
  var openFile: OpenFile | null;
}

type Consumer = (data: string, title?: string | null, isTemporary?: boolean) => void;

interface WaitingDocument {
  content: Parameters<Consumer>;
  /** The window that was opened for it. */
  window?: Window | null;
}

/** Documents for windows that are on their way: each that asks gets the next one. */
class WaitingDocuments extends OpenFile {
  private readonly documents: WaitingDocument[] = [];

  add(document: WaitingDocument): void {
    this.documents.push(document);
    globalThis.openFile = this;
  }

  remove(document: WaitingDocument): void {
    const index = this.documents.indexOf(document);
    if (index >= 0) this.documents.splice(index, 1);
    if (!this.documents.length && globalThis.openFile === this) globalThis.openFile = null;
  }

  override setConsumer(consumer: Consumer | null): void {
    // Users close windows before these have asked.
    for (const document of [...this.documents]) if (document.window?.closed) this.remove(document);
    const [next] = this.documents;
    if (!next) return;
    this.remove(next);
    consumer?.(...next.content);
  }
}
const waitingDocuments = new WaitingDocuments();

/** Parameters that are about the document of this window. */
const ownParameters = [
  ...['tmp', 'libs', 'clibs', 'state', 'fileId', 'code', 'share', 'notitle', 'data', 'url', 'embed', 'client'],
  ...['create', 'title', 'splash'],
];

/** Parameters of windows that only show a diagram. Whoever opens one from there wants to work on it. */
const readerParameters = [
  ...['lightbox', 'chrome', 'edit', 'close', 'nav', 'layers', 'layer-ids', 'tags', 'highlight', 'target'],
  ...['page', 'page-id', 'border'],
];

const newWindows = feature<App>()({
  /** The query of this page's address without some of its parameters. */
  getSearch(exclude?: string[] | null): string {
    if (!exclude || urlParams.offline === '1' || urlParams.demo === '1') return location.search;
    const kept = Object.entries(parseQuery(location.search)).filter(([name]) => !exclude.includes(name));
    return toQuery(Object.fromEntries(kept));
  },

  /** On the desktop, addresses open in place. */
  openNewWindow(url: string, pre?: Action, fallback?: Action, cancel?: Action): Window | null {
    const isAlone = EditorUi.isElectronApp || (navigator as { standalone?: boolean }).standalone;
    if (isAlone || urlParams.openInSameWin === '1') {
      fallback?.();
      return null;
    }
    const opened = window.open(url);
    if (opened) {
      pre?.();
      return opened;
    }
    const onClose = (isCancelled?: boolean): void => {
      if (isCancelled) cancel?.();
    };
    this.openDialog(new PopupDialog(this, url, pre, fallback).container, { width: 360, onClose, outlastsPage: true });
    return null;
  },

  /** Opens a document in a window of its own, which gets further parameters; `fallback` opens it here. */
  openInOwnWindow(
    data: string,
    title: string | null,
    isTemporary: boolean,
    fallback: () => void,
    parameters: Record<string, string> = {},
  ): void {
    const document: WaitingDocument = { content: [data, title, isTemporary] };
    waitingDocuments.add(document);
    const forget = (): void => waitingDocuments.remove(document);
    const openHere = (): void => {
      forget();
      fallback();
    };
    const own = parseQuery(this.getSearch([...ownParameters, ...readerParameters]));
    document.window = geOpenWindow(location.pathname + toQuery({ ...parameters, ...own }), null, openHere, forget);
  },

  getOpenedTitle(): string {
    return urlParams.title ? decodeURIComponent(urlParams.title) : this.defaultFilename;
  },
});

type NewWindows = typeof newWindows;
declare module './App' {
  interface App extends NewWindows {
    /** The document that the window was opened for, until it is shown. */
    openedFor: LocalFile | null;
    /** The text of a diagram that the user is to save as a new file. */
    createdFrom: string | null;
  }
}
extend(App, newWindows);
Object.assign(App.prototype, { openedFor: null, createdFrom: null });

App.prototype.getUrl = function (pathname) {
  const path = pathname ?? location.pathname;
  const query = this.getSearch(ownParameters);
  return path + (path.includes('?') ? query.replace('?', '&') : query);
};

wrap(
  App.prototype,
  'open',
  previous =>
    function () {
      globalThis.geOpenWindow = (...args) => this.openNewWindow(...args);
      globalThis.showOpenAlert = error => {
        globalThis.openFile?.cancel(true);
        this.handleError(typeof error === 'string' ? { message: error } : error);
      };
      previous.call(this);
    },
);

/** The window isn't built yet: the document waits until the application starts. */
App.prototype.takeOver = function (opener) {
  const name = urlParams.create ? decodeURIComponent(urlParams.create) : '';
  const given = name && !/^https?:\/\//.test(name) ? opener[name] : null;
  if (typeof given === 'string') {
    this.createdFrom = given;
    return;
  }
  opener.openFile?.setConsumer((data: string, filename?: string | null, temp?: boolean) => {
    const title = filename ?? this.getOpenedTitle();
    const name = this.useCanvasForExport ? title : title.replace(/\.png$/i, '.kestle');
    this.openedFor = new LocalFile(this, data, name, temp || filename == null);
  });
};
