import { getRootName } from '../../core/io/isWholeMarkup';
import { qzResources } from '../../core/util/qzResources';
import { readAsDataUri } from '../files/readAsDataUri';

/** Pictures made of pixels, and documents that are no text. */
export const isBinaryType = (type: string): boolean => /^image\/(?!svg)|^application\/pdf/.test(type);

/** The system doesn't give the content of a file. */
export class UnreadableFileError extends Error {}

/** What a file holds: a data URI of binary files, else the text. */
export async function readContent(file: File): Promise<string> {
  try {
    if (isBinaryType(file.type)) return await readAsDataUri(file);
    const text = await file.text();
    if (!/[\0\ufffd]/.test(text)) return text;
    const bytes = new Uint8Array(await file.arrayBuffer());
    return decodeMarkedText(bytes) ?? decodeLocalText(text, bytes) ?? text;
  } catch (cause) {
    // Folders come as files, too
    throw new UnreadableFileError(qzResources.get('cannotOpenFile'), { cause });
  }
}

/** The content of a file as it is on the disk, with one character for each byte of pictures. */
export const toPlainContent = (content: string): string =>
  content.startsWith('data:') ? atob(content.slice(content.indexOf(',') + 1)) : content;

/** Whether the end of a picture is missing: browsers show as much of it as there is. */
export function isCutOff(picture: string): boolean {
  if (picture.startsWith('\x89PNG')) return !picture.includes('IEND');
  // Small pictures inside of a photo end before its own pixels begin.
  return picture.startsWith('\xff\xd8') && picture.lastIndexOf('\xff\xd9') < picture.lastIndexOf('\xff\xda');
}

/** Documents from before there were packages begin so, read as text or byte by byte. */
const compoundStarts = ['\ufffd\ufffd\x11', '\xd0\xcf\x11'];

/** Drawings of another program, whatever their files are called: packages name their parts. */
export const isVisioDrawing = (text: string): boolean =>
  compoundStarts.some(start => text.startsWith(start)) ||
  (text.startsWith('PK') && text.includes('visio/document.xml'));

/** Whether a text is a document with this outermost element, whatever its program has written before that. */
const isDocumentOf = (root: RegExp, text: string): boolean => /^\s*</.test(text) && root.test(getRootName(text) ?? '');

export const isLibrary = (text: string): boolean => isDocumentOf(/^qzlibrary$/, text);

export const isSvg = (text: string): boolean => isDocumentOf(/^(?:\w+:)?svg$/i, text);

export const isMiroData = (text: string): boolean => text.slice(0, 20).replace(/\s/g, '').startsWith('{"isProtected":');

/** SVG pictures hold diagrams in this attribute, in several encodings. A damaged one is no plain picture either. */
const svgWithContent = /<svg\b(?:[^>"']|"[^"]*"|'[^']*')*?\scontent=["'][^"']/;

/** Whether a diagram can stand in a text: plainly, or inside of a web page. Those that carry their viewer are long. */
export const mayHoldDiagram = (text: string): boolean => /<qz|&lt;qz|qzgraph/.test(text) || svgWithContent.test(text);

const hasControls = (text: string): boolean =>
  // biome-ignore lint/suspicious/noControlCharactersInRegex: these tell binary data from text
  /[\0-\x08\x0e-\x1a]/.test(text.slice(0, 4000));

/** Whether something was read as text that is none. */
export const isBinary = (text: string): boolean => hasControls(text) || text.slice(0, 4000).includes('\ufffd');

/** Texts in two bytes per character that don't say so begin with "<" as well. */
const wideTexts: Record<number, string> = { 65534: 'utf-16le', 15360: 'utf-16le', 65279: 'utf-16be', 60: 'utf-16be' };

/** A text in the encoding that its beginning names, or in UTF-8; null where some of it is in another, or no text at all. */
export function decodeMarkedText(bytes: Uint8Array<ArrayBuffer>): string | null {
  const [, declared] = /^<\?xml[^>]*encoding=["']([\w-]+)/.exec(String.fromCharCode(...bytes.subarray(0, 200))) ?? [];
  const encoding = wideTexts[(bytes[0] << 8) | bytes[1]] ?? declared;
  try {
    const text = new TextDecoder(encoding, { fatal: true }).decode(bytes);
    return text.includes('\0') ? null : text;
  } catch {
    return null;
  }
}

/** Whether whole words, and most letters beyond ASCII, could not be read. Damaged texts have single holes. */
function isUnreadable(text: string): boolean {
  const letters = text.match(/[^\0-\x7f]/g) ?? [];
  return text.includes('\ufffd\ufffd') && letters.filter(letter => letter === '\ufffd').length > letters.length / 2;
}

const count = (text: string, pattern: RegExp): number => text.match(pattern)?.length ?? 0;

/** The old encodings of western and eastern spreadsheets differ in their letters, which stand beside others of theirs. */
function decodeOldText(bytes: BufferSource): string {
  const eastern = new TextDecoder('windows-1251').decode(bytes);
  const words = count(eastern, /[\u0400-\u04ff]{2}/g);
  const mixtures = count(eastern, /[a-z][\u0400-\u04ff]|[\u0400-\u04ff][a-z]/gi);
  const isEastern = words === mixtures ? qzLanguage === 'ru' : words > mixtures;
  return isEastern ? eastern : new TextDecoder('windows-1252').decode(bytes);
}

/**
 * A file that is no UTF-8, as `text` shows, in the encoding that spreadsheets and scripts still use. Null for other data,
 * and for markup and JSON that are damaged.
 */
export function decodeLocalText(text: string, bytes: BufferSource): string | null {
  if (hasControls(text)) return null;
  if ((/^\s*[<{[]/.test(text) || mayHoldDiagram(text)) && !isUnreadable(text)) return null;
  return decodeOldText(bytes);
}
