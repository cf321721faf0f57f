// node scripts/kill-saves/run.mjs [kills]: kills the code that saves documents at random moments, on a usual disk and, as
// root on Linux, on a nearly full one. Each end of a process hits ten documents in the middle of their saves, and counts
// for all of them. Whatever was reported as saved has to be in the file or in a copy that opening the file offers.
import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { build } from 'vite';
import { root } from '../setup.mjs';
import { fileName, numberOf } from './documents.mjs';

const filesAtOnce = 10;
const rounds = Math.ceil(Number(process.argv[2] ?? 200) / filesAtOnce);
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

/** Lets a writer work for a moment; gives what it said about each file. */
async function killWriter(place, firstNumbers) {
  const writer = spawn(
    process.execPath,
    [path.join(import.meta.dirname, 'writer.mjs'), program, place, ...firstNumbers],
    {
      stdio: ['ignore', 'pipe', 'inherit'],
    },
  );
  let output = '';
  writer.stdout.on('data', data => (output += data));
  await once(writer.stdout, 'data');
  await setTimeout(Math.random() * 200);
  writer.kill('SIGKILL');
  await once(writer, 'close');
  const lines = output.trim().split('\n');
  return firstNumbers.map((_, index) => {
    const start = `${fileName(index)} `;
    return lines.filter(line => line.startsWith(start)).map(line => line.slice(start.length));
  });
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
  const result = { disk, kills: 0, saves: 0, refused: 0, 'cut files': 0, lost: 0 };
  const numbers = Array(filesAtOnce).fill(1);
  const stored = Array(filesAtOnce).fill(0);
  for (let round = 0; round < rounds; round++) {
    const answers = await killWriter(place, numbers);
    for (const [index, said] of answers.entries()) {
      stored[index] = Math.max(stored[index], ...said.map(Number).filter(Number.isFinite));
      const { inFile, inCopies } = await readBack(path.join(place, fileName(index)));
      const newest = Math.max(inFile, ...inCopies);
      result.kills++;
      result.saves += said.length;
      result.refused += said.filter(line => line === 'full').length;
      if (!inFile && stored[index]) result['cut files']++;
      if (newest < stored[index]) {
        result.lost++;
        console.error(`lost: ${stored[index]} was saved, ${newest} is left`);
      }
      stored[index] = newest;
      numbers[index] = Math.max(numbers[index], newest) + 1;
    }
  }
  return result;
}

const small = path.join(folder, 'small');
const canMount = process.platform === 'linux' && process.getuid() === 0;
try {
  const results = [await measure('usual', path.join(folder, 'documents'))];
  if (canMount) {
    fs.mkdirSync(small);
    execFileSync('mount', ['-t', 'tmpfs', '-o', `size=${filesAtOnce * 270}k`, 'tmpfs', small]);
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
