import { readTitledIcons } from '../../src/palettes/parts/titledIcons.ts';
import type { Figure } from './artwork.ts';
import { readRow } from './faces.ts';

/** The side of the square around a glyph, or the sizes of what has its own proportions. */
type Sizes = Record<Figure['form'], readonly [width: number, height: number]>;

/** Figures by their form, as in "Router: , Voice Router: phone". */
export type FigureRows = Partial<Record<Figure['form'], string>>;

/** Glyphs get cells with their own proportions, so that connections reach them. */
function getSize(icon: string, form: Figure['form'], [width, height]: Sizes['glyph']): Sizes['glyph'] {
  if (form !== 'glyph') return [width, height];
  const row = readRow(icon);
  const scale = Math.min(width / row.width, height / row.height);
  return [Math.round(row.width * scale), Math.round(row.height * scale)];
}

/** The palettes of these sets show the names as they stand. */
export const readFigures = (rows: FigureRows, sizes: Partial<Sizes>): Figure[] =>
  Object.entries(rows).flatMap(([key, text]) => {
    const form = key as Figure['form'];
    return readTitledIcons(text).map(({ title, icon }) => {
      const size = getSize(icon, form, sizes[form] ?? [40, 40]);
      return { name: title, icon, form, size };
    });
  });
