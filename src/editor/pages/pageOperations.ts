/*
 * Inserts, removes, copies, renames and moves whole pages, and applies an edited model to one.
 * What alters the document runs as a change through the graph's model, which puts it into the
 * history, and changes that belong together share a transaction. Copies are made apart from the
 * list of pages and leave no step. The page on view needs care throughout: its current cells and
 * options are in the graph, while its own fields may be older.
 */
import { extend, feature } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { transaction } from '../../core/model/transaction';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../ui/Editor';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { explainError } from '../ui/explainError';
import { FilenameDialog } from '../ui/FilenameDialog';
import '../diff';
import { diffCells } from '../diff/diffCells';
import { ChangePage } from './ChangePage';
import { changeEditedOptions } from './changeOptions';
import { DiagramPage, type ViewState } from './DiagramPage';
import { MovePage, RenamePage } from './pageChanges';

/** Parts of a view state that refer to cells or to the window: no copy of a page takes them along. */
const transientViewStateProperties = [
  ...['defaultParent', 'currentRoot', 'selectionCells', 'scale', 'scrollLeft', 'scrollTop', 'translate'],
  ...['lastPasteXml', 'pasteCounter', 'hiddenTags', 'scrollbars'],
];

const pageOperations = feature<EditorUi>()({
  /** Inserts a page, by default a new one at the end, and shows it. */
  insertPage(page?: DiagramPage | null, index?: number | null, node?: Element | null): DiagramPage | null {
    const { graph } = this.editor;
    const inserted = page ?? null;
    // In a graph that can't be edited nothing is inserted: the caller gets back the page it
    // passed, or null.
    if (!graph.isEnabled()) return inserted;
    // Text still being typed belongs to the page that is about to be left.
    this.applyTypedText();
    const created = inserted ?? this.createPage(null, this.createPageId(), node);
    graph.model.execute(new ChangePage(this, created, created, index ?? this.pages?.length ?? 0));
    return created;
  },

  /** A page that is not in the document yet. */
  createPage(name?: string | null, id?: string | null, node?: Element | null): DiagramPage {
    // Made by the document of the file where there is one. The content is imported as a deep copy,
    // so the caller's node stays where it is.
    const diagram = (this.fileNode?.ownerDocument ?? qzUtils.createXmlDocument()).createElement('diagram');
    if (node) diagram.appendChild(diagram.ownerDocument.importNode(node, true));
    const page = new DiagramPage(diagram, id ?? this.createPageId());
    page.setName(name ?? this.createPageName());
    return page;
  },

  // Ids have to be unique, since `getPageById` returns the first match and links would lead to the
  // wrong page.
  createPageId(): string {
    let id = Editor.guid();
    while (this.getPageById(id)) id = Editor.guid();
    return id;
  },

  // Counting starts after the number of pages and skips names in use: if the pages numbered 1 and
  // 3 are left, 3 is tried first and 4 is taken.
  createPageName(): string {
    const names = new Set(this.pages?.map(page => page.getName()));
    let number = this.pages?.length ?? 0;
    let name: string;
    do {
      number++;
      name = qzResources.get('pageWithNumber', [number]);
    } while (names.has(name));
    return name;
  },

  /** The only page gives way to an empty one. */
  removePage(page: DiagramPage): DiagramPage {
    const { graph } = this.editor;
    const index = this.getPageIndex(page);
    if (!graph.isEnabled() || index === null) return page;
    try {
      this.applyTypedText();
      // Inserting the substitute, naming it and removing the old page are undone together.
      transaction(graph.model, () => {
        const pages = this.pages!;
        let next = this.currentPage;
        if (pages.length === 1) {
          // The old page is still in the list here, so the new one would be named with number 2;
          // the renaming gives it number 1.
          next = this.insertPage();
          graph.model.execute(new RenamePage(this, next!, qzResources.get('pageWithNumber', [1])));
        } else if (next === page) {
          // The following page is shown, or the one before if the last was removed: for index 2 of
          // three pages, `pages[3]` is undefined and `pages[1]` is taken.
          next = pages[index + 1] ?? pages[index - 1];
        }
        graph.model.execute(new ChangePage(this, page, next));
      });
    } catch (error) {
      this.handleError(error);
    }
    // The page is returned whether or not it was removed, so the result says nothing about
    // success.
    return page;
  },

  copyViewState(page: DiagramPage): ViewState | null {
    // Null for a page whose options have not been decoded yet.
    const state = page === this.currentPage ? this.editor.graph.getViewState() : page.viewState;
    return state && qzUtils.clone(state, EditorUi.transientViewStateProperties);
  },

  /** A detached copy with the same ids. */
  clonePage(page: DiagramPage): DiagramPage {
    // A page that has not been needed so far has no cells to copy yet. Decoding throws if its
    // content is damaged.
    this.updatePageRoot(page);
    const copy = new DiagramPage(page.node.cloneNode(true) as Element);
    copy.viewState = this.copyViewState(page);
    const root = page === this.currentPage ? this.editor.graph.model.root : page.root;
    copy.root = new qzGraphModel().cloneCell(root, true, true);
    copy.diagramModified = page.diagramModified;
    // The copied element may be older than the cells. `updatePageNode` looks at the modified flag
    // of the page on view only, so without this the copy would be written with its old content.
    copy.needsUpdate = page.needsUpdate || page.diagramModified;
    return copy;
  },

  // Goes on after a failure, so that the message names each page that can't be copied. It then
  // throws instead of returning an incomplete list; the pages that did work travel with the error
  // as XML.
  clonePages(pages: DiagramPage[]): DiagramPage[] {
    const copies: DiagramPage[] = [];
    const failures: string[] = [];
    pages.forEach((page, index) => {
      try {
        copies.push(this.clonePage(page));
      } catch (error) {
        failures.push(`${qzResources.get('pageWithNumber', [index + 1])}: ${explainError(error)}`);
      }
    });
    if (!failures.length) return copies;
    const error = new Error(failures.join('\n')) as Error & { fallbackFileData?: string };
    try {
      if (copies.length) error.fallbackFileData = this.getXmlForPages(copies) ?? undefined;
    } catch {
      // The message alone has to do.
    }
    throw error;
  },

  renamePage(page: DiagramPage): DiagramPage {
    if (!this.editor.graph.isEnabled()) return page;
    const label = qzResources.get('rename');
    const dialog = new FilenameDialog(
      this,
      page.getName(),
      label,
      name => {
        // An empty name changes nothing.
        if (name) this.editor.graph.model.execute(new RenamePage(this, page, name));
      },
      label,
    );
    this.openDialog(dialog.container, { width: 300, height: 80 });
    dialog.init();
    return page;
  },

  movePage(oldIndex: number, newIndex: number): void {
    this.editor.graph.model.execute(new MovePage(this, oldIndex, newIndex));
  },

  /** The page on view with its model as it is now, for `updateDiagramData`. */
  getDiagramSnapshot(): { page: DiagramPage | null; node: Element } {
    return { page: this.currentPage, node: this.editor.getGraphXml() };
  },

  /**
   * Applies the edited model of a page, as one step. Cells that the edit did not touch stay the same objects. A page
   * that has been removed meanwhile comes back at the end.
   */
  updateDiagramData({ node: before, page }: { node: Element; page: DiagramPage | null }, node: Element): void {
    // The page inserted here gets a new id and a new name, so links to the removed one don't find
    // it.
    if (!page || !this.pages?.includes(page)) {
      this.insertPage(null, null, node);
      return;
    }
    // Both states are decoded into models of their own. The difference is that between the start
    // and the end of the edit, so what has changed in the page meanwhile doesn't count as part of
    // it.
    const [oldRoot, newRoot] = [before, node].map(element => {
      const model = new qzGraphModel();
      new qzCodec(element.ownerDocument).decode(element, model);
      return model.root;
    });
    // The transaction and the options work on the graph, which holds only the page on view.
    this.selectPage(page);
    transaction(this.editor.graph.model, () => {
      this.patchPage(page, diffCells(oldRoot, newRoot), undefined, true);
      changeEditedOptions(this, before, node);
    });
  },
});

type PageOperations = typeof pageOperations;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends PageOperations {}
  namespace EditorUi {
    let transientViewStateProperties: string[];
  }
}
extend(EditorUi, pageOperations);
// `copyViewState` reads the list from the class, so this has to be set before a page is copied.
EditorUi.transientViewStateProperties = transientViewStateProperties;
