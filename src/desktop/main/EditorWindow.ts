import { setTimeout } from 'node:timers/promises';
import { AppWindow } from '../platform/AppWindow';
import type { BridgeRequest } from '../platform/Bridge';
import type { Session } from '../platform/debuggingPipe';
import { FileWatcher } from '../platform/fileWatcher';
import { type Answer, askQuestion, type Question } from '../platform/nativeDialogs';
import { serveUserFiles } from '../platform/pageServer';
import { bringDialogsToFront } from '../platform/SystemDialog';
import type { CommandLine } from './commandLine';
import { deleteFile } from './saving';
import { settings, type WindowPlace } from './settings';
import { userFiles } from './userFiles';

/** After its own question, the browser gives the focus back to the window that had it, within these milliseconds. */
const focusDelay = 100;

interface ModifiedState {
  isModified: boolean;
  /** The document has no place yet. */
  isUnstored: boolean;
  /** Asks whether what can't be saved yet may be lost, such as exports that are being made, if there is any. */
  unfinishedQuestion?: Question;
  /** Asks what shall become of the changes, in the language of the page. */
  question: Question;
  draftPath: string | null;
}

/** A visible window with one document. Emits "staying" when the user keeps it instead of closing it. */
export class EditorWindow extends AppWindow {
  readonly watcher = new FileWatcher((path, curr, prev) => this.fileChanged(path, curr, prev));
  /** Where the user has put the window; null until it has told that. */
  place: WindowPlace | null = null;
  private mayLeave = false;
  private isAsking = false;
  /** Stays set when the user thinks better of saving or when that fails, of which the page tells nothing. */
  private isSaving = false;
  private servesUserFiles: Promise<void> | null = null;

  constructor(
    session: Session,
    startArguments: () => Partial<CommandLine>,
    onRequest: (request: BridgeRequest, window: EditorWindow) => unknown,
  ) {
    super(session, request => onRequest(request, this));
    this.on('leaving', () => this.leave());
    this.once('closed', () => this.watcher.close());
    this.once('loaded', () => this.serveUserFiles().catch(console.error));
    this.handOverWhenReady(startArguments);
  }

  static address(): string {
    const on = (flag: boolean): string => (flag ? '1' : '0');
    return `index.html?${new URLSearchParams({
      disableUpdate: '1',
      enableSpellCheck: on(settings.enableSpellCheck),
      enableStoreBkp: on(settings.enableStoreBkp),
      isGoogleFontsEnabled: on(settings.isGoogleFontsEnabled),
    })}`;
  }

  /** The editor goes on loading after its document has loaded: both must have been reported, in either order. */
  private handOverWhenReady(startArguments: () => Partial<CommandLine>): void {
    const loaded = new Promise<void>(resolve => {
      this.once('loaded', resolve);
    });
    Promise.all([loaded, this.nextMessage('app-load-finished')]).then(
      () => {
        const given = startArguments();
        this.sendMessage('args-obj', given);
        let hasOpened = false;
        this.nextMessage('documentOpened')
          .then(() => (hasOpened = true))
          .catch(() => {});
        // A page that has died can be loaded anew: it opens what it showed or was still reading, or offers the drafts of a
        // new document.
        this.handOverWhenReady(() => (hasOpened ? { args: this.watcher.paths.slice(-1) } : given));
      },
      () => {}, // closed before it was ready
    );
    // Only pages that the user has touched are asked before they close; an edit by keyboard shortcut counts too.
    loaded.then(() => this.run(() => undefined)).catch(() => {});
  }

  /**
   * Has the page find the user's files. From then on the browser asks about each of its requests, so this waits until
   * the page has loaded or needs such a file.
   */
  serveUserFiles(): Promise<void> {
    this.servesUserFiles ??= serveUserFiles(this.session, userFiles);
    return this.servesUserFiles;
  }

  async moveTo({ isMaximized, ...place }: WindowPlace): Promise<void> {
    this.place = place;
    await this.setBounds({ ...place });
    if (isMaximized) await this.maximize(place);
  }

  /** Shows the window over the whole display, from where it returns to a usual place. */
  async maximize(place: WindowPlace): Promise<void> {
    this.place = { ...place, isMaximized: true };
    await this.setBounds({ windowState: 'maximized' });
  }

  /** Takes what the page reports of its window: only a usual one has a place and a size that the user gave it. */
  async updatePlace(bounds: WindowPlace): Promise<void> {
    const usual = this.place?.isMaximized ? 'maximized' : 'normal';
    const state = await this.getBounds().then(
      ({ windowState }) => windowState,
      () => usual,
    );
    if (state === 'normal') this.place = bounds;
    else if (state === 'maximized') this.place = { ...(this.place ?? bounds), isMaximized: true };
  }

  /** Closes the window without asking, whatever is unsaved. */
  stopAsking(): void {
    this.mayLeave = true;
  }

  /** Closes the window unless the user keeps it; tells whether it has gone. */
  askToClose(): Promise<boolean> {
    this.endFormerAttempt();
    return new Promise(resolve => {
      this.once('closed', () => resolve(true));
      this.once('staying', () => resolve(false));
      this.close();
    });
  }

  /** Whoever still waits for a save that has come to nothing learns that the window stayed. */
  private endFormerAttempt(): void {
    if (this.isSaving) this.emit('staying');
    this.isSaving = false;
  }

  /** Has the page store its unsaved work now. */
  storeDraft(): Promise<void> {
    return this.order('storeDraft', 'draft-stored');
  }

  private async leave(): Promise<void> {
    this.letLeave(this.mayLeave);
    if (this.mayLeave) return;
    if (this.isAsking) {
      await setTimeout(focusDelay);
      bringDialogsToFront(this);
      return;
    }
    this.isAsking = true;
    this.endFormerAttempt();
    try {
      await this.decideAboutChanges();
    } catch (error) {
      console.error(error);
    } finally {
      this.isAsking = false;
    }
  }

  private async ask(question: Question): Promise<Answer> {
    // It may have been closed from the list of windows.
    this.bringToFront();
    const answer = await askQuestion(this, question);
    if (answer === 'cancel') this.emit('staying');
    return answer;
  }

  private async decideAboutChanges(): Promise<void> {
    const state = await this.order<ModifiedState>('isModified', 'isModified-result');
    const { unfinishedQuestion, question, draftPath } = state;
    if (unfinishedQuestion) {
      if ((await this.ask(unfinishedQuestion)) === 'cancel') return;
      this.sendMessage('abandonUnfinished');
      // The user may have drawn something meanwhile.
      return this.decideAboutChanges();
    }
    if (!state.isModified && !state.isUnstored) {
      this.close();
      return;
    }
    const choice = await this.ask(question);
    if (choice === 'cancel') return;
    if (choice === 'yes') {
      // The next attempt to close asks again, whatever becomes of this one.
      this.isAsking = false;
      this.isSaving = true;
      const isSaved = await this.order<boolean>('save', 'save-finished');
      this.isSaving = false;
      // What was drawn during the save is asked about too.
      if (isSaved) this.close();
      return;
    }
    if (draftPath) await deleteFile(draftPath).catch(() => {});
    // The page has other drafts: of documents without a place, and one that it wrote while the user decided.
    await this.order('discard', 'discard-finished');
    this.mayLeave = true;
    this.close();
  }

  private order<T>(message: string, reply: string): Promise<T> {
    const answer = this.nextMessage<T>(reply);
    this.sendMessage(message);
    return answer;
  }
}
