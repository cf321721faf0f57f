import { extend, feature } from '../../core/compose';
import { askOnLeaving } from '../../core/util/askOnLeaving';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { StorageFile } from '../files/StorageFile';
import { App } from './App';
import { findUnfinishedWork } from './unfinishedWork';

const windowServices = feature<App>()({
  /** Why the window should not be left now; undefined when nothing would be lost. */
  onBeforeUnload(): string | undefined {
    // What the user is typing counts too.
    this.applyTypedText();
    if (urlParams.embed === '1') return this.editor.modified ? qzResources.get('allChangesLost') : undefined;
    if (this.getUnsavedLibraries().length) return qzResources.get('allChangesLost');
    const file = this.getCurrentFile();
    const isModified = !!file?.isModified();
    if (isModified && !(file instanceof StorageFile && file.saveOnLeaving())) {
      // Who leaves all the same, or by mistake, finds the work again
      file?.saveWaitingDraft();
      this.logIfModified(file);
      return qzResources.get('allChangesLost');
    }
    if (!isModified && this.isUnstored() && urlParams.nowarn !== '1') return qzResources.get('ensureDataSaved');
    const unfinished = findUnfinishedWork(this);
    if (unfinished) return qzResources.get(unfinished.question);
    if (!isModified) file?.close(true);
    return undefined;
  },

  /** Shows the name, the state and the address of the current file anew. */
  descriptorChanged(): void {
    const file = this.getCurrentFile();
    const { graph } = this.editor;
    if (file) {
      if (graph.isEnabled() && !file.isEditable()) graph.reset();
      graph.setEnabled(file.isEditable());
      if (!urlParams.rev) {
        this.updateDocumentTitle();
        const hash = file.getHash();
        if (hash && this.getDiagramId() !== hash) location.hash = hash;
        else if (!hash && location.hash) history.replaceState(null, '', location.pathname + location.search);
        if (hash) this.updateHashObject();
      }
    }
    this.updateUi();
    const options = file && `${file.isEditable()} ${file.isAutosaveOptional()}`;
    if (graph.isSelectionEmpty() && (!file || options !== this.fileOptions)) this.format?.refresh();
    this.fileOptions = options;
    this.fireDescriptorChanged();
  },

  /** Tells, once, that the page has to be loaded again. */
  showRefreshDialog(title?: string | null, message?: string | null): void {
    if (this.showingRefreshDialog) return;
    this.showingRefreshDialog = true;
    const reload = (): void => {
      this.getCurrentFile()?.setModified(false);
      this.spinner.spin(document.body, qzResources.get('connecting'));
      this.editor.graph.setEnabled(false);
      location.reload();
    };
    const [heading, text] = [
      title ?? qzResources.get('externalChanges'),
      message ?? qzResources.get('redirectToNewApp'),
    ];
    const main = { label: qzResources.get('refresh'), action: reload };
    this.openErrorDialog({ title: heading, message: text, main, height: 180 });
  },

  /** Plug-ins may ask for news: this edition has none. */
  fetchAndShowNotification(_target?: string, _subtarget?: string): void {},

  /** A message that slides in from above and goes by itself. */
  showAlert(message: string): void {
    if (!message) return;
    const box = document.createElement('div');
    box.className = 'geAlert';
    box.role = 'alert';
    box.innerHTML = message;
    const close = document.createElement('button');
    close.className = 'geAlertLink';
    close.textContent = qzResources.get('close');
    close.addEventListener('click', () => box.remove());
    box.append(close);
    document.body.append(box);
    box.addEventListener('animationend', event => {
      if (event.animationName === 'geAlertLeaves') box.remove();
    });
  },
});

type WindowServices = typeof windowServices;
declare module './App' {
  interface App extends WindowServices {
    /** Whether the file could be edited, and saved by itself, when the panels were last built. */
    fileOptions: string | null;
    showingRefreshDialog: boolean;
  }
}
extend(App, windowServices);
Object.assign(App.prototype, { fileOptions: null, showingRefreshDialog: false });

App.prototype.updateDocumentTitle = function () {
  const file = this.getCurrentFile();
  const isPage = this.editor.isChromelessView() || uiTheme === 'simple';
  const base = file && isPage && this.currentPage ? this.getShortPageName(this.currentPage) : Editor.appName;
  const title = file ? `${file.getTitle() || this.defaultFilename} - ${base}` : base;
  if (document.title !== title) document.title = title;
};

App.prototype.addBeforeUnloadListener = function () {
  this.destroyFunctions?.push(askOnLeaving(() => !!this.onBeforeUnload()));
};

declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    let appName: string;
  }
}
Editor.appName = 'Kestle';
