import type { App } from '../../app/App';
import { DraftDialog } from '../../app/dialogs/DraftDialog';
import { claimDraft, getClaimedDrafts } from '../../app/files/draftClaims';
import { qzResources } from '../../core/util/qzResources';
import { requestSync } from './bridge';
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
  stat: { mtimeMs: number; ctimeMs: number } | null;
  name: string;
  /** What is on disk when the data is that of a draft. */
  storedData: string | null;
  /** The data is that of this draft in the database. */
  draftId: string | null;
  isWritable: boolean;
}

interface Draft {
  data: string;
  modified: number;
  path: string;
  isBackup: boolean;
  /** Set for a draft in the database, whose key is the path then. */
  isStored?: boolean;
}

/** Drafts hold the diagram only, but copies of a picture are pictures. What can't be opened is not offered. */
async function readCopy(ui: App, draft: Draft, name: string): Promise<Draft[]> {
  try {
    const data = draft.data.startsWith('<') ? draft.data : (await readDiagram(ui, draft.path, name)).data;
    return isReadable(ui, data) ? [{ ...draft, data }] : [];
  } catch {
    return [];
  }
}

/** The database has the drafts of files beside which nothing can be written. */
const readStoredDrafts = (ui: App, file: string): Promise<Draft[]> =>
  new Promise(resolve => {
    ui.filterDrafts(file, found =>
      resolve(found.map(({ key, data, modified }) => ({ data, modified, path: key, isBackup: false, isStored: true }))),
    );
  });

function deleteDraft(ui: App, { path, isStored }: Draft, done = (): void => {}): void {
  if (isStored) ui.removeDatabaseItem(path, done, done);
  else requestSync({ action: 'deleteFile', file: path }).then(done, done);
}

/** Asks whether to go on with an unsaved state that is newer than the file; null keeps the file as it is. */
function offerDrafts(ui: App, drafts: Draft[], title: string): Promise<Draft | null> {
  return new Promise(resolve => {
    const resume = ui.spinner.pause();
    const answer = (draft: Draft | null): void => {
      resume();
      resolve(draft);
    };
    const dialog = new DraftDialog(ui, {
      title: qzResources.get(title),
      drafts,
      open: draft => {
        ui.hideDialog();
        answer(draft);
      },
      discard: (draft, success) => deleteDraft(ui, draft, success),
      ignore: () => {
        ui.hideDialog();
        answer(null);
      },
    });
    ui.showDialog(dialog.container, 560, 420, true, false, (isCancelled?: boolean) => {
      if (isCancelled) answer(null);
    });
    dialog.init();
  });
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
    return result;
  }
  // A damaged file is newer than everything that holds more of the document.
  const isDamaged = !!stat && (!!failure || !!loss || (!diagram.isConverted && !isReadable(ui, data)));
  const request = { action: 'getFileDrafts', fileObject, withBackup: isDamaged };
  const copies: Draft[] = await requestSync<Draft[]>(request).catch(() => []);
  copies.push(...(await storedDrafts));
  const claimed = await getClaimedDrafts();
  const unclaimed = copies.filter(copy => !claimed.has(copy.path));
  const isNewer = (copy: Draft): boolean => isDamaged || !stat || (copy.modified > stat.mtimeMs && copy.data !== data);
  for (const copy of unclaimed) if (!isNewer(copy)) deleteDraft(ui, copy);
  const readable = await Promise.all(unclaimed.filter(isNewer).map(copy => readCopy(ui, copy, path)));
  const useful = readable.flat().filter(copy => copy.data !== data);
  const draft = useful.length ? await offerDrafts(ui, useful, isDamaged ? 'copyFound' : 'draftFound') : null;
  if (isDamaged && useful.length) fileObject.keepsBackup = draft ? 'once' : 'always';
  if (!draft && failure) throw failure;
  // An empty file is a document that somebody is about to begin.
  if (!draft) return data.trim() ? result : { ...result, data: ui.emptyDiagramXml };
  if (!draft.isBackup) claimDraft(draft.path);
  if (!draft.isBackup && !draft.isStored) fileObject.draftFileName = draft.path;
  const draftId = draft.isStored ? draft.path.replace('.draft_', '') : null;
  return { ...result, data: draft.data, loss: undefined, storedData: isDamaged ? '' : data, draftId };
}
