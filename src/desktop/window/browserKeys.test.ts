import { expect, test } from 'vitest';
import { keepKeysFromBrowser } from './browserKeys';

test("what the editor doesn't use reaches the browser only where it edits text or closes the window", () => {
  keepKeysFromBrowser();
  const reaches = (code: string, shiftKey: boolean): boolean =>
    document.body.dispatchEvent(
      new KeyboardEvent('keydown', { code, ctrlKey: true, shiftKey, bubbles: true, cancelable: true }),
    );
  const codes = ['KeyC', 'KeyV', 'KeyZ', 'KeyI', 'KeyJ', 'KeyW'];
  expect(codes.filter(code => reaches(code, false))).toEqual(['KeyC', 'KeyV', 'KeyZ', 'KeyW']);
  expect(codes.filter(code => reaches(code, true))).toEqual(['KeyV', 'KeyZ', 'KeyW']);
});
