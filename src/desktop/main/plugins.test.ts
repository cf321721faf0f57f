/*
 * Installs a plug-in into a temporary data folder, then again from its own copy and from a changed
 * source.
 */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { expect, test, vi } from 'vitest';
import { getPluginFile, installPlugin } from './plugins';

test('a plug-in that is brought along again replaces its copy, also from the place of that', () => {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-plugins-'));
  vi.stubEnv('KESTLE_DATA', folder);
  const file = path.join(folder, 'hello.js');
  fs.writeFileSync(file, 'first');
  installPlugin(file);
  const copy = getPluginFile('hello.js')!;
  expect(() => installPlugin(file)).toThrow('fileExists');
  // Source and destination are the same file here: its content has to survive being replaced by
  // itself.
  installPlugin(copy, true);
  expect(fs.readFileSync(copy, 'utf8')).toBe('first');
  fs.writeFileSync(file, 'second');
  installPlugin(file, true);
  expect(fs.readFileSync(copy, 'utf8')).toBe('second');
  vi.unstubAllEnvs();
  fs.rmSync(folder, { recursive: true });
});
