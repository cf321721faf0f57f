import path from 'node:path';
import { isWholeMarkup } from '../../core/io/isWholeMarkup';

/** The folder of the built program and its pages: nothing inside it is ever written or deleted for a page. */
const appBaseDir = path.resolve(import.meta.dirname, '..');

export const isInAppFolder = (file: string): boolean => path.resolve(file).startsWith(appBaseDir + path.sep);

/** What the beginning of a text that the editor writes looks like. */
const textStarts = [
  '<qzfile',
  '<qzlibrary',
  '<qzGraphModel',
  '<?xml',
  '<!doctype',
  '<!--',
  '<html',
  '<svg',
  '<diagram',
  '<div',
  '<a ',
  '<img',
  '<iframe',
  '<script',
];

const png = [0x89, 0x50, 0x4e, 0x47];
const jpeg = [0xff, 0xd8, 0xff];
const pdf = [...Buffer.from('%PDF-')];
const gif = [...Buffer.from('GIF8')];
const zip = [0x50, 0x4b, 0x03, 0x04];
const signatures = [png, jpeg, pdf, gif, zip];

const startsWith = (bytes: Buffer, signature: number[]): boolean =>
  signature.every((byte, index) => bytes[index] === byte);

const isWebp = (bytes: Buffer): boolean =>
  bytes.toString('latin1', 0, 4) === 'RIFF' && bytes.toString('latin1', 8, 12) === 'WEBP';

const isPicture = (bytes: Buffer): boolean => signatures.some(one => startsWith(bytes, one)) || isWebp(bytes);

function isMarkup(text: string): boolean {
  const start = text
    .slice(0, 200)
    .replace(/^\uFEFF/, '')
    .trimStart()
    .toLowerCase();
  return textStarts.some(one => start.startsWith(one.toLowerCase()));
}

/**
 * Whether this begins like what the editor writes: diagrams and libraries, drafts, exports and pictures. So no program is
 * written, and nothing else replaced or deleted, by mistake. This can't stop a page that somebody has taken over: a shell
 * passes over the first line of a document, and runs what stands in the next ones.
 */
export function checkFileContent(data: string | Buffer, encoding?: string): boolean {
  if (Buffer.isBuffer(data)) return isPicture(data) || isMarkup(data.toString('utf8'));
  if (encoding !== 'base64' && isMarkup(data)) return true;
  const decoded = Buffer.from(data.slice(0, 400), 'base64');
  return isPicture(decoded) || isMarkup(decoded.toString('utf8'));
}

/** False for a document that a crash has cut short, at whichever byte. */
export function isWhole(bytes: Buffer): boolean {
  const end = bytes.subarray(-1000).toString('latin1').trimEnd();
  // Systems fill with zeros what had not reached the disk.
  if (!end || end.endsWith('\0\0')) return false;
  if (startsWith(bytes, png)) return end.includes('IEND');
  if (startsWith(bytes, pdf)) return end.includes('%%EOF');
  const text = bytes.toString('utf8');
  return !isMarkup(text) || isWholeMarkup(text);
}

/** Exports of plain text hold whatever the user typed, except for what a system would run when opened. */
export function checkExportContent(file: string, data: string, encoding?: string): boolean {
  return checkFileContent(data, encoding) || (encoding !== 'base64' && path.extname(file).toLowerCase() === '.txt');
}
