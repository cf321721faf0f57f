import type { App } from '../../app/App';
import { LocalFile } from '../../app/files/LocalFile';
import { wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';

/**
 * Open files that somebody has moved away, renamed or deleted are written anew where they were. The user has to know:
 * otherwise his work would go on in two files.
 */
const writtenAnew = new WeakSet<object>();

/** Those that are not in their place now. */
const gone = new WeakSet<object>();

const isGone = ({ fileObject }: LocalFile): boolean => !!fileObject && gone.has(fileObject);

export function noteWrittenAnew({ fileObject }: LocalFile): void {
  gone.delete(fileObject!);
  writtenAnew.add(fileObject!);
}

const isWrittenAnew = ({ fileObject }: LocalFile): boolean => !!fileObject && writtenAnew.has(fileObject);

/** Goes on with `done` once the user knows where the document is and has it where he wants it. */
export function tellWrittenAnew(file: LocalFile, done: () => void): void {
  if (!isWrittenAnew(file)) {
    done();
    return;
  }
  const ui = file.ui as unknown as App;
  const keep = (): void => {
    ui.hideDialog();
    writtenAnew.delete(file.fileObject!);
    file.handleFileSuccess(true);
    done();
  };
  ui.openErrorDialog({
    title: qzResources.get('fileWasGone'),
    message: qzResources.get('fileWrittenAnew', [file.getTitle()]),
    main: { label: `${qzResources.get('saveAs')}...`, action: () => ui.saveFile(true, done) },
    extra: { label: qzResources.get('ok'), action: keep },
    width: 400,
  });
}

/**
 * The document is whole in this window, but no longer lies where it was saved. Closing asks about unsaved changes only:
 * mostly the user himself has moved the file.
 */
export function tellGone(file: LocalFile): void {
  gone.add(file.fileObject!);
  if (file.isModified()) file.addUnsavedStatus();
  else file.setConflictStatus(qzResources.get('fileIsGone'), () => (file.ui as unknown as App).saveFile());
}

/** There is a file in its place again. */
export function tellBack(file: LocalFile): void {
  if (!gone.delete(file.fileObject!)) return;
  if (file.isModified()) file.addUnsavedStatus();
  else file.addSavedStatus();
}

wrap(
  LocalFile.prototype,
  'getReasonToSave',
  previous =>
    function (this: LocalFile) {
      return isGone(this) ? qzResources.get('fileNotInPlace') : previous.call(this);
    },
);

/** Saves that nobody has asked for don't interrupt the user: the status tells until he looks at it. */
wrap(
  LocalFile.prototype,
  'addSavedStatus',
  previous =>
    function (this: LocalFile) {
      if (!isWrittenAnew(this)) previous.call(this);
      else this.setConflictStatus(qzResources.get('fileWasGone'), () => tellWrittenAnew(this, () => {}));
    },
);
