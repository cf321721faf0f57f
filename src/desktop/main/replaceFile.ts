import { existsSync, type Stats } from 'node:fs';
import fs from 'node:fs/promises';
import { savePaths } from './companionFiles';
import { isWhole } from './fileContent';
import { type Rights, writeThrough, writeWhole } from './wholeFiles';

/**
 * Replaces the content of a file. At every moment of it the disk holds the whole document: without room for that, it
 * fails before it touches the file. The new content reaches the disk before this is reported, and is read back and
 * compared.
 */

/** A file's status as the window keeps it and sends it back. */
export interface FileStatus {
  mtimeMs: number;
  size: number;
}

/** What a file holds, with the status of just that. */
export interface Present {
  status: Stats;
  content: Buffer;
}

interface Options {
  /** The user wants the new content in any case, whatever somebody else writes meanwhile. */
  isForced: boolean;
  /** What is to be done while the old content is still there. */
  prepare?: () => Promise<void>;
}

const writingTrials = 3;
const anHour = 3_600_000;

export class ConflictError extends Error {
  override message = 'conflict';
}

/** Network folders tell the true status of a file only to those who open it. */
async function readOpened<T>(file: string, read: (handle: fs.FileHandle) => Promise<T>): Promise<T> {
  const handle = await fs.open(file);
  return read(handle).finally(() => handle.close());
}

export const readStatus = (file: string): Promise<Stats> => readOpened(file, handle => handle.stat());

/** Null where there is no file. */
export async function readPresent(file: string): Promise<Present | null> {
  try {
    return await readOpened(file, async handle => ({ status: await handle.stat(), content: await handle.readFile() }));
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return null;
    throw error;
  }
}

/** Without a known status the window has never read what is there now. */
export const isConflict = (known: FileStatus | null | undefined, current: FileStatus): boolean =>
  known?.mtimeMs !== current.mtimeMs || (known.size !== undefined && known.size !== current.size);

/**
 * The user may write the file, but no other beside it; or the name of the other would be longer than names can be, or belongs
 * to what only somebody else can remove.
 */
const needsOtherPlace = ['EACCES', 'EPERM', 'EROFS', 'ENAMETOOLONG', 'EEXIST'];

/** Writes the new content whole to where opening the file finds it after a crash; fails when there is no room. */
async function keepNewContent(file: string, bytes: Buffer, rights: Rights | null): Promise<string> {
  const [beside, distant] = savePaths(file);
  try {
    await writeWhole(beside, bytes, rights);
    return beside;
  } catch (error) {
    if (!needsOtherPlace.includes((error as NodeJS.ErrnoException).code!)) throw error;
  }
  await writeWhole(distant, bytes, rights);
  return distant;
}

/** The old content is as old as before: drafts that are newer than that are still offered. */
async function putBack(file: string, old: Present | null, copy: string): Promise<void> {
  if (!old) return fs.rm(file, { force: true });
  // The program can be killed before the file has its old time again: until then, the new content has to look newer.
  await fs.utimes(copy, new Date(), new Date(Date.now() + anHour));
  await writeThrough(file, old.content);
  await fs.utimes(file, new Date(), old.status.mtimeMs / 1000);
}

/**
 * Writes the new content, or puts the old one back and fails with the file's new status. `check` gets the status that
 * the file has right before.
 */
async function replaceContent(
  file: string,
  bytes: Buffer,
  old: Present | null,
  copy: string,
  check: (current: FileStatus) => void,
): Promise<Stats> {
  let isReplaced = false;
  const begin = (current: FileStatus): void => {
    check(current);
    isReplaced = true;
  };
  try {
    return await writeThrough(file, bytes, begin);
  } catch (error) {
    if (!isReplaced) throw error;
    // Others may have taken the room for it meanwhile. The new content is still whole beside the file.
    await putBack(file, old, copy).catch(console.error);
    throw Object.assign(error as Error, { stat: await fs.stat(file).catch(() => null) });
  }
}

/** Whether the new content, which lies beside the file, is of no use after a failure. */
async function isSafe(file: string, old: Present | null, error: unknown): Promise<boolean> {
  const present = await readPresent(file);
  // What somebody else has written is merged into the document, unless he has written half of it.
  if (error instanceof ConflictError) return !!present && isWhole(present.content);
  if (!old || !present) return !old && !present;
  // An earlier save may have left only a part of the document there.
  if (!isWhole(old.content)) return false;
  // Times are put back to the microsecond.
  return Math.abs(present.status.mtimeMs - old.status.mtimeMs) < 0.01 && old.content.equals(present.content);
}

/** Some disks count time in steps of two seconds: a new content of the same length would be taken for the old one. */
async function makeNewer(file: string, status: Stats, old: Present | null): Promise<Stats> {
  let current = status;
  for (const step of [10, 2000]) {
    if (!old || isConflict(old.status, current)) break;
    await fs.utimes(file, new Date(), (old.status.mtimeMs + step) / 1000).catch(() => {});
    current = await fs.stat(file);
  }
  return current;
}

/**
 * Writes in place, so that the file keeps its rights, its links and those who watch it. The new content stays whole
 * beside it until the file holds either that or the old content again. Fails with a conflict when somebody who doesn't
 * wait for others writes at the same time.
 */
export async function replaceFile(
  file: string,
  bytes: Buffer,
  old: Present | null,
  { isForced, prepare }: Options,
): Promise<Stats> {
  // The window may go on with what an earlier save has left there, and have it nowhere else on disk.
  const hasOldCopy = savePaths(file).some(existsSync);
  const copy = await keepNewContent(file, bytes, old?.status ?? null);
  const dropCopy = (): Promise<void> => fs.rm(copy, { force: true }).catch(() => {});
  let known: FileStatus | null = old?.status ?? null;
  const check = (current: FileStatus): void => {
    // Nothing is lost with an empty file: this may be the one that opening it for writing has made.
    if (!isForced && current.size && isConflict(known, current)) throw new ConflictError();
  };
  try {
    await prepare?.();
    for (let trial = 0; trial < writingTrials; trial++) {
      known = await replaceContent(file, bytes, old, copy, check);
      const present = await readPresent(file);
      if (present && bytes.equals(present.content)) {
        await dropCopy();
        return await makeNewer(file, present.status, old);
      }
      if (present) check(present.status);
    }
  } catch (error) {
    if (!hasOldCopy && (await isSafe(file, old, error).catch(() => false))) await dropCopy();
    throw error;
  }
  throw new Error('all saving trials failed');
}
