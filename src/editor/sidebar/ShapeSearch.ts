import type { EntryFunction, Sidebar } from './Sidebar';

/** Russian words are looked for without their endings, so that "стрелки" finds "Стрелка". */
const getStem = (word: string): string => (word.length > 3 ? word.replace(/[аеёиоуыэюяйь]+$/, '') : word);

/** Entries whose name, as users see it, contains every word; those that begin with the first word come first. */
function findByName(sidebar: Sidebar, words: string[]): EntryFunction[] {
  const ranks: EntryFunction[][] = [[], [], []];
  for (const [name, entries] of sidebar.localizedShapeByName) {
    const text = name.toLowerCase();
    if (!words.every(word => text.includes(word))) continue;
    const place = text.indexOf(words[0]);
    const rank = place === 0 ? 0 : /[\s(/]/.test(text[place - 1]) ? 1 : 2;
    ranks[rank].push(...entries);
  }
  return ranks.flat();
}

/**
 * One search, page by page. What is named as the user types comes first, even by a part of the name; what is only
 * tagged so, or sounds so, follows.
 */
export class ShapeSearch {
  private sidebar: Sidebar;
  private terms: string;
  private found: Set<EntryFunction>;
  private waiting: EntryFunction[];
  private page = 0;
  private hasPages = true;

  constructor(sidebar: Sidebar, terms: string) {
    this.sidebar = sidebar;
    this.terms = terms.trim().replace(/\s+/g, ' ');
    sidebar.finishRegistration();
    sidebar.updateSearchIndex();
    this.found = new Set(findByName(sidebar, this.terms.toLowerCase().split(' ').map(getStem)));
    this.waiting = [...this.found];
  }

  /** Asks for the next entries, at most `count`, and whether there may be more. */
  next(count: number, answer: (entries: EntryFunction[], more: boolean) => void): void {
    if (this.waiting.length >= count || !this.hasPages) {
      answer(this.waiting.splice(0, count), this.waiting.length > 0 || this.hasPages);
      return;
    }
    const add = (results: EntryFunction[], _length: number | null, more: boolean | null): void => {
      this.hasPages = !!more && results.length > 0;
      for (const entry of results) {
        if (this.found.has(entry)) continue;
        this.found.add(entry);
        this.waiting.push(entry);
      }
      this.next(count, answer);
    };
    this.sidebar.searchEntries(this.terms, count, this.page++, add, null, true);
  }
}
