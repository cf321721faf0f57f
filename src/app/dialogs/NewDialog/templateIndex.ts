import { qzResources } from '../../../core/util/qzResources';

/** What the dialog knows about a template or about a document from outside. */
export interface TemplateEntry {
  /** Relative to the templates folder, or absolute. "{lang}" stands for the language of the program. */
  url: string;
  /** Shape libraries to open along with the diagram. */
  libs?: string | null;
  /** A resource key, or the text itself. */
  title?: string | null;
  tooltip?: string | null;
  preview?: string | null;
  /** Libraries of the user's own: encoded ids, separated by ";". */
  clibs?: string | null;
  /** Words that the search finds it by, separated by ";". */
  tags?: string | null;

  // Only documents from outside have the following.

  /** Chosen at once. */
  select?: boolean;
  imgUrl?: string | null;
  info?: unknown;
  /** Runs instead of choosing the document. */
  onClick?: (() => void) | null;
  /** The document has no picture worth showing. */
  noImg?: boolean;
  type?: string | null;
}

export interface TemplateIndex {
  categories: Map<string, TemplateEntry[]>;
  /** The subcategories of each category. */
  subCategories: Map<string, Map<string, TemplateEntry[]>>;
}

function appendTo<T>(lists: Map<string, T[]>, key: string, value: T): void {
  const list = lists.get(key);
  if (list) list.push(value);
  else lists.set(key, [value]);
}

/** The section and the part of it that a template belongs to; without a section, its folders tell. */
function getPlace(node: Element): [category: string, subCategory: string | null] {
  const section = node.getAttribute('section');
  const subSection = node.getAttribute('subsection');
  if (section !== null) return [section, subSection];
  const folders = node.getAttribute('url')!.split('/').slice(0, -1);
  return [folders[0] ?? '', subSection ?? folders[1] ?? null];
}

/** Reads the list of templates. What is damaged in it is left out. */
export function readTemplateIndex(text: string, address: string): TemplateIndex {
  const index: TemplateIndex = { categories: new Map(), subCategories: new Map() };
  const libraryGroups = new Map<string, string>();
  const { documentElement } = new DOMParser().parseFromString(text, 'text/xml');
  const nodes = documentElement.localName === 'parsererror' ? [documentElement] : documentElement.children;
  for (const node of nodes) {
    if (node.localName === 'parsererror') {
      console.error(`Parser error in ${address}: ${node.textContent}`);
    } else if (node.localName === 'clibs') {
      const ids = [...node.children].filter(child => child.localName === 'add').map(child => child.textContent ?? '');
      const name = node.getAttribute('name');
      if (name && ids.length) libraryGroups.set(name, ids.map(encodeURIComponent).join(';'));
    } else if (node.hasAttribute('url')) {
      const url = node.getAttribute('url')!;
      const clibs = node.getAttribute('clibs');
      const entry: TemplateEntry = {
        url,
        libs: node.getAttribute('libs'),
        title: node.getAttribute('title'),
        tooltip: node.getAttribute('name') ?? url,
        preview: node.getAttribute('preview'),
        clibs: clibs && (libraryGroups.get(clibs) ?? clibs),
        tags: node.getAttribute('tags'),
      };
      const [category, subCategory] = getPlace(node);
      appendTo(index.categories, category, entry);
      if (!subCategory) continue;
      if (!index.subCategories.has(category)) index.subCategories.set(category, new Map());
      appendTo(index.subCategories.get(category)!, subCategory, entry);
    }
  }
  return index;
}

/** The title is a resource key where there is a text for it. */
export const getTemplateTitle = ({ title, tooltip }: TemplateEntry): string =>
  title ? qzResources.get(title, null, title) : (tooltip ?? '');

/** Each word of the title once, also the parts of compound ones, and the tags. */
function getWords(entry: TemplateEntry): Set<string> {
  const words = getTemplateTitle(entry)
    .split(/[^\p{L}\d-]+/u)
    .filter(Boolean);
  const parts = words.flatMap(word => word.split('-'));
  return new Set([...words, ...parts, ...(entry.tags?.split(';') ?? [])].map(word => word.toLowerCase()));
}

/** Templates by the words that find them. */
export class TagIndex {
  private readonly entries = new Map<string, TemplateEntry[]>();
  private hasCustom = false;

  constructor({ categories }: TemplateIndex) {
    for (const entry of [...categories.values()].flat()) {
      for (const word of getWords(entry)) appendTo(this.entries, word, entry);
    }
  }

  /** Adds the templates that the opener of a dialog offers, once: by the words of their titles and their category. */
  addCustom(categories: ReadonlyMap<string, TemplateEntry[]>): void {
    if (this.hasCustom || !categories.size) return;
    this.hasCustom = true;
    for (const [category, entries] of categories) {
      for (const entry of entries) {
        for (const word of [...(entry.title?.split(' ') ?? []), category]) {
          appendTo(this.entries, word.toLowerCase(), entry);
        }
      }
    }
  }

  /** The templates with a word that begins so. Those that have the word itself come first. */
  private findWord(start: string): TemplateEntry[] {
    const longer = [...this.entries].filter(([word]) => word !== start && word.startsWith(start));
    return [...new Set([...(this.entries.get(start) ?? []), ...longer.flatMap(([, entries]) => entries)])];
  }

  /** The templates that all words of the text find, also where these are still being typed. */
  find(text: string): TemplateEntry[] {
    const terms = text.normalize('NFKC').toLowerCase().split(' ').filter(Boolean);
    return terms
      .map(term => this.findWord(term))
      .reduce((found, next) => {
        const urls = new Set(found.map(({ url }) => url));
        return next.filter(({ url }) => urls.has(url));
      });
  }
}
