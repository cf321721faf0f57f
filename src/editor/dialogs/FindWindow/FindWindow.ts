import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import type { DiagramPage } from '../../pages/DiagramPage';
import { SelectPage } from '../../pages/SelectPage';
import { describeCell } from '../../ui/describeSelection';
import { createDialogButton } from '../../ui/dialogParts';
import type { EditorUi } from '../../ui/EditorUi';
import { goOn, runLongWork } from '../../ui/LongWork';
import { ToolWindow } from '../ToolWindow';
import { CellSearch, type Found } from './CellSearch';
import { createQuery } from './createQuery';

/** Replacing everything stops here; pressed again, it goes on from there. */
const maxReplacements = 100;

/** Between the window and the edge of the canvas, with its scroll bar. */
const CANVAS_MARGIN = 20;

const F = 70;

interface Replacements {
  count: number;
  /** How many matches stay. */
  kept: number;
  /** What was selected before. */
  selection: qzCell[];
}

/** Finds texts in the diagram, one shape after the other, and replaces them. */
export class FindWindow extends ToolWindow {
  private readonly searchInput: HTMLInputElement;
  private readonly replaceInput: HTMLInputElement;
  private readonly regexInput: HTMLInputElement;
  private readonly allPagesInput: HTMLInputElement;
  private readonly findButton = createDialogButton(qzResources.get('find'), () => this.run(() => this.search()));
  private readonly replaceButton = createDialogButton(qzResources.get('replace'), () => this.run(() => this.replace()));
  private readonly replaceFindButton = createDialogButton(qzResources.get('replaceAndFind'), () =>
    this.run(() => this.replaceAndFind()),
  );
  private readonly replaceAllButton = createDialogButton(qzResources.get('replaceAll'), () => {
    this.replAllNotif.textContent = '';
    this.editorUi.tryAndHandle(() => this.replaceEverywhere());
  });
  /** Tells how the last search or replacement went. */
  private readonly replAllNotif = document.createElement('div');

  private lastSearch = '';
  /** Where the search goes on. */
  private lastFound: Found | null = null;
  private lastSearchSuccessful = false;
  /** The first of the other pages on which only something hidden matches. */
  private hiddenPage: DiagramPage | null = null;
  /**
   * What was replaced until the last run had to stop, with the new labels: the next run leaves these as they are, but
   * for the rest of a label in which the last run stopped.
   */
  private readonly replaced = new Map<qzCell, { label: string; rest: number }>();
  private lastReplacement = '';

  constructor(editorUi: EditorUi, x: number, y: number, width: number, height: number, withReplace: boolean) {
    super(editorUi, qzResources.get(withReplace ? 'findReplace' : 'find'), x, y, width, height, {
      minimumSize: withReplace ? [250, 290] : [220, 206],
    });
    const { content, findButton, replAllNotif } = this;
    content.classList.add('geFindWindow');
    this.searchInput = this.addField('find');
    this.replaceInput = this.addField('replaceWith');
    this.replaceInput.hidden = !withReplace;
    this.regexInput = editorUi.addCheckbox(content, qzResources.get('regularExpression'));
    this.allPagesInput = editorUi.addCheckbox(content, qzResources.get('allPages'));
    this.allPagesInput.parentElement!.hidden = !editorUi.isPagesEnabled();
    replAllNotif.className = 'geFindResult';
    replAllNotif.role = 'status';

    const buttons = document.createElement('div');
    buttons.className = 'geFindButtons';
    buttons.append(findButton);
    if (withReplace) buttons.append(this.replaceFindButton, this.replaceButton, this.replaceAllButton);
    content.append(replAllNotif, buttons);

    this.searchInput.addEventListener('input', () => this.updateReplBtns());
    content.addEventListener('keydown', event => this.onKeyDown(event));
    this.window.addListener(qzEvent.SHOW, () => this.focus());
    this.updateReplBtns();
  }

  override focus(): void {
    this.searchInput.focus();
    this.searchInput.select();
  }

  private addField(key: string): HTMLInputElement {
    const input = document.createElement('input');
    input.type = 'text';
    input.spellcheck = false;
    input.placeholder = input.ariaLabel = qzResources.get(key);
    this.content.append(input);
    return input;
  }

  private onKeyDown(event: KeyboardEvent): void {
    const isCommand = event.ctrlKey || event.metaKey;
    if (event.key === 'Enter' && event.target instanceof HTMLInputElement) {
      if (event.target === this.replaceInput && !this.replaceFindButton.disabled) this.replaceFindButton.click();
      else this.findButton.click();
    } else if (isCommand && event.keyCode === F) {
      this.focus();
    } else {
      return;
    }
    qzEvent.consume(event);
  }

  private run(work: () => void): void {
    this.replAllNotif.textContent = '';
    this.editorUi.tryAndHandle(work);
    this.updateReplBtns();
  }

