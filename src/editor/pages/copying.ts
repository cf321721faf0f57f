import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzResources } from '../../core/util/qzResources';
import { layOutAhead } from '../graph/layOutAhead';
import { Editor } from '../ui/Editor';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { beginPatiently, type StepwiseWork, workPatiently } from '../ui/workOnCells';
import { DiagramPage } from './DiagramPage';
import { estimatePage, MANY_CELLS } from './estimatePage';

/** Copies a page in steps. The document changes with the last one, which finds the copy laid out. */
class PageCopying implements StepwiseWork {
  private copy: DiagramPage | null = null;
  private readonly steps: Generator<number, void>;

  constructor(
    private readonly ui: EditorUi,
    private readonly page: DiagramPage,
    private readonly name: string,
  ) {
    this.steps = this.prepare();
  }

  private *prepare(): Generator<number, void> {
    const { ui } = this;
    const { copy, model } = ui.createPageCopy(this.page, this.name);
    this.copy = copy;
    yield 0.2;
    const { background } = copy.viewState ?? {};
    for (const share of layOutAhead(ui.editor.graph, model, { background, hiddenTags: [] })) yield 0.2 + 0.8 * share;
  }

  advance(): number | null {
    const { ui, page, copy } = this;
    // Another document may have taken the place of this one
    const step = ui.pages?.includes(page) ? this.steps.next() : null;
    if (step && !step.done) return step.value;
    this.copy = null;
    if (step && copy) ui.insertCopy(page, copy);
    this.takeBack();
    return null;
  }

  finish(): void {
    while (this.advance() !== null);
  }

  takeBack(): void {
    this.steps.return();
    this.ui.editor.graph.view.laidOut = null;
  }
}

const copying = feature<EditorUi>()({
  /** A copy with new ids, which isn't in the document yet. Links between its cells point to the copies. */
  createPageCopy(page: DiagramPage, name: string): { copy: DiagramPage; model: qzGraphModel } {
    const { graph } = this.editor;
    this.applyTypedText();
    const diagram = page.shell.cloneNode(false) as Element;
    diagram.removeAttribute('id');
    const copy = new DiagramPage(diagram, this.createPageId());
    const source = page === this.currentPage ? graph.model.root : this.updatePageRoot(page).root!;

    const clones: Record<string, qzCell> = Object.create(null);
    const model = new qzGraphModel();
    const [root] = model.cloneCells([source], true, clones);
    model.prefix = `${Editor.guid()}-`;
    model.rootChanged(root);
    graph.updateLinksOfCopies([source], clones, [root]);
    copy.root = root;

    const viewState = this.copyViewState(page);
    copy.viewState = viewState && { ...viewState, scale: 1 };
    copy.setName(name);
    return { copy, model };
  },

  insertCopy(page: DiagramPage, copy: DiagramPage): DiagramPage | null {
    return this.insertPage(copy, this.getPageIndex(page)! + 1);
  },

  /** Inserts a copy behind the page. */
  duplicatePage(page: DiagramPage, name: string): DiagramPage | null {
    if (!this.editor.graph.isEnabled()) return null;
    try {
      return this.insertCopy(page, this.createPageCopy(page, name).copy);
    } catch (error) {
      this.handleError(error);
      return null;
    }
  },

  /**
   * The same for menus, which name the copy. Of a very large page, the busy indicator tells how far that is, and the user
   * can give it up.
   */
  copyPageFromMenu(page: DiagramPage): void {
    const name = qzResources.get('copyOf', [page.getName() ?? '']);
    const isLong = this.editor.graph.isEnabled() && estimatePage(page) >= MANY_CELLS && beginPatiently(this, 'working');
    if (isLong) workPatiently(this, new PageCopying(this, page, name));
    else this.duplicatePage(page, name);
  },
});

type Copying = typeof copying;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends Copying {}
}
extend(EditorUi, copying);
