import { qzResources } from '../../core/util/qzResources';
import type { CellTemplate, PaletteEntry, ShapeEntry } from '../../editor/sidebar';

/** The texts of the widgets, of which users keep one or the other, come in their language: "Item 2" by its "Item". */
function translate(text: string): string {
  const whole = qzResources.get(`mockup.${text}`, null, '');
  if (whole) return whole;
  const [, name, number] = /^(.*?)( \d+)?$/.exec(text)!;
  return qzResources.get(`mockup.${name}`, null, name) + (number ?? '');
}

const translateLabel = (label: string): string => label.replace(/(?<=^|>)[^<>]+/g, translate);

/** Texts that a shape paints by itself stand in its style, in lists. */
const translateStyle = (style: string): string =>
  style.replace(/(?<=(?:mainText|subText|buttonText)=)[^;]+/g, list => list.replace(/[^+,]+/g, translate));

const translateCell = <T extends CellTemplate | ShapeEntry>(cell: T): T => ({
  ...cell,
  ...('style' in cell && { style: translateStyle(cell.style) }),
  ...(cell.value && { value: translateLabel(cell.value) }),
  ...('children' in cell && { children: cell.children?.map(translateCell) }),
});

/** An entry of a palette for user interfaces in the language of the user. */
export function translateWidget(entry: PaletteEntry): PaletteEntry {
  if ('cells' in entry && Array.isArray(entry.cells)) return { ...entry, cells: entry.cells.map(translateCell) };
  return 'style' in entry ? translateCell(entry) : entry;
}
