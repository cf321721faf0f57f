/*
 * Checks that a failing write to the storage doesn't reject, and that a folder is still found
 * afterwards.
 */
import { expect, test, vi } from 'vitest';
import { getLastFolder, rememberFolder } from './lastFolders';

test('a full storage keeps nobody from opening and saving files', async () => {
  // Answers every request alike, for the file's folder and the documents folder.
  const request = (_record: unknown, success: (folder: string) => void): void => success('/home/ann');
  vi.stubGlobal('desktop', { request });
  const full = new DOMException('full', 'QuotaExceededError');
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw full;
  });
  await rememberFolder('save', '/home/ann/plan.kestle');
  expect(await getLastFolder('save')).toBe('/home/ann');
});
