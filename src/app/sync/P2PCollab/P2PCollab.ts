/*
 * Carries pointers, selections, notices and diffs between this window and the others. An outgoing
 * payload is wrapped in a record that names its sender, encoded, and turned into text with the
 * file's key if there is one; what arrives is unwrapped in reverse and goes to RemoteUsers or to
 * the file's sync. joinFile opens the socket, but messages that aren't forced are dropped until
 * the server's "joined" has come. The server's messages and the callbacks of the direct
 * connections together keep the sets of clients and peers up to date, and each broadcast chooses
 * its route from them. After destroy, an instance cannot join again.
 */
import { defaults } from '../../../core/compose';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { debounce } from '../../../editor/ui/debounce';
import { EditorUi } from '../../../editor/ui/EditorUi';
import type { FileWindow } from '../../files/fileTypes';
import type { CorvaneFileSync } from '../CorvaneFileSync/CorvaneFileSync';
import type { Envelope, Payload } from '../messages';
import { decodeText, encodeText } from '../messageText';
import { ReconnectingSocket } from '../ReconnectingSocket';
import { PeerConnection } from './PeerConnection';
import { type CursorRecord, RemoteUsers, type SelectionRecord } from './RemoteUsers';

type Kind = 'cursor' | 'selectionChange' | 'notify' | 'diff';

/** What a message says beside its payload. */
interface MessageRecord {
  /** The sender's id on the server. */
  from: string;
  /**
   * Counts from 1 in each instance and goes out a second time as RequestId, outside the encoded
   * record.
   */
  id: number;
  type: Kind;
  /**
   * The sync's client id, by which RemoteUsers tells users apart. Unlike `from`, it isn't given by
   * the server.
   */
  sessionId: string;
  userId: unknown;
  username: string;
  /** An encoded payload. */
  data: string | null;
  protocol: number;
  editor: string;
}

const SELECTION_DELAY = 300;
const STUN_PORT = 3478;
/** Milliseconds before a direct connection that failed is tried again. */
const PEER_RETRY = 30_000;
/**
 * Marks a message whose `bytes` were made with the file's key. Sender and reader must agree on it,
 * because readMessage drops messages without the mark when there is a key.
 */
const CIPHER = 'aes';

const isText = (value: unknown): value is string => typeof value === 'string';
/**
 * Null is a valid page: getPageId sends it when the window has no current page.
 */
const isPage = (value: unknown): value is string | null => value === null || isText(value);
const isTexts = (value: unknown): value is string[] => Array.isArray(value) && value.every(isText);
/**
 * Number.isFinite turns away numeric texts, null and NaN, so that only real numbers reach the
 * arithmetic for the place on screen. Null data fails at `data?.x`, before `data.pageId` is read.
 */
const isCursor = (data: any): data is CursorRecord =>
  Number.isFinite(data?.x) && Number.isFinite(data?.y) && isPage(data.pageId);
const isSelection = (data: any): data is SelectionRecord =>
  isTexts(data?.added) && isTexts(data.removed) && isPage(data.pageId);

/**
 * Connects the windows that have one file open in realtime mode: they send each other unsaved edits, pointers and
 * selections. A server passes the messages on, until there are direct connections to all others.
 *
 * The server speaks JSON texts over a WebSocket whose address ends with the channel's id. It greets each client with
 * `{"action": "joined", "id": ID, "clients": [ID, …]}`, tells the others `{"action": "clientJoined", "id": ID}` and
 * `{"action": "clientLeft", "msg": {"FromUser": {"Uid": ID}}}`, passes `{"action": "message", "msg": TEXT}` on to all
 * others and `{"action": "sendSignal", "msg": {"to": ID, "from": ID, "signal": …}}` to one of them.
 */
export class P2PCollab {
  /** Larger selections aren't shown to others. */
  selectionLimit!: number;
  /** Milliseconds between two places of a pointer. */
  cursorDelay!: number;

