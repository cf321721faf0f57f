import { existsSync } from 'node:fs';
import fs from 'node:fs/promises';
import path from 'node:path';
import { backupPath, draftPath, firstFreeDraft, hideOnWindows, oldDraftPath, savePaths } from './companionFiles';
import { checkFileContent, isInAppFolder } from './fileContent';
import { type FileObject, whenWritten } from './saving';
import { writeWhole } from './wholeFiles';

interface Draft {
  data: string;
  created: number;
  modified: number;
  path: string;
  /** What a save has left beside the file: it stays there when it is taken over. */
  isBackup: boolean;
}

export const getDraftFileName = (fileObject: FileObject): string => firstFreeDraft(fileObject.path);

/** Writes the unsaved state of a document beside its file; one document keeps rewriting the same draft. */
export async function saveDraft(fileObject: FileObject, data: string): Promise<string> {
  const draft = fileObject.draftFileName ?? getDraftFileName(fileObject);
  if (!checkFileContent(data) || isInAppFolder(draft)) throw new Error('Invalid file data');
  await writeWhole(draft, Buffer.from(data));
  await hideOnWindows(draft, 'draft');
  return draft;
}

/** The numbers of the drafts that are there. Windows end in any order, which leaves gaps between them. */
async function existing(file: string, name: (file: string, index: number) => string): Promise<number[]> {
  const files = await fs.readdir(path.dirname(file)).catch(() => []);
  const numbers = new Set(files.map(other => Number(/_(\d+)\.\w+$/.exec(other)?.[1] ?? 0)));
  return [...numbers].sort((a, b) => a - b).filter(index => existsSync(name(file, index)));
}

/** An earlier edition named drafts differently: they get the present name, and never replace another draft. */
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
    if (size) return [{ data: await fs.readFile(path, 'utf8'), created: ctimeMs, modified: mtimeMs, path, isBackup }];
    // Every copy appears with its content: a crash of the system has emptied this one.
    await fs.rm(path);
    return [];
  } catch {
    return [];
  }
}

/** `withBackup` adds the content before the last save, for a file that has been damaged since. */
export async function getFileDrafts(fileObject: FileObject, withBackup = false): Promise<Draft[]> {
  await whenWritten(fileObject.path);
  const paths = (await existing(fileObject.path, draftPath)).map(index => draftPath(fileObject.path, index));
  paths.push(...(await adoptOldDrafts(fileObject.path)));
  const drafts = paths.map(path => readDraft(path));
  const backups = [...savePaths(fileObject.path), ...(withBackup ? [backupPath(fileObject.path)] : [])];
  drafts.push(...backups.map(path => readDraft(path, true)));
  return (await Promise.all(drafts)).flat();
}
