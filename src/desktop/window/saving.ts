import { App } from '../../app/App';
import type { Success } from '../../app/files/fileTypes';
import { LocalFile } from '../../app/files/LocalFile';
import { LocalLibrary, normalizeLibraryName } from '../../app/files/LocalLibrary';
import { extend, feature, wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { requestSync } from './bridge';
import { deleteDraft } from './drafts';
import { explainWriteFault } from './fileFaults';
import { noteWrittenAnew, tellWrittenAnew } from './goneFiles';
import { getLastFolder, rememberFolder } from './lastFolders';
import { beginSave } from './overwrittenSaves';
import { baseName } from './readDiagram';
import { type FileObject, readLatest } from './readGraphFile';
import { askForPath, type SaveDialog } from './savePath';
import { unwatchFile, watchFile } from './watching';

/** Drafts of drawings of other programs cannot be written back: they are saved under a new name. */
const isForeign = (file: any): boolean => /\.vsd$/i.test(file.fileObject?.name ?? '');

const libraryTypes = (): Pick<SaveDialog, 'filters'> => ({
  filters: [{ name: `${qzResources.get('libraryFileType')} (.xml)`, extensions: ['xml'] }],
});

const saving = feature<App>()({
  /** The kinds of files that a save dialog offers, the wanted one first. */
  createFileSystemFilters(defaultExtension: string): { name: string; extensions: string[] }[] {
    const filters = Editor.diagramFileTypes.map(({ description, extension }) => ({
      name: `${qzResources.get(description)} (.${extension})`,
      extensions: [extension],
    }));
    return filters.sort(
      (a, b) => Number(b.extensions[0] === defaultExtension) - Number(a.extensions[0] === defaultExtension),
    );
  },

  /** What a save dialog offers for a diagram of this name. */
  getDiagramTypes(name: string): Pick<SaveDialog, 'filters' | 'allTypes'> {
    const filters = this.createFileSystemFilters(name.split('.').at(-1)!);
    const endings = filters.map(({ extensions: [extension] }) => `.${extension}`).join(', ');
    return { filters, allTypes: qzResources.get('typeByEnding', [endings]) };
  },

  /** Asks for a place, with a title to begin with; null when the user cancels. */
  async chooseSavePath(file: LocalFile, title?: string | null): Promise<string | null> {
    const isLibrary = file instanceof LocalLibrary;
    const normalize = (text: string): string => (isLibrary ? normalizeLibraryName(text) : this.normalizeFilename(text));
    const name = normalize(title || file.getTitle() || this.defaultFilename);
    const ownPath = file.fileObject?.path ?? file.sourcePath;
    const folder =
      (ownPath && (await requestSync<string>({ action: 'dirname', path: ownPath }))) || (await getLastFolder('save'));
    const path = await askForPath(this, {
      title: qzResources.get('saveAs'),
      folder,
      name,
      ...(isLibrary ? libraryTypes() : this.getDiagramTypes(name)),
      complete: normalize,
    });
    if (path) await rememberFolder('save', path);
    return path;
  },
});

type Saving = typeof saving;
declare module '../../app/App/App' {
  interface App extends Saving {}
}
extend(App, saving);

App.prototype.saveFile = function (forceDialog = false, success) {
  const file = this.getCurrentFile() as LocalFile | null;
  if (!file) return;
  file.notice = null;
  this.applyTypedText();
  const finish = (): void => {
    file.handleFileSuccess(true);
    tellWrittenAnew(file, () => success?.());
  };
  const fail = (error: unknown): void => {
    Editor.addRetryToError(error, () => this.saveFile(forceDialog, success));
    if (!forceDialog) this.offerOtherPlace(error, success);
    file.handleFileError(error, true, success);
  };
  file.whenWritten(() => {
    if (forceDialog || !file.getTitle() || !file.fileObject || isForeign(file)) file.saveAs('', finish, fail);
    else file.save(true, finish, fail);
  });
};

/** What follows the saving of documents for which the system's dialog is open: it leaves the window usable. */
const choosing = new WeakMap<LocalFile, (Success | undefined)[]>();

/** Saving under another name binds the file to its new place only when it has been written there. */
LocalFile.prototype.saveAs = async function (this: LocalFile, wantedTitle, success, error) {
  const ui = this.ui as unknown as App;
  const { fileObject, title, editable, stat, isTemporary } = this;
  const isLibrary = this instanceof LocalLibrary;
  const present = choosing.get(this);
  if (present) {
    present.push(success);
    desktop.sendMessage('showOpenDialogs');
    return;
  }
  const successes = [success];
  choosing.set(this, successes);
  try {
    const path = await ui.chooseSavePath(this, wantedTitle).finally(() => choosing.delete(this));
    if (!path) {
      // The sidebar waits for an answer.
      if (isLibrary) error?.();
      return;
    }
    // The system's dialog leaves the window usable: it may show another document by now.
    if (!isLibrary && !this.isCurrent()) return;
    this.fileObject = { path, name: baseName(path), type: 'utf-8' } satisfies FileObject;
    Object.assign(this, { title: baseName(path), editable: null, isTemporary: false });
    const finish = (...results: unknown[]): void => {
      const old = fileObject?.path;
      if (fileObject) deleteDraft(fileObject as FileObject);
      if (this.isCurrent()) {
        if (old && old !== path) unwatchFile(old);
        watchFile(this);
        ui.addRecent({ id: path, title: baseName(path), mode: App.MODE_DEVICE });
      }
      this.descriptorChanged();
      for (const next of successes) next?.(...results);
    };
    const fail = (cause?: unknown): void => {
      // A draft may have been left out meanwhile.
      Object.assign(this, { fileObject, title, editable, stat, isTemporary, draftedChange: null });
      error?.(cause);
    };
    this.save(false, finish, fail, false, true);
  } catch (cause) {
    error?.(cause);
  }
};

wrap(
  LocalFile.prototype,
  'save',
  previous =>
    function (this: LocalFile, revision, success, error, unloading, overwrite) {
      if (this.isEditable() && this.fileObject) previous.call(this, revision, success, error, unloading, overwrite);
      else this.saveAs(this.getTitle() ?? '', success, error);
    },
);

/** Saves that take longer are seen in the status, in milliseconds. */
const slowSave = 400;

/** On a slow disk, users would save again and again if nothing told that it is being done. */
function showSlowSave(file: LocalFile): () => void {
  const timer = setTimeout(() => file.addAllSavedStatus(file.getSavingStatus()), slowSave);
  return () => clearTimeout(timer);
}

/** The main process writes the content, and tells the status that the file then has. */
LocalFile.prototype.writeContent = async function (this: LocalFile, _title, { data, isPicture }, overwrite) {
  const endSave = beginSave(this);
  const endStatus = showSlowSave(this);
  try {
    this.stat = await requestSync({
      action: 'saveFile',
      fileObject: this.fileObject,
      data,
      origStat: this.stat,
      overwrite,
      defEnc: isPicture ? 'base64' : 'utf-8',
    });
    endSave(this.stat.mtimeMs, this.stat.wasGone);
    if (this.stat.wasGone) noteWrittenAnew(this);
    this.inConflictState = false;
    if (this.fileObject?.keepsBackup === 'once') delete this.fileObject.keepsBackup;
  } catch (cause) {
    const { message, stat } = cause as { message?: string; stat?: unknown };
    // A write that failed half way was taken back, which the watcher must not take for somebody else's change.
    if (stat) this.stat = stat;
    if (message !== 'conflict') throw explainWriteFault(cause);
    this.inConflictState = true;
    throw undefined;
  } finally {
    endStatus();
  }
};

LocalFile.prototype.getLatestVersion = function (this: LocalFile, success, error) {
  const ui = this.ui as unknown as App;
  if (!this.fileObject) {
    error?.({ message: qzResources.get('fileNotFound') });
    return;
  }
  readLatest(ui, this.fileObject.path, this.stat?.mtimeMs ?? 0).then(
    result => success(ui.createLocalFile(result)),
    error,
  );
};

EditorUi.enableDrafts = true;
EditorUi.draftSaveDelay = 5000;
