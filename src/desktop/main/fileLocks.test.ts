/*
 * Runs the locks against real files in a fresh temporary folder for each test. A foreign lock is
 * imitated by writing its text directly: program id, process number and a random part, parted by
 * spaces. The tests then start the work, wait briefly and either remove the lock or let the clock
 * jump.
 */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { lockPath } from './companionFiles';
import { whenUnlocked, withLock } from './fileLocks';
import { getProgramId } from './settings';

let folder: string;
let file: string;
let lock: string;
beforeEach(() => {
  folder = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-locks-'));
  file = path.join(folder, 'plan.kestle');
  lock = lockPath(file);
});
afterEach(() => {
  vi.restoreAllMocks();
  fs.rmSync(folder, { recursive: true, force: true });
});

/** Lets a minute pass with each look at the time: on a busy machine, the lock may not have been seen before. */
function passTime(): void {
  // Adding 60000 ms at each call exceeds both limits, 15000 for a lock with a holder and 1000 for
  // an empty one, as soon as the same holder is looked at twice.
  let now = performance.now();
  vi.spyOn(performance, 'now').mockImplementation(() => {
    now += 60_000;
    return now;
  });
}

it('lets nobody read or write a file before another program has ended its work', async () => {
  fs.writeFileSync(lock, 'another 1 x');
  const done: string[] = [];
  const works = [withLock(file, async () => done.push('written')), whenUnlocked(file).then(() => done.push('read'))];
  await setTimeout(100);
  expect(done).toEqual([]);
  fs.rmSync(lock);
  await Promise.all(works);
  // Sorted, since either of the two may notice first that the lock is gone.
  expect(done.sort()).toEqual(['read', 'written']);
  expect(fs.readdirSync(folder)).toEqual([]);
});

it.each([
  ['on another computer', 'another 1 x', passTime],
  ['before it could say whose it is', '', passTime],
  ['by this program, which was killed', `${getProgramId()} 999999999 x`, () => {}],
  ['by this program, which could not remove it', `${getProgramId()} ${process.pid} x`, () => {}],
])('takes a lock that was left behind %s', async (_how, holder, pass) => {
  fs.writeFileSync(lock, holder);
  const work = withLock(file, async () => fs.readFileSync(lock, 'utf8'));
  await setTimeout(50);
  pass();
  expect(await work).toContain(`${getProgramId()} ${process.pid}`);
  expect(fs.existsSync(lock)).toBe(false);
});

it.runIf(process.getuid?.() === 0)('goes on where no lock can be made or removed', async () => {
  // The temporary folder is made for its owner alone. The other user must be able to enter it and
  // read the lock, yet not create or remove anything there.
  fs.chmodSync(folder, 0o755);
  process.seteuid?.(65534);
  try {
    expect(await withLock(file, async () => 'done')).toBe('done');
    process.seteuid?.(0);
    fs.writeFileSync(lock, 'another 1 x');
    // Now creating fails because the lock exists, and removing it fails for lack of rights, so the
    // work runs beside it.
    process.seteuid?.(65534);
    const work = withLock(file, async () => 'done');
    await setTimeout(50);
    passTime();
    expect(await work).toBe('done');
  } finally {
    process.seteuid?.(0);
  }
});
