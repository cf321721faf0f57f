import type { SVGStyle } from './SVGStyle';

/** Such as "italic bold 12px/1.5 Arial, sans-serif". */
const shorthand = /^(.*?)([\d.]+(?:px|pt|r?em|%|mm|cm|in))(?:\/\S+)?\s+(.+)$/;

/** Replaces a font that is given as a whole by its single properties, which are read one by one. */
export function splitFont(style: SVGStyle): void {
  const [, words, size, family] = shorthand.exec(style.getStyle('font') ?? '') ?? [];
  if (!size) return;
  style.removeStyle('font');
  const properties = {
    'font-size': size,
    'font-family': family,
    'font-weight': /bold|\b[1-9]00\b/.exec(words)?.[0],
    'font-style': /italic|oblique/.exec(words)?.[0],
  };
  for (const [name, value] of Object.entries(properties)) {
    if (value && !style.hasStyle(name)) style.setStyle(name, value);
  }
}
