/*
 * Runs the template functions on real files in a temporary folder, made anew for each test. Only
 * the save dialog is replaced, so every save writes its file and the index, which are then read
 * back.
 */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { AppWindow } from '../platform/AppWindow';
import * as dialogs from '../platform/nativeDialogs';
import { getTemplatesDir, readTemplatesIndex, showSaveDialogTemplate } from './templates';

let folder: string;
beforeEach(() => {
  folder = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-templates-'));
  vi.stubEnv('KESTLE_DATA', folder);
});
afterEach(() => {
  vi.unstubAllEnvs();
  fs.rmSync(folder, { recursive: true });
});

it('makes a damaged list of templates anew, with those that the user has saved', () => {
  fs.writeFileSync(path.join(getTemplatesDir(), 'pump.xml'), '<qzfile/>');
  // Neither an empty list nor one cut off inside an attribute names pump.xml, so its entry can
  // only come from a look into the folder.
  for (const damaged of ['', '<templates>\n  <template url="file']) {
    fs.writeFileSync(path.join(getTemplatesDir(), 'index.xml'), damaged);
    expect(readTemplatesIndex()).toMatch(
      /^<templates>.*\/pump\.xml" section="custom" title="pump" \/>.*<\/templates>$/s,
    );
  }
});

it('offers what lies in the folder of templates, and those that were saved elsewhere', async () => {
  const save = async (file: string): Promise<void> => {
    // The stubbed answer serves a single call, so each save sets its own path first.
    vi.spyOn(dialogs, 'showSaveDialog').mockResolvedValueOnce(file);
    await showSaveDialogTemplate({} as AppWindow, '<qzfile></qzfile>', 'plan.xml', '');
  };
  const getTitles = (): string[] => Array.from(readTemplatesIndex()!.matchAll(/title="(.*?)"/g), ([, title]) => title);
  const inFolder = (name: string): string => path.join(getTemplatesDir(), name);
  await save(inFolder('A & B.xml'));
  await save(path.join(folder, 'elsewhere.xml'));
  // The list itself has that name
  await save(inFolder('index.xml'));
  expect(getTitles().sort()).toEqual(['A &#38; B', 'elsewhere', 'index 1']);
  fs.renameSync(inFolder('A & B.xml'), inFolder('C.xml'));
  fs.rmSync(inFolder('index 1.xml'));
  fs.rmSync(path.join(folder, 'elsewhere.xml'));
  // The entry of A & B goes because its address is in the folder but its file isn't, while C is
  // found there. Addresses in other folders aren't checked, so elsewhere stays without its file.
  expect(getTitles().sort()).toEqual(['C', 'elsewhere']);
});
