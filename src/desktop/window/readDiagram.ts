import type { App } from '../../app/App';
import { extractDiagram } from '../../app/formats/embeddedDiagrams';
import { findForeignFormat } from '../../app/import/documentFormats';
import { explainFailure, isErased } from '../../app/import/explainFailure';
import {
  decodeLocalText,
  decodeMarkedText,
  isLibrary,
  isVisioDrawing,
  mayHoldDiagram,
} from '../../app/import/fileContents';
import { fromBase64 } from '../../core/io/base64';
import { isWholeMarkup } from '../../core/io/isWholeMarkup';
import { qzResources } from '../../core/util/qzResources';
import { DamagedFileError } from '../../editor/ui/DamagedFileError';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { GivenUp, unlessGivenUp } from '../../editor/ui/LongWork';
import { requestSync } from './bridge';

const pictures: Record<string, string> = { png: 'image/png', pdf: 'application/pdf' };

export const baseName = (path: string): string => path.split(/[\\/]/).at(-1)!;

/**
 * The name of the document of which the program has made this copy beside it; null for all other files. The program
 * replaces such a copy or removes it, so nothing may be saved there.
 */
export const findCopiedName = (path: string): string | null =>
  /^[.~]\$(.+?)(?:_\d+)?\.(?:bkp|dtmp|save)$/.exec(baseName(path))?.[1] ?? null;

/** The texts that diagrams are saved as. */
const documentNames = /\.(?:kestle|xml|svg|html?)$/i;

interface Content {
  data: string;
  /** What of the file could not be read. Saving what is left must not replace it. */
  loss?: DamagedFileError;
}

/** A text whose beginning names another encoding than UTF-8. Saving writes it as UTF-8. */
function decodeText(bytes: Uint8Array<ArrayBuffer>): Content {
  const marked = decodeMarkedText(bytes);
  if (marked !== null) return { data: marked };
  const data = new TextDecoder().decode(bytes);
  const local = decodeLocalText(data, bytes);
  if (local !== null) return { data: local };
  const loss = new DamagedFileError(qzResources.get(isErased(data) ? 'fileIsErased' : 'fileHasWrongText'));
  return { data, loss };
}

function getPictureType(name: string): string | null {
  const extension = name.split('.').at(-1)!.toLowerCase();
  return Object.hasOwn(pictures, extension) ? pictures[extension] : null;
}

/** Nothing is made of what comes after the user has given up waiting for it. */
const read = (path: string, encoding: string): Promise<string> =>
  unlessGivenUp(requestSync({ action: 'readFile', filename: path, encoding }));

const readBytes = async (path: string): Promise<Uint8Array<ArrayBuffer>> => fromBase64(await read(path, 'base64'));

async function readText(path: string): Promise<Content> {
  const text = await read(path, 'utf-8');
  // What could not be decoded would be lost with the next save.
  return /[\0\ufffd]/.test(text) ? decodeText(await readBytes(path)) : { data: text };
}

/** The diagram that a picture or a PDF document carries. */
async function readPicture(path: string, type: string): Promise<string> {
  const uri = `data:${type};base64,${await read(path, 'base64')}`;
  const diagram = extractDiagram(uri);
  if (diagram === uri) throw new Error(qzResources.get('notADiagramFile'));
  return diagram;
}

export interface Diagram extends Content {
  /** The file is of a format that is only read: the document is a new one. */
  isConverted: boolean;
}

async function convertFile(ui: App, path: string, name: string): Promise<Diagram> {
  const type = getPictureType(name);
  if (type) return { data: await readPicture(path, type), isConverted: type === pictures['pdf'] };
  const content = EditorUi.isVisioFilename(name) ? { data: '' } : await readText(path);
  const { data } = content;
  const format = findForeignFormat(ui, { name, data });
  if (!format) {
    // A photo or a song is no damaged diagram
    if (content.loss && !documentNames.test(name) && !mayHoldDiagram(data)) {
      throw new Error(qzResources.get('formatNotSupported'));
    }
    return { ...content, isConverted: false };
  }
  const getFile = async (): Promise<Blob> => new Blob([await readBytes(path)]);
  const converted = await format.convert(ui, { name, data, getFile });
  // Packages are no texts: nothing of them is lost.
  const loss = data.startsWith('PK') || isVisioDrawing(data) ? undefined : content.loss;
  return { data: converted, loss, isConverted: true };
}

/** Whether a failure tells nothing of the content: the system could not read the file, or the user has given that up. */
export const isUnread = (error: unknown): boolean =>
  !error || error instanceof GivenUp || typeof (error as NodeJS.ErrnoException).code === 'string';

/** Copies are of their document's kind, but drafts hold the diagram only. */
const getNameOfKind = (path: string): string =>
  (path.endsWith('.dtmp') ? null : findCopiedName(path)) ?? baseName(path);

/** The text of the diagram or library in a file, or why there is none. The end of `name` tells the kind. */
export async function readDiagram(ui: App, path: string, name = getNameOfKind(path)): Promise<Diagram> {
  try {
    return await convertFile(ui, path, name);
  } catch (error) {
    if (isUnread(error)) throw error;
    throw explainFailure(name, atob(await read(path, 'base64')), error);
  }
}

/** Whether a text is a document with all its pages, or a library. */
export function isReadable(ui: App, text: string): boolean {
  if (!isWholeMarkup(text) || text.includes('\0')) return false;
  try {
    const document = ui.parseDocument(text)!;
    if (isLibrary(text)) JSON.parse(document.textContent!);
    // The text of packed pages hasn't been parsed with all else
    const packed = [...document.getElementsByTagName('diagram')].filter(page => !page.firstElementChild);
    return packed.every(page => !Editor.extractParserError(Editor.parseDiagramNode(page)));
  } catch {
    return false;
  }
}
