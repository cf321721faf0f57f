// One of two programs that save the same document all the time until they are killed, each with changes of its own: a
// number that grows. It tells which of them have reached the disk, and whether they are still there later.
import fs from 'node:fs';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { documentOf } from './documents.mjs';
import { loadProgram, openDocument, readOthers } from './opening.mjs';

const [folder, file, writer, savedBefore] = process.argv.slice(2);
const own = Number(writer);
const program = await loadProgram(folder);
const tell = what => fs.writeSync(1, `${what}\n`);
const fileObject = { path: file, name: path.basename(file) };
let saved = Number(savedBefore);
let document = { numbers: [0, 0], stat: null };

function merge({ stat, numbers }) {
  if (!numbers && saved) tell('lost all');
  else if (numbers?.[own] < saved) tell(`lost ${saved}, found ${numbers[own]}`);
  document = { stat, numbers: document.numbers.map((number, index) => Math.max(number, numbers?.[index] ?? 0)) };
}

tell('started');
merge(await openDocument(program, file));
for (;;) {
  const numbers = document.numbers.with(own, document.numbers[own] + 1);
  program.settings.enableStoreBkp = Math.random() < 0.5;
  try {
    document = { stat: await program.saveFile(fileObject, documentOf(...numbers), document.stat), numbers };
    saved = numbers[own];
    tell(`saved ${saved}`);
  } catch (error) {
    tell(error.message === 'conflict' ? 'conflict' : `error ${error.stack}`);
    merge(await readOthers(program, file, document.stat));
  }
  // The other one gets its turn too.
  await setTimeout(Math.random() * 20);
}
