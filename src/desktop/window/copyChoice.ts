import { readOrigin, splitDraft } from './draftOrigin';

/** Other states of a file: drafts of unsaved work, and what saves have left behind. */
export interface Copy {
  data: string;
  modified: number;
  /** When the system last noted a change of the copy itself. */
  created?: number;
  /** The time that the copy has on disk, where another one is shown. */
  mtimeMs?: number;
  path: string;
  isBackup: boolean;
  /** After a crash, several windows ask at once: the name of the file tells them apart. */
  title?: string;
  /** The number of the first page with changes. */
  changedPage?: number;
  /** Set for a draft in the database, whose key is the path then. */
  isStored?: boolean;
  /** The file as the draft was made from it, if somebody has changed it since. */
  before?: { mtimeMs: number; data: string };
}

/** What the file holds now. */
export interface Present {
  data: string;
  /** Null for a file that is gone. */
  stat: { mtimeMs: number } | null;
  /** It holds less of the document than it should. */
  isDamaged: boolean;
}

/** Whether a draft that was made from one content has changes that another lacks. */
export type ChangeTest = (data: string, before: string, present: string) => boolean;

/** The copy if it may hold something that the file lacks. */
export function compareCopy(copy: Copy, { data: present, stat, isDamaged }: Present, isNew: ChangeTest): Copy | null {
  const { data, origin } = splitDraft(copy.data);
  // A save that is taken back gives its copy a time to come, so that it looks newer than the file in any case.
  const { modified, created = modified } = copy;
  const own = { ...copy, data, modified: Math.min(modified, created), mtimeMs: modified };
  if (isDamaged || !stat) return own;
  if (data === present) return null;
  if (origin?.mtimeMs === stat.mtimeMs) return own;
  const before = origin && readOrigin(origin);
  if (!before) return copy.modified >= stat.mtimeMs ? own : null;
  if (before === present) return own;
  if (!isNew(data, before, present)) return null;
  return { ...own, before: { mtimeMs: origin.mtimeMs, data: before } };
}

/**
 * What somebody was saving when his program or computer failed, which has left the file damaged. `known` is the time of
 * the version that this window has read: older copies are of older saves.
 */
export const findInterruptedSaves = (copies: Copy[], known: number): Copy[] =>
  copies.filter(({ isBackup, modified }) => isBackup && modified > known).sort((a, b) => b.modified - a.modified);
