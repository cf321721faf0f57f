import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import type { PagePatch } from '../../../editor/diff/patchFormat';
import type { DiagramPage, ViewState } from '../../../editor/pages';
import { EditorUi } from '../../../editor/ui/EditorUi';
import type { Failure, Success } from '../fileTypes';
import { CorvaneFile } from './CorvaneFile';

/** Reads the stored version anew and puts the user's unsaved changes on top of it. */
const reloading = feature<CorvaneFile>()({
  reloadFile(success: Success, error: Failure): void {
    try {
      this.stats.fileReloaded++;
      this.ui.editor.graph.cellEditor.keepText();
      const own = this.isModified() ? this.diffOwnChanges() : {};
      const restoreView = this.rememberView();
      this.getLatestVersion(latest => {
        try {
          if (latest) this.replaceDocument(latest, own, restoreView);
          else this.loadAgain(own, restoreView, success, error);
        } catch (cause) {
          error?.(cause);
          return;
        }
        if (latest) success?.();
      }, error);
    } catch (cause) {
      error?.(cause);
    }
  },

  replaceDocument(latest: CorvaneFile, own: PagePatch, restoreView: () => void): void {
    // A version that cannot be read must not take the place of the open pages.
    if (!latest.getShadowPages().length) throw new Error(qzResources.get('notADiagramFile'));
    const { changeListenerEnabled } = this;
    const restore = this.rememberState();
    this.changeListenerEnabled = false;
    try {
      this.ui.replaceFileData(latest.getData(), [own]);
    } catch (cause) {
      restore();
      throw cause;
    } finally {
      this.changeListenerEnabled = changeListenerEnabled;
    }
    restoreView();
    this.shadowData = latest.shadowData ?? latest.getData();
    this.setDescriptor(latest.getDescriptor());
    this.descriptorChanged();
  },

  /** Returns a function that puts the open pages and what is known of them back. */
  rememberState(): () => void {
    const { undoManager } = this.ui.editor;
    const { shadowPages, shadowData, shadowLabels, inConflictState, invalidChecksum } = this;
    const lastEdit = undoManager.history.at(-1);
    const isModified = this.isModified();
    return () => {
      if (undoManager.history.at(-1) !== lastEdit) undoManager.undo();
      Object.assign(this, { shadowPages, shadowData, shadowLabels, inConflictState, invalidChecksum });
      this.setModified(isModified);
    };
  },

  /** For storages that give no version to compare with: the window opens the file as if for the first time. */
  loadAgain(own: PagePatch, restoreView: () => void, success: Success, error: Failure): void {
    const { ui, stats } = this;
    ui.spinner.stop();
    const finish = (): void => {
      if (ui.fileLoadedError) {
        error?.(ui.fileLoadedError);
        return;
      }
      const file: CorvaneFile | null = ui.getCurrentFile();
      if (file) {
        file.stats = stats;
        if (!this.ignorePatches([own])) {
          file.patch([own]);
          file.fileChanged();
        }
      }
      restoreView();
      success?.();
    };
    ui.loadFile?.(this.getHash(), true, null, finish, true);
  },

  /**
   * The window has replaced all pages. With the user's own changes these are the stored pages, on top of which the
   * changes come; without, the user has replaced the drawing, which is an edit like any other.
   */
  fileReplaced(own?: PagePatch[] | null): void {
    if (!own) return;
    this.setShadowPages(this.ui.clonePages(this.ui.pages!));
    this.inConflictState = false;
    this.invalidChecksum = false;
    this.setModified(false);
    if (this.ignorePatches(own)) return;
    this.patch(own, null, true);
    this.fileChanged();
  },

  /** Remembers which page is shown and how. Options of the document are not part of that: others may change them. */
  rememberView(): () => void {
    const { ui } = this;
    const { graph } = ui.editor;
    const page: DiagramPage | null = ui.currentPage;
    const selection = graph.getSelectionCells();
    const shown = graph.getViewState();
    const goOnTyping = graph.cellEditor.rememberEdit();
    return () => {
      const present = page && ui.getPageById(page.getId());
      if (!present) return;
      const options = present === ui.currentPage ? graph.getViewState() : ui.updatePageRoot(present).viewState;
      const viewState: ViewState = { ...options };
      for (const name of EditorUi.transientViewStateProperties) viewState[name] = shown[name];
      ui.restoreViewState(present, viewState, selection);
      if (present === ui.currentPage) goOnTyping();
    };
  },
});

type Reloading = typeof reloading;
declare module './CorvaneFile' {
  interface CorvaneFile extends Reloading {}
}
extend(CorvaneFile, reloading);
