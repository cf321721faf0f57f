import type { StyleMap } from '../types';

const COLORS =
  '(?:fill|stroke|font|gradient|labelBackground|labelBorder|swimlaneFill)Color|(?:fill|stroke|text|)[oO]pacity';
const FONTS = 'font(?:Size|Style|Family|Source)';

const createEntryPattern = (keys: string): RegExp => new RegExp(`(?<=^|;)(?:${keys})=[^;]*(?:;|$)`, 'g');

const colorEntries = createEntryPattern(COLORS);
const lookEntries = createEntryPattern(`${COLORS}|${FONTS}`);
const lookKey = new RegExp(`^(?:${COLORS}|${FONTS})$`);

const isSameWithout = (entries: RegExp, style: string | null, other: string | null): boolean => {
  const [a, b] = [style, other].map(text => (text ?? '').replace(entries, '').replace(/;$/, ''));
  return a === b;
};

/** True for styles that paint a cell in other colours at most: nothing gets another place or size for it. */
export const differInColors = (style: string | null, other: string | null): boolean =>
  isSameWithout(colorEntries, style, other);

/** True for styles with other colours and fonts at most: texts may get another size, but no cell or edge. */
export const differInLook = (style: string | null, other: string | null): boolean =>
  isSameWithout(lookEntries, style, other);

/** The same for resolved styles. */
export const isSameButForLook = (style: StyleMap, other: StyleMap): boolean =>
  [style, other].every(map => Object.keys(map).every(key => style[key] === other[key] || lookKey.test(key)));
