import { getLibrary, getTitle, paletteFamilies } from './families';
import { isMisspelled, switchLayout } from './misspellings';
import type { LibraryGroup } from './paletteTypes';
import { getPronunciation } from './pronunciation';
import type { EntryFunction, Sidebar } from './Sidebar';
import { getMeanings, wordsWithMeanings } from './searchWords';
import { getWords, isFormOf, mayHold } from './wordForms';

/** How well entries fit, from 0. Those that don't are missing. */
type Findings = Map<EntryFunction, number>;

/** How well an entry fits by what a word is found in. */
const fits = { name: 8, library: 7.5, startOfName: 5, tag: 4, startOfTag: 3, partOfName: 2, palette: 1 };
/** Shorter words are parts of too many others, and begin too many: "er" isn't meant to find errors first. */
const SHORTEST_PART = 3;
/** What is called by the very word fits better than what is called so in another language. */
const TRANSLATED = 1;
const PHRASE = 3;
/**
 * There are icons for nearly every word: what diagrams are made of comes before those of the same name, and pictures
 * come last.
 */
const NO_ICON = 0.6;
const preferences: Partial<Record<LibraryGroup, number>> = { cloud: 0, networking: 0, other: -1.2 };
/** Who has chosen a library draws with it, so its icons come before those of the same name in others. */
const CHOSEN = 1.5;
/** Among names with the word, the word alone, short ones and those that it is the main word of come first. */
const WHOLE_NAME = 1;
const FURTHER_WORD = 0.1;
const MAIN_WORD = 0.5;

function add(findings: Findings, entries: Iterable<EntryFunction>, fit: number): void {
  for (const entry of entries) {
    if (fit > (findings.get(entry) ?? -1)) findings.set(entry, fit);
  }
}

function getFitOfName(name: string, word: string): number | null {
  const words = getWords(name);
  let place = words.findIndex(other => isFormOf(word, other));
  let fit = fits.name;
  if (place < 0) {
    place = words.findIndex(other => other.startsWith(word));
    fit = word.length < SHORTEST_PART ? fits.partOfName : fits.startOfName;
  }
  if (place < 0) {
    const isPart = word.length >= SHORTEST_PART && words.some(other => other.includes(word));
    return isPart ? fits.partOfName : null;
  }
  if (words.length === 1) return fit + MAIN_WORD + WHOLE_NAME;
  // An English name ends with what the thing is: a pool table is no pool
  const main = /[a-z]/.test(word) ? words.length - 1 : 0;
  return fit + (place === main ? MAIN_WORD : 0) - FURTHER_WORD * Math.min(words.length - 1, 9);
}

function getFitOfTag(tag: string, word: string): number | null {
  const words = getWords(tag);
  if (words.some(other => isFormOf(word, other))) return fits.tag;
  return word.length >= SHORTEST_PART && words.some(other => other.startsWith(word)) ? fits.startOfTag : null;
}

/** Whether a library is called by the word alone, apart from its version: "AWS 2018". */
function isLibrary(title: string, word: string): boolean {
  const words = getWords(title).filter(part => /\p{L}/u.test(part));
  return words.length === 1 && isFormOf(word, words[0]);
}

/** Adds the entries of the palettes that have the word in their title: "cisco" belongs to each router there. */
function addPalettes(sidebar: Sidebar, word: string, findings: Findings): void {
  const fitsById = new Map<string, number>();
  for (const family of paletteFamilies) {
    const library = getTitle(family.title);
    for (const palette of family.palettes) {
      const title = `${library} ${getTitle(palette.title)}`;
      if (!mayHold(title, word)) continue;
      const { id, lib } = getLibrary(family, palette);
      if (isLibrary(library, word)) fitsById.set(lib ?? id, fits.library);
      else if (getWords(title).some(other => isFormOf(word, other))) fitsById.set(lib ?? id, fits.palette);
    }
  }
  if (!fitsById.size) return;
  for (const entries of sidebar.localizedShapeByName.values()) {
    for (const entry of entries) {
      const [library] = entry.parentLibraries ?? [];
      const fit = library && fitsById.get(library.lib ?? library.id);
      if (fit) add(findings, [entry], fit);
    }
  }
}

/** Entries by the names that users see and by their titles; those of the user's own libraries come first. */
const getNamedEntries = (sidebar: Sidebar): [name: string, entries: EntryFunction[]][] => [
  ...sidebar.getLibraryEntries(),
  ...sidebar.localizedShapeByName,
];

/** What the word itself finds, in the names that users see, in the titles of the entries and among their tags. */
function findByWord(sidebar: Sidebar, word: string): Findings {
  const findings: Findings = new Map();
  for (const [name, entries] of getNamedEntries(sidebar)) {
    const fit = mayHold(name, word) ? getFitOfName(name, word) : null;
    if (fit !== null) add(findings, entries, fit);
  }
  for (const tag of Object.keys(sidebar.taglist ?? {})) {
    const fit = mayHold(tag, word) ? getFitOfTag(tag, word) : null;
    if (fit !== null) add(findings, sidebar.getEntriesForTag(tag), fit);
  }
  addPalettes(sidebar, word, findings);
  return findings;
}

/** The entries that all findings have. */
function intersect([first, ...others]: Findings[]): Findings {
  const common: Findings = new Map();
  for (const [entry, fit] of first ?? []) {
    if (others.every(findings => findings.has(entry))) {
      common.set(entry, others.reduce((sum, findings) => sum + findings.get(entry)!, fit) / (others.length + 1));
    }
  }
  return common;
}

