import { fromBase64, toBase64 } from '../../../core/io/base64';
import { Editor } from '../../../editor/ui/Editor';
import { type ByteString, parsePng } from '../../../editor/ui/Editor/png';

const INCH = 0.0254;

const table = Uint32Array.from({ length: 256 }, (_, index) => {
  let value = index;
  for (let bit = 0; bit < 8; bit++) value = value & 1 ? 0xedb88320 ^ (value >>> 1) : value >>> 1;
  return value;
});

/** Carries a checksum on over more bytes. It starts from 0xffffffff and is inverted at the end. */
function updateCRC(crc: number, data: ByteString): number {
  let value = crc;
  for (let i = 0; i < data.length; i++) value = table[(value ^ data.charCodeAt(i)) & 0xff] ^ (value >>> 8);
  return value >>> 0;
}

const toBytes = (value: number): ByteString =>
  String.fromCharCode(value >>> 24, (value >>> 16) & 0xff, (value >>> 8) & 0xff, value & 0xff);

function createChunk(type: string, data: ByteString): ByteString {
  const checksum = ~updateCRC(0xffffffff, type + data) >>> 0;
  return toBytes(data.length) + type + data + toBytes(checksum);
}

function createData(type: string, key: string, value: string | number): ByteString {
  if (type === 'pHYs' && key === 'dpi') {
    const dotsPerMeter = toBytes(Math.round(Number(value) / INCH));
    return `${dotsPerMeter}${dotsPerMeter}\x01`;
  }
  // Behind the key of a compressed text stands its method, of which there is only one.
  return `${key}\0${type === 'zTXt' ? '\0' : ''}${value}`;
}

/**
 * Adds a text, or the resolution with the type "pHYs" and the key "dpi", to a PNG picture given as a data URI or as
 * Base64. Nothing comes back for another picture.
 */
function writeGraphModelToPng(
  data: string,
  type: string,
  key: string,
  value: string | number,
  error?: (() => void) | null,
): string | undefined {
  const bytes = fromBase64(data.substring(data.indexOf(',') + 1));
  let place: number | undefined;
  const visit = (offset: number, found: string): boolean => {
    if (found === 'IDAT') place = offset;
    return found === 'IDAT';
  };
  parsePng(bytes, visit, () => error?.());
  if (place === undefined) return;
  const chunk = fromBase64(btoa(createChunk(type, createData(type, key, value))));
  const result = new Uint8Array(bytes.length + chunk.length);
  result.set(bytes.subarray(0, place));
  result.set(chunk, place);
  result.set(bytes.subarray(place), place + chunk.length);
  return `data:image/png;base64,${toBase64(result)}`;
}

declare module '../../../editor/ui/Editor/Editor' {
  namespace Editor {
    let updateCRC: (crc: number, data: string) => number;
    let writeGraphModelToPng: (
      data: string,
      type: string,
      key: string,
      value: string | number,
      error?: (() => void) | null,
    ) => string | undefined;
  }
}
Object.assign(Editor, { updateCRC, writeGraphModelToPng });
