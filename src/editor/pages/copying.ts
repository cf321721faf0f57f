/*
 * Adds copying of pages to the editor's window. One operation builds a detached page with cloned
 * cells, the other inserts it behind its source and reports failures to the user. Because the copy
 * is complete before anything is inserted, a page that can't be read leaves the list of pages as
 * it was.
 */
import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../ui/Editor';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { DiagramPage } from './DiagramPage';

const copying = feature<EditorUi>()({
  /** A copy with new ids, which isn't in the document yet. Links between its cells point to the copies. */
  createPageCopy(page: DiagramPage, name: string): DiagramPage {
    const { graph } = this.editor;
    this.applyTypedText();
    const diagram = page.node.cloneNode(false) as Element;
    // DiagramPage only sets an id where the element has none, so the old one must go first.
    diagram.removeAttribute('id');
    const copy = new DiagramPage(diagram, this.createPageId());
    // The page on view has its current cells in the graph's model; another page may have to be
    // decoded first.
    const source = page === this.currentPage ? graph.model.root : this.updatePageRoot(page).root!;

    // Without a prototype, an id such as "constructor" can't be mistaken for an entry.
    const clones: Record<string, qzCell> = Object.create(null);
    const model = new qzGraphModel();
    const [root] = model.cloneCells([source], true, clones);
    // Set before the root goes in, so that ids made from then on start with a fresh guid.
    model.prefix = `${Editor.guid()}-`;
    model.rootChanged(root);
    graph.updateLinksOfCopies([source], clones, [root]);
    copy.root = root;

    const viewState = this.copyViewState(page);
    copy.viewState = viewState && { ...viewState, scale: 1 };
    copy.setName(name);
    return copy;
  },

  /** Inserts a copy behind the page. */
  duplicatePage(page: DiagramPage, name = qzResources.get('copyOf', [page.getName() ?? ''])): DiagramPage | null {
    if (!this.editor.graph.isEnabled()) return null;
    try {
      return this.insertPage(this.createPageCopy(page, name), this.getPageIndex(page)! + 1);
    } catch (error) {
      this.handleError(error);
      return null;
    }
  },
});

type Copying = typeof copying;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends Copying {}
}
extend(EditorUi, copying);
