import type { App } from '../../app/App';
import { DraftDialog } from '../../app/dialogs/DraftDialog';
import { claimDraft, getClaimedDrafts } from '../../app/files/draftClaims';
import { toBytes } from '../../app/files/fileHandles';
import { findForeignFormat } from '../../app/import/documentFormats';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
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
  /** The data is that of this draft in the database. */
  draftId: string | null;
  isWritable: boolean;
  /** The file is of a format that is only read: the document is a new one. */
  isConverted: boolean;
}

interface Draft {
  data: string;
  modified: number;
  path: string;
  isBackup: boolean;
  /** Set for a draft in the database, whose key is the path then. */
  isStored?: boolean;
}

const pictures: Record<string, string> = { png: 'image/png', pdf: 'application/pdf' };

export const baseName = (path: string): string => path.split(/[\\/]/).at(-1)!;

/** A text whose beginning names another encoding than UTF-8. Saving writes it as UTF-8. */
function decodeText(base64: string): string {
  const bytes = toBytes(base64);
  const [, declared] = /^<\?xml[^>]*encoding=["']([\w-]+)/.exec(String.fromCharCode(...bytes.subarray(0, 200))) ?? [];
  const marked = { 65534: 'utf-16le', 65279: 'utf-16be' }[(bytes[0] << 8) | bytes[1]];
  return new TextDecoder(marked ?? declared).decode(bytes);
}

function getPictureType(name: string): string | null {
  const extension = name.split('.').at(-1)!.toLowerCase();
  return Object.hasOwn(pictures, extension) ? pictures[extension] : null;
}

const read = (path: string, encoding: string): Promise<string> =>
  requestSync({ action: 'readFile', filename: path, encoding });

async function readText(path: string): Promise<string> {
  const text = await read(path, 'utf-8');
  // What could not be decoded would be lost with the next save.
  return text.includes('\uFFFD') ? decodeText(await read(path, 'base64')) : text;
}

/** The diagram that a picture or a PDF document carries. */
async function readPicture(ui: App, path: string, type: string): Promise<string> {
  const uri = `data:${type};base64,${await read(path, 'base64')}`;
  const diagram = ui.extractDiagram(uri);
  if (diagram === uri) throw new Error(qzResources.get('notADiagramFile'));
  return diagram;
}

/** The text of the diagram or library in a file. The end of `name` tells the kind. */
async function readDiagram(
  ui: App,
  path: string,
  name = baseName(path),
): Promise<Pick<ReadResult, 'data' | 'isConverted'>> {
  const type = getPictureType(name);
  if (type) return { data: await readPicture(ui, path, type), isConverted: type === pictures['pdf'] };
  const data = EditorUi.isVisioFilename(name) ? '' : await readText(path);
  const format = findForeignFormat(ui, { name, data });
  if (!format) return { data, isConverted: false };
  const getFile = async (): Promise<Blob> => new Blob([toBytes(await read(path, 'base64'))]);
  return { data: await format.convert(ui, { name, data, getFile }), isConverted: true };
}

/** Whether a text ends before its outermost element does: a crash can cut it behind any other tag as well. */
function endsEarly(text: string): boolean {
  // Systems fill with zeros what had not reached the disk.
  if (text.includes('\0')) return true;
  // Comments and declarations may come before the element.
  for (const [, root] of text.matchAll(/<!--.*?-->|<[?!][^>]*>|<([\w:.-]+)/gs)) {
    if (root) return !text.trimEnd().endsWith(`</${root}>`);
  }
  return true;
}

/** A document or library with all its pages, or an error. */
function checkReadable(ui: App, text: string): void {
  if (endsEarly(text)) throw new Error(qzResources.get('invalidOrMissingFile'));
  for (const page of ui.parseDocument(text)!.getElementsByTagName('diagram')) {
    const cause = Editor.extractParserError(Editor.parseDiagramNode(page));
    if (cause) throw new Error(cause);
  }
}

/** Drafts hold the diagram only, but copies of a picture are pictures. What can't be opened is not offered. */
async function readCopy(ui: App, draft: Draft, name: string): Promise<Draft[]> {
  try {
    const data = draft.data.startsWith('<') ? draft.data : (await readDiagram(ui, draft.path, name)).data;
    checkReadable(ui, data);
    return [{ ...draft, data }];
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
  const stat = await requestSync({ action: 'fileStat', file: path });
  let failure: unknown = null;
  const [{ data, isConverted }, isWritable] = await Promise.all([
    readDiagram(ui, path).catch(error => {
      if (isComparing || !getPictureType(path)) throw error;
      failure = error;
      return { data: '', isConverted: false };
    }),
    requestSync<boolean>({ action: 'isFileWritable', file: path }),
  ]);
  const result = { fileObject, data, stat, name: '', storedData: null, draftId: null, isWritable, isConverted };
  if (!storedDrafts) return result;
  // After a crash in the middle of a save, the file is newer than everything that holds more of the document.
  const isCutShort = endsEarly(data);
  const request = { action: 'getFileDrafts', fileObject, withBackup: isCutShort };
  const copies: Draft[] = await requestSync<Draft[]>(request).catch(() => []);
  copies.push(...(await storedDrafts));
  const claimed = await getClaimedDrafts();
  const unclaimed = copies.filter(copy => !claimed.has(copy.path));
  const isNewer = (copy: Draft): boolean => isCutShort || (copy.modified > stat.mtimeMs && copy.data !== data);
  for (const copy of unclaimed) if (!isNewer(copy)) deleteDraft(ui, copy);
  const readable = await Promise.all(unclaimed.filter(isNewer).map(copy => readCopy(ui, copy, path)));
  const useful = readable.flat().filter(copy => copy.data !== data);
  const draft = useful.length ? await offerDrafts(ui, useful) : null;
  if (!draft && failure) throw failure;
  // An empty file is a document that somebody is about to begin.
  if (!draft) return data.trim() ? result : { ...result, data: ui.emptyDiagramXml };
  if (!draft.isBackup) claimDraft(draft.path);
  if (!draft.isBackup && !draft.isStored) fileObject.draftFileName = draft.path;
  const draftId = draft.isStored ? draft.path.replace('.draft_', '') : null;
  return { ...result, data: draft.data, storedData: isCutShort ? '' : data, draftId };
}
