import { LocalFile } from '../../app/files/LocalFile';
import { wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { whenIdle } from '../../core/util/whenIdle';
import { hashText } from '../../editor/diff/contentHash';
import { DIFF_REMOVE, DIFF_UPDATE, isContentChanged, isEmpty, type PagePatch } from '../../editor/diff/patchFormat';
import type { DiagramPage } from '../../editor/pages';

/**
 * Programs that don't wait for others, and services that copy files between computers, may write over this window's
 * latest saves a version whose author has never seen them. Compared with the last save, all that was new in it would
 * seem to be removed by him: such a version is merged as what it is, a change of an older one.
 */
interface Save {
  /** The times of the file before and after it. */
  from: number;
  to: number;
  /** The file had been moved away, or its disk or network folder was gone. */
  wasGone: boolean;
  /** Makes the content from before the save the one that differences are told from. */
  restoreShadow: () => void;
  /** How much versions differ from that content. */
  differences: WeakMap<LocalFile, number>;
}

const saves = new WeakMap<LocalFile, Save[]>();

/** The more there are, the slower a service may be. */
const savesKept = 10;
/** Nobody reads, changes and saves a document faster, in milliseconds. */
const shortestEdit = 2000;

/** To be called before a save; the result after it, with the file's new time. */
export function beginSave(file: LocalFile): (to: number, wasGone?: boolean) => void {
  const from = file.stat?.mtimeMs;
  const restoreShadow = file.rememberShadow();
  return (to, wasGone = false) => {
    if (!from) return;
    const save: Save = { from, to, wasGone, restoreShadow, differences: new WeakMap() };
    saves.set(file, [...(saves.get(file) ?? []), save].slice(-savesKept));
  };
}

/** The saves that the author of a version of that time may not have seen, the first one first. */
function findUnseen(file: LocalFile, time: number): Save[] {
  const unseen = saves.get(file)?.filter(({ to }) => time < to + shortestEdit) ?? [];
  if (!unseen.length) return [];
  const [{ from, wasGone }] = unseen;
  // With its disk, a file comes back as it was. Otherwise, an older version was put back, mostly on purpose.
  return time > from || (wasGone && time === from) ? unseen : [];
}

const lengths = new WeakMap<PagePatch, number>();

/** How much a version differs from the shadow pages. */
function measure(file: LocalFile, version: LocalFile): number {
  const patch = file.compareVersion(version);
  const length = lengths.get(patch) ?? JSON.stringify(patch).length;
  lengths.set(patch, length);
  return length;
}

/** How much it differs from what was there before a save. */
function measureFormer(file: LocalFile, version: LocalFile, { restoreShadow, differences }: Save): number {
  const known = differences.get(version);
  if (known !== undefined) return known;
  const keepShadow = file.rememberShadow();
  restoreShadow();
  const difference = measure(file, version);
  keepShadow();
  differences.set(version, difference);
  return difference;
}

/**
 * A version was made from what it differs least from. Its author may have seen a save all the same, as when two people
 * save at once and the second one merges: what this window has drawn since would seem to be removed by him.
 */
function restoreOrigin(file: LocalFile, version: LocalFile, unseen: Save[]): boolean {
  let origin: Save | null = null;
  let least = measure(file, version);
  for (const save of unseen.toReversed()) {
    const difference = measureFormer(file, version, save);
    if (difference > least) continue;
    origin = save;
    least = difference;
  }
  origin?.restoreShadow();
  return origin !== null;
}

/** Which texts have been in the file since it was opened, the latest last. All of them would fill the memory in a day. */
const knownContents = new WeakMap<LocalFile, string[]>();

const identify = (text: string): string => `${text.length} ${hashText(text)}`;

const identities = new WeakMap<LocalFile, string>();

/** The text of a version stays the same, and takes long to be read. */
function identifyVersion(version: LocalFile): string {
  const identity = identities.get(version) ?? identify(version.getData());
  identities.set(version, identity);
  return identity;
}

/** Waits for a pause: to read a large text takes a while. */
function rememberContent(file: LocalFile): void {
  whenIdle(() => {
    const content = identify(file.shadowData ?? file.getData());
    const known = knownContents.get(file) ?? [];
    if (known.at(-1) !== content) knownContents.set(file, [...known, content]);
  });
}

wrap(
  LocalFile.prototype,
  'setShadowData',
  previous =>
    function (this: LocalFile, data) {
      previous.call(this, data);
      rememberContent(this);
    },
);

/**
 * An older copy of the file, such as a backup, has taken its place. Programs that copy files may give it a new time: then
 * only what has been in the file tells.
 */
function isOlderCopy(file: LocalFile, version: LocalFile): boolean {
  const known = knownContents.get(file) ?? [];
  const place = known.lastIndexOf(identifyVersion(version));
  // What came after it is newer, should it return.
  if (place >= 0) known.length = place;
  else if (!(version.stat?.mtimeMs < file.stat?.mtimeMs)) return false;
  // Two saves may differ in nothing but the place that was on view.
  return !isEmpty(file.compareVersion(version));
}

/**
 * Somebody has worked on a copy of the file and put it in its place, or has taken back what this window saved: then the
 * version is nearer to what was there before the last save that changed something. Gives that save.
 */
function findMissingSave(file: LocalFile, version: LocalFile): Save | null {
  const difference = measure(file, version);
  for (const save of saves.get(file)?.toReversed() ?? []) {
    const before = measureFormer(file, version, save);
    if (before !== difference) return before < difference ? save : null;
  }
  return null;
}

/** The last save with what others have done besides: undo brings back what they lack, and leaves them their own work. */
function addMissingSave(file: LocalFile, version: LocalFile, save: Save): DiagramPage[] {
  const { ui } = file;
  const saved = file.getShadowPages();
  const keepShadow = file.rememberShadow();
  save.restoreShadow();
  const former = file.getShadowPages();
  keepShadow();
  const own = ui.diffPages(former, saved);
  const theirs = ui.diffPages(former, version.getShadowPages());
  for (const [id, { cells }] of Object.entries(own[DIFF_UPDATE] ?? {})) {
    const changes = theirs[DIFF_UPDATE]?.[id]?.cells?.[DIFF_UPDATE] ?? {};
    for (const [cell, change] of Object.entries(cells?.[DIFF_UPDATE] ?? {}))
      if (isContentChanged(change)) delete changes[cell];
  }
  return ui.patchPages(ui.clonePages(saved), theirs, false, own);
}

/** Nothing of what was drawn is left: somebody has saved another document under this name, whose version is nowhere else. */
function isOtherDocument(file: LocalFile, version: LocalFile): boolean {
  const { ui } = file;
  const former = file.getShadowPages();
  const patch = file.compareVersion(version);
  let hasDrawing = false;
  for (const page of former) {
    const layers = ui.updatePageRoot(page).root?.children ?? [];
    const drawn = layers.flatMap(({ children }) => children ?? []);
    hasDrawing ||= drawn.length > 0;
    if (patch[DIFF_REMOVE]?.includes(page.getId())) continue;
    const removed = new Set(patch[DIFF_UPDATE]?.[page.getId()]?.cells?.[DIFF_REMOVE]);
    if (drawn.some(cell => !removed.has(cell.getId()!))) return false;
  }
  return hasDrawing;
}

/** What the user has to know of a version that takes the place of a newer or another one; undo brings that back. */
function findNotice(file: LocalFile, version: LocalFile): string | null {
  if (isOlderCopy(file, version)) return 'olderVersionShown';
  const missing = findMissingSave(file, version);
  if (!missing) return null;
  version.pagesBehind = addMissingSave(file, version, missing);
  return 'lastSaveMissing';
}

wrap(
  LocalFile.prototype,
  'mergeFile',
  previous =>
    function (this: LocalFile, file, success, error, base, immediate) {
      const version = file as LocalFile;
      const isOther = isOtherDocument(this, version);
      const unseen = isOther ? [] : findUnseen(this, version.stat?.mtimeMs);
      const notice = unseen.length ? null : (findNotice(this, version) ?? (isOther ? 'otherDocumentShown' : null));
      saves.delete(this);
      const wasModified = this.isModified();
      file.isPutBack = notice !== null;
      const isOverwritten = unseen.length > 0 && restoreOrigin(this, version, unseen);
      if (isOverwritten) this.setModified(true);
      const finish = (...results: unknown[]): void => {
        if ((isOverwritten || notice) && !wasModified && isEmpty(this.diffOwnChanges())) {
          this.setModified(false);
          // There is nothing to save, and the message that follows would be gone with it
          this.clearAutosave();
          this.ageStart = null;
        }
        // Where a program has done it that copies files, the newer version would be lost
        if (notice) this.notice = qzResources.get(notice);
        success?.(...results);
        rememberContent(this);
      };
      previous.call(this, file, finish, error, base, immediate);
    },
);