  private readonly graph: Graph;
  private readonly users: RemoteUsers;
  private socket: ReconnectingSocket | null = null;
  private isDestroyed = false;
  /**
   * True from the server's "joined" until the socket is lost. An open socket alone isn't enough,
   * because ownClientId isn't known before.
   */
  private joined = false;
  private messageCount = 0;
  private ownClientId = '';
  /** Windows speak to each other directly where a server helps them to find a way. */
  private readonly usesPeers = RT_STUN_SERVER !== '' && 'RTCPeerConnection' in window;
  /**
   * The others that a broadcast has to reach, by their server ids, whether or not there is a
   * direct connection to them.
   */
  private readonly connectedClients = new Set<string>();
  /**
   * Connections that have opened. An attempt stays in newPeers until it connects or fails.
   */
  private readonly peers = new Map<string, PeerConnection>();
  private readonly newPeers = new Map<string, PeerConnection>();
  /**
   * From a client's server id to its session id. The server reports leavers by the first, while
   * RemoteUsers knows them by the second.
   */
  private readonly sessions = new Map<string, string>();
  /**
   * The cell ids that the last selection message was based on; the next one holds only the
   * difference from them.
   */
  private lastSelection = new Set<string>();
  private selectionTimer: number | null = null;

  private readonly mouseListeners: {
    mouseDown(): void;
    mouseMove(sender: unknown, event: qzMouseEvent): void;
    mouseUp(): void;
  };
  private readonly selectionChangeListener = (): void => this.sendSelectionLater();
  /**
   * When sharing is turned off, the others are told to hide the pointer. The zeros are there
   * because isCursor accepts no record without coordinates.
   */
  private readonly shareCursorPositionListener = (): void => {
    if (!this.ui.shareCursorPosition) this.sendData('cursor', { pageId: null, x: 0, y: 0, hide: true });
  };

  constructor(
    private readonly ui: FileWindow,
    private readonly sync: CorvaneFileSync,
    private readonly channelId: string,
  ) {
    this.graph = ui.editor.graph;
    // A pointer glides for three times the delay between two places, 300 ms with the default of
    // 100, so the next place usually arrives before it has come to rest.
    this.users = new RemoteUsers(ui, 3 * this.cursorDelay);
    const move = debounce((event: qzMouseEvent) => this.sendCursor(event), this.cursorDelay);
    this.mouseListeners = { mouseDown() {}, mouseMove: (_sender, event) => move(event), mouseUp() {} };
    this.graph.addMouseListener(this.mouseListeners);
    this.graph.getSelectionModel().addListener(qzEvent.CHANGE, this.selectionChangeListener);
    ui.addListener('shareCursorPositionChanged', this.shareCursorPositionListener);
  }

  joinFile(): void {
    // A second call keeps the socket that exists, which reconnects by itself.
    if (this.socket || this.isDestroyed) return;
    const separator = RT_WEBSOCKET_URL.includes('?') ? '&' : '?';
    this.socket = new ReconnectingSocket(`${RT_WEBSOCKET_URL}${separator}id=${encodeURIComponent(this.channelId)}`, {
      opened: () => {},
      closed: () => {
        // The clients and direct connections are kept while the socket is away; handleJoined sorts
        // out who has left in the meantime.
        this.joined = false;
        this.stateChanged();
      },
      received: message => this.receive(message),
    });
  }

  /** 1 while connected, above 1 when the connection was lost. */
  getState(): number {
    return this.socket?.getState() ?? WebSocket.CLOSED;
  }

  private stateChanged(): void {
    this.sync.file.fireEvent(new qzEventObject('realtimeStateChanged'));
  }

  // Sending

  /** `force` sends also while the server doesn't know this window yet. */
  sendNotification(message: Envelope, force = false): void {
    this.sendMessage('notify', message, force);
  }

  sendDiff(message: Envelope): void {
    this.sendMessage('diff', message);
  }

  private sendData(type: Kind, data: object): void {
    this.sendMessage(type, this.sync.createNotice(data));
  }

