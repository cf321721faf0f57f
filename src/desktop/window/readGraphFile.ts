import type { App } from '../../app/App';
import { takeDraft } from '../../app/files/draftClaims';
import { qzResources } from '../../core/util/qzResources';
import { requestSync } from './bridge';
import { findCopies, offerCopies, readStoredDrafts } from './copies';
import { baseName, type Diagram, isReadable, isSystemError, readDiagram } from './readDiagram';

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
  name: string;
  /** What is on disk when the data is that of a draft. */
  storedData: string | null;
  /** The data is that of this draft in the database. */
  draftId: string | null;
  isWritable: boolean;
  /** The data is that of a draft, and the file has been changed since that was made. */
  isOutdated?: boolean;
}

/** Reads a diagram file. Only an opened file, not one that is compared, offers its drafts. */
export async function readGraphFile(ui: App, path: string, isComparing = false): Promise<ReadResult> {
  const fileObject: FileObject = { path, name: baseName(path), type: 'utf-8' };
  // The database answers while the file is being read.
  const storedDrafts = isComparing ? null : readStoredDrafts(ui, path);
  let failure: unknown = null;
  const stat = await requestSync({ action: 'fileStat', file: path }).catch(error => {
    if (isComparing || error.code !== 'ENOENT') throw error;
    failure = error;
    return null;
  });
  const nothing: Diagram = { data: '', isConverted: false };
  const readStored = (): Promise<Diagram> =>
    readDiagram(ui, path).catch(error => {
      if (isComparing || !error || isSystemError(error)) throw error;
      failure = error;
      return nothing;
    });
  const [diagram, isWritable] = stat
    ? await Promise.all([readStored(), requestSync<boolean>({ action: 'isFileWritable', file: path })])
    : [nothing, true];
  const { data, loss } = diagram;
  const result = { ...diagram, fileObject, stat, name: '', storedData: null, draftId: null, isWritable };
  if (!storedDrafts) {
    // What the file has lost would be taken for deleted by somebody.
    if (loss) throw loss;
    // The open diagram was in it: another program has left a drawing of its own there.
    if (diagram.isConverted) throw new Error(qzResources.get('notADiagramFile'));
    return result;
  }
  // A damaged file is newer than everything that holds more of the document.
  const isDamaged = !!stat && (!!failure || !!loss || (!diagram.isConverted && !isReadable(ui, data)));
  const present = { data, stat, isDamaged };
  const copies = await findCopies(ui, fileObject, present, storedDrafts);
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
