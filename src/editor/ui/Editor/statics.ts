/*
 * Helpers that are put on the Editor class itself, so they are called without an instance. They
 * compare words by sound, preselect the name in a file name field, and convert between pixels and
 * the units of rulers and dialogs. None of them keeps state between calls.
 */
import { qzConstants } from '../../../core/util/qzConstants';
import { Editor } from './Editor';
import { extractGraphModelFromPng } from './png';

/**
 * One digit for each letter from A to Z; 0 means that the letter is skipped. S has 0, which makes
 * "cars" and "car" both C600.
 */
const soundexDigits = '01230120022455012603010202';

const roundTo = (value: number, decimals: number): number => Math.round(value * 10 ** decimals) / 10 ** decimals;

const statics = {
  extractGraphModelFromPng,

  /** A code that words share which sound alike; plurals sound like their singular. */
  soundex(word: string | null): string {
    if (!word) return '';
    let code = word[0].toUpperCase();
    for (const letter of word.slice(1).toUpperCase()) {
      // Characters outside A to Z, such as accented letters, find no digit and are skipped too.
      const digit = soundexDigits[letter.charCodeAt(0) - 65] ?? '0';
      // Compares with the last digit kept, not the last letter: in "Banana" the second N adds
      // nothing although a vowel stands between, giving B500.
      if (digit !== '0' && digit !== code.at(-1)) code += digit;
      if (code.length === 4) break;
    }
    return code.padEnd(4, '0');
  },

  /** Selects the part of a file name that users want to change, without its extensions. */
  selectFilename(input: HTMLInputElement): void {
    const { value } = input;
    let end = value.lastIndexOf('.');
    const extension = value.slice(end + 1);
    if (end > 0 && ['png', 'svg', 'html', 'xml', 'pdf'].includes(extension)) {
      // In "plan.kestle.png" the end moves from 11 to 4, so that only "plan" is selected. A name
      // that starts with its only dot is selected whole.
      const inner = Math.max(value.lastIndexOf('.kestle.', end), value.lastIndexOf('.corvane.', end));
      if (inner > 0) end = inner;
    }
    Editor.selectSubstring(input, 0, end > 0 ? end : value.length);
  },

  selectSubstring(input: HTMLInputElement, start: number, end: number): void {
    input.focus();
    input.setSelectionRange(start, end);
  },

  toUnit(pixels: number, unit: number): number {
    const { INCHES, MILLIMETERS, METERS, PIXELS_PER_INCH, PIXELS_PER_MM } = qzConstants;
    switch (unit) {
      case INCHES:
        return roundTo(pixels / PIXELS_PER_INCH, 2);
      case MILLIMETERS:
        return roundTo(pixels / PIXELS_PER_MM, 2);
      case METERS:
        // Rounds to whole millimeters first, which leaves three decimals: 1234.4 mm become 1.234.
        return Math.round(pixels / PIXELS_PER_MM) / 1000;
      default:
        return Math.round(pixels);
    }
  },

  // The way back from `toUnit`, to whole pixels. Unknown units count as pixels in both.
  fromUnit(value: number, unit: number): number {
    const { INCHES, MILLIMETERS, METERS, PIXELS_PER_INCH, PIXELS_PER_MM } = qzConstants;
    switch (unit) {
      case INCHES:
        return Math.round(value * PIXELS_PER_INCH);
      case MILLIMETERS:
        return Math.round(value * PIXELS_PER_MM);
      case METERS:
        return Math.round(value * PIXELS_PER_MM * 1000);
      default:
        return Math.round(value);
    }
  },
};

type Statics = typeof statics;
declare module './Editor' {
  namespace Editor {
    let extractGraphModelFromPng: Statics['extractGraphModelFromPng'];
    let soundex: Statics['soundex'];
    let selectFilename: Statics['selectFilename'];
    let selectSubstring: Statics['selectSubstring'];
    let toUnit: Statics['toUnit'];
    let fromUnit: Statics['fromUnit'];
  }
}
Object.assign(Editor, statics);
