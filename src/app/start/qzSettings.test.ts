import { afterEach, expect, test, vi } from 'vitest';
import { Editor } from '../../editor/ui/Editor';
import { qzSettings } from './qzSettings';

afterEach(() => {
  localStorage.clear();
  qzSettings.init();
});

test.each(['{"ui": ', '[]', '5'])('what a window has chosen takes the place of damaged settings: %s', damaged => {
  vi.spyOn(console, 'error').mockReturnValue();
  qzSettings.setFormatWidth(300);
  localStorage.setItem(qzSettings.key, damaged);
  expect(qzSettings.takeOver('formatWidth')).toBe(false);
  qzSettings.addCustomLibrary('Lmine');
  qzSettings.init();
  qzSettings.load();
  expect([qzSettings.getFormatWidth(), qzSettings.getCustomLibraries()]).toEqual([300, ['Lmine']]);
});

test('settings stay when the configuration gives its version as a number instead of a text', () => {
  vi.spyOn(Editor, 'configVersion', 'get').mockReturnValue(3);
  qzSettings.parse(JSON.stringify({ configVersion: '3', formatWidth: 300 }));
  expect(qzSettings.getFormatWidth()).toBe(300);
});

test('what has another kind in settings that were edited by hand gives way to the usual', () => {
  const { libraries } = qzSettings.getDefaults();
  qzSettings.parse(JSON.stringify({ configVersion: null, libraries: 5, gridColor: 4, plugins: [null, 'a.js', 5] }));
  const { gridColor } = qzSettings.settings;
  expect([qzSettings.getLibraries(), typeof gridColor, qzSettings.getPlugins()]).toEqual([
    libraries,
    'string',
    ['a.js'],
  ]);
});
