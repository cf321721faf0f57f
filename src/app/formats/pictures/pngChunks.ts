import { type ByteString, parsePng } from '../../../editor/ui/Editor/png';

const INCH = 0.0254;

const encoder = new TextEncoder();

const table = Uint32Array.from({ length: 256 }, (_, index) => {
  let value = index;
  for (let bit = 0; bit < 8; bit++) value = value & 1 ? 0xedb88320 ^ (value >>> 1) : value >>> 1;
  return value;
});

/** Carries a checksum on over more bytes. It starts from 0xffffffff and is inverted at the end. */
export function updateCRC(crc: number, data: ByteString): number {
  let value = crc;
  for (let i = 0; i < data.length; i++) value = table[(value ^ data.charCodeAt(i)) & 0xff] ^ (value >>> 8);
  return value >>> 0;
}

const toBytes = (value: number): ByteString =>
  String.fromCharCode(value >>> 24, (value >>> 16) & 0xff, (value >>> 8) & 0xff, value & 0xff);

/** The parts that a chunk consists of, since the text of a document would take long to put together with others. */
function createChunk(type: string, data: ByteString[]): ByteString[] {
  const length = data.reduce((sum, part) => sum + part.length, 0);
  const checksum = ~[type, ...data].reduce(updateCRC, 0xffffffff) >>> 0;
  return [toBytes(length), type, ...data, toBytes(checksum)];
}

function createData(type: string, key: string, value: string | number): ByteString[] {
  if (type === 'pHYs' && key === 'dpi') {
    const dotsPerMeter = toBytes(Math.round(Number(value) / INCH));
    return [dotsPerMeter, dotsPerMeter, '\x01'];
  }
  // Behind the key of a compressed text stands its method, of which there is only one.
  return [key, type === 'zTXt' ? '\0\0' : '\0', String(value)];
}

/** The bytes with others inserted at a place. */
function insert(bytes: Uint8Array, place: number, parts: ByteString[]): Uint8Array {
  const length = parts.reduce((sum, part) => sum + part.length, 0);
  const result = new Uint8Array(bytes.length + length);
  result.set(bytes.subarray(0, place));
  let at = place;
  for (const part of parts) {
    // The text of a document is in ASCII, which browsers write themselves
    const { read } = encoder.encodeInto(part, result.subarray(at, at + part.length));
    const isAscii = read === part.length;
    for (let i = 0; i < part.length && !isAscii; i++) {
      const byte = part.charCodeAt(i);
      if (byte > 0xff) throw new RangeError('A picture holds only bytes');
      result[at + i] = byte;
    }
    at += part.length;
  }
  result.set(bytes.subarray(place), at);
  return result;
}

/**
 * Adds a text, or the resolution with the type "pHYs" and the key "dpi", to the bytes of a PNG picture. Nothing comes back
 * for another picture.
 */
export function addToPng(
  bytes: Uint8Array,
  type: string,
  key: string,
  value: string | number,
  error?: (() => void) | null,
): Uint8Array | undefined {
  let place: number | undefined;
  const visit = (offset: number, found: string): boolean => {
    if (found === 'IDAT') place = offset;
    return found === 'IDAT';
  };
  parsePng(bytes, visit, () => error?.());
  return place === undefined ? undefined : insert(bytes, place, createChunk(type, createData(type, key, value)));
}
