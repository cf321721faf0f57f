import { qzConstants } from '../../../core/util/qzConstants';
import type { CellStyle } from '../dataRecords';

const bits: Readonly<Record<string, number>> = {
  BOLD: qzConstants.FONT_BOLD,
  ITALIC: qzConstants.FONT_ITALIC,
  UNDERLINE: qzConstants.FONT_UNDERLINE,
};

/** Adds one property of a font to those that the label has already. */
export function addFontStyle(value: string | undefined, style: CellStyle): void {
  const name = value?.toUpperCase() ?? '';
  style['fontStyle'] = Number(style['fontStyle'] ?? 0) | (Object.hasOwn(bits, name) ? bits[name] : 0);
}

/** Java's names for whatever font a system has. */
const logicalFonts: Readonly<Record<string, string>> = {
  dialog: '',
  dialoginput: 'monospace',
  sansserif: '',
  serif: 'serif',
  monospaced: 'monospace',
};

export function setFontFamily(value: string, style: CellStyle): void {
  const name = value.replace(/["';]/g, '').trim();
  const key = name.toLowerCase();
  const family = Object.hasOwn(logicalFonts, key) ? logicalFonts[key] : name;
  if (family) style['fontFamily'] = family;
}
