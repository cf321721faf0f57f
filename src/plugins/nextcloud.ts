/*
 * Connects the editor to a host page that keeps the documents. Users, revisions and the latest
 * version are requested by remote calls, while a save goes out through the original function of
 * the save action. Incoming messages pass through a wrapped handler that remembers the descriptor
 * of the file and sets the file up once per document. The save action is then replaced by one that
 * waits for a running save, saves what is modified and leaves if asked to.
 */
import type { App } from '../app/App';
import { CorvaneFile, type RestoreRevision, type Revision } from '../app/files/CorvaneFile';
import { CorvaneUser } from '../app/files/CorvaneUser';
import { EmbedFile } from '../app/files/EmbedFile';
import type { Failure, Success } from '../app/files/fileTypes';
import { wrap } from '../core/compose';
import { qzResources } from '../core/util/qzResources';

/** How the host names a file: newer hosts by id, earlier ones by path. */
interface Descriptor {
  ver?: number;
  id?: unknown;
  path?: string;
  shareToken?: string | null;
  isLoaded?: boolean;
  [field: string]: unknown;
}

/** As the host tells it. */
interface HostRevision {
  timestamp: number;
  revId: unknown;
}

declare module '../app/files/CorvaneFile/CorvaneFile' {
  interface CorvaneFile {
    /** True from the beginning of a save until the host has the document. */
    saveStarted?: boolean;
  }
}
const SAVE_RETRY = 100;

/**
 * A descriptor without a version counts as version 0 and is therefore named by its path.
 */
const hasId = ({ ver }: Descriptor): boolean => (ver ?? 0) > 1;
const getReference = (desc: Descriptor): unknown => (hasId(desc) ? desc.id : desc.path);

/** Users, revisions, loading and saving of the page that holds the editor. */
function useHostFiles(ui: App, send: () => void): void {
  const call = (name: string, args: unknown[] | null, success: (answer: any) => void, error: Failure): void =>
    ui.remoteInvoke(name, args, null, success, cause => error?.(cause));

  let ncUser: CorvaneUser | null = null;
  const createUser = (user?: { uid: string; displayName: string } | null): CorvaneUser =>
    new CorvaneUser(user?.uid ?? Date.now(), null, user?.displayName ?? 'Anonymous');
  // The answer may come later than the return, so callers get an anonymous user with a temporary
  // id until then. Each call before the answer asks the host again.
  ui.getCurrentUser = () => {
    if (!ncUser) {
      const remember = (user: any): void => {
        ncUser = createUser(user);
      };
      call('getCurrentUser', null, remember, null);
    }
    return ncUser ?? createUser();
  };

  const restore: RestoreRevision = xml => {
    if (!ui.spinner.spin(document.body, qzResources.get('restoring'))) return;
    ui.tryAndHandle(() => ui.replaceFileData(xml));
    ui.spinner.stop();
    ui.hideDialog();
  };
  // The reference is fixed when the list is requested, and the content of a revision is loaded
  // only when its getXml is called. Revisions are handed over oldest first.
  ui.getRevisions = (success, error) => {
    const reference = getReference((ui.getCurrentFile() as EmbedFile).desc);
    const complete = (revision: HostRevision): HostRevision & Revision => ({
      ...revision,
      modifiedDate: revision.timestamp * 1000,
      getXml: (use, fail) => call('loadFileVersion', [reference, revision.revId], use, fail),
    });
    const answer = (revisions: HostRevision[]): void =>
      success(
        revisions.map(complete).sort((a, b) => a.timestamp - b.timestamp),
        restore,
      );
    call('getFileRevisions', [reference], answer, error ?? null);
  };

  Object.assign(EmbedFile.prototype, {
    isRevisionHistorySupported: () => true,

    save(
      this: EmbedFile,
      revision: boolean,
      success?: Success,
      error?: Failure,
      unloading?: boolean,
      overwrite?: boolean,
    ): void {
      this.saveStarted = true;
      // Wraps both outcomes, so saveStarted is cleared after a failure as well. It is cleared
      // before the handler runs, so the handler already sees the save as ended.
      const end =
        (handler?: Success) =>
        (...results: unknown[]): void => {
          this.saveStarted = false;
          handler?.(...results);
        };
      const write = (): void => this.saveFile(null, revision, end(success), end(error), unloading, overwrite);
      // The base class does its part first and calls write when it succeeds. It is called by way
      // of its prototype because save on this class is the method being defined here.
      CorvaneFile.prototype.save.call(this, revision, write, end(error), unloading, overwrite);
    },

    /** The host gets the document by a message. */
    saveFile(this: EmbedFile, _title: string | null, _revision: boolean, success?: Success, error?: Failure): void {
      if (!this.beginWriting(error)) return;
      // Taken before sending, so that fileSaved gets the text as it was at that moment.
      const data = this.getData();
      try {
        send();
      } catch (cause) {
        // Every path after beginWriting has to reach endWriting, also when sending throws.
        this.endWriting(false);
        error?.(cause);
        return;
      }
      this.endWriting(true);
      this.fileSaved(data, this.desc, success, error);
    },

    getLatestVersion(this: EmbedFile, success: (file: EmbedFile) => void, error?: Failure): void {
      const { desc } = this;
      const args = hasId(desc) ? [desc.id, desc.shareToken] : [desc.path];
      // What the host sends besides the xml becomes the descriptor of the new file.
      const open = ({ xml, ...latest }: Descriptor & { xml: string }): void =>
        success(new EmbedFile(this.ui, xml, latest));
      call('loadFile', args, open, error ?? null);
    },
  });
}

