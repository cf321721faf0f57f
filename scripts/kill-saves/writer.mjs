// Saves one document after the other until it is killed, and tells which of them have reached the disk.
import fs from 'node:fs';
import { documentOf } from './documents.mjs';

const [program, file, first] = process.argv.slice(2);
const { saveFile } = await import(`${program}/saving.mjs`);
const { saveDraft } = await import(`${program}/drafts.mjs`);
const { settings } = await import(`${program}/settings.mjs`);
console.error = () => {}; // a missing backup copy is no fault where the disk is full

const fileObject = { path: file, name: 'plan.kestle' };
let status = fs.existsSync(file) ? fs.statSync(file) : null;
for (let number = Number(first); ; number++) {
  const data = documentOf(number);
  settings.enableStoreBkp = Math.random() < 0.5;
  try {
    if (Math.random() < 0.3) {
      fileObject.draftFileName = await saveDraft(fileObject, data);
      fs.writeSync(1, `${number}\n`);
    }
    status = await saveFile(fileObject, data, status, Math.random() < 0.3);
    fs.writeSync(1, `${number}\n`);
    if (fileObject.draftFileName) fs.rmSync(fileObject.draftFileName, { force: true });
  } catch (error) {
    if (error.code !== 'ENOSPC') throw error;
    status = error.stat ?? status;
    fs.writeSync(1, 'full\n');
  }
}
