import '../services';
import { defaults } from '../../../core/compose';
import { type EventHandler, qzEventSource } from '../../../core/util/qzEventSource';
import type { DiagramPage } from '../../../editor/pages';
import { Editor } from '../../../editor/ui/Editor';
import type { CorvaneFile } from '../../files/CorvaneFile/CorvaneFile';
import type { FileWindow } from '../../files/fileTypes';
import type { CorvaneFilePolling } from '../CorvaneFilePolling';
import type { ChangeRecord } from '../messages';
import type { NoticeClient } from '../NoticeClient';
import type { P2PCollab } from '../P2PCollab';

/**
 * Keeps an open file in step with its stored version and with the other windows that have it open. It hears of changes
 * from a service that announces them or by asking the storage from time to time, merges them into the open document,
 * and tells the others of this window's writes.
 *
 * For files in realtime mode, the windows also send each other their unsaved edits. There the window shows everybody's
 * edits, while the file keeps apart what this user has made (`ownPages`) and is to write.
 */
export class CorvaneFileSync extends qzEventSource {
  /** Windows with a lower one can't read the messages. */
  static PROTOCOL = 1;
  /** Unsaved edits, pointers and selections are exchanged. */
  static ENABLE_SOCKETS = RT_WEBSOCKET_URL !== '';

  ui: FileWindow;
  /** Names this window to the others. */
  clientId = Editor.guid();
  /** The user's last activity or the last message, in milliseconds since 1970. */
  lastActivity = Date.now();

  MESSAGE_TYPE_PING = 2;
  MESSAGE_TYPE_OPEN = 12;
  MESSAGE_TYPE_CLOSE = 13;
  MESSAGE_TYPE_OTHER = 15;

  // Settings

  /** Switched off by the user, changes of others stay out. */
  enabled!: boolean;
  /** Seconds without activity after which an open window gives its connection up. */
  inactivityTimeoutSeconds!: number;
  /** Milliseconds that the differences between two versions get to be there after the announcement of the newer. */
  cacheReadyDelay!: number;
  /** Milliseconds without news after which the window shows only what is, or will be, stored. */
  cleanupDelay!: number;
  /** Milliseconds that others get for saving the edits that they have sent. */
  othersSavingDelay!: number;
  /** Differences between versions that are as long as this, in characters, aren't kept. */
  maxCacheEntrySize!: number;
  /** How often others may write first before a write is given up. */
  maxCatchupRetries!: number;
  maxOptimisticRetries!: number;
  /** Milliseconds for which edits are collected before they are sent, and after they have arrived. */
  syncSendMessageDelay!: number;
  syncReceiveMessageDelay!: number;
  /** In characters; 0 for no limit. */
  maxSyncMessageSize!: number;

  // Connection

  channelId: string | null = null;
  key: string | null = null;
  announced = false;
  pubSubClient: NoticeClient | null = null;
  channel: qzEventSource | null = null;
  polling: CorvaneFilePolling | null = null;
  p2pCollab: P2PCollab | null = null;

  onlineListener!: () => void;
  autosaveListener!: () => void;
  visibleListener!: () => void;
  activityListener!: () => void;
  pubSubErrorListener!: EventHandler;
  connectionListener!: () => void;
  changeListener!: EventHandler;
  /** Ends the listeners of the page. */
  pageListeners = new AbortController();

  // Status

  collaboratorsElement: HTMLElement | null = null;
  lastModified: Date | null = null;
  /** Shown once, for a moment. */
  lastMessage: string | null = null;
  updateStatusThread: number | null = null;

  // Changes

  lastMessageModified: number | null = null;
  /** The newest check for changes; older ones end when they see that they aren't it. */
  notifyThread: number | null = null;
  /** A change was announced while the file was being written. */
  remoteFileChanged = false;
  /** Writes in a row before which others wrote. */
  catchupRetryCount = 0;
  reloadThread: number | null = null;
  cleanupThread: number | null = null;
  /** The last edit of each of the others that isn't saved yet, and until when it is waited for on the page's clock. */
  unsavedEdits = new Map<string, { number: number; until: number }>();
  syncChangeCounter = 0;
  /** How many of them the last write of this window holds. */
  writtenChanges = 0;
  /** The pages as the window showed them when edits were last sent or received. */
  snapshot: DiagramPage[] | null = null;
  /** Cells that others have removed, as their edits told before they were saved. */
  seenRemovals = new Set<string>();
  /** Changes of others that wait for being shown together. */
  receivedData: ChangeRecord[] | null = null;
  localFileWasChanged = false;
  triggerSendThread: number | null = null;

  constructor(public file: CorvaneFile) {
    super();
    this.ui = file.getUi();
    this.createListeners();
    this.listenToPage();
  }
}

defaults(CorvaneFileSync, {
  enabled: true,
  inactivityTimeoutSeconds: 1800,
  cacheReadyDelay: 700,
  cleanupDelay: 3000,
  othersSavingDelay: 20_000,
  maxCacheEntrySize: 1_000_000,
  maxCatchupRetries: 15,
  maxOptimisticRetries: 6,
  syncSendMessageDelay: 300,
  syncReceiveMessageDelay: 50,
  maxSyncMessageSize: 0,
});
