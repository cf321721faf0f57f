import { randomUUID } from 'node:crypto';
import fs from 'node:fs/promises';
import { setTimeout } from 'node:timers/promises';
import { lockPath } from './companionFiles';
import { getProgramId } from './settings';

/**
 * While a program writes a document, a lock lies beside it: a file that only one can create, whatever computer it runs
 * on. Locks make programs wait for each other, but never keep anybody from saving: who gets none goes on without, and
 * those of programs that have ended count as long as it takes to see that.
 */

/**
 * How long the same lock counts, in milliseconds. Each program measures this itself, since computers don't agree on the
 * time. A write that takes longer is still safe: whoever writes looks once more whether somebody else has written.
 */
const longestHold = 15_000;
/** The same for a lock that doesn't say yet whose it is. */
const longestBirth = 1000;
const retryDelay = 30;

/** What stands in the locks that this program has now. */
const held = new Set<string>();

/** The locks of others, and when this program has first seen each. */
const seen = new Map<string, { holder: string; since: number }>();

function isRunning(process_: number): boolean {
  try {
    return process.kill(process_, 0);
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM';
  }
}

/** Whether nobody will ever remove a lock. */
function isLeft(lock: string, holder: string): boolean {
  const [program, process_] = holder.split(' ');
  if (program === getProgramId()) {
    const isHeld = Number(process_) === process.pid ? held.has(holder) : isRunning(Number(process_));
    if (!isHeld) return true;
  }
  const before = seen.get(lock);
  if (before?.holder === holder) return performance.now() - before.since > (holder ? longestHold : longestBirth);
  seen.set(lock, { holder, since: performance.now() });
  return false;
}

/** What tells a lock from the next one, which not everybody may read; null when there is none. */
async function readHolder(lock: string): Promise<string | null> {
  try {
    return await fs.readFile(lock, 'utf8');
  } catch {
    return fs.lstat(lock).then(
      ({ ino, mtimeMs }) => `${ino} ${mtimeMs}`,
      () => null,
    );
  }
}

async function removeLock(lock: string, holder: string): Promise<void> {
  if ((await readHolder(lock)) === holder) await fs.rm(lock, { force: true }).catch(() => {});
}

/** Resolves when there is no lock any more; with false when one has been left behind that can't be removed. */
async function whenFree(lock: string): Promise<boolean> {
  for (;;) {
    const holder = await readHolder(lock);
    if (holder === null) {
      seen.delete(lock);
      return true;
    }
    if (isLeft(lock, holder)) {
      await removeLock(lock, holder);
      return (await readHolder(lock)) !== holder;
    }
    await setTimeout(retryDelay * (0.5 + Math.random()));
  }
}

/** False when somebody else has the lock; fails where none can be made. */
async function createLock(lock: string, holder: string): Promise<boolean> {
  let handle: fs.FileHandle;
  try {
    handle = await fs.open(lock, 'wx');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EEXIST') return false;
    throw error;
  }
  try {
    await handle.writeFile(holder);
  } catch (error) {
    // The disk is full, and nobody could tell whose lock this is.
    await fs.rm(lock, { force: true });
    throw error;
  } finally {
    await handle.close();
  }
  return true;
}

/** Goes on without a lock where none can be made. */
async function takeLock(lock: string, holder: string): Promise<void> {
  while (!(await createLock(lock, holder).catch(() => true))) {
    if (!(await whenFree(lock))) return;
  }
}

/** The same document can be reached by several ways. */
const lockOf = async (file: string): Promise<string> => lockPath(await fs.realpath(file).catch(() => file));

/** Does something with a file while all programs that know these locks keep from writing it. */
export async function withLock<T>(file: string, work: () => Promise<T>): Promise<T> {
  const lock = await lockOf(file);
  const holder = `${getProgramId()} ${process.pid} ${randomUUID()}`;
  held.add(holder);
  await takeLock(lock, holder);
  try {
    return await work();
  } finally {
    held.delete(holder);
    await removeLock(lock, holder);
  }
}

/** Resolves when no program writes the file. */
export const whenUnlocked = async (file: string): Promise<void> => void (await whenFree(await lockOf(file)));
