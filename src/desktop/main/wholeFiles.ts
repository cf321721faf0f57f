import fs from 'node:fs';
import path from 'node:path';

/**
 * Files that appear only when they are whole: until the new content has reached the disk, what was there before stays.
 */

const { O_CREAT, O_EXCL, O_WRONLY, O_SYNC = 0 } = fs.constants;

export const UNFINISHED_EXT = '.new';
const unfinished = (file: string): string => file + UNFINISHED_EXT;

/** Whose a file is, and what others may do with it. */
export type Rights = Pick<fs.Stats, 'mode' | 'uid' | 'gid'>;

/**
 * Lets nobody read a new file who may not read the one with these rights. Some disks know none, and have the same for all
 * files.
 */
async function giveRights(handle: fs.promises.FileHandle, { mode, uid, gid }: Rights): Promise<void> {
  // Only root can give a file to somebody else.
  const isSameGroup = await handle
    .chown(uid, gid)
    .catch(() => handle.chown(-1, gid))
    .then(
      () => true,
      () => false,
    );
  const forOthers = mode & 0o007;
  const forGroup = isSameGroup ? mode & 0o070 : forOthers << 3;
  await handle.chmod(0o600 | forGroup | forOthers).catch(() => {});
}

/**
 * Writes in place and waits until the bytes are on the disk; gives the status that the file has then. `begin` gets the
 * status right before the old content goes, and may still fail.
 */
export async function writeThrough(
  file: string,
  bytes: Buffer,
  begin: (status: fs.Stats) => void = () => {},
): Promise<fs.Stats> {
  const handle = await fs.promises.open(file, O_CREAT | O_WRONLY | O_SYNC);
  try {
    begin(await handle.stat());
    await handle.truncate();
    await handle.writeFile(bytes);
    await handle.sync();
    return await handle.stat();
  } finally {
    await handle.close();
  }
}

/** Waits until the names in a folder are on the disk, where the system can tell: after a power failure, files have old ones. */
async function syncNames(folder: string): Promise<void> {
  const handle = await fs.promises.open(folder).catch(() => null);
  await handle?.sync().catch(() => {});
  await handle?.close();
}

/** Takes the place of what a crash has left, and of a link that somebody else has put there: writing would follow it. */
async function writeNew(file: string, bytes: Buffer, rights: Rights | null): Promise<void> {
  await fs.promises.rm(file, { force: true }).catch(() => {});
  const handle = await fs.promises.open(file, O_CREAT | O_EXCL | O_WRONLY | O_SYNC, 0o600);
  try {
    if (rights) await giveRights(handle, rights);
    await handle.writeFile(bytes);
    await handle.sync();
  } finally {
    await handle.close();
  }
}

/** The file gets the rights of the document that it is about; without these, it is for the user alone. */
export async function writeWhole(file: string, bytes: Buffer, rights: Rights | null): Promise<void> {
  const part = unfinished(file);
  try {
    await writeNew(part, bytes, rights);
    // Some network folders can't replace a file by another.
    await fs.promises.rename(part, file).catch(() => writeNew(file, bytes, rights));
    await syncNames(path.dirname(file));
  } finally {
    await fs.promises.rm(part, { force: true }).catch(() => {});
  }
}

/** For the program's own small files, which are written in one go between two steps of the program. */
export function writeWholeSync(file: string, content: string | Buffer): void {
  const part = unfinished(file);
  fs.rmSync(part, { force: true });
  try {
    fs.writeFileSync(part, content, { flag: 'wx', flush: true });
    fs.renameSync(part, file);
  } finally {
    fs.rmSync(part, { force: true });
  }
}
