// Saves several files at once, each again and again, until it is killed, and tells which documents have reached the disk.
import fs from 'node:fs';
import path from 'node:path';
import { documentOf, fileName } from './documents.mjs';

const [program, folder, ...firstNumbers] = process.argv.slice(2);
const { saveFile } = await import(`${program}/saving.mjs`);
const { saveDraft } = await import(`${program}/drafts.mjs`);
const { settings } = await import(`${program}/settings.mjs`);
console.error = () => {}; // a missing backup copy is no fault where the disk is full

async function keepSaving(name, first) {
  const tell = what => fs.writeSync(1, `${name} ${what}\n`);
  const fileObject = { path: path.join(folder, name), name };
  let status = fs.existsSync(fileObject.path) ? fs.statSync(fileObject.path) : null;
  for (let number = first; ; number++) {
    const data = documentOf(number);
    settings.enableStoreBkp = Math.random() < 0.5;
    try {
      if (Math.random() < 0.3) {
        fileObject.draftFileName = await saveDraft(fileObject, data);
        tell(number);
      }
      status = await saveFile(fileObject, data, status, Math.random() < 0.3);
      tell(number);
      if (fileObject.draftFileName) fs.rmSync(fileObject.draftFileName, { force: true });
    } catch (error) {
      if (error.code !== 'ENOSPC') throw error;
      status = error.stat ?? status;
      tell('full');
    }
  }
}

for (const [index, first] of firstNumbers.entries()) keepSaving(fileName(index), Number(first));
