import type { App } from '../../app/App';
import { DraftDialog } from '../../app/dialogs/DraftDialog';
import { claimDraft, getClaimedDrafts } from '../../app/files/draftClaims';
import { qzResources } from '../../core/util/qzResources';
import { requestSync } from './bridge';

/** Where a document lies on disk. */
export interface FileObject {
  path: string;
  name: string;
  type: string;
  encoding?: string;
  draftFileName?: string;
}

export interface ReadResult {
  fileObject: FileObject;
  data: string;
  stat: { mtimeMs: number; ctimeMs: number };
  name: string;
  /** What is on disk when the data is that of a draft. */
  storedData: string | null;
  isWritable: boolean;
}

interface Draft {
  data: string;
  modified: number;
  path: string;
}

const pictures: Record<string, string> = { png: 'image/png', pdf: 'application/pdf' };

export const baseName = (path: string): string => path.split(/[\\/]/).at(-1)!;

/** The diagram text of a file; pictures and PDF documents carry it inside. */
async function readDiagram(ui: App, path: string): Promise<string> {
  const extension = path.split('.').at(-1)!.toLowerCase();
  const type = Object.hasOwn(pictures, extension) ? pictures[extension] : null;
  const content = await requestSync<string>({
    action: 'readFile',
    filename: path,
    encoding: type ? 'base64' : 'utf-8',
  });
  if (!type) return content;
  const uri = `data:${type};base64,${content}`;
  const diagram = ui.extractDiagram(uri);
  if (diagram === uri) throw new Error(qzResources.get('notADiagramFile'));
  return diagram;
}

/** Asks whether to go on with an unsaved state that is newer than the file; null keeps the file as it is. */
function offerDrafts(ui: App, drafts: Draft[]): Promise<Draft | null> {
  return new Promise(resolve => {
    const resume = ui.spinner.pause();
    const answer = (draft: Draft | null): void => {
      resume();
      resolve(draft);
    };
    const dialog = new DraftDialog(ui, {
      title: qzResources.get('draftFound'),
      drafts,
      open: draft => {
        ui.hideDialog();
        answer(draft);
      },
      discard: (draft, success) => void requestSync({ action: 'deleteFile', file: draft.path }).then(success, success),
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
  const stat = await requestSync({ action: 'fileStat', file: path });
  const [data, isWritable] = await Promise.all([
    readDiagram(ui, path),
    requestSync<boolean>({ action: 'isFileWritable', file: path }),
  ]);
  const result = { fileObject, data, stat, name: '', storedData: null, isWritable };
  if (isComparing) return result;
  const drafts = await requestSync<Draft[]>({ action: 'getFileDrafts', fileObject }).catch(() => []);
  const claimed = await getClaimedDrafts();
  const newer = drafts.filter(
    draft => draft.modified > stat.mtimeMs && draft.data !== data && !claimed.has(draft.path),
  );
  const draft = newer.length ? await offerDrafts(ui, newer) : null;
  if (!draft) return result;
  claimDraft(draft.path);
  fileObject.draftFileName = draft.path;
  return { ...result, data: draft.data, storedData: data };
}
