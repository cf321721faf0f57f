import type { Size } from '../../editor/sidebar/paletteTypes';

/** How the icons of Amazon's services are written down, for the palettes and for what draws the icons. */

interface Details {
  /** The name of the stencil; that of the service when absent. */
  name?: string;
  /** Search words; those of the stencil's name when absent. */
  words?: string;
  size?: Size;
  /** What the style has in place of the usual colours. */
  keys?: string;
  /** For its longer label, a product icon is higher by this. */
  more?: number;
}

/** One or more services, separated by commas, and what their names don't tell. */
export type Row = string | readonly [titles: string, details: Details];

export interface Icon extends Details {
  title: string;
  name: string;
  words: string;
}

/** "AWS Cost & Usage Report" is "cost_and_usage_report". */
export const getName = (title: string): string =>
  title
    .toLowerCase()
    .replace(/^(amazon|aws)\s/, '')
    .replaceAll('&', 'and')
    .replace(/[^a-z0-9]+/g, '_');

/** Names that end in "_2" stand beside older pictures of the same service. */
const getWords = (name: string): string => name.replace(/_2$/, '').replaceAll('_', ' ');

export const readRows = (rows: readonly Row[] = []): Icon[] =>
  rows.flatMap(row => {
    const [titles, details] = typeof row === 'string' ? [row, {}] : row;
    return titles.split(', ').map(title => {
      const name = details.name ?? getName(title);
      return { ...details, title, name, words: details.words ?? getWords(name) };
    });
  });

/** "Internet of Things" is "InternetOfThings" in the names of operations. */
export const toOperationName = (name: string): string =>
  name.replace(/(?:^|[ -])(\w)/g, (_match, letter: string) => letter.toUpperCase());
