import { getLibrary, getTitle } from './families';
import type { PaletteFamily } from './paletteTypes';
import { getPronunciation } from './pronunciation';
import { getMeanings } from './searchWords';
import { getWords, isFormOf } from './wordForms';

/** The words that a library is known by: those of its title, its palettes and their ids. */
export const getLibraryNames = (family: PaletteFamily): string =>
  family.palettes
    .flatMap(palette => [getTitle(palette.title), getLibrary(family, palette).lib ?? ''])
    .concat(getTitle(family.title), family.id)
    .join(' ');

/** Whether all words that a user types are among these names, in any form or language. */
export function isNamed(names: string, terms: string): boolean {
  const words = getWords(names);
  const has = (word: string): boolean =>
    words.some(
      other =>
        (word.length > 1 && other.startsWith(word)) ||
        isFormOf(word, other) ||
        getPronunciation(word) === getPronunciation(other),
    );
  const isMeant = (text: string): boolean => getMeanings(text).some(meaning => getWords(meaning).every(has));
  const typed = getWords(terms);
  return typed.every(word => has(word) || isMeant(word)) || isMeant(typed.join(' '));
}
