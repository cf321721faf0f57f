import { defaults } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi';
import type { CorvaneFile } from '../files/CorvaneFile/CorvaneFile';
import type { CorvaneFileSync } from './CorvaneFileSync/CorvaneFileSync';

/** The wait grows by this many milliseconds with each cycle after a change. */
const GROWTH = 2000;
const RETRY_DELAY = 1000;

/** Asks the storage from time to time whether others have written a file: more often while they do. */
export class CorvaneFilePolling {
  thread: number | null = null;
  /** Milliseconds until the next question. */
  delay = 0;
  maxDelay = 0;
  minPollDelay!: number;
  maxRetries!: number;
  /** When others last changed the file, in milliseconds since 1970. */
  lastOtherWriter: number | null = null;
  /** Another one with each start, so that the answers to questions from before are known. */
  private run: object | null = null;

  constructor(
    private readonly file: CorvaneFile,
    private readonly sync: CorvaneFileSync,
  ) {}

  start(interval: number): void {
    if (this.isConnected()) return;
    const run = {};
    this.run = run;
    this.delay = this.maxDelay = interval;
    const schedule = (): void => {
      if (this.run !== run) return;
      this.thread = window.setTimeout(() => this.poll(0, schedule), this.delay);
      this.delay = Math.min(this.maxDelay, this.delay + GROWTH);
    };
    schedule();
  }

  isConnected(): boolean {
    return this.run !== null;
  }

  stop(): void {
    if (this.thread !== null) window.clearTimeout(this.thread);
    this.thread = null;
    this.run = null;
  }

  poll(retry: number, next: () => void): void {
    const { file, run } = this;
    // During a write, and while the user decides about a conflict, the open pages must stay as they are.
    const mayMerge = (): boolean =>
      this.run === run && this.sync.isValidState() && !file.savingFile && !file.inConflictState;
    const fail = (error?: unknown): void => {
      EditorUi.debug('A change of the file cannot be followed', error);
      if (retry < this.maxRetries && mayMerge()) this.retryPoll(() => this.poll(retry + 1, next));
      else next();
    };
    if (!this.sync.enabled || !mayMerge()) {
      next();
      return;
    }
    file.getLatestVersionId(id => {
      if (id === file.getCurrentRevisionId()) this.updateStatus();
      if (id === -1 || id === file.getCurrentRevisionId() || !mayMerge()) {
        next();
        return;
      }
      file.getVersionToMerge(latest => {
        if (latest && mayMerge()) file.mergeFile(latest, () => this.finishMerge(next), fail);
        else next();
      }, fail);
    }, fail);
  }

  private finishMerge(next: () => void): void {
    this.delay = this.minPollDelay;
    this.lastOtherWriter = Date.now();
    this.sync.lastModified = this.file.getLastModifiedDate();
    this.updateStatus();
    next();
  }

  retryPoll(poll: () => void): void {
    this.thread = window.setTimeout(poll, RETRY_DELAY);
  }

  updateStatus(): void {
    this.sync.updateStatus();
  }
}

defaults(CorvaneFilePolling, { minPollDelay: 1000, maxRetries: 3 });
