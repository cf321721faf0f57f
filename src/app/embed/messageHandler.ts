import { extend, feature } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { explainError } from '../../editor/ui/explainError';
import { takeEarlyMessages } from '../start/earlyMessages';
import type { ExportRequest } from './exportRequests';
import { hostChannel, usesJson } from './hostChannel';
import type { RemoteAnswer, RemoteCall } from './remoteInvoke';
import { SentDiagrams } from './SentDiagrams';

interface LoadRequest {
  action: 'load';
  /** The diagram; without it, an empty one. Hosts that have stored none yet often send null. */
  xml?: string | null;
  /** Every change is reported from now on. */
  autosave?: boolean | 1;
  modified?: boolean;
  /** Makes the diagram look drawn by hand. */
  sketch?: boolean;
}

type HostMessage = LoadRequest | ExportRequest | RemoteCall | RemoteAnswer | { action: 'remoteInvokeReady' };

/** A page has one host. */
const sent = new SentDiagrams();

type LoadCallback = (xml: string, event: MessageEvent, modified?: boolean, convertToSketch?: boolean) => void;

const graphEvents = ['gridSizeChanged', 'shadowVisibleChanged'];
const windowEvents = [
  ...['pageFormatChanged', 'pageScaleChanged', 'backgroundColorChanged', 'backgroundImageChanged'],
  ...['foldingEnabledChanged', 'mathEnabledChanged', 'gridEnabledChanged', 'guidesEnabledChanged', 'pageViewChanged'],
];

/**
 * Requests are JSON, also where diagrams are sent as they are. Pages send all kinds of messages to their frames: what is
 * neither is for somebody else.
 */
function readMessage(data: unknown): HostMessage | null {
  if (typeof data !== 'string') return null;
  if (!usesJson && /^\s*(<|data:image\/|$)/.test(data)) return { action: 'load', xml: data };
  try {
    const message = JSON.parse(data);
    return typeof message === 'object' ? message : null;
  } catch {
    return null;
  }
}

const messageHandler = feature<EditorUi>()({
  /** Listens to the page that holds the editor, and tells it that it may begin. */
  installMessageHandler(callback: LoadCallback): void {
    const read = (event: MessageEvent): HostMessage | null =>
      hostChannel.accept(event) ? readMessage(event.data) : null;
    const listen = (event: MessageEvent): void => {
      const message = read(event);
      if (message) this.tryAndHandle(() => this.handleHostMessage(message, event, callback));
    };
    window.addEventListener('message', listen);
    this.destroyFunctions?.push(() => window.removeEventListener('message', listen));
    hostChannel.post(usesJson ? JSON.stringify({ event: 'ready' }) : 'ready');
    // Some hosts send their diagram again and again until it shows: only the last one counts
    const early = takeEarlyMessages();
    const last = early.findLastIndex(event => {
      const message = read(event);
      return message && 'action' in message && message.action === 'load';
    });
    early.slice(Math.max(0, last)).forEach(listen);
  },

  handleHostMessage(message: HostMessage, event: MessageEvent, callback: LoadCallback): void {
    if ('event' in message) {
      if (message.event === 'remoteInvoke') this.handleRemoteInvoke(message, event.origin);
      else if (message.event === 'remoteInvokeResponse') this.handleRemoteInvokeResponse(message);
    } else if (message.action === 'load') {
      this.loadForHost(message, event, callback);
    } else if (message.action === 'export') {
      this.answerExportRequest(message);
    } else if (message.action === 'remoteInvokeReady') {
      this.openRemoteChannel();
    }
  },

  loadForHost(request: LoadRequest, event: MessageEvent, callback: LoadCallback): void {
    const { autosave, modified, sketch } = request;
    const xml = request.xml ?? '';
    // The user goes on in what he has, and can undo it
    const isShown = this.getCurrentFile() !== null && !sketch && (sent.isEcho(xml) || xml === this.getEmbeddedText());
    if (!isShown) {
      // The host hears of what was being typed before another diagram takes its place
      this.endGestures();
      sent.clear();
    }
    this.isLoadingForHost = true;
    let fault: { error?: string } = {};
    this.tryAndHandle(
      () => (isShown ? this.editor.setModified(!!modified) : callback(xml, event, modified, sketch)),
      error => {
        this.handleError(error);
        fault = { error: explainError(error) ?? qzResources.get('unknownError') };
      },
    );
    this.isLoadingForHost = false;
    if (urlParams.modified) this.editor.setStatus('');
    this.lastSentText = this.getEmbeddedText();
    if (autosave) this.reportChanges();
    if (urlParams.returnbounds !== '1' && !usesJson) return;
    hostChannel.send({ ...this.createLoadMessage('load'), xml, ...fault });
  },

  /** Sends the document to the host after each change. */
  reportChanges(): void {
    if (this.reportsChanges) return;
    this.reportsChanges = true;
    const { graph } = this.editor;
    const report = (): void => {
      if (this.isLoadingForHost || !this.getCurrentFile()) return;
      const text = this.getEmbeddedText();
      if (text === this.lastSentText) return;
      this.lastSentText = text;
      sent.add(text);
      hostChannel.send({ ...this.createLoadMessage('autosave'), xml: text });
    };
    graph.model.addListener(qzEvent.CHANGE, report);
    for (const name of graphEvents) graph.addListener(name, report);
    for (const name of windowEvents) this.addListener(name, report);
    // Buttons of the host store what it has heard by then, and it may take the editor away
    const reportText = (): void => graph.cellEditor.keepText();
    for (const name of ['blur', 'pagehide']) {
      window.addEventListener(name, reportText);
      this.destroyFunctions?.push(() => window.removeEventListener(name, reportText));
    }
  },
});

type MessageHandler = typeof messageHandler;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends MessageHandler {
    isLoadingForHost: boolean;
    reportsChanges: boolean;
    /** The document as the host knows it. */
    lastSentText: string | null;
  }
}
extend(EditorUi, messageHandler);
Object.assign(EditorUi.prototype, { isLoadingForHost: false, reportsChanges: false, lastSentText: null });
