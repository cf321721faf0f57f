import { toBase64 } from '../../core/io/base64';
import { Editor } from '../../editor/ui/Editor';
import type { App } from '../App/App';
import { createWrittenContent, isPngName, type WrittenContent } from '../files/writtenContent';
import type { ServiceFile } from './ServiceFile';

export { isPngName };

const pictureName = /\.(png|jpe?g|gif)$/i;

/** Pictures are read as bytes, see `readContent`. */
export const isPictureName = (title: string): boolean => pictureName.test(title);

/** What a file is written as. Libraries are texts, whatever their name. */
export async function createContent(file: ServiceFile): Promise<WrittenContent> {
  return file.isLibrary() ? { data: file.getData(), isPicture: false } : createWrittenContent(file);
}

/** The text of a file as it was fetched: that inside of a picture, or the picture as a data URI. */
export function readContent(content: string, title: string, mimeType?: string): string {
  if (!isPictureName(title)) return content;
  const type = isPngName(title) ? 'image/png' : mimeType;
  return readPicture(`data:${type};base64,${Editor.base64Encode(content)}`);
}

/** The text inside of a picture, given as a data URI; one that holds no document stays as it is. */
const readPicture = (uri: string): string => Editor.extractGraphModelFromPng(uri) || uri;

const types: Record<string, string> = {
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  pdf: 'application/pdf',
};

/** The content of a file that is no text, by its name. */
export function createDataUri(title: string, base64: string): string {
  const type = types[title.slice(title.lastIndexOf('.') + 1).toLowerCase()] ?? 'application/octet-stream';
  return `data:${type};base64,${base64}`;
}

/** The text of a document out of the Base64 of its file. */
export function decodeContent(title: string, base64: string): string {
  if (isPictureName(title)) return readPicture(createDataUri(title, base64));
  return new TextDecoder().decode(Uint8Array.from(atob(base64), character => character.charCodeAt(0)));
}

export const encodeText = (text: string): string => toBase64(new TextEncoder().encode(text));

const convertedName = /\.(vdx|vsdx?|gliffy|pdf)$/i;

/** Whether a file becomes a document without a place when it is opened: it can't be written in its own format. */
export const isConverted = (ui: App, title: string): boolean =>
  convertedName.test(title) || (isPngName(title) && !ui.useCanvasForExport);