  /**
   * The payload in `message` moves into the record's `data`, and the encoded record takes its
   * place in a copy of the envelope. With a key, that whole copy becomes `bytes` and only the mark
   * and RequestId stay readable. readMessage and processMsg undo these steps in the opposite
   * order, so both sides must change together.
   */
  private sendMessage(type: Kind, message: Envelope, force = false): void {
    if (this.isDestroyed) return;
    const user = this.sync.file.getCurrentUser();
    if (!force && (!this.joined || !user?.displayName)) return;
    try {
      const { PROTOCOL } = this.sync.constructor as typeof CorvaneFileSync;
      const id = ++this.messageCount;
      const record: MessageRecord = {
        from: this.ownClientId,
        id,
        type,
        sessionId: this.sync.clientId,
        userId: user!.id,
        username: user!.displayName!,
        data: message.DocumentMessage.Base64,
        protocol: PROTOCOL,
        editor: EditorUi.VERSION,
      };
      const envelope = { ...message, DocumentMessage: { Base64: encodeText(JSON.stringify(record)) } };
      const sent = this.sync.key
        ? { bytes: this.sync.objectToString(envelope), data: CIPHER, RequestId: id }
        : { ...envelope, RequestId: id };
      this.broadcast(JSON.stringify(sent));
    } catch (error) {
      console.error('A message to other windows cannot be sent', type, message, error);
    }
  }

  /** Through direct connections when these reach everybody, else through the server. */
  private broadcast(text: string): void {
    // A client without a direct connection gives undefined here, and one such gap sends the text
    // through the server for everybody. With three clients and two open connections, nothing goes
    // out directly, so nobody gets the text twice. The check of the length is needed because
    // `every` is true for an empty list.
    const peers = [...this.connectedClients].map(id => this.peers.get(id));
    if (peers.length && peers.every(peer => peer?.isOpen())) for (const peer of peers) peer!.send(text);
    else this.socket?.send({ action: 'message', msg: text });
  }

  private getPageId(): string | null {
    return this.ui.currentPage?.getId() ?? null;
  }

  private sendCursor(event: qzMouseEvent): void {
    const { graph } = this;
    // The check for isDestroyed matters because a delayed move can still fire after the listeners
    // are gone.
    if (this.isDestroyed || !this.ui.shareCursorPosition || graph.isMouseDown) return;
    const { scale, translate } = graph.view;
    const container = graph.container!;
    const offset = qzUtils.getOffset(container);
    // Turns a place on screen into one in the diagram, free of this window's scrolling and zoom.
    // With the mouse at 500, the container at 100, scrollLeft 50, scale 2 and translate 25, x is
    // (500 - 100 + 50) / 2 - 25 = 200. RemoteUsers does the reverse with its own view.
    const x = Math.round((event.getX() - offset.x + container.scrollLeft) / scale - translate.x);
    const y = Math.round((event.getY() - offset.y + container.scrollTop) / scale - translate.y);
    this.sendData('cursor', { pageId: this.getPageId(), x, y });
  }

  private sendSelectionLater(): void {
    // Each change starts the wait anew, so a quick series of changes ends in one message.
    if (this.selectionTimer !== null) window.clearTimeout(this.selectionTimer);
    this.selectionTimer = window.setTimeout(() => this.sendSelection(), SELECTION_DELAY);
  }

  private sendSelection(): void {
    const cells = this.graph.getSelectionCells();
    // A selection above the limit counts as empty, so the others also lose the frames shown
    // before. If {a, b} was sent last and {b, c} is selected now, c is added and a is removed.
    const selection = new Set(cells.length > this.selectionLimit ? [] : cells.map(cell => cell.getId()!));
    const added = [...selection].filter(id => !this.lastSelection.has(id));
    const removed = [...this.lastSelection].filter(id => !selection.has(id));
    this.lastSelection = selection;
    this.sendData('selectionChange', { pageId: this.getPageId(), added, removed });
  }

  // Receiving

