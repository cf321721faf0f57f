import type { ShapeEntry, Size } from '../../editor/sidebar';

/** What entries for stencils of one package have in common. */
interface Package {
  /** Ends before the name of the shape. */
  style: string;
  /** Search words of all entries. */
  words: string;
}

/** What a row adds where it differs. */
interface Details {
  /** Follows the name of the stencil in the style. */
  keys?: string;
  value?: string;
  /** Instead of the name among the search words. */
  words?: string;
}

/** Makes the entries for the stencils of a package, which is the shape in the style. */
export const stencilEntry =
  ({ style, words }: Package) =>
  (title: string, name: string, size: Size, { keys = ';', value, ...details }: Details = {}): ShapeEntry => ({
    title,
    value,
    style: `${style}${name}${keys}`,
    size,
    tags: [style.slice(style.lastIndexOf('=') + 1, -1), details.words ?? name, words],
  });
