/*
 * Checks that a long text reads back unchanged, both after it was packed and when a lone surrogate
 * keeps it unpacked.
 */
import { expect, test, vi } from 'vitest';
import { RestingText } from './RestingText';

test('a long text is packed after a while and comes back as it was', async () => {
  const text = `\uFEFF<page>${'Заказ 😀 "&amp;"\r\n'.repeat(10_000)}`;
  const resting = RestingText.of(text);
  // Has to come before the packing: `of` compares with the kept text, which is null afterwards.
  expect(RestingText.of(`\uFEFF${text.slice(1)}`)).toBe(resting);
  await vi.waitFor(() => expect(resting).toHaveProperty('text', null));
  expect(resting.toString()).toBe(text);
});

test('a text that bytes can’t hold stays as it is', async () => {
  const text = `\uD83D${'-'.repeat(200_000)}`;
  const resting = RestingText.of(text);
  await new Promise(resolve => requestIdleCallback(resolve));
  await new Promise(resolve => setTimeout(resolve, 100));
  expect(resting.toString()).toBe(text);
});
