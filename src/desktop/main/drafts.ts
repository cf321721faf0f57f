import { existsSync } from 'node:fs';
import fs from 'node:fs/promises';
import { backupPath, draftPath, firstFreeDraft, hideOnWindows, oldDraftPath } from './companionFiles';
import { checkFileContent, isInAppFolder } from './fileContent';
import type { FileObject } from './saving';

interface Draft {
  data: string;
  created: number;
  modified: number;
  path: string;
  /** The content before the last save, which stays when the draft is taken over. */
  isBackup: boolean;
}

export const getDraftFileName = (fileObject: FileObject): string => firstFreeDraft(fileObject.path);

/** Writes the unsaved state of a document beside its file; one document keeps rewriting the same draft. */
export async function saveDraft(fileObject: FileObject, data: string): Promise<string> {
  const draft = fileObject.draftFileName ?? getDraftFileName(fileObject);
  if (!checkFileContent(data) || isInAppFolder(draft)) throw new Error('Invalid file data');
  // The earlier draft stays whole until this one is.
  const unfinished = `${draft}.new`;
  try {
    await fs.writeFile(unfinished, data, 'utf8');
    // Some network folders can't replace a file by another.
    await fs.rename(unfinished, draft).catch(() => fs.copyFile(unfinished, draft));
  } finally {
    await fs.rm(unfinished, { force: true });
  }
  await hideOnWindows(draft, 'draft');
  return draft;
}

/** The names in use, up to the first gap. */
function existing(name: (index: number) => string): string[] {
  const names: string[] = [];
  for (let index = 0; existsSync(name(index)); index++) names.push(name(index));
  return names;
}

/** An earlier edition named drafts differently: they get the present name, and never replace another draft. */
async function adoptOldDrafts(file: string): Promise<string[]> {
  const adopted: string[] = [];
  for (const [index, old] of existing(at => oldDraftPath(file, at)).entries()) {
    const wanted = draftPath(file, index);
    const draft = existsSync(wanted) ? firstFreeDraft(file) : wanted;
    await fs.rename(old, draft);
    adopted.push(draft);
  }
  return adopted;
}

async function readDraft(path: string, isBackup = false): Promise<Draft[]> {
  try {
    const { ctimeMs, mtimeMs } = await fs.stat(path);
    return [{ data: await fs.readFile(path, 'utf8'), created: ctimeMs, modified: mtimeMs, path, isBackup }];
  } catch {
    return [];
  }
}

export async function getFileDrafts(fileObject: FileObject, withBackup = false): Promise<Draft[]> {
  const paths = existing(index => draftPath(fileObject.path, index));
  paths.push(...(await adoptOldDrafts(fileObject.path)));
  const drafts = paths.map(path => readDraft(path));
  if (withBackup) drafts.push(readDraft(backupPath(fileObject.path), true));
  return (await Promise.all(drafts)).flat();
}
