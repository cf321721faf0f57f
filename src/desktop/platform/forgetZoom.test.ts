/*
 * Runs `forgetZoom` on a temporary profile whose stored preferences hold a zoom level next to
 * other settings, and compares the whole file afterwards.
 */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { expect, it } from 'vitest';
import { forgetZoom } from './forgetZoom';

it('takes only the size of pages out of what a browser has stored', () => {
  const profile = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-zoom-'));
  const file = path.join(profile, 'Default', 'Preferences');
  fs.mkdirSync(path.dirname(file));
  const store = (partition: object): void => fs.writeFileSync(file, JSON.stringify({ partition, spellcheck: ['ru'] }));
  store({ per_host_zoom_levels: { x: { 'editor.localhost': { zoom_level: 1.2 } } }, default_zoom_level: 0 });
  forgetZoom(profile);
  // `forgetZoom` swallows its errors, so a failure would show only here, as zoom levels still in
  // the file.
  expect(JSON.parse(fs.readFileSync(file, 'utf8'))).toEqual({
    partition: { default_zoom_level: 0 },
    spellcheck: ['ru'],
  });
  fs.rmSync(profile, { recursive: true });
});
