import type { App } from '../../app/App';
import { DraftDialog } from '../../app/dialogs/DraftDialog';
import { findChangedCells } from '../../app/files/CorvaneFile/removedCells';
import { getClaimedDrafts, releaseDraft, takeDraft } from '../../app/files/draftClaims';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { DIFF_INSERT, DIFF_UPDATE, isEmpty } from '../../editor/diff/patchFormat';
import type { DiagramPage } from '../../editor/pages/DiagramPage';
import { unlessGivenUp } from '../../editor/ui/LongWork';
import { requestSync } from './bridge';
import { type Copy, compareCopy, findInterruptedSaves, type Present } from './copyChoice';
import { isReadable, readDiagram } from './readDiagram';
import type { FileObject } from './readGraphFile';

/** The database has the drafts of files beside which nothing can be written. */
export const readStoredDrafts = (ui: App, file: string): Promise<Copy[]> =>
  new Promise(resolve => {
    ui.filterDrafts(file, found =>
      resolve(found.map(({ key, data, modified }) => ({ data, modified, path: key, isBackup: false, isStored: true }))),
    );
  });

/** Scale and border of the picture that a document is written as. */
function getPictureSize(ui: App, text: string): string {
  const [tag] = /<qzfile\b[^>]*>/.exec(text) ?? [];
  return JSON.stringify(ui.getPngFileProperties(tag ? qzUtils.parseXml(`${tag}</qzfile>`).documentElement : null));
}

/** Whether a draft has changes that the file lacks, also on pages which others have removed from it. */
function hasOwnChanges(ui: App, data: string, before: string, present: string): boolean {
  try {
    if (getPictureSize(ui, before) !== getPictureSize(ui, data)) return true;
    const [origin, own, stored] = [before, data, present].map(text => ui.getPagesForXml(text));
    const theirs = ui.diffPages(origin, stored);
    const ours = ui.diffPages(origin, own);
    if (findChangedCells(theirs, ours).length) return true;
    const merged = ui.patchPages(own, theirs, false, ours);
    return !isEmpty(ui.diffPages(stored, merged));
  } catch {
    return true;
  }
}

/** The number of the first page with changes; null where there are none, as after all of them were undone. */
function findChangedPage(ui: App, { data, before }: Copy, { data: present, stat, isDamaged }: Present): number | null {
  if (isDamaged || !stat) return 0;
  const old = before?.data ?? present;
  try {
    if (getPictureSize(ui, old) !== getPictureSize(ui, data)) return 0;
    const [oldPages, newPages] = [old, data].map(text => ui.getPagesForXml(text));
    const difference = ui.diffPages(oldPages, newPages);
    // The difference leaves out what belongs to the reader, as the grid: that may be all that was changed.
    const options = (page: DiagramPage): string => JSON.stringify(page.viewState);
    if (isEmpty(difference)) {
      const number = newPages.findIndex((page, index) => options(page) !== options(oldPages[index]));
      return number < 0 ? null : number;
    }
    const { [DIFF_INSERT]: inserted = [], [DIFF_UPDATE]: updated = {} } = difference;
    const isChanged = (id: string): boolean => Object.hasOwn(updated, id) || inserted.some(page => page.id === id);
    return Math.max(
      newPages.findIndex(page => isChanged(page.getId())),
      0,
    );
  } catch {
    return 0;
  }
}

/** Drafts hold the diagram only, but copies of a picture are pictures. What can't be opened is not offered. */
async function readCopy(ui: App, copy: Copy, name: string): Promise<Copy | null> {
  try {
    const data = copy.data.startsWith('<') ? copy.data : (await readDiagram(ui, copy.path, name)).data;
    return isReadable(ui, data) ? { ...copy, data } : null;
  } catch {
    return null;
  }
}

/** What somebody was saving when his program failed, or null. */
export async function readInterruptedSave(ui: App, fileObject: FileObject, known: number): Promise<string | null> {
  const copies = await requestSync<Copy[]>({ action: 'getFileDrafts', fileObject });
  for (const copy of findInterruptedSaves(copies, known)) {
    const readable = await readCopy(ui, copy, fileObject.path);
    if (readable) return readable.data;
  }
  return null;
}

async function deleteCopy(ui: App, copy: Copy, done = (): void => {}): Promise<void> {
  const { path, isStored, mtimeMs = copy.modified } = copy;
  // Another window may be going on with it since the copies were looked for.
  if (!(await takeDraft(path))) {
    done();
    return;
  }
  const finish = (): void => {
    releaseDraft(path);
    done();
  };
  if (isStored) ui.removeDatabaseItem(path, finish, finish);
  else requestSync({ action: 'deleteFile', file: path, modified: mtimeMs }).then(finish, finish);
}

/** The copies with which the user may want to go on. Those that hold nothing new are cleared away. */
export async function findCopies(
  ui: App,
  fileObject: FileObject,
  present: Present,
  storedDrafts: Promise<Copy[]>,
): Promise<Copy[]> {
  const request = { action: 'getFileDrafts', fileObject, withBackup: present.isDamaged };
  const copies = await unlessGivenUp(requestSync<Copy[]>(request).catch((): Copy[] => []));
  copies.push(...(await unlessGivenUp(storedDrafts)));
  const claimed = await unlessGivenUp(getClaimedDrafts());
  const useful: Copy[] = [];
  for (const copy of copies) {
    if (claimed.has(copy.path)) continue;
    const own = compareCopy(copy, present, (...texts) => hasOwnChanges(ui, ...texts));
    const readable = own && (await readCopy(ui, own, fileObject.path));
    if (readable?.data === present.data || (own && !readable)) continue;
    const changedPage = readable && findChangedPage(ui, readable, present);
    if (readable && changedPage !== null) useful.push({ ...readable, title: fileObject.name, changedPage });
    else deleteCopy(ui, copy);
  }
  return useful;
}

function getTitle(copies: Copy[], isDamaged: boolean): string {
  if (isDamaged) return 'copyFound';
  return copies.every(({ before }) => before) ? 'outdatedDraftFound' : 'draftFound';
}

/** Asks whether to go on with one of the copies; null keeps the file as it is. */
export function offerCopies(ui: App, copies: Copy[], { isDamaged }: Present): Promise<Copy | null> {
  return new Promise(resolve => {
    const resume = ui.spinner.pause();
    const answer = (copy: Copy | null): void => {
      resume();
      resolve(copy);
    };
    const dialog = DraftDialog.create(ui, {
      title: qzResources.get(getTitle(copies, isDamaged)),
      drafts: copies,
      open: copy => {
        ui.hideDialog();
        answer(copy);
      },
      discard: (copy, success) => deleteCopy(ui, copy, success),
      ignore: () => {
        ui.hideDialog();
        answer(null);
      },
    });
    ui.openDialog(dialog.container, {
      width: 560,
      height: 420,
      closable: false,
      onClose: (isCancelled?: boolean) => {
        if (isCancelled) answer(null);
      },
    });
    dialog.init();
  });
}
