import type { App } from '../../app/App';
import { LocalFile } from '../../app/files/LocalFile';
import { wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';

/**
 * Open files that somebody has moved away, renamed or deleted are written anew where they were. The user has to know:
 * otherwise his work would go on in two files.
 */
const writtenAnew = new WeakSet<object>();

export const noteWrittenAnew = ({ fileObject }: LocalFile): unknown => writtenAnew.add(fileObject!);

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
  ui.showError(
    qzResources.get('fileWasGone'),
    qzResources.get('fileWrittenAnew', [file.getTitle()]),
    `${qzResources.get('saveAs')}...`,
    () => ui.saveFile(true, done),
    null,
    null,
    null,
    qzResources.get('ok'),
    keep,
    400,
  );
}

const gone = new WeakSet<LocalFile>();

/**
 * The document is whole in this window, but no longer lies where it was saved. Closing doesn't ask about that: mostly
 * the user himself has moved the file.
 */
export function tellGone(file: LocalFile): void {
  gone.add(file);
  file.setConflictStatus(qzResources.get('fileIsGone'), () => (file.ui as unknown as App).saveFile());
}

/** The file lies in its place again, as this window knows it. */
export function tellBack(file: LocalFile): void {
  if (gone.delete(file) && !file.isModified()) file.addSavedStatus();
}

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
