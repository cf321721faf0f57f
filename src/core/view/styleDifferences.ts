import type { StyleMap } from '../types';
import { rememberForTexts } from '../util/rememberForTexts';

const COLORS =
  '(?:fill|stroke|font|gradient|labelBackground|labelBorder|swimlaneFill)Color|(?:fill|stroke|text|)[oO]pacity';
const FONTS = 'font(?:Size|Style|Family|Source)';
/** What users may do with a cell. */
const FREEDOMS = 'movable|resizable|rotatable|deletable|editable|connectable|locked';

/** Takes the entries with these keys out of styles. */
const createFilter = (keys: string): ((style: string) => string) => {
  const entries = new RegExp(`(?<=^|;)(?:${keys})=[^;]*(?:;|$)`, 'g');
  return rememberForTexts(style => style.replace(entries, '').replace(/;$/, ''));
};

const withoutColors = createFilter(COLORS);
const withoutLook = createFilter(`${COLORS}|${FONTS}`);
const withoutLookAndFreedoms = createFilter(`${COLORS}|${FONTS}|${FREEDOMS}`);
const lookKey = new RegExp(`^(?:${COLORS}|${FONTS})$`);

const createComparison =
  (ignoredKey: RegExp) =>
  (style: StyleMap, other: StyleMap): boolean =>
    [style, other].every(map => Object.keys(map).every(key => style[key] === other[key] || ignoredKey.test(key)));

/** True for styles that paint a cell in other colours at most: nothing gets another place or size for it. */
export const differInColors = (style: string | null, other: string | null): boolean =>
  withoutColors(style ?? '') === withoutColors(other ?? '');

/** True for styles with other colours and fonts at most: texts may get another size, but no cell or edge. */
export const differInLook = (style: string | null, other: string | null): boolean =>
  withoutLook(style ?? '') === withoutLook(other ?? '');

/** The same where they may also say something else of what users can do with the cell. */
export const differInLookOrFreedoms = (style: string | null, other: string | null): boolean =>
  withoutLookAndFreedoms(style ?? '') === withoutLookAndFreedoms(other ?? '');

const getFontSize = rememberForTexts(style => /(?<=^|;)fontSize=[^;]*/.exec(style)?.[0] ?? '');

/** True for styles whose texts are of another size. */
export const differInFontSize = (style: string | null, other: string | null): boolean =>
  getFontSize(style ?? '') !== getFontSize(other ?? '');

/** True for resolved styles with other colours and fonts at most. */
export const isSameButForLook = createComparison(lookKey);
