import { CompoundFile } from './CompoundFile';

/** Marks of a clipboard format that has a number instead of a name. */
const numbered = [0xffffffff, 0xfffffffe];
const metafiles = [3, 14];
/** From the size of the device to the picture. */
const headerSize = 28;

/** The metafile with which an embedded document, such as a chart, is shown where its own program is missing. */
export function getPreview(document: Uint8Array): Uint8Array | null {
  const stream = new CompoundFile(document).getStream('\x02OlePres000');
  if (!stream || stream.length < 12 + headerSize) return null;
  const view = new DataView(stream.buffer, stream.byteOffset, stream.byteLength);
  const read = (at: number): number => view.getUint32(at, true);
  if (!numbered.includes(read(0)) || !metafiles.includes(read(4))) return null;
  // The size of the device counts itself.
  const start = 8 + read(8) + headerSize;
  return start < stream.length ? stream.subarray(start) : null;
}
