import fs from 'node:fs/promises';
import path from 'node:path';
import { backupPath, hideOnWindows, oldBackupPath, savePaths } from './companionFiles';
import { checkExportContent, checkFileContent, isInAppFolder, isWhole } from './fileContent';
import { settings } from './settings';
import { writeThrough, writeWhole } from './wholeFiles';

/**
 * Every write of a diagram. A save reaches the disk before it is reported, and is read back and compared. At every
 * moment of it the disk holds the whole document: without room for that, it fails before it touches the file.
 */

export interface FileObject {
  path: string;
  name: string;
  type?: string;
  encoding?: string;
  draftFileName?: string;
  /** The backup copy holds more than the file, which has been damaged. */
  keepsBackup?: string;
}

/** A file's status as the window keeps it and sends it back. */
interface FileStatus {
  mtimeMs: number;
  ctimeMs: number;
  size: number;
}

const writingTrials = 3;
const anHour = 3_600_000;

async function statusOf(file: string): Promise<FileStatus | null> {
  try {
    return await fs.stat(file);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return null;
    throw error;
  }
}

/** Without a known status the window has never read what is there now. */
const isConflict = (known: FileStatus | null | undefined, current: FileStatus): boolean =>
  known?.mtimeMs !== current.mtimeMs || (known.size !== undefined && known.size !== current.size);

/** A backup copy is a service: its failure never keeps the document from being saved. */
async function keepBackup(file: string, content: Buffer, status: FileStatus): Promise<boolean> {
  // After a crash, the file can be cut short while the backup copy still holds all of the document.
  if (!isWhole(content)) return false;
  const backup = backupPath(file);
  try {
    await writeWhole(backup, content);
  } catch (error) {
    console.error('No backup copy:', error);
    return false;
  }
  // It is as old as its content: after a crash, the newest copy is the one that is offered first.
  await fs.utimes(backup, new Date(), status.mtimeMs / 1000).catch(() => {});
  await hideOnWindows(backup, 'backup');
  return true;
}

/** The user may write the file, but no other beside it; or the name of the other would be longer than names can be. */
const needsOtherPlace = ['EACCES', 'EPERM', 'EROFS', 'ENAMETOOLONG'];

/** Writes the new content whole to where opening the file finds it after a crash; fails when there is no room. */
async function keepNewContent(file: string, bytes: Buffer): Promise<string> {
  const [beside, distant] = savePaths(file);
  try {
    await writeWhole(beside, bytes);
    return beside;
  } catch (error) {
    if (!needsOtherPlace.includes((error as NodeJS.ErrnoException).code!)) throw error;
  }
  await writeWhole(distant, bytes);
  return distant;
}

/** The old content is as old as before: drafts that are newer than that are still offered. */
async function putBack(file: string, old: Buffer | null, status: FileStatus | null, copy: string): Promise<void> {
  if (!old || !status) return fs.rm(file, { force: true });
  // The program can be killed before the file has its old time again: until then, the new content has to look newer.
  await fs.utimes(copy, new Date(), new Date(Date.now() + anHour));
  await writeThrough(file, old);
  await fs.utimes(file, new Date(), status.mtimeMs / 1000);
}

/** Writes the new content, or puts the old one back and fails with the file's new status. */
async function replaceContent(
  file: string,
  bytes: Buffer,
  old: Buffer | null,
  status: FileStatus | null,
  copy: string,
): Promise<void> {
  let opened = false;
  try {
    await writeThrough(file, bytes, () => {
      opened = true;
    });
  } catch (error) {
    if (!opened) throw error;
    // Others may have taken the room for it meanwhile. The new content is still whole beside the file.
    await putBack(file, old, status, copy).catch(console.error);
    throw Object.assign(error as Error, { stat: await statusOf(file) });
  }
}

