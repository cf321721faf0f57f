import fs from 'node:fs';
import path from 'node:path';

/**
 * Files that appear only when they are whole: until the new content has reached the disk, what was there before stays.
 */

const { O_CREAT, O_WRONLY, O_SYNC = 0 } = fs.constants;

export const UNFINISHED_EXT = '.new';
const unfinished = (file: string): string => file + UNFINISHED_EXT;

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

export async function writeWhole(file: string, bytes: Buffer): Promise<void> {
  const part = unfinished(file);
  try {
    await writeThrough(part, bytes);
    // Some network folders can't replace a file by another.
    await fs.promises.rename(part, file).catch(() => fs.promises.copyFile(part, file));
    await syncNames(path.dirname(file));
  } finally {
    await fs.promises.rm(part, { force: true }).catch(() => {});
  }
}

/** For the program's own small files, which are written in one go between two steps of the program. */
export function writeWholeSync(file: string, content: string | Buffer): void {
  const part = unfinished(file);
  try {
    fs.writeFileSync(part, content, { flush: true });
    fs.renameSync(part, file);
  } finally {
    fs.rmSync(part, { force: true });
  }
}
