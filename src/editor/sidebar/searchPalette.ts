import magnifier from '@tabler/icons/outline/search.svg?raw';
import cross from '@tabler/icons/outline/x.svg?raw';
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { makeTabStop } from '../../core/util/tabStop';
import { ShapeSearch } from './ShapeSearch';
import { type EntryFunction, Sidebar } from './Sidebar';

/** Results that are shown at a time. */
const PAGE_SIZE = 30;
/** Milliseconds after the last key until the search begins. */
const TYPING_PAUSE = 150;

const createButton = (className: string, label: string, icon?: string): HTMLButtonElement => {
  const button = document.createElement('button');
  button.type = 'button';
  button.className = className;
  if (icon) {
    button.title = label;
    button.setAttribute('aria-label', label);
    button.innerHTML = icon;
  } else button.textContent = label;
  return button;
};

const createResults = (): HTMLElement => {
  const results = document.createElement('div');
  results.className = 'geSidebar geSearchResults';
  results.hidden = true;
  makeTabStop(results, '.geItem');
  return results;
};

const searchPalette = feature<Sidebar>()({
  /** The field above the palettes that searches all libraries while the user types. */
  addSearchPalette(expanded: boolean): void {
    const outer = document.createElement('div');
    outer.className = 'geSearchPalette';
    const field = document.createElement('div');
    field.className = 'geSearchField';
    const input = document.createElement('input');
    input.type = 'text';
    input.placeholder = qzResources.get('searchShapes');
    input.setAttribute('aria-label', input.placeholder);
    input.spellcheck = false;
    const clear = createButton('geSearchClear', qzResources.get('clearSearch'), cross);
    clear.hidden = true;
    field.insertAdjacentHTML('afterbegin', magnifier);
    field.append(input, clear);
    let results = createResults();

    let timer = 0;
    let current: ShapeSearch | null = null;
    let shown = '';
    const search = (): void => {
      window.clearTimeout(timer);
      const terms = input.value.trim();
      clear.hidden = !input.value;
      if (terms === shown) return;
      shown = terms;
      // Items of the search before may still be coming: they stop with the element that they go into
      const previous = results;
      results = createResults();
      results.hidden = !terms;
      previous.replaceWith(results);
      current = terms ? new ShapeSearch(this, terms) : null;
      if (!current) return;
      // The field stays in view while the user looks through the palettes, the results don't
      outer.scrollIntoView();
      showNext(current, 1);
    };
    const showNext = (asked: ShapeSearch, page: number): void =>
      asked.next(PAGE_SIZE, (entries, more) => {
        // An answer from the network may come after the user typed on
        if (asked !== current) return;
        this.insertSearchHint(results, shown, PAGE_SIZE, page, entries);
        if (page === 1) {
          const count = `${entries.length}${more ? '+' : ''}`;
          const isFound = entries.length > 0;
          this.editorUi.announce(qzResources.get(isFound ? 'foundShapes' : 'noResultsFor', [isFound ? count : shown]));
        }
        const createMoreButton = (): HTMLElement => {
          const button = createButton('geBtn geSearchMore', qzResources.get('moreResults'));
          button.addEventListener('click', () => {
            button.remove();
            showNext(asked, page + 1);
          });
          return button;
        };
        if (!entries.length) return;
        // The button comes in its turn, since the items aren't all made at once
        const items = entries.map(entry => () => this.createResult(entry));
        this.fillPalette(results, more ? [...items, createMoreButton] : items);
      });

    /** Resolves once all palettes are there; null from then on. */
    let loading: Promise<void> | null = null;

    /** The first result may have yet to come. Whoever goes on elsewhere doesn't wait for it any more. */
    const insertFirst = (): void => {
      const asked = shown;
      const insert = (): boolean => {
        const item = results.querySelector<HTMLElement>('.geItem');
        item?.click();
        return item !== null;
      };
      if (insert()) return;
      const arrival = new MutationObserver(() => {
        if (shown !== asked || document.activeElement !== input || insert()) arrival.disconnect();
      });
      // The same words get a new list of results once all palettes are there
      arrival.observe(outer, { childList: true, subtree: true });
    };

    // Before the first word is typed, there is time for what the search has to know
    field.addEventListener('pointerenter', () => this.expectQuestions(), { once: true });
    const prepare = (): void => {
      this.expectQuestions();
      this.registerLater(() => this.updateSearchIndex());
      // What is typed before all palettes are there is searched again
      loading = this.loadFamilies();
      void loading?.then(() => {
        loading = null;
        shown = '';
        search();
      });
    };
    input.addEventListener('focus', prepare, { once: true });
    input.addEventListener('input', () => {
      window.clearTimeout(timer);
      timer = window.setTimeout(search, TYPING_PAUSE);
    });
    input.addEventListener('keydown', event => {
      if (event.key === 'Enter') {
        const areResultsSeen = input.value.trim() === shown;
        search();
        const asked = shown;
        // Whoever hasn't seen any results yet means the first one of all palettes
        if (loading && !areResultsSeen) {
          void loading.then(() => {
            if (shown === asked && document.activeElement === input) insertFirst();
          });
        } else insertFirst();
      } else if (event.key === 'ArrowDown') {
        results.querySelector<HTMLElement>('.geItem')?.focus();
        event.preventDefault();
      } else if (event.key === 'Escape' && input.value) {
        input.value = '';
        search();
        event.preventDefault();
      }
    });
    clear.addEventListener('click', () => {
      input.value = '';
      search();
      input.focus();
    });

    // Other palettes have a title; showing and hiding goes by it
    const title = document.createElement('div');
    outer.append(field, results);
    this.appendChild(title);
    this.appendChild(outer);
    this.palettes['search'] = [title, outer];
    this.showPalette('search', expanded);
  },

  /** The item of a search result, whose context menu leads to the library that it comes from. */
  createResult(entry: EntryFunction): HTMLElement {
    const item = entry();
    item.addEventListener('contextmenu', event => {
      this.showPopupMenuForEntry(item, entry.parentLibraries ?? [], event);
    });
    return item;
  },
});

type SearchPalette = typeof searchPalette;
declare module './Sidebar' {
  interface Sidebar extends SearchPalette {}
}
extend(Sidebar, searchPalette);
