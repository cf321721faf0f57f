// Finds the newest state of a document as the program's window does.
import fs from 'node:fs';
import { numbersOf } from './documents.mjs';

const isWhole = text => numbersOf(text) !== null;

/** `program` is the folder with the program's own modules. */
export async function loadProgram(program) {
  const load = name => import(`${program}/${name}.mjs`);
  const modules = await Promise.all(['saving', 'drafts', 'settings', 'copyChoice'].map(load));
  return Object.assign({}, ...modules);
}

async function read({ whenWritten, readFile }, file) {
  await whenWritten(file);
  const stat = fs.existsSync(file) ? fs.statSync(file) : null;
  const data = stat ? await readFile(file, 'utf8') : '';
  return { data, stat, isDamaged: !isWhole(data) };
}

/** Opens a document: the user goes on with the copy that is offered first. Copies without news are cleared away. */
export async function openDocument(program, file) {
  const present = await read(program, file);
  const copies = await program.getFileDrafts({ path: file }, present.isDamaged);
  const isNew = (data, _before, other) => numbersOf(data)[0] > numbersOf(other)[0];
  const offered = [];
  for (const copy of copies) {
    const useful = program.compareCopy(copy, present, isNew);
    if (!useful) await program.deleteFile(copy.path, copy.modified).catch(() => {});
    else if (isWhole(useful.data)) offered.push(useful);
  }
  const [newest] = offered.sort((a, b) => b.modified - a.modified);
  const numbers = numbersOf(newest ? newest.data : present.data);
  return { ...present, numbers, draft: newest && !newest.isBackup ? newest.path : '' };
}

/** Reads what somebody else has written, as the window does to merge it. */
export async function readOthers(program, file, known) {
  const present = await read(program, file);
  if (!present.isDamaged) return { ...present, numbers: numbersOf(present.data) };
  const copies = program.findInterruptedSaves(await program.getFileDrafts({ path: file }), known?.mtimeMs ?? 0);
  return { ...present, numbers: numbersOf(copies.find(({ data }) => isWhole(data))?.data ?? '') };
}
