import fs from 'node:fs/promises';
import { backupPath, findSavedDocument, hideOnWindows, oldBackupPath } from './companionFiles';
import { isOthersDraft } from './draftOwners';
import { checkExportContent, checkFileContent, isInAppFolder, isWhole } from './fileContent';
import { whenUnlocked, withLock } from './fileLocks';
import { ConflictError, type FileStatus, isConflict, type Present, readPresent, replaceFile } from './replaceFile';
import { settings } from './settings';
import { inTurn, whenDone } from './turns';
import { writeWhole } from './wholeFiles';

/** Every write of a diagram. */

export interface FileObject {
  path: string;
  name: string;
  type?: string;
  encoding?: string;
  draftFileName?: string;
  /** The backup copy holds more than the file, which has been damaged. */
  keepsBackup?: string;
}

/** A backup copy is a service: its failure never keeps the document from being saved. */
async function keepBackup(file: string, { content, status }: Present): Promise<boolean> {
  // After a crash, the file can be cut short while the backup copy still holds all of the document.
  if (!isWhole(content)) return false;
  const backup = backupPath(file);
  try {
    await writeWhole(backup, content, status);
  } catch (error) {
    console.error('No backup copy:', error);
    return false;
  }
  // It is as old as its content: after a crash, the newest copy is the one that is offered first.
  await fs.utimes(backup, new Date(), status.mtimeMs / 1000).catch(() => {});
  await hideOnWindows(backup, 'backup');
  return true;
}

/** The file had been moved away or deleted since the window read it, and is there again. */
type Saved = FileStatus & { wasGone?: boolean };

async function saveNow(
  fileObject: FileObject,
  data: string,
  origStat?: FileStatus | null,
  overwrite = false,
  defEnc?: string,
): Promise<Saved> {
  const file = fileObject.path;
  if (!checkFileContent(data) || isInAppFolder(file)) throw new Error('Invalid file data');
  const encoding = (defEnc ?? fileObject.encoding ?? 'utf8') as BufferEncoding;
  const old = await readPresent(file);
  if (old && !overwrite && isConflict(origStat, old.status)) throw new ConflictError();

  const isBackupWanted = !overwrite && !fileObject.keepsBackup && settings.enableStoreBkp;
  let hasBackup = false;
  const prepare = async (): Promise<void> => {
    hasBackup = !!old && isBackupWanted && (await keepBackup(file, old));
  };
  const status = await replaceFile(file, Buffer.from(data, encoding), old, { isForced: overwrite, prepare });
  if (hasBackup) await fs.rm(oldBackupPath(file), { force: true }).catch(() => {});
  return !old && origStat && !overwrite ? Object.assign(status, { wasGone: true }) : status;
}

/** One work on a file after the other, whichever window or program asks for it. */
export const workAlone = <T>(file: string, work: () => Promise<T>): Promise<T> =>
  inTurn(file, () => withLock(file, work));

/** Whoever reads a file while somebody writes it finds half of it. */
export const readFile = (file: string, encoding: BufferEncoding): Promise<string> =>
  workAlone(file, () => fs.readFile(file, encoding));

/** Resolves when nobody writes a file. The next write may begin at once. */
export async function whenWritten(file: string): Promise<void> {
  await whenDone(file);
  await whenUnlocked(file);
}

export const saveFile: typeof saveNow = (fileObject, ...content) =>
  workAlone(fileObject.path, () => saveNow(fileObject, ...content));

/** Exports: no conflict test and no backup copy, but a failure leaves what was there. */
export async function writeFile(file: string, data: string, enc: string): Promise<void> {
  if (!checkExportContent(file, data, enc) || isInAppFolder(file)) throw new Error('Invalid file data');
  const bytes = Buffer.from(data, enc as BufferEncoding);
  await workAlone(file, async () => replaceFile(file, bytes, await readPresent(file), { isForced: true }));
}

async function deleteNow(file: string, modified?: number): Promise<void> {
  const handle = await fs.open(file, 'r');
  const start = Buffer.alloc(16);
  let length = 0;
  let mtimeMs = 0;
  try {
    ({ bytesRead: length } = await handle.read(start, 0, start.length, 0));
    ({ mtimeMs } = await handle.stat());
  } finally {
    await handle.close();
  }
  const isMeant = modified === undefined || modified === mtimeMs;
  const isOwn = checkFileContent(start.subarray(0, length)) && !isInAppFolder(file);
  if (isMeant && isOwn && !(await isOthersDraft(file))) await fs.rm(file);
}

/**
 * Deletes drafts and other files of the editor; whatever does not look like one stays, and so do others' drafts. With
 * `modified`, what somebody has written there since that time stays too.
 */
export function deleteFile(file: string, modified?: number): Promise<void> {
  const document = findSavedDocument(file);
  // A save that is running may have nothing else on the disk.
  return document ? workAlone(document, () => deleteNow(file, modified)) : deleteNow(file, modified);
}
