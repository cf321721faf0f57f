import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import fs from 'node:fs';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { checkDocument } from './checking.mjs';

/** In bytes, what these kinds of disks need at least. */
const sizes = { ext4: 40e6, btrfs: 120e6, xfs: 330e6 };

const run = (command, ...args) => execFileSync(command, args, { stdio: 'ignore' });

/** The kinds that this computer can make. */
export const findDiskTypes = () =>
  Object.keys(sizes).filter(type => {
    try {
      run(`mkfs.${type}`, '-V');
      return true;
    } catch {
      return false;
    }
  });

async function release(place) {
  for (;;) {
    try {
      return run('umount', place);
    } catch {
      await setTimeout(100);
    }
  }
}

/**
 * Has documents saved on a disk in a file. A copy of that file holds what a power failure would leave: all that the system
 * still has in its memory is missing there.
 */
export async function losePower(type, { program, modules, folder, failures }) {
  const result = { 'power failures on': type, failures: 0, saved: 0, 'cut files': 0, lost: 0 };
  const place = path.join(folder, type);
  const file = path.join(place, 'plan.kestle');
  let disk = `${place}.0`;
  fs.mkdirSync(place);
  fs.writeFileSync(disk, '');
  fs.truncateSync(disk, sizes[type]);
  run(`mkfs.${type}`, '-q', disk);
  run('mount', '-o', 'loop', disk, place);
  let newest = { number: 0, draft: '' };
  try {
    while (result.failures < failures) {
      const script = path.join(import.meta.dirname, 'writer.mjs');
      const writer = spawn(process.execPath, [script, program, file, String(newest.number + 1), newest.draft]);
      let output = '';
      writer.stdout.on('data', data => (output += data));
      await once(writer.stdout, 'data');
      await setTimeout(Math.random() * 150);
      writer.kill('SIGSTOP');
      await setTimeout(5);
      const said = output.trim().split('\n').slice(1);
      const left = `${place}.${++result.failures}`;
      run('cp', '--sparse=always', disk, left);
      writer.kill('SIGKILL');
      await once(writer, 'close');
      await release(place);
      fs.rmSync(disk);
      disk = left;
      run('mount', '-o', 'loop', disk, place);
      newest = await checkDocument(modules, file, newest, said, result);
    }
  } finally {
    run('umount', '--lazy', place);
  }
  return result;
}