  private receive({ action, id, clients, msg }: Record<string, any>): void {
    if (action === 'joined') this.handleJoined(String(id), isTexts(clients) ? clients : []);
    else if (action === 'clientJoined') this.greet(String(id));
    else if (action === 'clientLeft') this.clientLeft(msg);
    else if (action === 'message') this.processMsg(msg);
    else if (action === 'sendSignal') this.receiveSignal(msg);
  }

  private handleJoined(id: string, clients: string[]): void {
    // Must be known before peers are made: their signals carry it as the sender, and receiveSignal
    // drops whatever isn't addressed to it.
    this.ownClientId = id;
    this.joined = true;
    for (const client of this.connectedClients) if (!clients.includes(client)) this.forget(client);
    for (const client of clients) {
      this.connectedClients.add(client);
      // The window that joins makes the offers, while those already there only greet it and
      // answer, so that two windows don't start towards each other at once.
      if (!this.peers.has(client)) this.createPeer(client, true);
    }
    this.sendWholeSelection();
    // Whoever was away looks for what has happened since.
    this.stateChanged();
  }

  /** Somebody new knows nothing of this window. */
  private greet(client: string): void {
    // From here on broadcasts take the server's way until a direct connection to the new client is
    // open.
    this.connectedClients.add(client);
    this.sendWholeSelection();
  }

  private sendWholeSelection(): void {
    // With nothing remembered, the next message lists the whole selection as added. Windows that
    // know these cells already skip them in changeSelection.
    this.lastSelection.clear();
    if (!this.graph.isSelectionEmpty()) this.sendSelectionLater();
  }

  /** `peer` is the id of the window at the other end of a direct connection. */
  private processMsg(text: unknown, peer?: string): void {
    try {
      const record = this.readMessage(text);
      // A text from a direct connection counts only if it names the client at the other end as its
      // sender.
      if (!record || (peer !== undefined && record.from !== peer)) return;
      const { file } = this.sync;
      file.stats.msgReceived++;
      this.sync.lastActivity = Date.now();
      this.sessions.set(record.from, record.sessionId);
      const payload: Payload | null = record.data ? JSON.parse(decodeText(record.data)) : null;
      const { PROTOCOL } = this.sync.constructor as typeof CorvaneFileSync;
      // Pointers and selections of another protocol version become null and fail the checks below.
      // Notices and diffs are passed on with the whole payload, version included.
      const data: unknown = payload?.v === PROTOCOL ? payload.d : null;
      if (record.type === 'cursor') {
        if (isCursor(data)) this.users.moveCursor(record.sessionId, String(record.username), data);
      } else if (record.type === 'selectionChange') {
        if (isSelection(data)) this.users.changeSelection(record.sessionId, data);
      } else if (this.sync.enabled && !file.inConflictState && !file.redirectDialogShowing) {
        this.sync.receivePayload(payload);
      }
    } catch (error) {
      EditorUi.debug('A message of another window cannot be read', error);
    }
  }

  /** In a file with a key, only messages that were made with it count. */
  private readMessage(text: unknown): MessageRecord | null {
    const message = JSON.parse(String(text));
    const { key } = this.sync;
    if (key && message?.data !== CIPHER) return null;
    // Without a key here, a message made with one has no DocumentMessage, so the next line throws
    // and processMsg drops the message.
    const envelope = key ? this.sync.readText(message.bytes) : message;
    const record = JSON.parse(decodeText(envelope.DocumentMessage.Base64));
    return isText(record?.from) && isText(record.sessionId) ? record : null;
  }

  private clientLeft(message: any): void {
    const user = message?.DocumentMessage?.FromUser ?? message?.FromUser;
    const client = user?.Uid ?? user?.Id;
    if (client !== undefined) this.forget(String(client));
  }

  private forget(client: string): void {
    // Has to come first: destroying a pending peer calls its `failed`, which plans another attempt
    // for any client still in this set. The user's display must likewise go before the session
    // that leads to it.
    this.connectedClients.delete(client);
    this.removeConnectedUserUi(client);
    this.sessions.delete(client);
    this.newPeers.get(client)?.destroy();
    this.peers.get(client)?.destroy();
  }

