import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { FilenameDialog } from '../../editor/ui/FilenameDialog';
import { SaveDialog } from '../dialogs/SaveDialog';
import { DOWNLOAD, NEW_WINDOW } from '../export/places';
import type { CorvaneFile } from '../files/CorvaneFile';
import { LocalFile } from '../files/LocalFile';
import { StorageFile } from '../files/StorageFile';
import { createWrittenContent, toFilename } from '../files/writtenContent';
import { storageServices } from '../storage/services';
import { App } from './App';
import type { NewFile } from './serviceFiles';

const addExtension = (name: string): string => (/\.\w+$/.test(name) ? name : `${name}.kestle`);

const saving = feature<App>()({
  /** "Save": a document without a place asks for one. */
  saveFile(forceDialog = false, success?: (() => void) | null): void {
    const file = this.getCurrentFile();
    if (!file) return;
    file.notice = null;
    const isOnDevice = this.nativeFileSupport && file.constructor === LocalFile;
    // A file that was moved or deleted needs a new place.
    const isThere = !isOnDevice || ((file as LocalFile).hasPlace() && !(file as LocalFile).invalidFileHandle);
    const hasPlace = file.getTitle() && file.getMode() && isThere;
    if (!forceDialog && hasPlace) {
      this.save(file.getTitle()!, success);
      return;
    }
    const isDeviceChosen = !forceDialog && this.mode === App.MODE_DEVICE;
    const hasOtherPlaces =
      (isLocalStorage && urlParams.browser !== '0') || storageServices.some(({ mode }) => this.getServiceForName(mode));
    if (hasOtherPlaces && !isDeviceChosen) {
      this.saveToChosenPlace(file, success);
      return;
    }
    if (isOnDevice) {
      this.saveToDevice(file, success);
      return;
    }
    const title = qzResources.get('saveAs');
    const dialog = new FilenameDialog(
      this,
      file.getTitle() || `${this.defaultFilename}.kestle`,
      qzResources.get('save'),
      name => {
        if (name) this.save(name, success);
      },
      title,
    );
    this.openDialog(dialog.container, { width: 360 });
    dialog.init();
  },

  /** Asks for the name and the storage of a document, which goes on as a file there. */
  saveToChosenPlace(file: any, success?: (() => void) | null): void {
    const use = (input: HTMLInputElement, mode: string, folderId?: string | null): void => {
      const title = input.value;
      this.hideDialog();
      if (mode === App.MODE_DEVICE) this.saveToDevice(file, success, title);
      else if (mode === DOWNLOAD) this.download(file, toFilename(title), success);
      else this.storeDocument({ title, data: this.getFileText({ form: 'xml' }), folderId }, mode, success);
    };
    const name = file.getTitle() || this.defaultFilename;
    const mode = file.isDownloaded ? null : (file.getMode() ?? this.mode);
    const dialog = new SaveDialog(this, addExtension(name), use, [NEW_WINDOW], null, null, false, mode);
    this.openDialog(dialog.container, { width: 420, closable: false });
    dialog.init();
  },

  /** A document without a place goes on as what was handed to the browser. Others stay where they are. */
  download(file: CorvaneFile, title: string, success?: (() => void) | null): void {
    if (file instanceof LocalFile && !file.hasPlace()) {
      file.isTemporary = false;
      this.save(title, success);
    } else this.downloadCopy(title);
  },

  /** Hands the document to the browser as the kind of file that its name says. */
  downloadCopy(title: string): void {
    this.applyTypedText();
    const copy = new LocalFile(this, null, title, true);
    copy.setData(this.getFileText({ file: copy }));
    createWrittenContent(copy).then(
      content => {
        copy.handOver(title, content);
        // What says that there are unsaved changes stays true.
        if (this.getCurrentFile()?.isModified()) return;
        this.editor.setStatus(qzUtils.htmlEntities(`${qzResources.get('saved')}: ${title}`));
      },
      error => this.handleError(error, qzResources.get('errorSavingFile')),
    );
  },

  storeDocument(content: NewFile, mode: string, success?: (() => void) | null): void {
    if (!this.spinner.spin(document.body, qzResources.get('saving'))) return;
    const goOn = (file: any): void => {
      this.spinner.stop();
      this.continueAs(file);
      // The name decides about the form of the text.
      this.save(file.getTitle()!, success);
    };
    const fail = (error?: any): void => {
      this.spinner.stop();
      if (error) this.handleError(error, qzResources.get('errorSavingFile'));
    };
    if (mode === App.MODE_BROWSER) StorageFile.insertFile(this, content.title, content.data, goOn, fail);
    else this.insertIntoService(mode, content, goOn, fail);
  },

  /** The open document belongs to another file from now on. Its history and what the user sees of it stay. */
  continueAs(file: any): void {
    const previous = this.getCurrentFile();
    this.setCurrentFile(file);
    previous?.close();
    previous?.removeDraft();
    file.open(true);
    file.descriptorChanged();
  },

  /** Lets the user choose the place of a document, which is written there from now on. */
  saveToDevice(file: LocalFile, success?: (() => void) | null, title?: string): void {
    const name = title || file.getTitle() || this.defaultFilename;
    const options = this.createFileSystemOptions(addExtension(name));
    const bind = (fileHandle: FileSystemFileHandle, desc: File): void => {
      Object.assign(file, { fileHandle, desc, title: fileHandle.name, editable: null, isTemporary: false });
      this.save(fileHandle.name, () => {
        file.descriptorChanged();
        success?.();
      });
    };
    this.showSaveFilePicker(bind, null, options);
  },

  /** Saves in place, or under another name. Only the first answer of the storage counts. */
  save(name: string, done?: (() => void) | null): void {
    const file = this.getCurrentFile();
    if (!file) return;
    let isAnswered = false;
    const fail = (error?: any): void => {
      if (isAnswered) return;
      isAnswered = true;
      this.spinner.stop();
      // The file is written anew, where the storage itself would only repeat its request.
      Editor.addRetryToError(error, () => {
        if (file.isModified() || name !== file.getTitle()) {
          this.save(name, done);
          return;
        }
        // It has been saved by itself meanwhile.
        isAnswered = false;
        succeed();
      });
      if (name === file.getTitle()) this.offerOtherPlace(error, done);
      file.handleFileError(error, error?.name !== 'AbortError');
    };
    const succeed = (): void => {
      if (isAnswered) return;
      isAnswered = true;
      this.spinner.stop();
      file.handleFileSuccess(true);
      done?.();
    };
    if (!this.spinner.spin(document.body, qzResources.get('saving'), fail, this.timeout * 3)) return;
    this.editor.setStatus('');
    this.applyTypedText();
    try {
      if (name === file.getTitle()) file.save(true, succeed, fail);
      else file.saveAs(name, succeed, fail);
    } catch (error) {
      fail(error);
    }
  },

  /** Trying again doesn't help where a storage is full, a folder has gone or nothing may be written. */
  offerOtherPlace(error: any, done?: (() => void) | null): void {
    const shown = error?.error ?? error;
    const label = `${qzResources.get('saveAs')}...`;
    if (shown instanceof Object) shown.wayOut = { label, action: () => this.saveFile(true, done) };
  },

  /** Warns when changes of a file that saves by itself have waited too long. */
  sanityCheck(): void {
    const file = this.getCurrentFile();
    if (!file?.isModified() || !file.isAutosave() || !file.isOverdue()) return;
    this.spinner.stop();
    const lastSaved = file.lastSaved ? this.timeSince(file.lastSaved) || qzResources.get('lessThanAMinute') : null;
    const message = lastSaved ? qzResources.get('lastSaved', [lastSaved]) : qzResources.get('ensureDataSaved');
    const save = (): void => {
      this.stopSanityCheck();
      this.actions.get(this.mode && file.isEditable() ? 'save' : 'saveAs')?.funct();
    };
    this.openErrorDialog({
      title: qzResources.get('unsavedChanges'),
      message,
      main: { label: qzResources.get('ignore') },
      primary: { label: qzResources.get('save'), action: save },
      width: 360,
      height: 140,
      onClose: () => this.scheduleSanityCheck(),
    });
  },

  /** Tells about the use of the program when the user lets it save by itself, or no longer. */
  logAutosave(): void {
    const file = this.getCurrentFile();
    const state = this.editor.autosave ? 'on' : 'off';
    const category = `${state.toUpperCase()}-AUTOSAVE-FILE-${file?.getHash()}`;
    if (file) EditorUi.logEvent({ category, action: 'changed', label: `autosave_${state}` });
  },

  scheduleSanityCheck(): void {
    this.sanityTimer ??= window.setTimeout(() => {
      this.sanityTimer = null;
      this.sanityCheck();
    }, this.sanityDelay);
  },

  stopSanityCheck(): void {
    if (this.sanityTimer !== null) window.clearTimeout(this.sanityTimer);
    this.sanityTimer = null;
  },

  destroy(): void {
    this.stopSanityCheck();
    super.destroy();
  },
});

type Saving = typeof saving;
declare module './App' {
  interface App extends Saving {
    saveFile: Saving['saveFile'];
    save: Saving['save'];
    destroy: Saving['destroy'];
    sanityTimer: number | null;
    /** Milliseconds from a change until the user is warned that it is not saved. */
    sanityDelay: number;
  }
}
extend(App, saving);
Object.assign(App.prototype, { sanityTimer: null, sanityDelay: 5 * 60_000 });
/** Until the application starts, which names new documents in the user's language. */
EditorUi.prototype.defaultFilename = 'diagram';
