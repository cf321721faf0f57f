import { App } from '../../app/App';
import { claimDraft, releaseDraft } from '../../app/files/draftClaims';
import { LocalFile } from '../../app/files/LocalFile';
import { wrap } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { requestSync } from './bridge';
import { addNote, noteOrigin } from './draftOrigin';
import type { FileObject } from './readGraphFile';

/** Documents with a place on disk have their drafts beside them, others in the database. */

/** How often others learn that a draft is in use, in milliseconds. */
const signInterval = 60_000;

const work = new WeakMap<FileObject, Promise<void>>();

/** Drafts are written and deleted one after the other: none comes back after it was deleted, none replaces a newer one. */
function inTurn(fileObject: FileObject, step: () => Promise<unknown>): Promise<void> {
  const next = whenDrafted(fileObject)
    .then(step)
    .then(
      () => {},
      error => EditorUi.debug('draft', error),
    );
  work.set(fileObject, next);
  return next;
}

/** Resolves when the drafts that were under way are stored or deleted. */
export const whenDrafted = (fileObject: FileObject): Promise<void> => work.get(fileObject) ?? Promise.resolve();

export const deleteDraft = (fileObject: FileObject): Promise<void> =>
  inTurn(fileObject, async () => {
    const { draftFileName } = fileObject;
    if (!draftFileName) return;
    await requestSync({ action: 'deleteFile', file: draftFileName }).catch(error => {
      if (error.code !== 'ENOENT') throw error;
    });
    // The next draft may not take a name that another window has taken meanwhile.
    delete fileObject.draftFileName;
    releaseDraft(draftFileName);
  });

wrap(
  LocalFile.prototype,
  'saveDraft',
  previous =>
    function (this: LocalFile, data) {
      const isUnsaved = (): boolean => this.isModified() || this.isTyping();
      if (!isUnsaved()) return;
      const fileObject = this.fileObject as FileObject | null;
      if (!fileObject) {
        previous.call(this, data);
        return;
      }
      const text = data ?? this.getDraftText();
      const origin = noteOrigin(this);
      /** The document may be saved, closed or moved to another place while its draft is on the way. */
      const isWanted = (): boolean => isUnsaved() && this.isCurrent() && this.fileObject === fileObject;
      inTurn(fileObject, async () => {
        const draftText = addNote(text, await origin);
        if (!isWanted()) return;
        try {
          const draft = await requestSync<string>({ action: 'saveDraft', fileObject, data: draftText });
          const { draftFileName } = fileObject;
          if (draftFileName && draftFileName !== draft) releaseDraft(draftFileName);
          fileObject.draftFileName = draft;
          claimDraft(draft);
          this.tellWhetherDrafted(true);
          if (!isWanted()) deleteDraft(fileObject);
        } catch (error) {
          // Nothing new can be written beside the file, or it has been moved away and would leave the draft behind.
          const isGone = (error as NodeJS.ErrnoException).code === 'ENOENT';
          if (isWanted()) previous.call(this, draftText, () => void (isGone && deleteDraft(fileObject)));
        }
      });
    },
);

wrap(
  LocalFile.prototype,
  'removeDraft',
  previous =>
    function (this: LocalFile, done) {
      const fileObject = this.fileObject as FileObject | null;
      // The database can hold a draft too: from before the document had its place, or while that couldn't be written.
      const stored = new Promise<void>(resolve => previous.call(this, resolve));
      Promise.all([stored, fileObject && deleteDraft(fileObject)]).then(() => done?.());
    },
);

/** Lets others know that the draft is in use. What has vanished, or has become somebody else's, is written again. */
function keepDraft(file: LocalFile | null): void {
  const fileObject = file?.fileObject as FileObject | null | undefined;
  if (!file || !fileObject?.draftFileName) return;
  inTurn(fileObject, async () => {
    const { draftFileName: draft } = fileObject;
    if (!draft || !file.isCurrent() || (await requestSync<boolean>({ action: 'keepDraft', draft }))) return;
    file.draftedChange = null;
    file.saveDraftOfChanges();
  });
}

atStart({
  run: ui => {
    const app = ui as App;
    window.setInterval(() => keepDraft(app.getCurrentFile() as LocalFile | null), signInterval);
  },
});

/** Work on a file that is gone belongs to no file any more: opening that would never offer it. */
wrap(
  App.prototype,
  'isDraftOf',
  previous =>
    async function (draft, filePath) {
      const path = draft.fileObject?.path;
      if (filePath !== null || !path) return previous.call(this, draft, filePath);
      return !(await requestSync<boolean>({ action: 'checkFileExists', pathParts: [path] }));
    },
);
