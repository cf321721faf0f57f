import type { App } from '../../app/App';
import { releaseDraft, takeDraft } from '../../app/files/draftClaims';
import { explainUnreadable } from '../../app/import/explainFailure';
import { qzResources } from '../../core/util/qzResources';
import { unlessGivenUp } from '../../editor/ui/LongWork';
import { requestSync } from './bridge';
import { findCopies, offerCopies, readInterruptedSave, readStoredDrafts } from './copies';
import type { Copy, Present } from './copyChoice';
import { hasLostLetters } from './fileFaults';
import { baseName, type Diagram, isReadable, isUnread, readDiagram } from './readDiagram';

/** Where a document lies on disk. */
export interface FileObject {
  path: string;
  name: string;
  type: string;
  encoding?: string;
  draftFileName?: string;
  /** The backup copy holds more than the damaged file, for the next save or for all. */
  keepsBackup?: 'once' | 'always';
}

export interface ReadResult extends Diagram {
  fileObject: FileObject;
  /** Null for a file that is gone and has left unsaved work behind. */
  stat: { mtimeMs: number } | null;
  /** What is on disk when the data is that of a draft. */
  storedData: string | null;
  /** The data is that of this draft in the database. */
  draftId: string | null;
  isWritable: boolean;
  /** The data is that of a draft, and the file has been changed since that was made. */
  isOutdated?: boolean;
}

const createFileObject = (path: string): FileObject => ({ path, name: baseName(path), type: 'utf-8' });

interface Content {
  diagram: Diagram;
  /** Why nothing could be read. */
  failure: unknown;
  /** The file holds less of the document than it should. */
  isDamaged: boolean;
  isWritable: boolean;
}

async function readContent(ui: App, path: string): Promise<Content> {
  let failure: unknown = null;
  const reading = readDiagram(ui, path).catch((error): Diagram => {
    if (isUnread(error)) throw error;
    failure = error;
    return { data: '', isConverted: false };
  });
  const [diagram, isWritable] = await Promise.all([
    reading,
    requestSync<boolean>({ action: 'isFileWritable', file: path }),
  ]);
  const isDamaged = !!failure || !!diagram.loss || (!diagram.isConverted && !(await isReadable(ui, diagram.data)));
  return { diagram, failure, isDamaged, isWritable };
}

/** What a file holds, without its drafts. */
const createResult = (
  fileObject: FileObject,
  stat: ReadResult['stat'],
  { diagram, isWritable }: Content,
): ReadResult => ({ ...diagram, fileObject, stat, storedData: null, draftId: null, isWritable });

interface Found {
  result: ReadResult;
  present: Present;
  copies: Copy[];
  /** Why the file holds nothing. */
  failure: unknown;
}

/** Reads a file, and the drafts of it. */
async function findVersions(ui: App, path: string): Promise<Found> {
  const fileObject = createFileObject(path);
  // The database answers while the file is being read.
  const storedDrafts = readStoredDrafts(ui, path);
  let absence: unknown = null;
  const stat = await requestSync({ action: 'fileStat', file: path }).catch(error => {
    if (error.code !== 'ENOENT') throw error;
    absence = hasLostLetters(path) ? { code: 'EILSEQ' } : error;
    return null;
  });
  const nothing: Content = {
    diagram: { data: '', isConverted: false },
    failure: absence,
    isDamaged: false,
    isWritable: true,
  };
  const content = stat ? await readContent(ui, path) : nothing;
  const { diagram, failure, isDamaged } = content;
  // A damaged file is newer than everything that holds more of the document.
  const present = { data: diagram.data, stat, isDamaged };
  const copies = await findCopies(ui, fileObject, present, storedDrafts);
  return { result: createResult(fileObject, stat, content), present, copies, failure };
}

/** Reads a file that is opened, and offers the drafts of it. */
export async function readGraphFile(ui: App, path: string): Promise<ReadResult> {
  const { result, present, copies, failure } = await unlessGivenUp(findVersions(ui, path));
  const { fileObject, data, stat } = result;
  const { isDamaged } = present;
  const copy = copies.length ? await offerCopies(ui, copies, present) : null;
  if (isDamaged && copies.length) fileObject.keepsBackup = copy ? 'once' : 'always';
  if (!copy && failure) throw failure;
  // An empty file is a document that somebody is about to begin.
  if (!copy) return data.trim() ? result : { ...result, data: ui.emptyDiagramXml };
  // Another window may have gone on with the same draft: this one writes its own.
  const isOwn = !copy.isBackup && (await takeDraft(copy.path));
  if (isOwn && !copy.isStored) fileObject.draftFileName = copy.path;
  const { before } = copy;
  return {
    ...result,
    data: copy.data,
    loss: undefined,
    stat: before ? { mtimeMs: before.mtimeMs } : stat,
    storedData: before?.data ?? (isDamaged ? '' : data),
    isOutdated: !!before,
    draftId: isOwn && copy.isStored ? copy.path.replace('.draft_', '') : null,
  };
}

/** Lets the draft be offered again that a document would have gone on with. */
export function releaseDraftOf({ fileObject, draftId }: ReadResult): void {
  if (fileObject.draftFileName) releaseDraft(fileObject.draftFileName);
  if (draftId) releaseDraft(`.draft_${draftId}`);
}

/**
 * Reads a file without offering anything. `known` is the time of the version that the window has of an open file: what
 * others have made of it since is also found when somebody's program has failed while it was saving.
 */
export async function readLatest(ui: App, path: string, known = Number.POSITIVE_INFINITY): Promise<ReadResult> {
  const fileObject = createFileObject(path);
  const stat = await requestSync({ action: 'fileStat', file: path });
  const content = await readContent(ui, path);
  const { diagram, failure, isDamaged } = content;
  const result = createResult(fileObject, stat, content);
  if (isDamaged) {
    const data = await readInterruptedSave(ui, fileObject, known);
    // What the file has lost would be taken for deleted by somebody.
    if (!data) throw diagram.loss ?? failure ?? explainUnreadable(path, diagram.data);
    return { ...result, data, loss: undefined };
  }
  // The open diagram was in it: another program has left a drawing of its own there.
  if (diagram.isConverted) throw new Error(qzResources.get('notADiagramFile'));
  return result;
}
