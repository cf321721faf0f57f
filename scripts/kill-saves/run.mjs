// node scripts/kill-saves/run.mjs [kills]: kills the code that saves documents at random moments, on a usual disk and, as
// root on Linux, on nearly full ones, where another program takes and frees room all the time. Each kill is the end of a
// process. Whatever was reported as saved has to be in the file or in a copy that opening the file offers.
import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { build } from 'vite';
import { root } from '../setup.mjs';
import { numberOf } from './documents.mjs';

const kills = Number(process.argv[2] ?? 200);
const documentsAtOnce = 8;
/** In bytes: room for three to six copies of a document of the usual length. */
const smallDisk = 600 * 1024;

const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-kills-'));
const program = path.join(folder, 'program', 'main');
process.env.KESTLE_DATA = path.join(folder, 'data');

const sources = ['saving', 'drafts', 'settings'].map(name => [name, path.join(root, `src/desktop/main/${name}.ts`)]);
await build({
  root,
  configFile: false,
  publicDir: false,
  logLevel: 'warn',
  build: {
    ssr: true,
    outDir: program,
    emptyOutDir: true,
    rolldownOptions: {
      input: Object.fromEntries(sources),
      output: { entryFileNames: '[name].mjs', chunkFileNames: '[name].mjs' },
    },
  },
});
const { getFileDrafts } = await import(`${program}/drafts.mjs`);
const { deleteFile } = await import(`${program}/saving.mjs`);

/** Another program's file, which leaves now more, now less room. */
function changeRoom(place) {
  const size = Math.floor(Math.random() * smallDisk);
  try {
    fs.writeFileSync(path.join(place, 'other'), Buffer.alloc(size));
  } catch (error) {
    if (error.code !== 'ENOSPC') throw error;
  }
}

/** Lets a writer work for a moment; gives what it said. */
async function killWriter(file, { number, draft }, isSmall) {
  const writer = spawn(
    process.execPath,
    [path.join(import.meta.dirname, 'writer.mjs'), program, file, String(number + 1), draft],
    { stdio: ['ignore', 'pipe', 'inherit'] },
  );
  let output = '';
  writer.stdout.on('data', data => (output += data));
  await once(writer.stdout, 'data');
  const end = performance.now() + Math.random() * 100;
  while (performance.now() < end) {
    if (isSmall) changeRoom(path.dirname(file));
    await setTimeout(Math.min(Math.random() * 20, end - performance.now()));
  }
  writer.kill('SIGKILL');
  await once(writer, 'close');
  if (writer.signalCode !== 'SIGKILL') throw new Error('The writer has ended by itself');
  return output.trim().split('\n').slice(1);
}

/** Opens the file as the program does: it shows the newest version and clears away copies that hold nothing newer. */
async function open(file) {
  const inFile = fs.existsSync(file) ? numberOf(fs.readFileSync(file, 'utf8')) : 0;
  const written = inFile ? fs.statSync(file).mtimeMs : 0;
  let newest = { number: inFile, draft: '' };
  for (const { path: copy, data, modified, isBackup } of await getFileDrafts({ path: file }, !inFile)) {
    const number = numberOf(data);
    if (modified <= written) await deleteFile(copy);
    else if (number > newest.number) newest = { number, draft: isBackup ? '' : copy };
  }
  return { newest, isCut: !inFile };
}

/** Each writer goes on with what the last one has left behind. */
async function useDocument(place, result, isSmall) {
  const file = path.join(place, 'plan.kestle');
  let newest = { number: 0, draft: '' };
  while (result.kills < kills) {
    result.kills++;
    const said = await killWriter(file, newest, isSmall);
    const count = word => said.filter(line => line.startsWith(word)).length;
    result.saved += count('saved');
    result['without room'] += count('full');
    const stored = Math.max(newest.number, ...said.map(line => Number(line.split(' ')[1] ?? 0)));
    const found = await open(file);
    if (found.isCut && stored) result['cut files']++;
    if (found.newest.number < stored) {
      result.lost++;
      console.error(`lost: ${stored} was saved, ${found.newest.number} is left`);
    }
    newest = found.newest;
  }
  result['files left'] = Math.max(result['files left'], fs.readdirSync(place).length);
}

async function measure(disk, isSmall) {
  const result = { disk, kills: 0, saved: 0, 'without room': 0, 'cut files': 0, lost: 0, 'files left': 0 };
  const places = Array.from({ length: documentsAtOnce }, (_, index) => path.join(folder, disk, String(index)));
  const mounted = [];
  try {
    for (const place of places) {
      fs.mkdirSync(place, { recursive: true });
      if (!isSmall) continue;
      execFileSync('mount', ['-t', 'tmpfs', '-o', `size=${smallDisk}`, 'tmpfs', place]);
      mounted.push(place);
    }
    await Promise.all(places.map(place => useDocument(place, result, isSmall)));
  } finally {
    for (const place of mounted) execFileSync('umount', ['--lazy', place]);
  }
  return result;
}

try {
  const results = [await measure('usual', false)];
  if (process.platform === 'linux' && process.getuid() === 0) results.push(await measure('nearly full', true));
  console.table(results);
  process.exitCode = results.some(({ lost }) => lost) ? 1 : 0;
} finally {
  fs.rmSync(folder, { recursive: true, force: true });
}
