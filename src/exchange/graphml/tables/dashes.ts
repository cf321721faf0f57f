import type { CellStyle } from '../dataRecords';

const patterns: Readonly<Record<string, string>> = {
  DashDot: '3 1 1 1',
  Dot: '1 1',
  DashDotDot: '3 1 1 1 1 1',
  Dash: '3 1',
  dotted: '1 3',
  dashed: '5 2',
};

/** The dashes of a line, by name or as lengths. A length of 0 would not be drawn. */
export function setDashes(value: string, style: CellStyle): void {
  if (value === 'line') return;
  const pattern = Object.hasOwn(patterns, value) ? patterns[value] : value.replaceAll('0', '1').replaceAll(';', '');
  style['dashed'] = 1;
  style['dashPattern'] = pattern.includes(' ') ? pattern : `${pattern} ${pattern}`;
}