/** Whether a file has its old content and time: the new content, which lies beside it, is of no use then. */
async function isAsBefore(file: string, old: Buffer | null, status: FileStatus | null): Promise<boolean> {
  const current = await statusOf(file);
  if (!old || !status || !current) return !old && !current;
  // An earlier save may have left only a part of the document there.
  if (!isWhole(old)) return false;
  // Times are put back to the microsecond.
  return Math.abs(current.mtimeMs - status.mtimeMs) < 0.01 && old.equals(await fs.readFile(file));
}

/**
 * Writes in place, so that the file keeps its rights, its links and those who watch it. The new content stays whole
 * beside it until the file holds either that or the old content again.
 */
async function write(
  file: string,
  bytes: Buffer,
  old: Buffer | null,
  prepare: () => Promise<void> = async () => {},
): Promise<FileStatus> {
  const before = await statusOf(file);
  const copy = await keepNewContent(file, bytes);
  const dropCopy = (): Promise<void> => fs.rm(copy, { force: true }).catch(() => {});
  try {
    await prepare();
    for (let trial = 0; trial < writingTrials; trial++) {
      await replaceContent(file, bytes, old, before, copy);
      const status = await fs.stat(file);
      if (!bytes.equals(await fs.readFile(file))) continue;
      await dropCopy();
      return status;
    }
  } catch (error) {
    if (await isAsBefore(file, old, before).catch(() => false)) await dropCopy();
    throw error;
  }
  throw new Error('all saving trials failed');
}

async function saveNow(
  fileObject: FileObject,
  data: string,
  origStat?: FileStatus | null,
  overwrite = false,
  defEnc?: string,
): Promise<FileStatus> {
  const file = fileObject.path;
  if (!checkFileContent(data) || isInAppFolder(file)) throw new Error('Invalid file data');
  const encoding = (defEnc ?? fileObject.encoding ?? 'utf8') as BufferEncoding;
  const current = await statusOf(file);
  if (current && !overwrite && isConflict(origStat, current)) throw new Error('conflict');

  const old = current && (await fs.readFile(file));
  const isBackupWanted = !overwrite && !fileObject.keepsBackup && settings.enableStoreBkp;
  let hasBackup = false;
  const status = await write(file, Buffer.from(data, encoding), old, async () => {
    hasBackup = !!old && isBackupWanted && (await keepBackup(file, old, current));
  });
  if (hasBackup) await fs.rm(oldBackupPath(file), { force: true }).catch(() => {});
  return status;
}

/** The newest write of each file that is being written. */
const writes = new Map<string, Promise<unknown>>();

/** Resolves when a file holds what it was last to hold: whoever reads it earlier finds half of it. */
export const whenWritten = async (file: string): Promise<void> => {
  await Promise.allSettled([writes.get(path.resolve(file))]);
};

/** Two windows may save the same file at once: the second has to find out what the first has written. */
export async function inTurn<T>(name: string, work: () => Promise<T>): Promise<T> {
  const file = path.resolve(name);
  const write = whenWritten(file).then(work);
  writes.set(file, write);
  try {
    return await write;
  } finally {
    if (writes.get(file) === write) writes.delete(file);
  }
}

export const saveFile: typeof saveNow = (fileObject, ...content) =>
  inTurn(fileObject.path, () => saveNow(fileObject, ...content));

/** Exports: no conflict test and no backup copy, but a failure leaves what was there. */
export async function writeFile(file: string, data: string, enc: string): Promise<void> {
  if (!checkExportContent(file, data, enc) || isInAppFolder(file)) throw new Error('Invalid file data');
  await inTurn(file, async () => {
    const old = (await statusOf(file)) ? await fs.readFile(file) : null;
    await write(file, Buffer.from(data, enc as BufferEncoding), old);
  });
}

/** Deletes drafts and other files of the editor; whatever does not look like one stays. */
export async function deleteFile(file: string): Promise<void> {
  const handle = await fs.open(file, 'r');
  const start = Buffer.alloc(16);
  let length = 0;
  try {
    ({ bytesRead: length } = await handle.read(start, 0, start.length, 0));
  } finally {
    await handle.close();
  }
  if (checkFileContent(start.subarray(0, length)) && !isInAppFolder(file)) await fs.rm(file);
}
