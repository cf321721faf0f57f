import { qzUtils } from '../qzUtils';
import { parseColor } from './parseColor';

/** Body of a character class: white space, NUL and the vertical bar. */
const BLANKS = '\\s\\0|';

/** Labels, links, fonts, colours and style texts. */
export const texts = {
  /** `chars` is the body of a character class, as in a regular expression. */
  ltrim<T extends string | null | undefined>(text: T, chars = BLANKS): T {
    return (text == null ? text : text.replace(new RegExp(`^[${chars}]+`), '')) as T;
  },

  rtrim<T extends string | null | undefined>(text: T, chars = BLANKS): T {
    return (text == null ? text : text.replace(new RegExp(`[${chars}]+$`), '')) as T;
  },

  trim<T extends string | null | undefined>(text: T, chars?: string): T {
    return qzUtils.ltrim(qzUtils.rtrim(text, chars), chars);
  },

  /** Removes the characters that XML doesn't allow, halves of surrogate pairs among them. */
  zapGremlins(text: string): string {
    // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what is removed
    return text.replace(/[\x00-\x08\x0b\x0c\x0e-\x1f\ufffe\uffff\p{Surrogate}]/gu, '');
  },

  /** Removes a scheme that would run the link as a script, however it is disguised. */
  removeJavascriptProtocol<T extends string | null | undefined>(link: T): T {
    if (link == null) return link;
    let result = qzUtils.zapGremlins(link);
    // Browsers skip tabs and line breaks anywhere in an address
    while (/^javascript:/i.test(qzUtils.ltrim(result.replace(/[\t\r\n]/g, '')))) {
      result = result.slice(result.indexOf(':') + 1);
    }
    return result as T;
  },

  /** A CSS font family as a style value: "Open Sans", serif gives Open Sans, serif. */
  getCssFontFamily(family: any): any {
    if (typeof family !== 'string') return family;
    return family
      .split(',')
      .map(name => name.trim().replace(/^"(.*)"$/, '$1'))
      .join(', ');
  },

  /**
   * A style's font family as a CSS value; styles hold a number where the name is one. With `inMarkup` it can stand in a
   * style attribute written as text.
   */
  parseCssFontFamily(family: string | number | null | undefined, inMarkup = false): string {
    const quote = inMarkup ? "'" : '"';
    const unsafe = inMarkup ? /["'\\;{}<>&\r\n]/g : /["\\;{}\r\n]/g;
    return String(family ?? '')
      .split(',')
      .map(name =>
        name
          .trim()
          .replace(/^'(.*)'$/, '$1')
          .replace(unsafe, ''),
      )
      .filter(name => name !== '')
      .map(name => (/^-?[a-z_][\w-]*$/i.test(name) ? name : quote + name + quote))
      .join(', ');
  },

  /** Puts markup in place of each line feed at the end, where a label would not show it. */
  replaceTrailingNewlines(text: string, markup: string): string {
    return text.replace(/\n+$/, feeds => markup.repeat(feeds.length));
  },

  /** Sets a key of a style text, or removes it when the value is null. */
  setStyle(style: string | null | undefined, key: string, value: any): string {
    const tokens = (style ?? '').split(';');
    const isKey = (token: string): boolean => token.startsWith(`${key}=`);
    const entry = value == null ? [] : [`${key}=${value}`];
    const index = tokens.findIndex(isKey);
    if (index >= 0) return tokens.flatMap((token, i) => (i === index ? entry : isKey(token) ? [] : [token])).join(';');
    if (value == null) return style ?? '';
    if (tokens.at(-1) === '') tokens.pop();
    return [...tokens, ...entry, ''].join(';');
  },

  /** A colour in a form in which equal colours are equal texts. What is no colour stays as it is. */
  hex2rgb(color: any): any {
    const rgb = parseColor(color);
    return rgb === null ? color : `rgb(${rgb.slice(0, 3).join(', ')})`;
  },

  hex2rgba(color: any, alpha: number): any {
    const rgb = parseColor(color);
    return rgb === null ? color : `rgba(${rgb.slice(0, 3).join(', ')}, ${alpha})`;
  },

  /** Null for a text that is no colour or shows none. */
  rgba2hex(color: any): string | null {
    const rgb = parseColor(color);
    if (rgb === null || rgb[3] === 0) return null;
    if (/^#[\da-f]{6}$/i.test(color)) return color;
    return (
      '#' +
      rgb
        .slice(0, 3)
        .map(part => part.toString(16).padStart(2, '0'))
        .join('')
    );
  },
};
