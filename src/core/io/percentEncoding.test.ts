/*
 * Compares both encoders with `encodeURIComponent` and turns the bytes back into text, then pins
 * which input is refused.
 */
import { expect, test } from 'vitest';
import { encodeInPieces, percentDecode, percentEncode } from './percentEncoding';

const all = String.fromCharCode(...Array.from({ length: 0xd800 }, (_, code) => code));

test.each([
  ['', ''],
  ['every character', all],
  // Pairs begin at all places, also where one piece of the text ends.
  ['surrogate pairs', '\u{1f600}'.repeat(10_000)],
  ['surrogate pairs after a letter', `a${'\u{1f600}'.repeat(10_000)}`],
])('%s is encoded as in addresses, and decoded again', (_, text) => {
  const encoded = percentEncode(text);
  expect(new TextDecoder().decode(encoded) === encodeURIComponent(text)).toBe(true);
  expect(encodeInPieces(text) === encodeURIComponent(text)).toBe(true);
  // Stands last because decoding overwrites `encoded`, which the first comparison still needs.
  expect(percentDecode(encoded) === text).toBe(true);
});

test('half a pair has no encoding', () => expect(() => percentEncode('a\ud83d')).toThrow(URIError));

// Small hex digits count as no digits, and `%ED%A0%80` is refused because it would be half a
// surrogate pair.
test.each(['%', '%4', '%4x', 'a%c3%a4', '\u00e4', '%C3', '%ED%A0%80'])('%j is left to others', text =>
  expect(percentDecode(new TextEncoder().encode(text))).toBeNull(),
);
