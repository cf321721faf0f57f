import { getSound } from './entries';
import { getStem, isRussian, normalize, translate } from './russianWords';
import type { EntryFunction, Sidebar } from './Sidebar';

/**
 * Entries whose name, as users see it, contains every word: first those that are named just so, then those that begin
 * with the first word.
 */
function findByName(sidebar: Sidebar, words: string[]): EntryFunction[] {
  const stems = words.map(getStem);
  const wholeName = words.join(' ');
  const ranks: EntryFunction[][] = [[], [], [], []];
  for (const [name, entries] of sidebar.localizedShapeByName) {
    const text = normalize(name);
    if (!stems.every(stem => text.includes(stem))) continue;
    const place = text.indexOf(stems[0]);
    const rank = text === wholeName ? 0 : place === 0 ? 1 : /[\s(/]/.test(text[place - 1]) ? 2 : 3;
    ranks[rank].push(...entries);
  }
  return ranks.flat();
}

/** What a single word finds: entries with a word in their name that begins like it, or with a tag that it stands for. */
function findByWord(sidebar: Sidebar, word: string): Set<EntryFunction> {
  const stem = getStem(word);
  const tag = translate(word);
  const tags = tag === null ? [word] : [word, tag, getSound(tag)];
  const found = new Set(tags.flatMap(known => sidebar.getEntriesForTag(known)));
  for (const [name, entries] of sidebar.localizedShapeByName) {
    const isNamed = normalize(name)
      .split(/[\s(/-]+/)
      .some(part => part.startsWith(stem));
    if (isNamed) for (const entry of entries) found.add(entry);
  }
  return found;
}

/**
 * One search, page by page. What is named as the user types comes first, even by a part of the name; what is only
 * tagged so, or sounds so, follows.
 */
export class ShapeSearch {
  private sidebar: Sidebar;
  /** Stems of the Russian words. All of them seem to sound alike, so results must have them among their tags. */
  private russianStems: string[];
  /** What is still to be asked of the index: what the user typed, and the same in English. */
  private queries: string[];
  private found: Set<EntryFunction>;
  private waiting: EntryFunction[];
  private page = 0;

  constructor(sidebar: Sidebar, terms: string) {
    this.sidebar = sidebar;
    const query = terms.trim().replace(/\s+/g, ' ');
    const words = normalize(query).split(' ');
    this.russianStems = words.filter(isRussian).map(getStem);
    this.queries = [query];
    sidebar.finishRegistration();
    sidebar.updateSearchIndex();
    this.found = new Set(findByName(sidebar, words));
    if (this.russianStems.length) this.searchWordByWord(words);
    this.waiting = [...this.found];
  }

  /** Each word may be meant in another language. Those that nothing is called are left out. */
  private searchWordByWord(words: string[]): void {
    const findings = words.map(word => ({ word, entries: findByWord(this.sidebar, word) }));
    const known = findings.filter(({ entries }) => entries.size > 0);
    const [first, ...others] = known;
    if (!first) return;
    for (const entry of first.entries) {
      if (others.every(({ entries }) => entries.has(entry))) this.found.add(entry);
    }
    const translation = known.map(({ word }) => translate(word));
    if (!translation.includes(null)) this.queries.push(translation.join(' '));
  }

  /** Asks for the next entries, at most `count`, and whether there may be more. */
  next(count: number, answer: (entries: EntryFunction[], more: boolean) => void): void {
    const [query] = this.queries;
    if (this.waiting.length >= count || query === undefined) {
      answer(this.waiting.splice(0, count), this.waiting.length > 0 || query !== undefined);
      return;
    }
    const add = (results: EntryFunction[], _length: number | null, more: boolean | null): void => {
      for (const entry of results) {
        if (this.found.has(entry) || !this.isMeant(entry, query)) continue;
        this.found.add(entry);
        this.waiting.push(entry);
      }
      if (!more || !results.length) {
        this.queries.shift();
        this.page = 0;
      }
      this.next(count, answer);
    };
    this.sidebar.searchEntries(query, count, this.page++, add, null, true);
  }

  private isMeant(entry: EntryFunction, query: string): boolean {
    const tags = this.sidebar.entryTags.get(entry);
    if (!tags || !isRussian(query.toLowerCase())) return true;
    return this.russianStems.every(stem => [...tags].some(tag => normalize(tag).startsWith(stem)));
  }
}
