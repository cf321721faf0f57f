import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { expect, it } from 'vitest';
import { getTemplatesDir, readTemplatesIndex } from './templates';

it('makes a damaged list of templates anew, with those that the user has saved', () => {
  process.env.KESTLE_DATA = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-templates-'));
  try {
    fs.writeFileSync(path.join(getTemplatesDir(), 'pump.xml'), '<qzfile/>');
    for (const damaged of ['', '<templates>\n  <template url="file']) {
      fs.writeFileSync(path.join(getTemplatesDir(), 'index.xml'), damaged);
      expect(readTemplatesIndex()).toMatch(
        /^<templates>.*\/pump\.xml" section="custom" title="pump" \/>.*<\/templates>$/s,
      );
    }
  } finally {
    fs.rmSync(process.env.KESTLE_DATA, { recursive: true });
    delete process.env.KESTLE_DATA;
  }
});
