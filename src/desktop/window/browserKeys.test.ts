/*
 * Sends made-up Ctrl key presses through the listeners of `keepKeysFromBrowser` on several
 * keyboard layouts, and checks which of them are left to the browser, with Shift, without it and
 * inside a dialog.
 */
import { beforeAll, expect, test } from 'vitest';
import { keepKeysFromBrowser } from './browserKeys';

/** Where keyboards have their letters and signs. */
const keyboards: [name: string, places: Record<string, string>][] = [
  ['American', {}],
  ['French', { A: 'KeyQ', Z: 'KeyW', W: 'KeyZ' }],
  ['German', { Z: 'KeyY', Y: 'KeyZ', '-': 'Slash' }],
  ['Dvorak', { C: 'KeyI', V: 'Period', Z: 'Slash', I: 'KeyG', J: 'KeyC', W: 'Comma', '-': 'Quote' }],
];

beforeAll(() => keepKeysFromBrowser());

test.each(keyboards)(
  "what the editor doesn't use on a keyboard reaches the browser only to edit text or close the window: %s",
  (_name, places) => {
    // `dispatchEvent` gives false once a listener has called `preventDefault`, so true means that
    // the browser would get the key.
    const reaches = (key: string, shiftKey: boolean, target = document.body): boolean => {
      const place = { code: places[key] ?? (key === '-' ? 'Minus' : `Key${key}`) };
      const options = { keyCode: key === '-' ? 189 : key.charCodeAt(0), ctrlKey: true, shiftKey };
      return target.dispatchEvent(
        new KeyboardEvent('keydown', { ...place, ...options, bubbles: true, cancelable: true }),
      );
    };
    const keys = ['A', 'C', 'V', 'Z', 'I', 'J', 'W', '-'];
    expect(keys.filter(key => reaches(key, false))).toEqual(['A', 'C', 'V', 'Z', 'W']);
    expect(keys.filter(key => reaches(key, true))).toEqual(['V', 'Z', 'W']);
    const dialog = document.body.appendChild(document.createElement('div'));
    dialog.className = 'geDialog';
    // The event never bubbles up to the window, so only the listener for the capture phase can
    // keep these keys back.
    dialog.addEventListener('keydown', event => event.stopPropagation());
    expect(keys.filter(key => reaches(key, false, dialog))).toEqual(['A', 'C', 'V', 'Z', 'W']);
  },
);
