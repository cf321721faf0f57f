import { qzUtils } from '../../../core/util/qzUtils';

/** Labels are laid out at once, which takes too long for whole books. */
const longestLabel = 500_000;

/** Whether a label can't hold a text or markup. Pictures and other data that stand in attributes don't count. */
export const isTooLong = (text: string): boolean =>
  text.length > longestLabel && text.replace(/="[^"]{1000,}"/g, '').length > longestLabel;

/** A plain text whose lines all end in the same way. Some programs have other signs for those within a paragraph. */
export const readLines = (text: string): string => qzUtils.zapGremlins(text.replace(/\r\n?|[\v\f\u2028\u2029]/g, '\n'));
