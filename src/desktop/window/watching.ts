import { App } from '../../app/App';
import { wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { isEmpty } from '../../editor/diff/patchFormat';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { requestSync } from './bridge';
import { tellBack, tellGone } from './goneFiles';
import { type ReadResult, readLatest } from './readGraphFile';

interface Status {
  mtimeMs: number;
}

/** How long a change that is seen during a write waits for its end, in milliseconds. */
const writingTime = 500;
/** How often a file that can't be read is looked at before it counts as damaged: others write large ones slowly. */
const readingTrials = 4;

/** An outside change becomes a message that offers to take it over; it never replaces what the user sees. */
function fileChanged(file: any, current: Status, previous: Status): void {
  EditorUi.debug('EditorUi.watchFile', file, file.stat, current, previous, file.inConflictState, file.unwatchedSaves);
  if (!file.isCurrent()) return;
  if (current.mtimeMs === 0) {
    // What others had written is gone with it.
    Object.assign(file, { inConflictState: false, invalidChecksum: false });
    // Its draft is of no use beside a file that isn't there.
    if (file.isModified() || file.isTyping()) {
      file.draftedChange = null;
      file.saveDraftOfChanges();
    }
    tellGone(file);
    return;
  }
  tellBack(file);
  // Between two looks, the file may have gone, been written by this window and come back as it was
  const { mtimeMs: known = previous.mtimeMs } = file.stat ?? {};
  const isTouched = [known, previous.mtimeMs].every(time => time === current.mtimeMs);
  if (isTouched || file.inConflictState) return;
  if (file.savingFile) {
    const check = (): void => {
      if (!(current.mtimeMs <= file.stat?.mtimeMs)) fileChanged(file, current, previous);
    };
    setTimeout(check, writingTime);
    return;
  }
  if (file.unwatchedSaves || file.stat?.mtimeMs === current.mtimeMs) {
    file.unwatchedSaves = false;
    return;
  }
  offerChanges(file);
}

/** The version that somebody has written, once it is whole; null when the file has lost the diagram. */
async function readChanged({ ui, fileObject, stat }: any): Promise<ReadResult | null> {
  for (let trial = 0; trial < readingTrials; trial++) {
    if (trial) await new Promise(resolve => setTimeout(resolve, writingTime));
    const latest = await readLatest(ui, fileObject.path, stat?.mtimeMs ?? 0).catch(() => null);
    if (latest) return latest;
  }
  return null;
}

/** Whether a text holds the diagram that the window knows. Others may have written it in another form. */
function holdsKnownDiagram(file: any, data: string): boolean {
  if (data === file.shadowData) return true;
  const { ui } = file;
  try {
    return isEmpty(ui.diffPages(file.getShadowPages(), ui.getPagesForXml(data)));
  } catch {
    return false;
  }
}

/**
 * Network folders and programs that copy files there change the time alone, and who saves without having changed anything
 * writes the same diagram: the user has nothing to decide then.
 */
async function offerChanges(file: any): Promise<void> {
  const { stat } = file;
  const latest = await readChanged(file);
  const isKnown = latest !== null && holdsKnownDiagram(file, latest.data);
  if (!file.isCurrent() || file.inConflictState || file.savingFile || file.stat !== stat) return;
  if (latest && isKnown) {
    file.stat = latest.stat;
    return;
  }
  offerMerge(file);
  if (latest) return;
  // No whole diagram is left there: this window has the only one.
  file.setModified(true);
  file.scheduleDraft();
}

/** Somebody may have written the file once more while his last version was merged. */
async function lookAgain(file: any): Promise<void> {
  const current = await requestSync<Status>({ action: 'fileStat', file: file.fileObject.path }).catch(() => null);
  if (current && file.stat) fileChanged(file, current, file.stat);
}

function offerMerge(file: any): void {
  file.inConflictState = true;
  const { ui } = file;
  file.addConflictStatus(null, () => {
    const message = qzResources.get('updatingDocument');
    ui.editor.setStatus(qzUtils.htmlEntities(message));
    ui.spinner.spin(document.body, message);
    file.synchronizeFile(
      () => {
        file.handleFileSuccess(true);
        void lookAgain(file);
      },
      (error: unknown) => file.handleFileError(error, true),
    );
  });
}

export const watchFile = (file: any): Promise<void> =>
  requestSync({
    action: 'watchFile',
    path: file.fileObject.path,
    listener: (current: Status, previous: Status) => fileChanged(file, current, previous),
  });

export const unwatchFile = (path: string): Promise<void> => requestSync({ action: 'unwatchFile', path });

/** The old document keeps its watch and its draft until the new one is open. */
wrap(
  App.prototype,
  'fileLoaded',
  previous =>
    function (file, noDialogs, success) {
      const old = this.getCurrentFile();
      const isShown = previous.call(this, file, noDialogs, success);
      if (file && !isShown) return false;
      if (file) desktop.sendMessage('documentOpened');
      const path = file?.fileObject?.path;
      if (old && old !== file) {
        if (EditorUi.enableDrafts) old.removeDraft();
        if (old.fileObject && old.fileObject.path !== path) unwatchFile(old.fileObject.path);
      }
      if (path) {
        this.addRecent({ id: path, title: file.fileObject.name, mode: App.MODE_DEVICE });
        watchFile(file);
      }
      // The file has changed since its draft was made.
      if (file?.inConflictState) offerMerge(file);
      return isShown;
    },
);
