import { normalize } from './wordForms';

/** Names of programs and services are often written in Russian letters: "лямбда", "кубернетис", "клаудфронт". */
const russian = 'абвгдежзийклмнопрстуфхцчшщыэюя';
const latin = 'abvgdejsiiklmnoprstufhsшшшieua';

/** What is spoken alike, in the order in which it is replaced. */
const sounds: [letters: RegExp, sound: string][] = [
  [/dj/g, 'j'],
  [/ph/g, 'f'],
  [/t?ch|sh/g, 'ш'],
  [/c(?=[eiy])/g, 's'],
  [/ck|[cq]/g, 'k'],
  [/x/g, 'ks'],
  [/w/g, 'v'],
  [/z/g, 's'],
  [/[hъь]/g, ''],
  [/(.)\1+/g, '$1'],
];

/** Fewer consonants are those of too many words. */
const SHORTEST = 4;

const known = new Map<string, string>();

/** The consonants of a word as they are spoken; short words keep their vowels. */
export function getPronunciation(word: string): string {
  let pronunciation = known.get(word);
  if (pronunciation === undefined) {
    const letters = Array.from(normalize(word), letter => latin[russian.indexOf(letter)] ?? letter).join('');
    const spoken = sounds.reduce((text, [pattern, sound]) => text.replace(pattern, sound), letters);
    const consonants = spoken.replace(/^[aeiouy]/, 'a').replace(/(?<!^)[aeiouy]/g, '');
    pronunciation = consonants.length < SHORTEST ? spoken : consonants;
    known.set(word, pronunciation);
  }
  return pronunciation;
}
