import { extend, feature } from '../../core/compose';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzUtils } from '../../core/util/qzUtils';
import { DiagramPage, type ViewState } from '../pages/DiagramPage';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { diffCells } from './diffCells';
import { patchModel } from './patchCells';
import {
  type CellPatch,
  DIFF_INSERT,
  DIFF_REMOVE,
  DIFF_UPDATE,
  type IdMap,
  idMap,
  isContentChanged,
  type PageInsert,
  type PagePatch,
  type PageUpdate,
  take,
} from './patchFormat';

/** The place before the first page. */
const START = '';

/** Follows the links that a patch and the present order make from page to page. */
class PagePatcher {
  private readonly pages = idMap<DiagramPage>();
  private readonly visited = new Set<string>();
  private readonly insertsAfter = idMap<PageInsert>();
  private readonly links = idMap<string>();
  private readonly removed: Set<string>;
  readonly result: DiagramPage[] = [];

  constructor(
    private readonly ui: EditorUi,
    pages: DiagramPage[],
    private readonly patch: PagePatch,
    private readonly resolver: PagePatch | null,
    private readonly updateEdgeParents: boolean,
  ) {
    // A page that the user has changed since stays when others remove it.
    const removed = new Set(patch[DIFF_REMOVE]?.filter(id => !isContentChanged(resolver?.[DIFF_UPDATE]?.[id])));
    this.removed = removed;
    for (const entry of patch[DIFF_INSERT] ?? []) this.insertsAfter[entry.previous] = entry;
    for (const [id, update] of Object.entries(patch[DIFF_UPDATE] ?? {})) {
      if (update.previous !== undefined) this.links[update.previous] = id;
    }
    let key = START;
    for (const page of pages) {
      const id = page.getId();
      this.pages[id] = page;
      const isMoved = patch[DIFF_UPDATE]?.[id]?.previous !== undefined;
      if (!(key in this.links) && !removed.has(id) && !isMoved) this.links[key] = id;
      key = id;
    }
    this.visit(START);
    // Pages and inserts whose predecessor is gone follow the placed ones.
    for (const from of Object.keys(this.links)) this.follow(from);
    for (const from of Object.keys(this.insertsAfter)) this.insertAfter(from);
    pages.forEach((page, index) => {
      if (!removed.has(page.getId()) && !this.visited.has(page.getId())) this.keep(page, pages.slice(0, index));
    });
  }

  /** A patch made against other pages can leave a page without a link: it stays behind the one that was before it. */
  private keep(page: DiagramPage, former: DiagramPage[]): void {
    const { length } = this.result;
    this.visit(page.getId(), page);
    const kept = this.result.splice(length);
    const before = former.findLast(other => this.result.includes(other));
    this.result.splice(before ? this.result.indexOf(before) + 1 : 0, 0, ...kept);
  }

  private visit(key: string, page?: DiagramPage): void {
    if (page && !this.visited.has(key)) {
      this.visited.add(key);
      this.result.push(page);
      this.update(page);
    }
    this.follow(key);
    this.insertAfter(key);
  }

  private follow(key: string): void {
    const next = take(this.links, key);
    if (next !== undefined && this.pages[next]) this.visit(next, this.pages[next]);
  }

  private insertAfter(key: string): void {
    const entry = take(this.insertsAfter, key);
    if (!entry) return;
    const page = new DiagramPage(qzUtils.parseXml(entry.data).documentElement);
    const isReadable = this.ui.canReadPage(page);
    const present = this.pages[page.getId()];
    if (!present || this.removed.has(page.getId())) {
      this.visit(page.getId(), page);
      return;
    }
    if (!isReadable) return;
    this.ui.updatePageRoot(present);
    const cells = diffCells(present.root!, page.root!);
    this.ui.patchPage(present, cells, this.resolver?.[DIFF_UPDATE]?.[page.getId()], this.updateEdgeParents);
    present.needsUpdate = true;
  }

  private update(page: DiagramPage): void {
    const update = this.patch[DIFF_UPDATE]?.[page.getId()];
    if (!update) return;
    this.ui.updatePageRoot(page);
    const own = this.resolver?.[DIFF_UPDATE]?.[page.getId()];
    if (update.name !== undefined && own?.name === undefined) page.setName(update.name);
    if (update.view) this.ui.patchViewState(page, update.view);
    if (update.cells) {
      this.ui.patchPage(page, update.cells, own, this.updateEdgeParents);
    }
    if (update.cells || update.view) page.needsUpdate = true;
  }
}

/**
 * Where both sides have added lanes to a pool, these need places beside each other: on the page on view, the layouts of
 * containers see to that.
 */
function changeWithLayouts(ui: EditorUi, model: qzGraphModel, change: () => void): void {
  const graph = ui.createTemporaryGraph(ui.editor.graph.getStylesheet());
  const { layoutManager, model: ownModel } = graph;
  const useModel = (used: qzGraphModel): void => {
    layoutManager?.setGraph(null);
    graph.model = used;
    layoutManager?.setGraph(graph);
  };
  useModel(model);
  try {
    change();
  } finally {
    useModel(ownModel);
    graph.destroy();
  }
}

const patchPages = feature<EditorUi>()({
  /** Applies patches one after the other, each to the pages that the last one gave. */
  applyPatches(
    pages: DiagramPage[],
    patches: (PagePatch | null)[] | null,
    undoable = false,
    resolver: PagePatch | null = null,
    updateEdgeParents = false,
  ): DiagramPage[] {
    return (patches ?? []).reduce(
      (current, patch) => (patch ? this.patchPages(current, patch, undoable, resolver, updateEdgeParents) : current),
      pages,
    );
  },

  /** Changes and reuses the given pages. All whose content changed are written anew with their file. */
  patchPages(
    pages: DiagramPage[] | null,
    patch: PagePatch,
    _undoable = false,
    resolver: PagePatch | null = null,
    updateEdgeParents = false,
  ): DiagramPage[] {
    return new PagePatcher(this, pages ?? [], patch, resolver, updateEdgeParents).result;
  },

  /** Changes the cells of a page: through the graph when the page is on view, else through a model of its own. */
  patchPage(page: DiagramPage, diff: CellPatch, resolver?: PageUpdate, updateEdgeParents = false): void {
    const isShown = page === this.currentPage;
    const model = isShown ? this.editor.graph.model : new qzGraphModel(page.root);
    const patch = (): void => patchModel(model, diff, resolver?.cells?.[DIFF_UPDATE], updateEdgeParents);
    if (isShown || !resolver?.cells) patch();
    else changeWithLayouts(this, model, patch);
    page.root = model.root;
  },

  patchViewState(page: DiagramPage, diff: IdMap<string> | null): void {
    if (!page.viewState || !diff) return;
    if (page === this.currentPage) page.viewState = this.editor.graph.getViewState();
    for (const key of Object.keys(diff)) {
      try {
        this.patchViewStateProperty(page, diff, key);
      } catch (error) {
        EditorUi.debug('patchViewState: an option cannot be read', key, error);
      }
    }
    if (page === this.currentPage) this.editor.graph.setViewState(page.viewState, true);
  },

  patchViewStateProperty(page: DiagramPage, diff: IdMap<string>, key: string): void {
    const state = page.viewState as ViewState;
    const value = JSON.parse(diff[key]);
    const previous = state[key];
    // Rectangles and images keep their class.
    state[key] =
      value && typeof value === 'object' && !Array.isArray(value) && previous
        ? Object.assign(Object.create(Object.getPrototypeOf(previous)), value)
        : value;
  },
});

type PatchPages = typeof patchPages;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends PatchPages {}
}
extend(EditorUi, patchPages);
