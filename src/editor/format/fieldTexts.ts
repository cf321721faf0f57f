import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { toPlainNumber, toShownNumber } from '../../core/util/typedSigns';

/** The number at the start of a field's text, which may go on with a unit. Fields for whole numbers cut the decimals off. */
export function readNumber(text: string, isFloat = false): number {
  const value = Number.parseFloat(toPlainNumber(text));
  return isFloat ? value : Math.trunc(value);
}

const { PIXELS_PER_INCH, PIXELS_PER_MM } = qzConstants;

/** Pixels of the units that people type behind lengths, in both languages. */
const lengths: Record<string, number> = {
  ...{ pt: 1, px: 1, mm: PIXELS_PER_MM, cm: 10 * PIXELS_PER_MM, m: 1000 * PIXELS_PER_MM },
  ...{ in: PIXELS_PER_INCH, '"': PIXELS_PER_INCH, '″': PIXELS_PER_INCH },
  ...{ пт: 1, мм: PIXELS_PER_MM, см: 10 * PIXELS_PER_MM, м: 1000 * PIXELS_PER_MM, дюйм: PIXELS_PER_INCH },
};

const getUnit = (text: string): string => /[^\d.,\s]*$/.exec(text.trim())![0].toLowerCase();
const isLength = (unit: string): boolean => Object.hasOwn(lengths, unit);

/**
 * The number that somebody has typed into a field, in the unit of the field, whatever unit stands behind it. A field that
 * is empty, since the cells differ, doesn't show that unit: `ownUnit` tells it. What only begins like a number, such as a
 * sum, brings the former one back; other texts give none.
 */
export function readTyped({ value, defaultValue: former }: HTMLInputElement, isFloat = false, ownUnit = ''): number {
  const typed = toPlainNumber(value);
  if (Number.isNaN(readNumber(typed, true))) return Number.NaN;
  const typedUnit = getUnit(typed);
  const unit = getUnit(former) || ownUnit;
  const isNumber = /^[-+]?(\d+(\.\d*)?|\.\d+)\s*[^\d.,\s]*$/.test(typed);
  if (!isNumber || (typedUnit && typedUnit !== unit && !(isLength(typedUnit) && (isLength(unit) || !unit)))) {
    return readNumber(former, isFloat);
  }
  const number = readNumber(typed, isFloat || typedUnit !== unit);
  if (!typedUnit || typedUnit === unit || !isLength(unit)) return number;
  const converted = (number * lengths[typedUnit]) / lengths[unit];
  return isFloat ? roundTo(converted, 4) : Math.round(converted);
}

/** Takes away the noise that sums and quotients of binary numbers end in. */
export const roundTo = (value: number, decimals: number): number => Number(value.toFixed(decimals));

/** Units whose signs differ between languages. */
const UNIT = /(?<=\d )(pt|mm|m)$/;

/** With more signs, a length and its unit need the room of the field's arrows too. */
const USUAL_LENGTH = 6;

/** Fields whose hidden text was typed once more. */
const retyped = new WeakSet<HTMLInputElement>();

/** Shows a value; what differs from it later was typed. Only numbers are written as people do. */
export function showText(input: HTMLInputElement, text: string, isNumber = true): void {
  retyped.delete(input);
  const isWide = text.endsWith('mm');
  // Two such wide letters take the room of three signs.
  input.classList.toggle('geLongText', text.length + (isWide ? 1 : 0) > USUAL_LENGTH);
  input.classList.toggle('geWideUnit', isWide);
  const translated = text.replace(UNIT, unit => qzResources.get(unit));
  const shown = isNumber ? toShownNumber(translated) : translated;
  input.defaultValue = shown;
  input.value = shown;
}

/** With `isHidden`, nobody sees the field's text before it is typed: then the same text is an answer, too. */
export function watchTyping(input: HTMLInputElement, isHidden: boolean): void {
  input.oninput = isHidden ? () => void retyped.add(input) : null;
}

export const isTyped = (input: HTMLInputElement): boolean => input.value !== input.defaultValue || retyped.has(input);
