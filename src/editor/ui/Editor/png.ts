import { inflateSync, strFromU8, strToU8 } from 'fflate';

/** A PNG picture as a text of one character per byte. */
export type ByteString = string;

const readText = (bytes: ByteString | Uint8Array, start: number, end: number): ByteString =>
  typeof bytes === 'string' ? bytes.slice(start, end) : String.fromCharCode(...bytes.subarray(start, end));

const readLength = (bytes: ByteString | Uint8Array, at: number): number =>
  Array.from(readText(bytes, at, at + 4)).reduce((length, byte) => length * 256 + byte.charCodeAt(0), 0);

const signature = '\x89PNG\r\n\x1a\n';
/** Length, type and checksum of a chunk, around its data. */
const frame = 12;

/**
 * Visits the chunks behind the header with the offset of their length field, their type and their length, until the
 * visitor returns true. Checksums are not verified.
 */
export function parsePng(
  bytes: ByteString | Uint8Array,
  visit: (offset: number, type: string, length: number) => boolean | undefined,
  onError?: () => void,
): void {
  if (readText(bytes, 0, signature.length) !== signature || readText(bytes, 12, 16) !== 'IHDR') {
    onError?.();
    return;
  }
  let at = signature.length + frame + readLength(bytes, signature.length);
  while (at < bytes.length) {
    const length = readLength(bytes, at);
    const type = readText(bytes, at + 4, at + 8);
    if (visit(at, type, length) || type === 'IEND' || length === 0) return;
    at += frame + length;
  }
}

/** Compressed texts come from other programs: they hold the diagram percent-encoded, with blanks as "+". */
function readCompressed(data: ByteString): string | null {
  const end = data.indexOf('\0');
  if (data.slice(0, end) !== 'qzGraphModel') return null;
  const text = strFromU8(inflateSync(strToU8(data.slice(end + 2), true)), true);
  return (text.startsWith('%') ? text.replaceAll('+', ' ') : text) || null;
}

function readPlain(data: ByteString): string | null {
  const [key, text] = data.split('\0');
  return key === 'qzGraphModel' || key === 'qzfile' ? (text ?? null) : null;
}

/** The diagram inside a PNG picture given as a data URI, or null. */
export function extractGraphModelFromPng(dataUri: string): string | null {
  let result: string | null = null;
  try {
    const bytes = atob(dataUri.substring(dataUri.indexOf(',') + 1));
    parsePng(bytes, (offset, type, length) => {
      const data = bytes.substring(offset + 8, offset + 8 + length);
      if (type === 'zTXt') result = readCompressed(data);
      else if (type === 'tEXt') result = readPlain(data);
      return result !== null || type === 'IDAT';
    });
  } catch {
    // What isn't a picture, or is a damaged one, holds no diagram.
  }
  return decodeTwice(result);
}

/** Some writers encode the text once more. */
function decodeTwice(text: string | null): string | null {
  let decoded = text;
  for (let pass = 0; pass < 2 && decoded?.startsWith('%'); pass++) decoded = decodeURIComponent(decoded);
  return decoded;
}