/** What any of the findings has. The more have it, the better it fits. */
function unite(all: Findings[]): Findings {
  const united: Findings = new Map();
  for (const [entry, fit] of all.flatMap(findings => [...findings])) {
    united.set(entry, (united.get(entry) ?? 0) + fit / all.length);
  }
  return united;
}

/** What a word or phrase is known to mean, added to what is found already. */
function addMeant(sidebar: Sidebar, word: string, findings: Findings): Findings {
  for (const meaning of getMeanings(word)) {
    const meant = intersect(getWords(meaning).map(part => findByWord(sidebar, part)));
    for (const [entry, fit] of meant) add(findings, [entry], Math.max(0, fit - TRANSLATED));
  }
  return findings;
}

/** What a word finds, and what it means. */
const findByMeaning = (sidebar: Sidebar, word: string): Findings => addMeant(sidebar, word, findByWord(sidebar, word));

/** What is called by a word that `isMeant` accepts. Two words may have been written as one: "scrollbar". */
function findByOtherWords(sidebar: Sidebar, isMeant: (other: string) => boolean): Findings {
  const findings: Findings = new Map();
  for (const [name, entries] of getNamedEntries(sidebar)) {
    const words = getWords(name);
    const meant = words.find((word, index) => isMeant(word) || (index > 0 && isMeant(words[index - 1] + word)));
    if (meant) add(findings, entries, getFitOfName(name, meant)!);
  }
  for (const other of wordsWithMeanings) {
    if (isMeant(other)) for (const [entry, fit] of findByMeaning(sidebar, other)) add(findings, [entry], fit);
  }
  return findings;
}

/** What was probably meant by a word that finds nothing: the word without a mistake, or one that sounds like it. */
function findSimilar(sidebar: Sidebar, word: string): Findings {
  const corrected = findByOtherWords(sidebar, other => isMisspelled(word, other));
  if (corrected.size) return corrected;
  const pronunciation = getPronunciation(word);
  return findByOtherWords(sidebar, other => getPronunciation(other) === pronunciation);
}

/** What each word finds, also if it was typed with the keys of the other layout. */
function findEach(sidebar: Sidebar, terms: string): [word: string, findings: Findings][] {
  const find = (text: string) => getWords(text).map((word): [string, Findings] => [word, findByMeaning(sidebar, word)]);
  const found = find(terms);
  if (found.some(([, { size }]) => size)) return found;
  const switched = find(switchLayout(terms));
  // A letter that turns into a mark, and so parts a word, was meant
  return switched.length <= found.length && switched.every(([, { size }]) => size) ? switched : found;
}

/** The entries that all words find, or else those that most of them do. Words that nothing is called are left out. */
function findAll(sidebar: Sidebar, terms: string): Findings {
  const found = findEach(sidebar, terms);
  const words = found.map(([word]) => word);
  const known = found.flatMap(([, findings]) => (findings.size ? [findings] : []));
  const guessed = found.flatMap(([word, { size }]) => (size ? [] : [findSimilar(sidebar, word)]));
  const common = intersect([...known, ...guessed.filter(({ size }) => size)]);
  if (words.length < 2) return common;
  // What the words mean together comes before what each of them is found in
  for (const [entry, fit] of addMeant(sidebar, words.join(' '), new Map())) common.set(entry, fit + PHRASE);
  if (common.size) return common;
  const united = findSimilar(sidebar, words.join(''));
  if (united.size) return united;
  return unite(known.length ? known : guessed);
}

/** The best first. */
function sort(sidebar: Sidebar, findings: Findings): EntryFunction[] {
  const families = new Map(
    paletteFamilies.map(({ id, group }) => [id, { group, choice: sidebar.isEntryVisible(id) ? CHOSEN : 0 }]),
  );
  const getRank = ([{ parentLibraries }, fit]: [EntryFunction, number]): number => {
    // What has no palette is the user's own
    const { id = '', lib = '' } = parentLibraries?.[0] ?? {};
    const { group = 'standard', choice = CHOSEN } = families.get(id) ?? {};
    return fit + choice + (/icons$/i.test(lib) ? 0 : (preferences[group] ?? NO_ICON));
  };
  return [...findings].sort((found, other) => getRank(other) - getRank(found)).map(([entry]) => entry);
}

/** One search, page by page, the best results first. */
export class ShapeSearch {
  private sidebar: Sidebar;
  private query: string;
  private found: Set<EntryFunction>;
  private waiting: EntryFunction[];
  /** The next page to be asked for where the window's own entries end; null after the last. */
  private page: number | null = 0;

  constructor(sidebar: Sidebar, terms: string) {
    this.sidebar = sidebar;
    this.query = terms.trim().replace(/\s+/g, ' ');
    sidebar.finishRegistration();
    sidebar.updateSearchIndex();
    this.waiting = sort(sidebar, findAll(sidebar, terms));
    this.found = new Set(this.waiting);
  }

  /** Asks for the next entries, at most `count`, and whether there may be more. */
  next(count: number, answer: (entries: EntryFunction[], more: boolean) => void): void {
    const { page } = this;
    if (this.waiting.length >= count || page === null) {
      answer(this.waiting.splice(0, count), this.waiting.length > 0 || page !== null);
      return;
    }
    // Entries with tags are all known here
    const take = (results: EntryFunction[], _length: number | null, more: boolean | null): void => {
      for (const entry of results) {
        if (this.found.has(entry) || this.sidebar.taggedEntries.has(entry)) continue;
        this.found.add(entry);
        this.waiting.push(entry);
      }
      this.page = more && results.length ? page + 1 : null;
      this.next(count, answer);
    };
    this.sidebar.searchEntries(this.query, count, page, take, null, true);
  }
}
