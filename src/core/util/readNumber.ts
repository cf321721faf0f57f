import { qzUtils } from './qzUtils';

/**
 * The number that a style has for a key; the default where there is none, or a text that is no number, such as "1,5" or
 * "2px". Styles are also written by hand, and shapes with such a size would vanish.
 */
export function readNumber(style: Parameters<typeof qzUtils.getNumber>[0], key: string, fallback: number): number {
  const number = qzUtils.getNumber(style, key, fallback);
  return Number.isNaN(number) ? fallback : number;
}
