/** "ё" is often written as "е", and input methods write wide letters. */
export const normalize = (text: string): string => text.normalize('NFKC').toLowerCase().replaceAll('ё', 'е');

const known = new Map<string, string[]>();

/** The words of a name or tag. The same texts are asked for at each search. */
export function getWords(text: string): string[] {
  let words = known.get(text);
  if (!words) {
    words = normalize(text).match(/[\p{L}\p{N}]+/gu) ?? [];
    known.set(text, words);
  }
  return words;
}

const endings =
  'а я о е ы и у ю ь й ов ев ей ом ем ам ям ами ями ах ях ия ии ию ие ий ием ией иям иями иях ' +
  'ый ой ая яя ое ее ые ого его ому ему ым им ых их ыми ими ую юю ою ею';
const russianEndings = ['', ...endings.split(' ')];

/** Forms of one word end in two endings of a row. */
const declensions: { shortestStem: number; endings: Set<string> }[] = [
  { shortestStem: 3, endings: new Set(russianEndings) },
  { shortestStem: 3, endings: new Set(['', 's', 'es', 'e', 'ed', 'ing']) },
  // Who serves is a "server", which isn't "serving"
  { shortestStem: 3, endings: new Set(['', 's', 'es', 'e', 'er', 'ers', 'or', 'ors']) },
  { shortestStem: 3, endings: new Set(['y', 'ies']) },
  // "снимок" and "снимки", "узел" and "узлы", "кнопок" and "кнопка", "окон" and "окно"
  ...Array.from('клнц', last => ({
    shortestStem: 2,
    endings: new Set([`о${last}`, `е${last}`, ...russianEndings.map(ending => last + ending)]),
  })),
];

/** The longest ending that words are compared without. */
const LONGEST_ENDING = 4;
/** What forms of a word have in common at least. */
const SHORTEST_STEM = 2;

export function isFormOf(word: string, other: string): boolean {
  if (word === other) return true;
  let common = 0;
  while (common < word.length && word[common] === other[common]) common++;
  for (let stem = common; stem >= Math.max(SHORTEST_STEM, common - LONGEST_ENDING); stem--) {
    const [ending, otherEnding] = [word.slice(stem), other.slice(stem)];
    for (const { shortestStem, endings: forms } of declensions) {
      if (stem >= shortestStem && forms.has(ending) && forms.has(otherEnding)) return true;
    }
  }
  return false;
}

/**
 * False for texts in which neither the word nor a form of it can stand, nor a longer word with it: they lack its first
 * letters. That is most texts, and much sooner found out than their words.
 */
export const mayHold = (text: string, word: string): boolean => normalize(text).includes(word.slice(0, SHORTEST_STEM));
