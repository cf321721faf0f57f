import { qzClient } from './qzClient';

/** Codes that only Firefox has for ";", "+" and "-", and those of all other browsers. */
const firefoxCodes: Record<number, number> = { 59: 186, 61: 187, 173: 189 };

/** The code of a pressed key, the same one in all browsers. */
export const getKeyCode = ({ keyCode }: KeyboardEvent): number => (qzClient.IS_FF && firefoxCodes[keyCode]) || keyCode;