  private removeConnectedUserUi(client: string): void {
    const session = this.sessions.get(client);
    if (session !== undefined) this.users.remove(session);
  }

  // Direct connections

  private createPeer(client: string, isInitiator: boolean): PeerConnection | null {
    if (!this.usesPeers || this.isDestroyed) return null;
    const host = RT_STUN_SERVER.includes(':') ? RT_STUN_SERVER : `${RT_STUN_SERVER}:${STUN_PORT}`;
    let isDuplicate = false;
    // Compares before deleting, because a newer attempt with the same client may have taken this
    // one's place.
    const settle = (): void => {
      if (this.newPeers.get(client) === peer) this.newPeers.delete(client);
    };
    const peer = new PeerConnection(isInitiator, [{ urls: `stun:${host}` }], {
      signal: signal => {
        this.socket?.send({ action: 'sendSignal', msg: { to: client, from: this.ownClientId, signal } });
      },
      failed: () => {
        settle();
        // Only the side that made the offer tries again, otherwise both would start anew after the
        // same wait.
        if (isInitiator && this.connectedClients.has(client)) {
          window.setTimeout(() => this.connectAgain(client), PEER_RETRY);
        }
      },
      connected: () => {
        settle();
        // Two attempts with one client can both succeed. The later one is dropped while the first
        // is open, and the flag keeps its `closed` from removing the user's pointer and selection.
        isDuplicate = this.peers.get(client)?.isOpen() ?? false;
        if (isDuplicate) {
          peer.destroy();
          return;
        }
        this.peers.set(client, peer);
        this.connectedClients.add(client);
      },
      received: text => this.processMsg(text, client),
      closed: () => {
        if (isDuplicate || this.peers.get(client) !== peer) return;
        // The client stays in connectedClients, so broadcasts go through the server again, and its
        // next pointer message shows the user anew.
        this.removeConnectedUserUi(client);
        this.peers.delete(client);
      },
    });
    this.newPeers.set(client, peer);
    return peer;
  }

  private connectAgain(client: string): void {
    // Much can happen during the wait: the client may have left, or its own offer may have led to
    // a connection.
    const isWanted = this.connectedClients.has(client) && !this.newPeers.has(client) && !this.peers.has(client);
    if (isWanted) this.createPeer(client, true);
  }

  private receiveSignal(message: any): void {
    if (!isText(message?.from) || message.to !== this.ownClientId) return;
    const { from, signal } = message;
    // An offer begins a new connection even if an attempt is pending; an answer or a candidate
    // belongs to the pending one.
    const isOffer = signal?.description?.type === 'offer';
    const peer = (isOffer ? null : this.newPeers.get(from)) ?? this.createPeer(from, false);
    peer?.accept(signal);
  }

  destroy(): void {
    if (this.isDestroyed) return;
    // Set before the rest is taken down, so that nothing more is sent and no peer is created on
    // the way.
    this.isDestroyed = true;
    if (this.selectionTimer !== null) window.clearTimeout(this.selectionTimer);
    this.users.destroy();
    this.graph.removeMouseListener(this.mouseListeners);
    this.graph.getSelectionModel().removeListener(this.selectionChangeListener);
    this.ui.removeListener(this.shareCursorPositionListener);
    this.socket?.close();
    this.socket = null;
    // Cleared before the peers are destroyed, so that their `failed` plans no new attempt. The
    // loop runs over a copy because the callbacks delete from both maps.
    this.connectedClients.clear();
    for (const peer of [...this.newPeers.values(), ...this.peers.values()]) peer.destroy();
    // Needed here because a socket closed on purpose doesn't call its `closed` handler.
    this.stateChanged();
  }
}

// The constructor reads cursorDelay, so these values must be in place before the first instance is
// made.
defaults(P2PCollab, { selectionLimit: 100, cursorDelay: 100 });
