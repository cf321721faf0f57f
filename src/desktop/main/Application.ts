import { once } from 'node:events';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import type { BridgeRequest } from '../platform/Bridge';
import { browserFlags } from '../platform/browserFlags';
import { prepareProfile } from '../platform/browserProfile';
import { BrowserProcess, type Session } from '../platform/debuggingPipe';
import { getAppDataFolder } from '../platform/folders';
import { HiddenBrowser } from '../platform/HiddenBrowser';
import { openExternal } from '../platform/openExternal';
import { BLANK_PAGE, ORIGIN, startPageServer } from '../platform/pageServer';
import { bringDialogsToFront } from '../platform/SystemDialog';
import { readUserAgent } from '../platform/userAgent';
import { type CommandLine, secondStartFile } from './commandLine';
import { EditorWindow } from './EditorWindow';
import { answerExport, GIVEN_UP, prepareExport } from './exporting';
import { answerFileFields } from './fileFields';
import { keepPrintingInSight } from './printouts';
import { serveRequest } from './requests';
import { changeSettings, settings, type WindowPlace } from './settings';
import { userFiles } from './userFiles';
import { findFreePlace, getPlaceFlags } from './windowPlaces';
import { keepWindowSettings, type WindowSettings } from './windowSettings';
import { appZoom, zoomIn, zoomOut } from './zoom';

/** The system ends what takes much longer, in milliseconds. */
const shutDownTime = 3000;

/** Until a window that could open no other is asked again, in milliseconds. */
const retryDelay = 500;

/** The folder of the program's pages. */
export const pages = path.join(import.meta.dirname, '..', 'webapp');

/** A document that another window hands over. */
interface HandedDocument {
  data: string;
  title: string;
}

type StartArguments = Partial<CommandLine> & { handedOver?: HandedDocument };

/** The running program: its browser, its windows and what they ask for. */
export class Application {
  private readonly windows = new Set<EditorWindow>();
  private readonly browser: BrowserProcess;
  private readonly hidden: HiddenBrowser;
  /** The arguments of windows that are being opened, in their order. */
  private readonly opening: (() => StartArguments)[] = [];
  private readonly windowsWithDialog = new Set<EditorWindow>();
  /** Resolves when the first window has loaded: it opens the others. */
  private readonly hasLoaded: Promise<void>;
  private reportLoaded!: () => void;
  private userAgent = '';
  /** Where the window stands that was used last. */
  private latestPlace: WindowPlace | null = null;

  /** `pageFlags` lead a browser to the program's pages. */
  private constructor(program: string, pageFlags: string[]) {
    this.hasLoaded = new Promise(resolve => {
      this.reportLoaded = resolve;
    });
    const profile = path.join(getAppDataFolder(), 'browser');
    prepareProfile(profile);
    this.browser = new BrowserProcess(program, [
      ...browserFlags,
      ...pageFlags,
      ...getPlaceFlags(settings.window),
      `--user-data-dir=${profile}`,
      `--app=${BLANK_PAGE}`,
    ]);
    this.hidden = new HiddenBrowser({
      program,
      flags: pageFlags,
      userFiles,
      onRequest: () => null,
    });
    this.browser.on('attached', (session: Session) => this.adopt(session));
  }

  static async create(program: string): Promise<Application> {
    return new Application(program, await startPageServer(pages));
  }

  /** Resolves when the last window has closed and nothing of the program is left. */
  get ended(): Promise<void> {
    return once(this.browser, 'exit').then(() => this.hidden.close());
  }

