import fs from 'node:fs/promises';
import path from 'node:path';
import { backupPath, firstFreeDraft, hideOnWindows, oldBackupPath } from './companionFiles';
import { checkExportContent, checkFileContent, isInAppFolder } from './fileContent';
import { settings } from './settings';

/**
 * Every write of a diagram. A save reaches the disk before it is reported, is read back and compared, and leaves the
 * old content whole on disk at every moment: in the file, in its backup copy or in a draft that is offered again.
 */

export interface FileObject {
  path: string;
  name: string;
  type?: string;
  encoding?: string;
  draftFileName?: string;
}

/** A file's status as the window keeps it and sends it back. */
interface FileStatus {
  mtimeMs: number;
  ctimeMs: number;
  size: number;
}

const writingTrials = 3;

async function statusOf(file: string): Promise<FileStatus | null> {
  try {
    return await fs.stat(file);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return null;
    throw error;
  }
}

/** Writes and waits until the bytes are on the disk; `opened` tells that the old content is gone. */
async function writeThrough(file: string, bytes: Buffer, opened: () => void = () => {}): Promise<void> {
  const { O_CREAT, O_TRUNC, O_WRONLY, O_SYNC = 0 } = fs.constants;
  const handle = await fs.open(file, O_CREAT | O_TRUNC | O_WRONLY | O_SYNC);
  opened();
  try {
    await handle.writeFile(bytes);
    await handle.sync();
  } finally {
    await handle.close();
  }
}

/** Without a known status the window has never read what is there now. */
const isConflict = (known: FileStatus | null | undefined, current: FileStatus): boolean =>
  known?.mtimeMs !== current.mtimeMs || (known.size !== undefined && known.size !== current.size);

/** A backup copy is a service: its failure never keeps the document from being saved. */
async function keepBackup(file: string, content: Buffer): Promise<boolean> {
  const backup = backupPath(file);
  try {
    await writeThrough(backup, content);
  } catch (error) {
    console.error('No backup copy:', error);
    return false;
  }
  await hideOnWindows(backup, 'backup');
  return true;
}

/** Stands in for the backup copy while the file is being written; opening the file offers it after a crash. */
async function keepSafetyCopy(file: string, content: Buffer): Promise<string | null> {
  const copy = firstFreeDraft(file);
  try {
    await writeThrough(copy, content);
    return copy;
  } catch {
    await fs.rm(copy, { force: true }).catch(() => {});
    return null;
  }
}

/** Writes the new content, or puts the old one back and fails with the file's new status. */
async function replaceContent(file: string, bytes: Buffer, old: Buffer | null): Promise<void> {
  let opened = false;
  try {
    await writeThrough(file, bytes, () => {
      opened = true;
    });
  } catch (error) {
    if (!opened) throw error;
    if (old) await writeThrough(file, old);
    else await fs.rm(file, { force: true });
    throw Object.assign(error as Error, { stat: await statusOf(file) });
  }
}

async function write(file: string, bytes: Buffer, old: Buffer | null): Promise<FileStatus> {
  for (let trial = 0; trial < writingTrials; trial++) {
    await replaceContent(file, bytes, old);
    const status = await fs.stat(file);
    if (bytes.equals(await fs.readFile(file))) return status;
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

  const old = current ? await fs.readFile(file) : null;
  const hasBackup = !!old && !overwrite && settings.enableStoreBkp && (await keepBackup(file, old));
  const safetyCopy = old && !hasBackup ? await keepSafetyCopy(file, old) : null;
  const dropSafetyCopy = async (): Promise<void> => {
    if (safetyCopy) await fs.rm(safetyCopy, { force: true }).catch(() => {});
  };
  const status = await write(file, Buffer.from(data, encoding), old).catch(async error => {
    // The old content is back in its place, or has never left it.
    if (old?.equals(await fs.readFile(file).catch(() => Buffer.alloc(0)))) await dropSafetyCopy();
    throw error;
  });
  await dropSafetyCopy();
  if (hasBackup) await fs.rm(oldBackupPath(file), { force: true }).catch(() => {});
  return status;
}

/** The newest save of each file that is being written. */
const saves = new Map<string, Promise<FileStatus>>();

/** Two windows may save the same file at once: the second has to find out what the first has written. */
export const saveFile: typeof saveNow = async (fileObject, ...content) => {
  const file = path.resolve(fileObject.path);
  const save = Promise.allSettled([saves.get(file)]).then(() => saveNow(fileObject, ...content));
  saves.set(file, save);
  try {
    return await save;
  } finally {
    if (saves.get(file) === save) saves.delete(file);
  }
};

/** Exports: no conflict test and no backup copy, but a failure leaves what was there. */
export async function writeFile(file: string, data: string, enc: string): Promise<void> {
  if (!checkExportContent(file, data, enc) || isInAppFolder(file)) throw new Error('Invalid file data');
  const old = (await statusOf(file)) ? await fs.readFile(file) : null;
  await replaceContent(file, Buffer.from(data, enc as BufferEncoding), old);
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
