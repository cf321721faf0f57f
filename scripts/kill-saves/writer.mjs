// Saves a document again and again until it is killed, and tells which versions of it have reached the disk.
import fs from 'node:fs';
import path from 'node:path';
import { documentOf } from './documents.mjs';
import { loadProgram } from './opening.mjs';

const [folder, file, firstNumber, recoveredDraft] = process.argv.slice(2);
const { saveFile, saveDraft, settings } = await loadProgram(folder);
console.error = () => {}; // a missing backup copy is no fault where the disk is full

const tell = what => fs.writeSync(1, `${what}\n`);
const fileObject = { path: file, name: path.basename(file), draftFileName: recoveredDraft || undefined };
let status = fs.existsSync(file) ? fs.statSync(file) : null;
tell('started');
for (let number = Number(firstNumber); ; number++) {
  const data = documentOf(number);
  settings.enableStoreBkp = Math.random() < 0.5;
  try {
    if (status && Math.random() < 0.3) {
      fileObject.draftFileName = await saveDraft(fileObject, data);
      tell(`draft ${number}`);
    }
    status = await saveFile(fileObject, data, status, Math.random() < 0.3);
    tell(`saved ${number}`);
    if (fileObject.draftFileName) fs.rmSync(fileObject.draftFileName, { force: true });
  } catch (error) {
    if (error.code !== 'ENOSPC') throw error;
    status = error.stat ?? status;
    tell('full');
  }
}
