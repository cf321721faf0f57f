export interface Size {
  width: number;
  height: number;
}

/** Pixels of each unit. */
const absolute: Record<string, number> = { '': 1, px: 1, pt: 4 / 3, pc: 16, mm: 96 / 25.4, cm: 96 / 2.54, in: 96 };

/** A length in pixels; null for what depends on something else. */
export function toPixels(text: string): number | null {
  const [, digits, unit] = /^\s*([-+]?[\d.]+(?:e[-+]?\d+)?)\s*([a-z%]*)\s*$/i.exec(text) ?? [];
  const length = Number.parseFloat(digits);
  return Number.isNaN(length) || !Object.hasOwn(absolute, unit) ? null : Number((length * absolute[unit]).toFixed(3));
}

const vertical = /^(y|y1|y2|cy|ry|height)$/;

/** A length of an element; shares are those of the drawing around it. */
export function readLength(element: Element, name: string, { width, height }: Size, other = 0): number {
  const text = element.getAttribute(name) ?? '';
  if (!text.trim().endsWith('%')) return toPixels(text) ?? (Number.parseFloat(text) || other);
  const whole = name === 'r' ? Math.hypot(width, height) / Math.SQRT2 : vertical.test(name) ? height : width;
  return ((Number.parseFloat(text) || 0) / 100) * whole;
}
