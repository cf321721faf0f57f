/** How the icons of Google's products are written down. */

/**
 * Products separated by commas, whose icons are as large as their square, or one product in a size of its own. Search
 * words are those of the name when absent.
 */
type IconRow = string | readonly [name: string, width: number, height: number, words?: string];

export interface IconCategory {
  /** In the id of the palette. */
  name: string;
  /** The name that users see, where it differs. */
  title?: string;
  /** In the name of the operation. */
  operation: string;
  /** Search words of all icons. */
  words: string;
  rows: readonly IconRow[];
}

export const INTERFACE = 'application programming interface';
