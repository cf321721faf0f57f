/*
 * Maps the looks of labels to style keys, from attributes in `graphicsLabel` and from style
 * objects in `styledLabel`. Fonts arrive as separate members, as a nested record or as one string,
 * and all three end in the same helpers. Font styles add up in a single number, so several members
 * can each contribute to it.
 */
import { type CellStyle, toNumber } from '../dataRecords';
import { addFontStyle, setFontFamily } from './fontStyles';
import type { MappingTable } from './mappingTypes';

/**
 * Text is either level or upright: 90, 270 and also 45 make it upright, while 0 and 180 leave the
 * style alone.
 */
const turnText = (value: string, style: CellStyle): void => {
  if (Math.round(toNumber(value)) % 180 !== 0) style['horizontal'] = 0;
};

/**
 * Finds the names anywhere in the value, so `boldItalic` adds both. Other words such as `plain`
 * add nothing and clear nothing.
 */
const addFontStyles = (value: string, style: CellStyle): void => {
  for (const name of value.match(/bold|italic|underline/gi) ?? []) addFontStyle(name, style);
};

/** Labels with their looks in attributes. */
export const graphicsLabel: MappingTable = {
  textColor: 'fontColor',
  fontSize: 'fontSize',
  fontFamily: setFontFamily,
  fontStyle: addFontStyles,
  // The empty name adds no bit, so `false` keeps what other members have set.
  underlinedText: (value, style) => addFontStyle(value === 'true' ? 'underline' : '', style),
  backgroundColor: 'labelBackgroundColor',
  lineColor: 'labelBorderColor',
  rotationAngle: turnText,
};

const MAX_FONT_LENGTH = 200;

/** "bold 12px Arial" */
const setFont = (value: string, style: CellStyle): void => {
  // "bold 12px Arial" splits into "bold ", "12" and "Arial"; a line height as in `12px/1.5` is
  // skipped. The family is required, so "12px" alone changes nothing. Cutting the value first
  // bounds the work of the pattern.
  const parts = /^(.*?)(\d+(?:\.\d+)?)(?:px|pt)?(?:\/\S+)?\s+(.+)$/.exec(value.slice(0, MAX_FONT_LENGTH));
  if (!parts) return;
  addFontStyles(parts[1], style);
  style['fontSize'] = parts[2];
  setFontFamily(parts[3], style);
};

/**
 * Both spellings of the members lead to the same keys. Serves as the nested table for a `Typeface`
 * record.
 */
const fontRecord: MappingTable = {
  fontSize: 'fontSize',
  Size: 'fontSize',
  fontFamily: setFontFamily,
  FontFamily: setFontFamily,
  fontWeight: addFontStyles,
  fontStyle: addFontStyles,
  textDecoration: addFontStyles,
};

/** Labels with a style object. */
export const styledLabel: MappingTable = {
  textFill: { key: 'fontColor', mod: 'color' },
  'textFill.color': { key: 'fontColor', mod: 'color' },
  TextBrush: { key: 'fontColor', mod: 'color' },
  'TextBrush.Color': { key: 'fontColor', mod: 'color' },
  backgroundFill: { key: 'labelBackgroundColor', mod: 'color' },
  'backgroundFill.color': { key: 'labelBackgroundColor', mod: 'color' },
  backgroundStroke: { key: 'labelBorderColor', mod: 'color' },
  'backgroundStroke.fill': { key: 'labelBorderColor', mod: 'color' },
  font: setFont,
  'font.fontSize': 'fontSize',
  'font.fontFamily': setFontFamily,
  'font.fontWeight': addFontStyles,
  'font.fontStyle': addFontStyles,
  'font.textDecoration': addFontStyles,
  Typeface: fontRecord,
};
