/*
 * Checks what finishing a build adds to its folder, with three small builds in a temporary folder.
 * Each is finished with the one before it as the former build, as happens when builds follow each
 * other.
 */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { gunzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { finishServedFiles } from './served-files.mjs';

test('scripts of open windows outlast one build, and texts are there in compressed form too', () => {
  const parent = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-builds-'));
  const build = (...names: string[]): string => {
    const folder = fs.mkdtempSync(path.join(parent, 'build-'));
    fs.mkdirSync(path.join(folder, 'js'));
    // Repeating the name makes files big enough to compress: "app.cccccccc.js" has 15 characters,
    // so its file has 15,000 bytes, above the minimum of 1,400.
    for (const name of names) fs.writeFileSync(path.join(folder, 'js', name), name.repeat(1000));
    return folder;
  };
  const scripts = (folder: string): string[] =>
    fs.readdirSync(path.join(folder, 'js')).filter(name => name.endsWith('.js'));
  const builds = [build('app.aaaaaaaa.js', 'old.js'), build('app.bbbbbbbb.js'), build('app.cccccccc.js')];
  finishServedFiles(builds[1], builds[0]);
  finishServedFiles(builds[2], builds[1]);
  // "old.js" has no hash and isn't carried over. The copy of "app.aaaaaaaa.js" in the second build
  // is dated to the epoch, which keeps it out of the third.
  expect(builds.slice(1).map(scripts)).toEqual([
    ['app.aaaaaaaa.js', 'app.bbbbbbbb.js'],
    ['app.bbbbbbbb.js', 'app.cccccccc.js'],
  ]);
  const compressed = fs.readFileSync(path.join(builds[2], 'js', 'app.cccccccc.js.gz'));
  expect(`${gunzipSync(compressed)}`).toBe('app.cccccccc.js'.repeat(1000));
  fs.rmSync(parent, { recursive: true });
});