  private updateReplBtns(): void {
    const hasText = this.searchInput.value !== '';
    const isFound = this.lastSearchSuccessful && this.searchInput.value === this.lastSearch;
    this.findButton.disabled = this.replaceAllButton.disabled = !hasText;
    this.replaceButton.disabled = this.replaceFindButton.disabled = !isFound;
    // A button that is disabled loses the keyboard, though not at once.
    const isFocusLost = document.activeElement?.matches('body, :disabled') ?? true;
    if (isFocusLost && this.window.isVisible()) this.findButton.focus();
  }

  private createSearch(): CellSearch {
    const query = createQuery(this.searchInput.value, this.regexInput.checked);
    return new CellSearch(query, this.replaceInput.value === '');
  }

  /** Goes to the next cell that matches. */
  private search(): void {
    const text = this.searchInput.value;
    this.lastSearchSuccessful = false;
    if (text === '') return;
    const { graph } = this.editorUi.editor;
    const search = this.createSearch();
    if (text !== this.lastSearch || !graph.model.contains(this.lastFound?.cell ?? null)) this.lastFound = null;
    this.lastSearch = text;

    const { found, isWrapped } = search.findNext(graph, this.lastFound?.cell ?? null);
    if (!isWrapped) {
      this.showFound(search, found);
      return;
    }
    this.findPages(search, 1, ([shown]) => {
      const page = shown ?? (found || search.findHidden(graph) ? null : this.hiddenPage);
      if (page) this.editorUi.selectPage(page);
      this.showFound(search, page ? search.findNext(graph, null).found : found);
      this.updateReplBtns();
    });
  }

  private showFound(search: CellSearch, found: Found | null): void {
    this.lastFound = found;
    this.lastSearchSuccessful = found !== null;
    if (found) this.show(found.cell);
    else this.tellHidden(search);
  }

  /** Nothing on view matches. What is folded or lies on a hidden layer may do so, and the user can bring it back. */
  private tellHidden(search: CellSearch): void {
    const { graph } = this.editorUi.editor;
    if (graph.isEnabled()) graph.clearSelection();
    const hidden = search.findHidden(graph);
    const cover = hidden && graph.getFoldedCover(hidden.cell);
    if (cover) this.show(cover);
    this.replAllNotif.textContent = qzResources.get(cover ? 'matchFolded' : hidden ? 'matchHidden' : 'noMatches');
  }

  private show(cell: qzCell): void {
    const { graph } = this.editorUi.editor;
    graph.scrollCellToVisible(cell);
    const isSelected = graph.getSelectionCount() === 1 && graph.isCellSelected(cell);
    const isFixed = !graph.isEnabled() || graph.isCellLocked(cell);
    if (isFixed) graph.highlightCell(cell);
    // A new selection tells of itself
    if (isFixed || isSelected) this.editorUi.announce(describeCell(graph, cell));
    else graph.setSelectionCell(cell);
    this.uncover(cell);
  }

  /** Moves this window to the side of the canvas where it doesn't hide the cell. */
  private uncover(cell: qzCell): void {
    const { container, view } = this.editorUi.editor.graph;
    const state = view.getState(cell);
    if (!state || !container) return;
    const canvas = container.getBoundingClientRect();
    const own = this.window.div.getBoundingClientRect();
    const left = canvas.left + state.x - container.scrollLeft;
    const top = canvas.top + state.y - container.scrollTop;
    const [right, bottom] = [left + state.width, top + state.height];
    if (own.left > right || own.right < left || own.top > bottom || own.bottom < top) return;
    const places = [canvas.right - own.width - CANVAS_MARGIN, canvas.left + CANVAS_MARGIN];
    const free = places.find(x => x > right || x + own.width < left);
    if (free !== undefined) this.window.setLocation(free, own.top);
  }

  /** The pages behind the present one, and then those in front of it. Empty unless all pages are searched. */
  private getOtherPages(): DiagramPage[] {
    const { pages, currentPage } = this.editorUi;
    if (!this.allPagesInput.checked || !pages || !currentPage) return [];
    const index = pages.indexOf(currentPage);
    return [...pages.slice(index + 1), ...pages.slice(0, index)];
  }

  /** Goes on with the first other pages on which something matches. Reading many pages takes long. */
  private findPages(search: CellSearch, most: number, use: (pages: DiagramPage[]) => void): void {
    const { editorUi } = this;
    const { currentPage } = editorUi;
    const others = this.getOtherPages();
    this.hiddenPage = null;
    if (others.length === 0) {
      use([]);
      return;
    }
    const find = async (): Promise<DiagramPage[]> => {
      const found: DiagramPage[] = [];
      for (const [i, page] of others.entries()) {
        await goOn(i, others.length);
        if (this.isFoundOn(page, search)) found.push(page);
        if (found.length === most) break;
      }
      return found;
    };
    runLongWork(editorUi, 'working', find, found => {
      // Who has gone to another page meanwhile stays there
      if (editorUi.currentPage === currentPage) use(found.filter(page => editorUi.pages?.includes(page)));
    });
  }

