import type { Size } from '../../editor/sidebar/paletteTypes';

/** How the pictures of vendors' icon libraries are written down, for the palettes and for what draws the pictures. */

interface Details {
  /** The file; it is named after the title when absent. */
  file?: string;
  /** Search words; those of the title when absent. */
  words?: string;
  /** The picture's colour, where it isn't that of its palette. */
  colour?: string;
}

/**
 * Entries with their icons: "Disks: harddisk, Disk Pools: harddisk/pool". What follows a slash is a small icon in the
 * corner. Without an icon, the picture is that of another palette. An entry whose proportions, file or search words are
 * its own is a row of its own.
 */
export type PictureRow = string | readonly [entry: string, width: number, height: number, details?: Details];

export interface PictureEntry {
  title: string;
  icon: string;
  file: string;
  words: string;
  size: Size;
  colour?: string;
}

/** "Help and Support (classic)" is "Help_and_Support_classic.svg". */
const getFile = (title: string): string => `${title.replace(/[(),]/g, '').replaceAll(' ', '_')}.svg`;

function readEntry(entry: string, size: Size, { file, words, colour }: Details = {}): PictureEntry {
  const [title, icon = ''] = entry.split(': ');
  return {
    title,
    icon,
    file: file ?? getFile(title),
    words: words ?? title.toLowerCase(),
    size,
    colour,
  };
}

/** Entries without a size of their own are squares. */
export const readPictureRows = (rows: readonly PictureRow[], side: number): PictureEntry[] =>
  rows.flatMap(row =>
    typeof row === 'string'
      ? row.split(/,\s+/).map(entry => readEntry(entry, [side, side]))
      : [readEntry(row[0], [row[1], row[2]], row[3])],
  );
