import { toPixels } from './lengths';

export const DEFAULT_SIZE = 16;

/** The size that a text gives to fonts in pixels: some sizes are shares of that around it, which also counts without one. */
export function toFontSize(text: string, outerSize = DEFAULT_SIZE): number {
  const size = toPixels(text);
  if (size !== null && size > 0) return size;
  const share = Number.parseFloat(text);
  return share > 0 ? outerSize * (text.trim().endsWith('%') ? share / 100 : share) : outerSize;
}
