/*
 * Checks writeTexts where the page may not write by itself: the clipboard call is made to fail, so
 * the texts must travel with a copy event.
 */
import { expect, test, vi } from 'vitest';
import { qzResources } from '../../core/util/qzResources';
import { writeTexts } from './writeTexts';

test('a page that may not write to the clipboard by itself copies with an event, or tells that it cannot', async () => {
  vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValue(new DOMException('', 'NotAllowedError'));
  const data = new DataTransfer();
  // Stands in for a browser that answers the command with a copy event.
  const run = vi.spyOn(document, 'execCommand').mockImplementation(() => {
    return document.dispatchEvent(new ClipboardEvent('copy', { clipboardData: data }));
  });
  await writeTexts({ 'text/plain': 'Pump' });
  expect(data.getData('text/plain')).toBe('Pump');
  run.mockReturnValue(false);
  await expect(writeTexts({ 'text/plain': 'Valve' })).rejects.toThrow(qzResources.get('clipboardRefused'));
});
