// node scripts/kill-saves/run.mjs [kills]: kills the code that saves documents at random moments, on a usual disk and, as
// root on Linux, on a nearly full one. Whatever was reported as saved has to be in the file or in a copy that opening the
// file offers.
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

/** Lets a writer work for a moment; gives what it said. */
async function killWriter(file, first) {
  const writer = spawn(process.execPath, [path.join(import.meta.dirname, 'writer.mjs'), program, file, first], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  let output = '';
  writer.stdout.on('data', data => (output += data));
  await once(writer.stdout, 'data');
  await setTimeout(Math.random() * 50);
  writer.kill('SIGKILL');
  await once(writer, 'close');
  return output.trim().split('\n');
}

/** The numbers of the documents that opening the file shows and offers. */
async function readBack(file) {
  const inFile = fs.existsSync(file) ? numberOf(fs.readFileSync(file, 'utf8')) : 0;
  const copies = await getFileDrafts({ path: file }, !inFile);
  const offered = copies.filter(({ modified }) => !inFile || modified >= fs.statSync(file).mtimeMs);
  return { inFile, inCopies: offered.map(({ data }) => numberOf(data)) };
}

/** Each writer goes on with what the last one has left behind. */
async function measure(disk, place) {
  fs.mkdirSync(place, { recursive: true });
  const file = path.join(place, 'plan.kestle');
  const result = { disk, kills, saves: 0, refused: 0, 'cut files': 0, lost: 0 };
  let next = 1;
  for (let kill = 0; kill < kills; kill++) {
    const said = await killWriter(file, next);
    const saved = Math.max(0, ...said.map(Number).filter(Number.isFinite));
    const { inFile, inCopies } = await readBack(file);
    const newest = Math.max(inFile, ...inCopies);
    result.saves += said.length;
    result.refused += said.filter(line => line === 'full').length;
    if (!inFile) result['cut files']++;
    if (newest < saved || !newest) {
      result.lost++;
      console.error(`lost: ${saved} was saved, ${newest} is left`);
    }
    next = Math.max(next, newest, saved) + 1;
  }
  return result;
}

const small = path.join(folder, 'small');
const canMount = process.platform === 'linux' && process.getuid() === 0;
try {
  const results = [await measure('usual', path.join(folder, 'documents'))];
  if (canMount) {
    fs.mkdirSync(small);
    execFileSync('mount', ['-t', 'tmpfs', '-o', 'size=700k', 'tmpfs', small]);
    try {
      results.push(await measure('nearly full', small));
    } finally {
      execFileSync('umount', [small]);
    }
  }
  console.table(results);
  process.exitCode = results.some(({ lost }) => lost) ? 1 : 0;
} finally {
  fs.rmSync(folder, { recursive: true, force: true });
}
