/*
 * Swaps the pages of the open document for those of another text while the editor keeps running,
 * and starts the synchronization or reload of the current file. The text is parsed to a node,
 * which is either inserted as a set of pages or put into a single page. Page changes run as
 * `ChangePage` edits on the graph model inside one transaction. The methods are mixed into
 * `EditorUi` and share its `pages`, `currentPage` and `fileNode`.
 */
import { extend, feature } from '../../core/compose';
import { transaction } from '../../core/model/transaction';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import type { PagePatch } from '../../editor/diff/patchFormat';
import { ChangePage, DiagramPage } from '../../editor/pages';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { CorvaneFile } from '../files/CorvaneFile/CorvaneFile';

const replaceDocument = feature<EditorUi>()({
  /**
   * Puts another version of the document in the place of the open one, in one step of the history. The patches hold
   * changes that the file applies again.
   */
  replaceFileData(data: string, patches?: PagePatch[] | null): void {
    EditorUi.debug('EditorUi.replaceFileData', data, patches);
    const text = this.validateFileData(data);
    const parsed = text ? qzUtils.parseXml(text).documentElement : null;
    const node = this.editor.extractGraphModel(parsed, true) ?? parsed;
    if (!node) return;
    const { model } = this.editor.graph;
    transaction(model, () => {
      // Copied before anything is inserted, so that the loop below goes through the old pages and
      // never meets one that `insertDiagrams` has just created.
      const replaced = [...(this.pages ?? [])];
      const diagrams = [...node.getElementsByTagName('diagram')];
      // Two diagrams, or a single one with a name, count as a set of pages. A bare model or one
      // unnamed diagram goes into a single page instead.
      if (diagrams.length > 1 || diagrams[0]?.hasAttribute('name')) this.insertDiagrams(node, diagrams);
      else this.replaceOnlyPage(node);
      for (const page of replaced) model.execute(new ChangePage(this, page));
      this.getCurrentFile()?.fileReplaced(patches);
    });
  },

  insertDiagrams(file: Element, diagrams: Element[]): void {
    this.fileNode = file;
    this.pages ??= [];
    const pages = diagrams.map((diagram, index) => {
      // Known by their position, as when the file is opened.
      const page = this.updatePageRoot(new DiagramPage(diagram, String(index)));
      // Only a missing name is filled in: the diagram at index 2 gets the number 3.
      if (page.getName() === null) page.setName(qzResources.get('pageWithNumber', [index + 1]));
      return page;
    });
    // Each page goes in at index 0, so the last one has to come first: C, B, A end up as A, B, C,
    // ahead of the old pages. The first page goes in last and is the only one passed on as the
    // page to select.
    for (const page of pages.toReversed()) {
      this.editor.graph.model.execute(new ChangePage(this, page, page === pages[0] ? page : null, 0));
    }
  },

  replaceOnlyPage(node: Element): void {
    const { graph } = this.editor;
    // Without a file node there is no page to hold the model yet, so an empty one is made first.
    if (!this.fileNode) {
      const document = node.ownerDocument;
      this.fileNode = document.createElement('qzfile');
      this.currentPage = new DiagramPage(document.createElement('diagram'));
      this.currentPage.setName(qzResources.get('pageWithNumber', [1]));
      graph.model.execute(new ChangePage(this, this.currentPage, this.currentPage, 0));
    }
    this.editor.setGraphXml(node);
    if (!this.currentPage) return;
    // Loading the XML may give the model a new root, and the page has to refer to that one before
    // it is handed to the change.
    this.currentPage.root = graph.model.root;
    graph.model.execute(new ChangePage(this, this.currentPage, this.currentPage, 0));
  },

  /** Takes over the newest version of the open file, or reads it again. */
  synchronizeCurrentFile(forceReload = false): void {
    const file = this.getCurrentFile();
    if (!file) return;
    if (file.savingFile) {
      this.handleError({ message: qzResources.get('busy') });
      return;
    }
    // A forced reload gets past this check, since it doesn't build on the state in memory.
    if (!forceReload && file.invalidChecksum) {
      file.handleFileError(null, true);
      return;
    }
    // When the spinner doesn't start, nothing has been touched yet: autosave and status are
    // cleared only after this.
    if (!this.spinner.spin(document.body, qzResources.get('updatingDocument'))) return;
    file.clearAutosave();
    this.editor.setStatus('');
    if (forceReload) {
      file.reloadFile(
        () => {
          // Stopped before the file handles the outcome, in both callbacks of the reload.
          this.spinner.stop();
          file.handleFileSuccess(CorvaneFile.SYNC === 'manual');
        },
        (error: unknown) => {
          this.spinner.stop();
          file.handleFileError(error, true);
        },
      );
    } else {
      file.synchronizeFile(
        () => file.handleFileSuccess(CorvaneFile.SYNC === 'manual'),
        (error: unknown) => file.handleFileError(error, true),
      );
    }
  },
});

/**
 * Derived from the object, so a method added above is known on `EditorUi` without being declared
 * again.
 */
type ReplaceDocument = typeof replaceDocument;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ReplaceDocument {}
}
extend(EditorUi, replaceDocument);
