import type { PaletteEntry, Tags } from './paletteTypes';

/**
 * What the operation that adds a single palette can be told, with the value that is in the palette's table. Null stands
 * for what tables don't need, such as the sidebar.
 */
export type Parameter =
  /** A unit of all sizes, except those of shapes with a certain width. */
  | { unit: number; exceptWidth?: number }
  /** A unit of one side. */
  | { width: number }
  | { height: number }
  /** A length that some sides have. */
  | { length: number }
  /** The height of the lowest shapes of a kind; the others stay higher by as much as they are. */
  | { leastHeight: number }
  /** A text in styles and tags. */
  | { text: string }
  | null;

function replaceText(tags: Tags | undefined, text: string, value: string): Tags | undefined {
  const replace = (words: string): string => words.replaceAll(text, () => value);
  if (typeof tags === 'string') return replace(tags);
  return tags && [replace(tags[0]), replace(tags[1]), tags[2] === undefined ? undefined : replace(tags[2])];
}

function change(entry: PaletteEntry, parameter: Parameter, value: unknown): PaletteEntry {
  if (!parameter || value == null || !('style' in entry || 'edge' in entry)) return entry;
  if ('text' in parameter) {
    const tags = replaceText(entry.tags, parameter.text, String(value));
    const replace = (style: string): string => style.replaceAll(parameter.text, () => String(value));
    return 'style' in entry
      ? { ...entry, tags, style: replace(entry.style) }
      : { ...entry, tags, edge: replace(entry.edge) };
  }
  if ('length' in parameter) {
    const [width, height] = entry.size.map(length => (length === parameter.length ? Number(value) : length));
    return { ...entry, size: [width, height] };
  }
  const [ownWidth, ownHeight] = entry.size;
  if ('leastHeight' in parameter) {
    const surplus = ownHeight - parameter.leastHeight;
    return surplus < 0 ? entry : { ...entry, size: [ownWidth, Number(value) + surplus] };
  }
  if ('exceptWidth' in parameter && ownWidth === parameter.exceptWidth) return entry;
  const { unit, width = unit, height = unit } = parameter as Partial<Record<'unit' | 'width' | 'height', number>>;
  const factor = (usual: number | undefined): number => (usual ? Number(value) / usual : 1);
  return { ...entry, size: [ownWidth * factor(width), ownHeight * factor(height)] };
}

/**
 * The entries of a palette as the arguments of its operation want them. Those of several cells are drawings with
 * measures of their own, and stay as they are.
 */
export const applyArguments = (
  entries: readonly PaletteEntry[],
  parameters: readonly Parameter[],
  values: readonly unknown[],
): PaletteEntry[] =>
  entries.map(entry => parameters.reduce((changed, parameter, i) => change(changed, parameter, values[i]), entry));
