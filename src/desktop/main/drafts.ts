import { existsSync } from 'node:fs';
import fs from 'node:fs/promises';
import path from 'node:path';
import {
  backupPath,
  DRAFT_EXT,
  draftPath,
  firstFreeDraft,
  hideOnWindows,
  oldDraftPath,
  savePaths,
} from './companionFiles';
import { addOwner, belongsToOthers, isOthersDraft, leftBehindAfter, splitOwner } from './draftOwners';
import { checkFileContent, isInAppFolder } from './fileContent';
import { type FileObject, whenWritten, workAlone } from './saving';
import { inTurn, whenDone } from './turns';
import { UNFINISHED_EXT, writeWhole } from './wholeFiles';

interface Draft {
  data: string;
  created: number;
  modified: number;
  path: string;
  /** What a save has left beside the file: it stays there when it is taken over. */
  isBackup: boolean;
}

/** For plug-ins: `saveDraft` takes a free name itself. */
export const getDraftFileName = (fileObject: FileObject): string => firstFreeDraft(fileObject.path);

/** Makes an empty file under a free name: other programs look for one at the same time. */
async function reserveDraft(file: string): Promise<string> {
  for (let index = 0; ; index++) {
    const draft = draftPath(file, index);
    try {
      await fs.writeFile(draft, '', { flag: 'wx' });
      return draft;
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
    }
  }
}

/**
 * Writes the unsaved state of a document beside its file; one document keeps rewriting the same draft. Nobody would find
 * it beside a file that isn't there.
 */
export async function saveDraft(fileObject: FileObject, data: string): Promise<string> {
  const { path: file, draftFileName } = fileObject;
  if (!checkFileContent(data) || isInAppFolder(file)) throw new Error('Invalid file data');
  return inTurn(draftPath(file, 0), async () => {
    const rights = await fs.stat(file);
    const isKept = !!draftFileName && existsSync(draftFileName) && !(await isOthersDraft(draftFileName));
    const draft = isKept ? draftFileName : await reserveDraft(file);
    try {
      await writeWhole(draft, Buffer.from(addOwner(data)), rights);
    } catch (error) {
      if (!isKept) await fs.rm(draft, { force: true });
      throw error;
    }
    await hideOnWindows(draft, 'draft');
    return draft;
  });
}

/** The numbers of the drafts that are there. Windows end in any order, which leaves gaps between them. */
async function existing(file: string, name: (file: string, index: number) => string): Promise<number[]> {
  const files = await fs.readdir(path.dirname(file)).catch(() => []);
  const numbers = new Set(files.map(other => Number(/_(\d+)\.\w+$/.exec(other)?.[1] ?? 0)));
  return [...numbers].sort((a, b) => a - b).filter(index => existsSync(name(file, index)));
}

/** Drafts whose names begin with "~$" get a name as all others have, and never replace another draft. */
async function adoptOldDrafts(file: string): Promise<string[]> {
  const adopted: string[] = [];
  for (const index of await existing(file, oldDraftPath)) {
    const wanted = draftPath(file, index);
    const draft = existsSync(wanted) ? firstFreeDraft(file) : wanted;
    await fs.rename(oldDraftPath(file, index), draft);
    adopted.push(draft);
  }
  return adopted;
}

async function readDraft(path: string, isBackup = false): Promise<Draft[]> {
  try {
    const { ctimeMs, mtimeMs, size } = await fs.stat(path);
    if (size) {
      const { data, owner } = splitOwner(await fs.readFile(path, 'utf8'));
      if (belongsToOthers(owner, ctimeMs)) return [];
      return [{ data, created: ctimeMs, modified: mtimeMs, path, isBackup }];
    }
    // Every copy appears with its content: a crash of the system has emptied this one.
    await fs.rm(path);
    return [];
  } catch {
    return [];
  }
}

/** Removes what a crash has left of copies that were being written. Another computer may be writing one right now. */
async function clearParts(file: string): Promise<void> {
  const folder = path.dirname(file);
  const start = path.basename(draftPath(file, 0)).slice(0, -DRAFT_EXT.length);
  for (const name of await fs.readdir(folder).catch(() => [])) {
    if (!name.startsWith(start) || !name.endsWith(UNFINISHED_EXT)) continue;
    const part = path.join(folder, name);
    const isLeft = await fs.stat(part).then(
      ({ mtimeMs }) => Date.now() - mtimeMs > leftBehindAfter,
      () => false,
    );
    if (isLeft) await fs.rm(part, { force: true }).catch(() => {});
  }
}

/** What saves have left behind that were cut off. A copy that belongs to a running save is nobody's to take. */
async function readLeftSaves(file: string): Promise<Draft[]> {
  const paths = savePaths(file).filter(existsSync);
  if (!paths.length) return [];
  return workAlone(file, async () => (await Promise.all(paths.map(path => readDraft(path, true)))).flat());
}

/**
 * Without those on which somebody else is working. `withBackup` adds the content before the last save, for a file that
 * has been damaged since.
 */
export async function getFileDrafts(fileObject: FileObject, withBackup = false): Promise<Draft[]> {
  await Promise.all([whenWritten(fileObject.path), whenDone(draftPath(fileObject.path, 0))]);
  await clearParts(fileObject.path);
  const paths = (await existing(fileObject.path, draftPath)).map(index => draftPath(fileObject.path, index));
  paths.push(...(await adoptOldDrafts(fileObject.path)));
  const drafts = [...paths.map(path => readDraft(path)), readLeftSaves(fileObject.path)];
  if (withBackup) drafts.push(readDraft(backupPath(fileObject.path), true));
  return (await Promise.all(drafts)).flat();
}
