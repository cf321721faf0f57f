/*
 * Checks on real temporary folders what `prepareProfile` changes in a browser's profile: the
 * remembered zoom goes, and so does a lock under another host name. Each test gets a fresh
 * profile, removed afterwards.
 */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { prepareProfile } from './browserProfile';

let profile: string;
beforeEach(() => {
  profile = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-profile-'));
});
afterEach(() => fs.rmSync(profile, { recursive: true }));

it('takes only the size of pages out of what a browser has stored', () => {
  const file = path.join(profile, 'Default', 'Preferences');
  fs.mkdirSync(path.dirname(file));
  const partition = {
    per_host_zoom_levels: { x: { 'editor.localhost': { zoom_level: 1.2 } } },
    default_zoom_level: 0,
  };
  fs.writeFileSync(file, JSON.stringify({ partition, spellcheck: ['ru'] }));
  prepareProfile(profile);
  expect(JSON.parse(fs.readFileSync(file, 'utf8'))).toEqual({
    partition: { default_zoom_level: 0 },
    spellcheck: ['ru'],
  });
});

it.runIf(process.platform === 'linux')('opens a profile that was locked when the computer had another name', () => {
  const lock = path.join(profile, 'SingletonLock');
  const isLeft = (owner: string): boolean => {
    // The link points nowhere; only its target text counts: "former-name-4711" without its final
    // number gives the owner "former-name".
    fs.symlinkSync(`${owner}-4711`, lock);
    prepareProfile(profile);
    // Listing the folder finds the dangling link, which `existsSync` would follow and report as
    // missing.
    const isThere = fs.readdirSync(profile).includes('SingletonLock');
    fs.rmSync(lock, { force: true });
    return isThere;
  };
  // The second lock goes only if the temporary folder is on a file system that `prepareProfile`
  // lists.
  expect([os.hostname(), 'former-name'].map(isLeft)).toEqual([true, false]);
});
