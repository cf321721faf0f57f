import '../../../editor/settings';
import { defaults } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { type EventHandler, qzEventSource } from '../../../core/util/qzEventSource';
import type { DiagramPage } from '../../../editor/pages';
import type { EditorUi } from '../../../editor/ui/EditorUi';
import type { CorvaneFileSync } from '../../sync/CorvaneFileSync';
import type { FileWindow } from '../fileTypes';

/** What happened to a file since it was opened, for reports of errors: these print them in this order. */
const counters = [
  ...['opened', 'merged', 'fileMerged', 'fileReloaded', 'conflicts', 'timeouts', 'saved', 'closed', 'destroyed'],
  ...['joined', 'checksumErrors', 'bytesSent', 'bytesReceived', 'msgSent', 'msgReceived'],
  ...['cacheHits', 'cacheMiss', 'cacheFail'],
] as const;

export type FileStats = Record<(typeof counters)[number], number>;

/**
 * Ties the open document to the place where it is stored. This base turns pages into text, counts edits, saves by
 * itself, keeps drafts and brings in what others wrote; each kind of storage adds how to read and write.
 *
 * Events: "descriptorChanged", "contentChanged", "realtimeStateChanged".
 */
export class CorvaneFile extends qzEventSource {
  /** How versions that others write come in: "none", "manual", "auto" or "fast". */
  static SYNC = urlParams.sync || 'fast';
  /** The user's own label or style of a cell stays when another one comes in. */
  static LAST_WRITE_WINS = true;
  /** A page that explains how files are kept in step; the status shows no help without one. */
  static syncHelpUrl = '';

  ui: FileWindow;
  stats = Object.fromEntries(counters.map(name => [name, 0])) as FileStats;
  /** Milliseconds since 1970, like all times here that are numbers. */
  created = Date.now();

  // Settings

  autosaveDelay!: number;
  /** However busy the user is, changes never wait much longer. */
  maxAutosaveDelay!: number;
  /** How often a write is tried again after another version came in between. */
  maxRetries!: number;
  allChangesSavedKey!: string;
  /** Null shows nothing while a change waits for being saved. */
  savingStatusKey!: string | null;
  savingSpinnerKey!: string;
  /** Off while changes come in that are not the user's. */
  changeListenerEnabled!: boolean;

  // State

  sync: CorvaneFileSync | null = null;
  changeListener: EventHandler | null = null;
  /** Where a local file lies. */
  fileObject: Record<string, any> | null = null;
  savingFile = false;
  savingFileTime: Date | null = null;
  /** Another version is stored than the one this file comes from. */
  inConflictState = false;
  /** The open pages cannot be patched to the stored ones; only while in conflict. */
  invalidChecksum = false;
  /** An older version, which has taken the place of what the window shows: undo has to bring that back. */
  isPutBack = false;
  /** What undo brings back in place of such a version, where that is more than what the window shows. */
  pagesBehind: DiagramPage[] | null = null;
  /** What the user has to know of the last merge. The status says it until he goes on. */
  notice: string | null = null;
  /** Cells that others have removed after the user had changed them. */
  lostCells = new WeakSet<qzCell>();
  /** During collaboration: the pages with the user's changes only, and those of the others. */
  ownPages: DiagramPage[] | null = null;
  theirPages: DiagramPage[] | null = null;

  lastChanged: Date | null = null;
  /** The first change that no write holds yet. */
  ageStart: Date | null = null;
  lastSaved: Date | null = null;
  autosaveThread: number | null = null;
  /** On the clock of the page, which nobody sets back. */
  lastAutosave: number | null = null;
  lastAutosaveRevision: number | null = null;

  draftId: string | null = null;
  /** The id of a draft that this file was restored from. */
  usedDraftId: string | null = null;
  /** On the clock of the page, too. */
  lastDraftSave: number | null = null;
  saveDraftThread: number | null = null;

  redirectDialogShowing = false;

  constructor(ui: EditorUi, data?: string | null) {
    super();
    this.ui = ui;
    this.setData(data ?? '');
    this.initialData = this.getData();
  }
}

defaults(CorvaneFile, {
  autosaveDelay: 1500,
  maxAutosaveDelay: 30_000,
  maxRetries: 5,
  allChangesSavedKey: 'allChangesSaved',
  savingStatusKey: 'saving',
  savingSpinnerKey: 'saving',
  changeListenerEnabled: true,
});

declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface DocumentFile extends CorvaneFile {}
}
