import { qzClient } from './qzClient';

/** Codes that only Firefox has for ";", "+" and "-", and those of all other browsers. */
const firefoxCodes: Record<number, number> = { 59: 186, 61: 187, 173: 189 };

const signCodes: Record<string, number> = { '+': 187, '-': 189 };
const isDigit = (code: number): boolean => code >= 48 && code <= 57;

/**
 * The code of a pressed key, the same one in all browsers, and for plus and minus also on keyboards that have these on the
 * keys of digits, such as French ones.
 */
export const getKeyCode = ({ keyCode, key }: KeyboardEvent): number =>
  (isDigit(keyCode) && signCodes[key]) || (qzClient.IS_FF && firefoxCodes[keyCode]) || keyCode;
