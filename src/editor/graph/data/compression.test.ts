/*
 * Checks the packed form of texts against fixed results, by round trips and with damaged input,
 * and the search for a text in bytes.
 */
import { expect, test } from 'vitest';
import { toBase64 } from '../../../core/io/base64';
import { Graph } from '..';

test('texts are stored in the form that files hold', () => {
  expect(Graph.compress('abc')).toBe('S0xKBgA=');
  expect(Graph.compress('a b')).toBe('S1Q1MkgCAA==');
  for (const nothing of [null, '']) {
    expect(Graph.compress(nothing)).toBe(nothing);
    expect(Graph.decompress(nothing)).toBe(nothing);
  }
});

test.each([
  ['every kind of character', 'a%20+b\t\r\n"<ü€😀\u2028&amp;'],
  ['more than fits into one call', '<qzCell value="Ж"/>'.repeat(20_000)],
])('%s comes back as it was', (_, text) => {
  // The literal "%20" must survive: its percent sign is encoded too, so decoding once restores it.
  expect(Graph.decompress(Graph.compress(text))).toBe(text);
  expect(Graph.decompress(Graph.compress(text, true), true)).toBe(text);
});

test('text wrapped onto lines or without padding is read, text that is damaged is refused', () => {
  expect(Graph.decompress('S0xK\nBgA')).toBe('abc');
  // The first has a character outside the base64 alphabet, the second an impossible length. The
  // third is valid base64, but its deflated data ends too early.
  for (const damaged of ['S0x-', 'S0xKB', 'S0xK']) expect(() => Graph.decompress(damaged)).toThrow();
  expect(() => Graph.compress('half \ud83d')).toThrow();
});

test('characters that XML forbids are dropped unless the text is taken as it was stored', () => {
  const stored = Graph.compress('a\f\uffffb');
  expect(Graph.decompress(stored)).toBe('ab');
  expect(Graph.decompress(stored, null, true)).toBe('a\f\uffffb');
});

test('a text is found in bytes, also after false starts', () => {
  const bytes = Graph.stringToArrayBuffer('aaab');
  // The attempt at 0 matches "aa" and then fails, so the search must go on at 1, not behind the
  // matched part.
  expect(Graph.arrayBufferIndexOfString(bytes, 'aab')).toBe(1);
  expect(Graph.arrayBufferIndexOfString(bytes, 'aa', 1)).toBe(1);
  expect(Graph.arrayBufferIndexOfString(bytes, 'abc')).toBe(-1);
});

test('a small text that would fill the memory is refused', async () => {
  // 257 blocks of 1 MiB of zeros, which deflate to a tiny fraction of that.
  const content = new Blob(Array(257).fill(new Uint8Array(2 ** 20)));
  const packed = await new Response(content.stream().pipeThrough(new CompressionStream('deflate-raw'))).arrayBuffer();
  expect(() => Graph.decompress(toBase64(new Uint8Array(packed)))).toThrow('Content too large');
});