  private isFoundOn(page: DiagramPage, search: CellSearch): boolean {
    const { editorUi } = this;
    const graph = editorUi.createTemporaryGraph(editorUi.editor.graph.getStylesheet());
    document.body.append(graph.container!);
    try {
      graph.view.setRendering(false);
      graph.model.rootChanged(editorUi.updatePageRoot(page).root!);
      // What is shown is only worked out for pages where that matters
      if (!search.hasMatches(graph)) return false;
      graph.view.validate();
      const isFound = search.findNext(graph, null).found !== null;
      if (!isFound) this.hiddenPage ??= page;
      return isFound;
    } finally {
      graph.container?.remove();
      graph.destroy();
    }
  }

  /** Replaces the match that has been found. The next one may be in the same label. */
  private replace(): void {
    if (!this.lastFound) return;
    const { graph } = this.editorUi.editor;
    const { cell, match } = this.lastFound;
    const search = this.createSearch();
    const rest = match ? search.getText(graph, cell).length - match[1] : 0;
    const count = match ? search.replaceInLabel(graph, cell, this.replaceInput.value, match[0], 1).count : 0;
    const next = match ? search.findInCell(graph, cell, Math.max(0, search.getText(graph, cell).length - rest)) : null;
    this.lastFound = next ?? { cell, match: null };
    this.lastSearchSuccessful = next !== null;
    this.replAllNotif.textContent = qzResources.get('matchesRepl', [count]);
  }

  private replaceAndFind(): void {
    this.replace();
    if (!this.lastSearchSuccessful) this.search();
  }

  private replaceEverywhere(): void {
    const { editorUi } = this;
    const { graph } = editorUi.editor;
    const search = this.createSearch();
    const replaceOn = (others: DiagramPage[], isFound = (_page: DiagramPage): boolean => true): void => {
      this.tellReplacements(this.replaceAll(search, others, isFound));
    };
    // Mostly there are enough matches on this page for one time
    if (search.hasMatches(graph, maxReplacements)) {
      replaceOn(this.getOtherPages(), page => this.isFoundOn(page, search));
    } else this.findPages(search, maxReplacements, pages => replaceOn(pages));
  }

  /** Replaces everything as one step of the history, also on those other pages on which something is found. */
  private replaceAll(search: CellSearch, others: DiagramPage[], isFound: (page: DiagramPage) => boolean): Replacements {
    const { editorUi } = this;
    const { graph } = editorUi.editor;
    const { currentPage } = editorUi;
    const selection = graph.getSelectionCells();
    const { replaced } = this;
    const replacement = JSON.stringify([this.searchInput.value, this.replaceInput.value, this.regexInput.checked]);
    if (replacement !== this.lastReplacement) replaced.clear();
    this.lastReplacement = replacement;
    this.lastSearch = '';
    this.lastFound = null;
    this.lastSearchSuccessful = false;
    let count = 0;
    let kept = 0;
    const replaceOnPage = (): void => {
      for (const cell of graph.model.getDescendants(graph.model.getRoot())) {
        if (count === maxReplacements) return;
        const former = replaced.get(cell);
        const isKnown = former?.label === search.getSource(graph, cell);
        if (isKnown && former.rest === 0) continue;
        const from = isKnown ? search.getText(graph, cell).length - former.rest : 0;
        const done = search.replaceInLabel(graph, cell, this.replaceInput.value, from, maxReplacements - count);
        if (done.count > 0) replaced.set(cell, { label: search.getSource(graph, cell), rest: done.rest });
        count += done.count;
        kept += done.kept;
      }
    };
    const showPage = (page: DiagramPage): void => {
      if (page !== editorUi.currentPage) graph.model.execute(new SelectPage(editorUi, page));
    };
    transaction(graph.model, () => {
      try {
        replaceOnPage();
        for (const page of others) {
          if (count === maxReplacements) break;
          if (!isFound(page)) continue;
          showPage(page);
          replaceOnPage();
        }
      } finally {
        if (currentPage) showPage(currentPage);
      }
    });
    return { count, kept, selection };
  }

  private tellReplacements({ count, kept, selection }: Replacements): void {
    this.editorUi.editor.graph.setSelectionCells(selection);
    const isStopped = count === maxReplacements;
    if (!isStopped) this.replaced.clear();
    this.updateReplBtns();
    const message = isStopped ? 'matchesReplStopped' : kept > 0 ? 'matchesKept' : 'matchesRepl';
    this.replAllNotif.textContent = qzResources.get(message, [count, kept]);
  }
}
