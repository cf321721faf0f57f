import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { getSound } from './entries';
import { type EntryFunction, type SearchIndexRecord, Sidebar } from './Sidebar';

/** Gets a page of results, how many results were looked at, whether there are more, and the words. */
export type SearchAnswer = (
  results: EntryFunction[],
  length: number | null,
  more: boolean | null,
  terms: string[] | null,
) => void;

const search = feature<Sidebar>()({
  /**
   * Finds the entries that match every word, exactly or by sound; when there are none, those whose shown name contains
   * one of the words. Pages count from 0.
   */
  searchEntries(
    searchTerms: string | null,
    count: number,
    page: number,
    success: SearchAnswer,
    _error?: ((error: unknown) => void) | null,
    searchClosedLibraries = false,
  ): void {
    if (!this.taglist || searchTerms === null || searchTerms === undefined) {
      success([], null, null, null);
      return;
    }
    this.finishRegistration();
    const terms = searchTerms.toLowerCase().split(' ');
    const max = (page + 1) * count;
    const answerFull = (results: EntryFunction[]): void => success(results.slice(page * count, max), max, true, terms);

    let results: EntryFunction[] = [];
    let accepted: Set<EntryFunction> | null = null;
    for (const [index, word] of terms.entries()) {
      const sound = getSound(word);
      if (!sound) continue;
      const candidates = new Set([...this.getEntriesForTag(word), ...this.getEntriesForTag(sound)]);
      const matching = new Set<EntryFunction>();
      results = [];
      for (const entry of candidates) {
        if (accepted && !accepted.has(entry)) continue;
        matching.add(entry);
        if (this.isEntryIgnored(entry, searchClosedLibraries)) continue;
        results.push(entry);
        if (index === terms.length - 1 && results.length === max) {
          answerFull(results);
          return;
        }
      }
      accepted = matching;
    }

    if (results.length === 0) {
      const words = terms.filter(word => word);
      const named = new Set<EntryFunction>();
      for (const [name, functions] of this.localizedShapeByName) {
        if (!words.some(word => name.toLowerCase().includes(word))) continue;
        for (const entry of functions) named.add(entry);
        if (named.size >= max) {
          answerFull([...named]);
          return;
        }
      }
      results = [...named];
    }
    success(results.slice(page * count, max), results.length, false, terms);
  },

  getEntriesForTag(tag: string): EntryFunction[] {
    return this.taglist?.[tag]?.entries ?? [];
  },

  /** Entries of hidden libraries, unless these are searched as well. */
  isEntryIgnored(entry: EntryFunction, searchClosedLibraries?: boolean): boolean {
    return !searchClosedLibraries && !entry.parentLibraries?.some(({ id }) => this.isEntryVisible(id));
  },

  /** Each word once. */
  filterTags(tags: string | null | undefined): string | null {
    return tags == null ? null : [...new Set(tags.split(' '))].join(' ');
  },

  /** Says that nothing was found, on the first page, which is number 1 here. */
  insertSearchHint(
    div: HTMLElement,
    searchTerm: string,
    _count: number,
    page: number,
    results: EntryFunction[],
    _length?: number | null,
    _more?: boolean | null,
    _terms?: string[] | null,
  ): void {
    if (results.length > 0 || page !== 1) return;
    this.addSearchHint(div, qzResources.get('noResultsFor', [searchTerm]));
  },

  /** Says something in the place of results. */
  addSearchHint(div: HTMLElement, text: string): void {
    const hint = document.createElement('div');
    hint.className = 'geTitle geSearchHint';
    hint.textContent = text;
    div.append(hint);
  },

  /** Prepares the search for what isn't registered as entries; later layers know more of that. */
  updateSearchIndex(): void {},

  /** The entries of the user's own libraries by their names; later layers know these. */
  getLibraryEntries(): [name: string, entries: EntryFunction[]][] {
    return [];
  },

  isSearchIndexLoaded(): boolean {
    return true;
  },

  /** Lines of a package, or a package and the name of a stencil in it, and further words, separated by tabs. */
  addTagIndex(text: string): void {
    this.shapetags ??= Object.create(null) as Record<string, string>;
    for (const line of text.split('\n')) {
      const [name, ...tags] = line.split('\t');
      const words = tags.join(' ').toLowerCase().trim();
      if (words) this.shapetags[name.toLowerCase().replace(' ', '_')] = words;
    }
  },

  /** Makes stencils known to the search without their files. */
  addSearchIndex(shapes: SearchIndexRecord[]): void {
    for (const { style, w, h, tags, id, lib } of shapes) {
      const shape = this.extractShapeStyle(style);
      const dot = shape?.lastIndexOf('.') ?? -1;
      if (!shape || dot <= 0) continue;
      const packageName = shape.slice(0, dot);
      const name = shape.slice(dot + 1);
      const words = this.getTagsForStencil(packageName, name, tags);
      const rest = style.includes(';') ? style.slice(style.indexOf(';') + 1) : '';
      const itemStyle = `shape=${packageName}.${name.toLowerCase()};${rest}`;
      this.setCurrentSearchEntryLibrary(id, lib);
      this.createVertexTemplateEntry(
        itemStyle,
        Number.parseInt(String(w), 10),
        Number.parseInt(String(h), 10),
        '',
        name.replaceAll('_', ' '),
        null,
        null,
        this.filterTags(words.join(' ')),
      );
      this.setCurrentSearchEntryLibrary();
    }
  },
});

type Search = typeof search;
declare module './Sidebar' {
  interface Sidebar extends Search {}
}
extend(Sidebar, search);
