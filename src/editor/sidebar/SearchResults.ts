import { qzResources } from '../../core/util/qzResources';
import { makeTabStop } from '../../core/util/tabStop';
import { ShapeSearch } from './ShapeSearch';
import type { Sidebar } from './Sidebar';

/** Results that are shown at a time. */
const PAGE_SIZE = 30;

const createList = (): HTMLElement => {
  const list = document.createElement('div');
  list.className = 'geSidebar geSearchResults';
  list.hidden = true;
  makeTabStop(list, '.geItem');
  return list;
};

/** The shapes that are found for what the user types. */
export class SearchResults {
  list = createList();
  /** The words that were searched last. */
  terms = '';
  private current: ShapeSearch | null = null;

  constructor(private readonly sidebar: Sidebar) {}

  search(terms: string): void {
    if (terms === this.terms) return;
    this.terms = terms;
    // Items of the search before may still be coming: they stop with the element that they go into
    const previous = this.list;
    this.list = createList();
    this.list.hidden = !terms;
    previous.replaceWith(this.list);
    this.current = terms ? new ShapeSearch(this.sidebar, terms) : null;
    if (!this.current) return;
    // The field stays in view while the user looks through the palettes, the results don't
    this.list.parentElement?.scrollIntoView();
    this.showNext(this.current, 1);
  }

  private showNext(asked: ShapeSearch, page: number): void {
    const { sidebar } = this;
    asked.next(PAGE_SIZE, (entries, more) => {
      // An answer from the network may come after the user typed on
      if (asked !== this.current) return;
      sidebar.insertSearchHint(this.list, this.terms, PAGE_SIZE, page, entries);
      if (page === 1) {
        const count = `${entries.length}${more ? '+' : ''}`;
        const isFound = entries.length > 0;
        const message = qzResources.get(isFound ? 'foundShapes' : 'noResultsFor', [isFound ? count : this.terms]);
        sidebar.editorUi.announce(message);
      }
      if (!entries.length) return;
      // The button comes in its turn, since the items aren't all made at once
      const items = entries.map(entry => () => sidebar.createResult(entry));
      const createMoreButton = (): HTMLElement => this.createMoreButton(() => this.showNext(asked, page + 1));
      sidebar.fillPalette(this.list, more ? [...items, createMoreButton] : items);
    });
  }

  private createMoreButton(showMore: () => void): HTMLElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geBtn geSearchMore';
    button.textContent = qzResources.get('moreResults');
    button.addEventListener('click', () => {
      button.remove();
      showMore();
    });
    return button;
  }

  getFirst(): HTMLElement | null {
    return this.list.querySelector<HTMLElement>('.geItem');
  }

  /** Inserts the first result, which may have yet to come, for as long as it is wanted and no other words are searched. */
  insertFirst(isWanted: () => boolean): void {
    const asked = this.terms;
    const insert = (): boolean => {
      const item = this.getFirst();
      item?.click();
      return item !== null;
    };
    if (insert()) return;
    const arrival = new MutationObserver(() => {
      if (this.terms !== asked || !isWanted() || insert()) arrival.disconnect();
    });
    // The same words get a new list of results once all palettes are there
    arrival.observe(this.list.parentElement!, { childList: true, subtree: true });
  }
}
