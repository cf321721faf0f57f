import { strFromU8 } from 'fflate';
import { inflate } from '../../core/io/unpacking';

/**
 * Finds the diagram inside a PDF document. The document is searched as a text of one character per byte, so offsets
 * in it are offsets in the file.
 */

const mimeType = 'application#2Fvnd.brevant.qzfile';
/** From the keyword "stream" to the deflated data: the keyword, a line end and the two bytes of the zlib header. */
const streamStart = 9;

const latin1 = (bytes: Uint8Array): string => strFromU8(bytes, true);

function toBytes(text: string): Uint8Array {
  const bytes = new Uint8Array(text.length);
  for (let i = 0; i < text.length; i++) bytes[i] = text.charCodeAt(i);
  return bytes;
}

const unpack = (pdf: string, from: number): Uint8Array =>
  inflate(toBytes(pdf.substring(from, pdf.indexOf('endstream', from - 1))));

function findAttachment(pdf: string): string | null {
  const start = pdf.indexOf('EmbeddedFile');
  if (start < 0) return null;
  const data = pdf.indexOf('stream', start) + streamStart;
  return pdf.substring(start, data).includes(mimeType) ? strFromU8(unpack(pdf, data)) : null;
}

/** The PDF writer stores the subject as UTF-16 in hexadecimal digits; its text is plain ASCII. */
function fromHex(digits: string): string {
  const pairs = digits.match(/../g) ?? [];
  return pairs
    .filter(pair => pair !== '00')
    .map(pair => String.fromCharCode(Number.parseInt(pair, 16)))
    .join('');
}

function findCompressedSubject(pdf: string): string | null {
  const key = '/Subject <';
  for (let at = pdf.indexOf('/ObjStm'); at >= 0; at = pdf.indexOf('/ObjStm', at + 1)) {
    const objects = latin1(unpack(pdf, pdf.indexOf('stream', at) + streamStart));
    const subject = objects.indexOf(key);
    if (subject < 0) continue;
    const digits = subject + key.length + 4;
    return fromHex(objects.substring(digits, objects.indexOf('>', digits)));
  }
  return null;
}

function findPlainSubject(pdf: string): string | null {
  const key = '/Subject (';
  const end = '%3C%2Fqzfile%3E';
  const start = pdf.indexOf(`${key}%3Cqzfile`);
  const close = start < 0 ? -1 : pdf.indexOf(end, start);
  return close < 0 ? null : pdf.substring(start + key.length, close + end.length);
}

/** The lines of the objects and of the trailer of a PDF, by object number. */
type PdfObjects = Record<string, string[]>;

function readObjects(pdf: string): PdfObjects {
  const objects: PdfObjects = Object.create(null);
  let lines: string[] | null = null;
  for (const line of pdf.split('\n').slice(0, -1)) {
    if (line === 'endobj') {
      lines = null;
    } else if (line.endsWith('obj') || line === 'xref' || line === 'trailer') {
      lines = [];
      objects[line.split(' ')[0]] = lines;
    } else {
      lines?.push(line);
    }
  }
  return objects;
}

/** Follows the trailer to the information dictionary and from there to a subject in an object of its own. */
export function extractGraphModelFromXref(objects: PdfObjects): string | null {
  const follow = (from: string | undefined, key: string): string | undefined => {
    const text = objects[from ?? '']?.join('\n') ?? '';
    return new RegExp(`.* /${key} (\\d+) (\\d+) R`).exec(text)?.[1];
  };
  const subject = follow(follow('trailer', 'Info'), 'Subject');
  return subject ? (objects[subject]?.join('\n').slice(1, -1) ?? null) : null;
}

/** The diagram file inside a PDF given as a data URI or as Base64 text; null when there is none. */
export function extractGraphModelFromPdf(base64: string): string | null {
  const pdf = atob(base64.substring(base64.indexOf(',') + 1));
  let subject: string | null = null;
  if (pdf.startsWith('%PDF-1.7')) {
    const attached = findAttachment(pdf);
    if (attached !== null) return attached;
    subject = findCompressedSubject(pdf);
  } else if (pdf.startsWith('%PDF-1.4')) {
    subject = findPlainSubject(pdf) ?? extractGraphModelFromXref(readObjects(pdf));
  }
  return subject && decodeURIComponent(subject.replaceAll('\\(', '(').replaceAll('\\)', ')'));
}
