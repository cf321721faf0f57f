import magnifier from '@tabler/icons/outline/search.svg?raw';
import cross from '@tabler/icons/outline/x.svg?raw';
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { whenIdle } from '../../core/util/whenIdle';
import { SearchResults } from './SearchResults';
import { type EntryFunction, Sidebar } from './Sidebar';

/** Milliseconds after the last key until the search begins. */
const TYPING_PAUSE = 150;

const createClearButton = (): HTMLButtonElement => {
  const button = document.createElement('button');
  button.type = 'button';
  button.className = 'geSearchClear';
  button.title = button.ariaLabel = qzResources.get('clearSearch');
  button.innerHTML = cross;
  button.hidden = true;
  return button;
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
    const clear = createClearButton();
    field.insertAdjacentHTML('afterbegin', magnifier);
    field.append(input, clear);

    const results = new SearchResults(this);
    let timer = 0;
    const search = (): void => {
      window.clearTimeout(timer);
      clear.hidden = !input.value;
      results.search(input.value.trim());
    };
    // Whoever goes on elsewhere doesn't wait for a result any more
    const isWaiting = (): boolean => document.activeElement === input;

    // Before the first word is typed, there is time for what the search has to know
    field.addEventListener('pointerenter', () => whenIdle(() => this.finishRegistration()), { once: true });
    const prepare = (): void => {
      this.finishRegistration();
      this.updateSearchIndex();
    };
    input.addEventListener('focus', () => whenIdle(prepare), { once: true });
    input.addEventListener('input', () => {
      window.clearTimeout(timer);
      timer = window.setTimeout(search, TYPING_PAUSE);
    });
    input.addEventListener('keydown', event => {
      if (event.key === 'Enter') {
        search();
        results.insertFirst(isWaiting);
      } else if (event.key === 'ArrowDown') {
        results.getFirst()?.focus();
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
    outer.append(field, results.list);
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
