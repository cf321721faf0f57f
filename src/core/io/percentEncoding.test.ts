import { expect, test } from 'vitest';
import { percentEncode } from './percentEncoding';

const all = String.fromCharCode(...Array.from({ length: 0xd800 }, (_, code) => code));

test.each([
  ['', ''],
  ['every character', all],
  // Pairs begin at all places, also where one piece of the text ends.
  ['surrogate pairs', '\u{1f600}'.repeat(10_000)],
  ['surrogate pairs after a letter', `a${'\u{1f600}'.repeat(10_000)}`],
])('%s is encoded as in addresses', (_, text) => {
  expect(new TextDecoder().decode(percentEncode(text)) === encodeURIComponent(text)).toBe(true);
});

test('half a pair has no encoding', () => expect(() => percentEncode('a\ud83d')).toThrow(URIError));
