import { afterEach, expect, test, vi } from 'vitest';
import { qzSettings } from './qzSettings';

afterEach(() => {
  localStorage.clear();
  qzSettings.init();
});

test.each(['{"ui": ', '[]', '5'])('settings can be saved in the place of damaged ones: %s', damaged => {
  vi.spyOn(console, 'error').mockReturnValue();
  localStorage.setItem(qzSettings.key, damaged);
  qzSettings.load();
  qzSettings.setFormatWidth(300);
  qzSettings.save();
  qzSettings.load();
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
