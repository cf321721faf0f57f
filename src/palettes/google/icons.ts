import type { ShapeEntry, Size } from '../../editor/sidebar';
import type { IconCategory } from './iconRows';
import { fitSize, getImage, toTitle } from './pictures';

interface Icon {
  name: string;
  image: string;
  size: Size;
  words: string;
}

/** The entries for a category. The longer side of each has this length; `below` stays free under the icon. */
export const createIcons = (
  { rows }: IconCategory,
  { side, below }: { side: number; below?: number },
  create: (icon: Icon) => ShapeEntry,
): ShapeEntry[] =>
  rows
    .flatMap(row =>
      typeof row === 'string' ? row.split(', ').map(name => [name, ...fitSize(name, side)] as const) : [row],
    )
    .map(([name, width, height, words = toTitle(name).toLowerCase()]) =>
      create({ name, image: getImage(name, [width, height], below), size: [width, height], words }),
    );
