import { extend, feature, wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { CreateDialog } from '../dialogs/CreateDialog';
import { NEW_WINDOW } from '../export/places';
import type { CorvaneFile } from '../files/CorvaneFile';
import { LocalFile } from '../files/LocalFile';
import { App } from './App';

const copies = feature<App>()({
  /** Documents of the drive ask for the name and the place of the copy; the others open as new documents. */
  copyDocument(): void {
    const file = this.getCurrentFile();
    if (!file) return;
    this.applyTypedText();
    const title = this.getCopyFilename(file);
    if (file.getMode() === App.MODE_GOOGLE) this.askForCopy(file, title);
    else this.openAsCopy(this.getFileText({ form: 'xml' }), title);
  },

  askForCopy(file: CorvaneFile, title: string): void {
    const create = (name: string, mode: string | null): void => {
      this.hideDialog();
      if (mode === NEW_WINDOW) this.openAsCopy(this.getFileText({ form: 'xml' }), name || title);
      else if (mode === null || mode === file.getMode()) this.continueInCopy(file, name);
      else {
        const store = (folder: string): void =>
          this.createDocument(name, { data: this.getFileText({ form: 'xml' }), mode, folderId: folder });
        this.pickFolder(mode, store);
      }
    };
    const [heading, label] = [qzResources.get('makeCopy'), qzResources.get('create')];
    const isBrowserOffered = urlParams.browser === '1';
    const dialog = new CreateDialog(this, title, create, null, heading, label, true, isBrowserOffered, true);
    this.openDialog(dialog.container, { width: 420 });
    dialog.init();
  },

  /** Stores what the window shows as another file beside this one, and goes on with that. */
  continueInCopy(file: CorvaneFile, title: string): void {
    const fail = (error?: unknown): void => {
      file.handleFileError(error, true);
      if (file.isModified()) file.fileChanged();
    };
    const copy = (): void => {
      if (!this.spinner.spin(document.body, qzResources.get('saving'))) return;
      // Changes that wait for being saved belong to the copy.
      file.clearAutosave();
      this.tryAndHandle(() => file.saveAs(title, () => file.handleFileSuccess(true), fail), fail);
    };
    file.whenWritten(copy);
  },

  /** Opens a diagram as an untitled document, in a window of its own or here where there can be none. */
  openAsCopy(data: string, title: string): void {
    const file = new LocalFile(this, data, title, true);
    this.openInOwnWindow(data, title, true, () => this.whenDiscardable(() => this.fileLoaded(file)));
  },
});

type Copies = typeof copies;
declare module './App' {
  interface App extends Copies {}
}
extend(App, copies);

wrap(
  App.prototype,
  'open',
  previous =>
    function () {
      this.editor.editAsNew = (data, title) => this.openAsCopy(data, title ?? this.defaultFilename);
      previous.call(this);
    },
);
