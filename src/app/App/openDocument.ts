import { extend, feature } from '../../core/compose';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { LocalFile } from '../files/LocalFile';
import { StorageFile } from '../files/StorageFile';
import { explainTextFailure } from '../import/explainFailure';
import type { App } from './App';

const openDocument = feature<EditorUi>()({
  /** Shows a file in this window; null closes the open one. A file that cannot be read leaves the open one as it was. */
  fileLoaded(file: any, noDialogs = false, success?: (() => void) | null): boolean {
    const previous = this.getCurrentFile();
    this.hideCurrentMenu();
    // The user may have gone on until the file was there
    if (previous) this.endGestures();
    if (previous !== file && previous instanceof StorageFile && previous.isModified()) previous.saveOnLeaving();
    const formerHash = previous?.getHash() ?? '';
    if (!file) {
      previous?.close();
      this.closeDocument();
      this.leaveAddress(formerHash);
      return false;
    }
    this.fileLoadedError = null;
    const { undoManager } = this.editor;
    try {
      this.setCurrentFile(file);
      this.setDiagramVisible(true);
      file.open();
    } catch (error) {
      this.fileLoadedError = error;
      this.setCurrentFile(previous);
      this.setDiagramVisible(!!previous);
      EditorUi.debug('EditorUi.fileLoaded', file, error);
      const goOn = (): void => {
        if (!this.getCurrentFile() && urlParams.embed !== '1') (this as Partial<App>).showSplash?.();
      };
      const failure = explainTextFailure(file.getTitle() ?? '', file.getData() ?? '', error);
      if (!noDialogs) this.handleError(failure, qzResources.get('errorLoadingFile'), goOn);
      return false;
    }
    if (previous !== file) {
      previous?.close();
      // The colours chosen for one document are not those of the next.
      this.clearDefaultStyle();
    }
    undoManager.clear();
    this.editor.setModified(file.isModified());
    // The address of the page opens a stored document again.
    if (file.getHash()) (this as Partial<App>).descriptorChanged?.();
    else {
      this.leaveAddress(formerHash);
      this.updateUi();
    }
    this.editor.fireEvent(new qzEventObject('fileLoaded'));
    this.editor.graph.container?.focus({ preventScroll: true });
    if (this.editor.editable) this.showFileStatus(file);
    success?.();
    return true;
  },

  showFileStatus(file: any): void {
    if (file.isModified()) file.addUnsavedStatus?.();
    else if (this.isUnstored()) this.editor.setStatus('');
    else file.addAllSavedStatus?.();
  },

  closeDocument(): void {
    this.setCurrentFile(null);
    this.fileNode = null;
    this.pages = null;
    this.currentPage = null;
    this.editor.graph.model.clear();
    this.editor.undoManager.clear();
    this.editor.setModified(false);
    this.editor.setStatus('');
    this.setDiagramVisible(false);
    this.updateUi();
    this.editor.fireEvent(new qzEventObject('fileLoaded'));
  },

  /** Without a document there is nothing to draw on. */
  setDiagramVisible(visible: boolean): void {
    const { graph } = this.editor;
    this.container.classList.toggle('geWithoutDocument', !visible);
    this.diagramContainer.style.visibility = visible ? '' : 'hidden';
    const panels = [this.formatContainer, this.sidebarContainer, this.tabContainer, this.hsplit];
    for (const panel of [...panels, this.ruler?.hRuler.container, this.ruler?.vRuler.container]) {
      if (panel) panel.style.visibility = visible ? '' : 'hidden';
    }
    graph.setEnabled(visible && (this.getCurrentFile()?.isEditable() ?? false));
  },

  isDiagramEmpty(): boolean {
    const { model } = this.editor.graph;
    return (model.getChildren(model.root) ?? []).every(layer => !layer.getChildCount());
  },

  /** The document exists in this window only, and holds something: one from a template or of another program. */
  isUnstored(): boolean {
    const file = this.getCurrentFile() as LocalFile | null;
    if (file?.constructor !== LocalFile || file.getHash() || file.hasPlace() || urlParams.url) return false;
    if (file.isDownloaded) return false;
    return !this.editor.isChromelessView() && ((this.pages?.length ?? 0) > 1 || !this.isDiagramEmpty());
  },

  /** A new document that nobody has drawn in. */
  isBlankFile(): boolean {
    const file = this.getCurrentFile();
    return !!file && !file.isModified() && this.pages?.length === 1 && this.isDiagramEmpty();
  },

  /** On the desktop, nothing outside the machine is needed. */
  isOffline(_strict?: boolean): boolean {
    return EditorUi.isElectronApp || urlParams.offline === '1' || !navigator.onLine;
  },

  isOfflineApp(): boolean {
    return urlParams.offline === '1';
  },

  isStandaloneApp(): boolean {
    return EditorUi.isElectronApp || window.matchMedia('(display-mode: standalone)').matches;
  },

  getServiceName(): string {
    return 'Kestle';
  },
});

type OpenDocument = typeof openDocument;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends OpenDocument {
    /** Why the last file could not be shown. */
    fileLoadedError: any;
  }
}
extend(EditorUi, openDocument);

EditorUi.prototype.isDiagramActive = function () {
  const file = this.getCurrentFile();
  return file ? file.isEditable() : urlParams.embed === '1' && this.editor.graph.isEnabled();
};
