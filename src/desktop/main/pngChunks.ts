import { crc32 } from 'node:zlib';

const signatureLength = 8;
const inchesPerMetre = 39.3701;

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const checksum = Buffer.alloc(4);
  checksum.writeUInt32BE(crc32(body));
  return Buffer.concat([length, body, checksum]);
}

/** Readers look for extra chunks in front of the image data. */
function insertChunk(png: Buffer, added: Buffer): Buffer {
  let at = signatureLength;
  while (png.toString('latin1', at + 4, at + 8) !== 'IDAT') at += png.readUInt32BE(at) + 12;
  return Buffer.concat([png.subarray(0, at), added, png.subarray(at)]);
}

/** Puts a text, percent-encoded, into a PNG picture: a diagram travels under the key "qzfile". */
export const writePngWithText = (png: Buffer, key: string, text: string): Buffer =>
  insertChunk(png, chunk('tEXt', Buffer.from(`${key}\0${encodeURIComponent(text)}`, 'latin1')));

export function writePngResolution(png: Buffer, dpi: number): Buffer {
  const data = Buffer.alloc(9);
  const perMetre = Math.round(dpi * inchesPerMetre);
  data.writeUInt32BE(perMetre, 0);
  data.writeUInt32BE(perMetre, 4);
  data.writeUInt8(1, 8);
  return insertChunk(png, chunk('pHYs', data));
}
