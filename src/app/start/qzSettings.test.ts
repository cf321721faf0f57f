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
