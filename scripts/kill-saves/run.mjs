// node scripts/kill-saves/run.mjs [kills] [usual]: kills the code that saves documents at random moments, on a usual disk and,
// as root on Linux, on nearly full ones, where another program takes and frees room all the time. Each kill is the end of a
// process. Whatever was reported as saved has to be in the file or in a copy that opening the file offers. So it has to be on
// what a power failure leaves of the kinds of disks that can be made here. Two programs save the same document as many times,
// with and without being killed. "usual" leaves out the disks that have to be made.
import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { build } from 'vite';
import { root } from '../setup.mjs';
import { checkDocument } from './checking.mjs';
import { loadProgram } from './opening.mjs';
import { findDiskTypes, losePower } from './powerFailures.mjs';
import { shareDocument } from './sharing.mjs';

const kills = Number(process.argv[2] ?? 200);
const canMakeDisks = process.argv[3] !== 'usual' && process.platform === 'linux' && process.getuid() === 0;
const documentsAtOnce = 8;
/** In bytes: room for three to six copies of a document of the usual length. */
const smallDisk = 600 * 1024;

const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-kills-'));
const program = path.join(folder, 'program', 'main');
process.env.KESTLE_DATA = path.join(folder, 'data');

const sources = ['main/saving', 'main/drafts', 'main/settings', 'window/copyChoice'].map(name => [
  path.basename(name),
  path.join(root, `src/desktop/${name}.ts`),
]);
await build({
  root,
  configFile: false,
  publicDir: false,
  logLevel: 'warn',
  ssr: { noExternal: true },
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
const modules = await loadProgram(program);
// All writers of the usual documents are the same program, started again and again.
modules.getProgramId();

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

/** Each writer goes on with what the last one has left behind. */
async function useDocument(place, result, isSmall) {
  const file = path.join(place, 'plan.kestle');
  let newest = { number: 0, draft: '' };
  while (result.kills < kills) {
    result.kills++;
    const said = await killWriter(file, newest, isSmall);
    newest = await checkDocument(modules, file, newest, said, result);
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

async function measureSharing(isKilled) {
  const result = { 'two writers': isKilled ? 'killed' : 'at work', kills: 0, saved: 0, conflict: 0, error: 0, lost: 0 };
  const place = path.join(folder, `shared-${isKilled}`);
  fs.mkdirSync(place);
  await shareDocument(program, path.join(place, 'plan.kestle'), { saves: kills, isKilled }, result);
  return result;
}

try {
  const shared = [await measureSharing(false), await measureSharing(true)];
  console.table(shared);
  const results = [await measure('usual', false)];
  if (canMakeDisks) results.push(await measure('nearly full', true));
  console.table(results);
  const failed = [];
  for (const type of canMakeDisks ? findDiskTypes() : []) {
    failed.push(await losePower(type, { program, modules, folder, failures: Math.ceil(kills / 10) }));
  }
  if (failed.length) console.table(failed);
  process.exitCode = [...shared, ...results, ...failed].some(({ lost, error }) => lost || error) ? 1 : 0;
} catch (error) {
  console.error(error);
  process.exitCode = 1;
} finally {
  fs.rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
}