declare module '../app/files/EmbedFile' {
  interface EmbedFile {
    saveFile(
      title: string | null,
      revision: boolean,
      success?: Success,
      error?: Failure,
      unloading?: boolean,
      overwrite?: boolean,
    ): void;
  }
}

/** Files that the user has just created come empty at first, and again once they have a content. */
function readDescriptor(data: unknown): { isEmpty: boolean; desc: Descriptor | null } {
  // A message that cannot be parsed counts as not empty and without descriptor, so it still
  // reaches the editor's own handler. A path such as "/Docs/plan.drawio" yields the title
  // "plan.drawio", but a title inside the descriptor wins.
  try {
    const message = JSON.parse(String(data));
    const { desc } = message;
    // Documents without a name would ask for one when they are saved.
    const title =
      message.title ??
      String((desc && getReference(desc)) ?? '')
        .split('/')
        .pop();
    return { isEmpty: message.xml === ' ', desc: desc ? { title, ...desc } : null };
  } catch {
    return { isEmpty: false, desc: null };
  }
}

/** The editor for the diagrams in a Nextcloud. */
Kestle.loadPlugin(ui => {
  const saveAction = ui.actions.get('save');
  // Has to be read before the action gets its new function below. Otherwise saveFile would call
  // the new one, which starts a save itself.
  const send = saveAction?.funct;
  useHostFiles(ui, () => send?.(false));

  let descriptor: Descriptor = {};
  let allowAutoSave = true;
  wrap(ui, 'installMessageHandler', previous => callback => {
    previous.call(ui, (xml, event, ...rest) => {
      const { isEmpty, desc } = readDescriptor(event.data);
      if (isEmpty) return;
      callback(xml, event, ...rest);
      // isLoaded carries over only while the reference stays the same: a second message for file 7
      // does not set it up again, but one for file 8 does.
      if (desc)
        descriptor = { ...desc, isLoaded: descriptor.isLoaded && getReference(desc) === getReference(descriptor) };
      const file = ui.getCurrentFile() as CorvaneFile | null;
      if (!file || descriptor.isLoaded) return;
      descriptor.isLoaded = true;
      file.setDescriptor(descriptor);
      ui.fileLoaded(file, true);
    });
  });

  // Once the user is leaving, autosave is off, so the last save is the one started by the action.
  wrap(
    EmbedFile.prototype,
    'isAutosave',
    previous =>
      function () {
        return allowAutoSave && previous.call(this);
      },
  );

  if (!saveAction) return;
  saveAction.funct = exit => {
    // Compared with true itself, so any other argument means a plain save.
    const isLeaving = exit === true;
    // Takes over a label that is still being edited, so that isModified below can see it.
    ui.editor.graph.stopEditing(false);
    if (isLeaving) allowAutoSave = false;
    const leave = (): void => {
      if (isLeaving) ui.actions.get('exit')?.funct();
    };
    // Tries again every 100 milliseconds while another save runs, and looks up the file anew each
    // time. Changes made meanwhile get a save of their own. With no file or no changes it goes
    // straight to leave.
    const save = (): void => {
      const file = ui.getCurrentFile() as CorvaneFile | null;
      if (file?.saveStarted || file?.savingFile) window.setTimeout(save, SAVE_RETRY);
      else if (file?.isModified()) ui.saveFile(false, leave);
      else leave();
    };
    save();
  };
});