  async start(commandLine: CommandLine): Promise<void> {
    this.opening.push(() => commandLine);
    const { root } = this.browser;
    this.userAgent = await readUserAgent(root);
    await root.send('Browser.grantPermissions', {
      origin: ORIGIN,
      permissions: ['clipboardReadWrite', 'clipboardSanitizedWrite', 'windowManagement', 'localFonts'],
    });
    await root.send('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: true, flatten: true });
  }

  /** Another start of the program: one more window, unless a native dialog holds the user's attention. */
  secondStart(args: string[], folder: string): void {
    if (this.windowsWithDialog.size) {
      this.windowsWithDialog.forEach(bringDialogsToFront);
      return;
    }
    const file = secondStartFile(args, folder);
    this.openWindow(() => ({ args: file ? [file] : [] }));
  }

  /** Closes one window after the other, so that their questions don't cover each other, until the user keeps one. */
  async quit(): Promise<void> {
    for (const window of this.windows) {
      if (!(await window.askToClose())) return;
    }
  }

  /** Ends without a question, for a system that shuts down; drafts keep what is unsaved. */
  async shutDown(): Promise<void> {
    const drafts = [...this.windows].map(window => window.storeDraft());
    await Promise.race([Promise.allSettled(drafts), setTimeout(shutDownTime)]);
    this.browser.root.post('Browser.close');
  }

  private async openWindow(startArguments: () => StartArguments): Promise<void> {
    await this.hasLoaded;
    this.opening.push(startArguments);
    // The browser opens nothing for a window whose document is being printed: another one does, or this one later.
    while (this.windows.size) {
      for (const opener of this.windows) {
        await opener.run(() => void window.open('about:blank', '_blank', 'popup,noopener')).catch(() => {});
        if (!this.opening.includes(startArguments)) return;
      }
      await setTimeout(retryDelay);
    }
  }

  private async adopt(session: Session): Promise<void> {
    const { type, url, canAccessOpener, openerId, targetId } = session.info!;
    if (type !== 'page' || url.startsWith('devtools:')) return session.post('Runtime.runIfWaitingForDebugger');
    // Windows for documents cannot reach the window that opened them; previews and printouts are written by theirs.
    if (!canAccessOpener && this.opening.length) return this.addWindow(session);
    if (openerId) return this.guardBlankWindow(session);
    // New tabs, settings and the like of the browser have no place in the program.
    this.browser.root.post('Target.closeTarget', { targetId });
  }

  /** The editor writes previews and printouts into blank windows; every other address belongs to the web browser. */
  private async guardBlankWindow(session: Session): Promise<void> {
    const opener = [...this.windows].find(({ session: { info } }) => info?.targetId === session.info!.openerId);
    // Alone, it would keep the program running without a window that can open files.
    opener?.once('closed', () => session.post('Page.close'));
    session.on('Fetch.requestPaused', ({ requestId, request }) => {
      session.post('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
      session.post('Page.close');
      openExternal(request.url).catch(console.error);
    });
    await session.send('Fetch.enable', { patterns: [{ urlPattern: '*', resourceType: 'Document' }] });
    session.post('Runtime.runIfWaitingForDebugger');
    // The user may close either window before that is done.
    if (opener) keepPrintingInSight(session, opener).catch(() => {});
  }

  private async addWindow(session: Session): Promise<void> {
    const startArguments = this.opening.shift() ?? (() => ({}));
    const window = new EditorWindow(session, startArguments, (request, from) => this.serve(request, from));
    const others = [...this.windows];
    this.windows.add(window);
    window.on('closed', () => {
      this.windows.delete(window);
      changeSettings({ window: window.place ?? settings.window });
    });
    window.once('loaded', this.reportLoaded);
    window.on('message', (channel: string, payload: unknown) => this.receive(window, channel, payload));
    session.post('Emulation.setUserAgentOverride', { userAgent: this.userAgent });
    await window.open(EditorWindow.address());
    await answerFileFields(window, dialog => this.withDialog(window, dialog));
    await this.choosePlace(window, others);
    if (appZoom !== 1) await window.setZoom(appZoom);
  }

  /** The browser has put the first window where the last one was left. Others stand beside the one that was used last. */
  private async choosePlace(window: EditorWindow, others: EditorWindow[]): Promise<void> {
    if (!others.length) {
      if (settings.window?.isMaximized) await window.maximize(settings.window);
    } else if (this.latestPlace) {
      const taken = others.flatMap(({ place }) => place ?? []);
      await window.moveTo(findFreePlace(this.latestPlace, taken, await window.getWorkAreas()));
    }
  }

  private async placeChanged(window: EditorWindow, bounds: WindowPlace): Promise<void> {
    await window.updatePlace(bounds);
    this.latestPlace = window.place;
    // The last report of a window may be read when it has gone.
    if (!this.windows.has(window)) changeSettings({ window: window.place });
  }

  private async withDialog<T>(window: EditorWindow, dialog: () => Promise<T>): Promise<T | null> {
    // The window stays usable: the user may press the same keys again.
    if (this.windowsWithDialog.has(window)) {
      bringDialogsToFront(window);
      return null;
    }
    this.windowsWithDialog.add(window);
    try {
      const answer = await dialog();
      // Who chooses no place for a document keeps it open.
      if (!answer) window.emit('staying');
      return answer;
    } finally {
      this.windowsWithDialog.delete(window);
    }
  }

  private serve(request: BridgeRequest, window: EditorWindow): Promise<unknown> {
    return serveRequest(request, {
      window,
      watcher: window.watcher,
      hidden: this.hidden,
      withDialog: dialog => this.withDialog(window, dialog),
      closeWindow: () => window.close(),
      stopAsking: () => window.stopAsking(),
      quit: () => void this.quit(),
    });
  }

  private readonly messages: Record<string, (window: EditorWindow, payload: any) => unknown> = {
    export: (window, parameters) => answerExport(this.hidden, window, parameters),
    giveUpExport: window => window.emit(GIVEN_UP),
    showOpenDialogs: bringDialogsToFront,
    prepareExport: () => prepareExport(this.hidden),
    zoomIn: window => window.setZoom(zoomIn(window.zoom)),
    zoomOut: window => window.setZoom(zoomOut(window.zoom)),
    resetZoom: window => window.setZoom(1),
    openDevTools: window => this.browser.root.post('Target.openDevTools', { targetId: window.session.info!.targetId }),
    openPath: (_window, file: string) => this.openWindow(() => ({ args: [file] })),
    openDocument: (_window, handedOver: HandedDocument) => this.openWindow(() => ({ handedOver })),
    setPreferences: (_window, preferences) => {
      changeSettings(preferences);
      for (const window of this.windows) window.sendMessage('preferences', preferences);
    },
    settingsLoaded: (_window, loaded: WindowSettings) => keepWindowSettings(loaded),
    windowPlaced: (window, bounds) => this.placeChanged(window, bounds),
  };

  private receive(window: EditorWindow, channel: string, payload: unknown): void {
    if (Object.hasOwn(this.messages, channel)) this.messages[channel](window, payload);
  }
}
