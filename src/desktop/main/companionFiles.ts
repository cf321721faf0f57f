import { createHash } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import { getAppDataFolder } from '../platform/folders';
import { runProgram } from '../platform/runProgram';

/**
 * The files that the program keeps beside a diagram: drafts of unsaved work, a copy of the previous content and, during
 * a save, one of the new content and a lock.
 */

const DRAFT_PREFIX = '.$';
export const DRAFT_EXT = '.dtmp';
const OLD_DRAFT_PREFIX = '~$';
const BKP_PREFEX = '.$';
const BKP_EXT = '.bkp';
const OLD_BKP_PREFEX = '~$';
const SAVE_EXT = '.save';
const LOCK_EXT = '.lock';

/** Names have 255 of these at most: names of companions are longer, by up to 15 while these are being written. */
const measure = (text: string): number => (process.platform === 'win32' ? text.length : Buffer.byteLength(text));
const longestName = 244;
const shortenedName = 240;

/** The companions of a document with a very long name have a part of that, and what tells it from others like it. */
function getShortName(name: string): string {
  if (measure(name) <= longestName) return name;
  const { ext } = path.parse(name);
  const end = `~${createHash('sha256').update(name).digest('hex').slice(0, 8)}${measure(ext) < 20 ? ext : ''}`;
  const letters = [...name];
  while (measure(letters.join('') + end) > shortenedName) letters.pop();
  return letters.join('') + end;
}

const beside = (file: string, prefix: string, end: string): string =>
  path.join(path.dirname(file), prefix + getShortName(path.basename(file)) + end);

/** The first draft has no number, the next ones "_1", "_2" … */
const numbered = (index: number): string => (index ? `_${index}` : '') + DRAFT_EXT;

export const draftPath = (file: string, index: number): string => beside(file, DRAFT_PREFIX, numbered(index));
export const oldDraftPath = (file: string, index: number): string => beside(file, OLD_DRAFT_PREFIX, numbered(index));
export const backupPath = (file: string): string => beside(file, BKP_PREFEX, BKP_EXT);
export const oldBackupPath = (file: string): string => beside(file, OLD_BKP_PREFEX, BKP_EXT);

export const lockPath = (file: string): string => beside(file, DRAFT_PREFIX, LOCK_EXT);

/** Where the new content lies during a save: beside the file or, where that can't be, in the program's own folder. */
export const savePaths = (file: string): [beside: string, distant: string] => {
  const key = createHash('sha256').update(path.resolve(file)).digest('hex');
  return [beside(file, DRAFT_PREFIX, SAVE_EXT), path.join(getAppDataFolder(), key + SAVE_EXT)];
};

/**
 * The document beside which a save has left its new content; null for other files. Where its name was too long, this one
 * has the same lock.
 */
export function findSavedDocument(copy: string): string | null {
  const name = path.basename(copy);
  const isCopy = name.startsWith(DRAFT_PREFIX) && name.endsWith(SAVE_EXT);
  return isCopy ? path.join(path.dirname(copy), name.slice(DRAFT_PREFIX.length, -SAVE_EXT.length)) : null;
}

export function firstFreeDraft(file: string): string {
  for (let index = 0; ; index++) {
    const draft = draftPath(file, index);
    if (!fs.existsSync(draft)) return draft;
  }
}

/** A leading dot hides a file everywhere but on Windows. `kind` is "backup" or "draft". */
export async function hideOnWindows(file: string, kind: string): Promise<void> {
  if (process.platform !== 'win32') return;
  try {
    await runProgram('attrib', ['+h', file]);
  } catch (error) {
    console.error(`hiding ${kind} file error: `, error);
  }
}
