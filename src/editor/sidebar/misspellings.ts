import { isFormOf } from './wordForms';

/** The keys of the two layouts, in the same places. */
const latinKeys = "qwertyuiop[]asdfghjkl;'zxcvbnm,.`";
const russianKeys = 'йцукенгшщзхъфывапролджэячсмитьбюё';

/** What the keys of a text give in the other layout: "cthdth" was meant to be "сервер". */
export function switchLayout(text: string): string {
  return Array.from(text.toLowerCase(), letter => {
    const place = latinKeys.indexOf(letter);
    return place < 0 ? (latinKeys[russianKeys.indexOf(letter)] ?? letter) : russianKeys[place];
  }).join('');
}

/** Shorter words are a letter away from too many others. */
const SHORTEST = 5;

/** Whether a word has a letter too few, too many or wrong, or two in the wrong order, and means the other one. */
export function isMisspelled(word: string, other: string): boolean {
  if (word.length < SHORTEST) return false;
  let place = 0;
  while (place < word.length && word[place] === other[place]) place++;
  // Hardly anybody gets the first letter wrong
  if (!place) return false;
  const right = word.slice(0, place);
  const next = other.charAt(place);
  const [first, second, rest] = [word.charAt(place), word.charAt(place + 1), word.slice(place + 2)];
  return [next + first + second + rest, second + rest, next + second + rest, second + first + rest].some(
    // A long word may still be being typed
    end => isFormOf(right + end, other) || (word.length > SHORTEST && other.startsWith(right + end)),
  );
}
