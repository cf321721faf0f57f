import { Inflate, type UnzipFileInfo, Unzlib, unzipSync } from 'fflate';

/** In bytes. A few megabytes can hold gigabytes of nothing, which would stop the window. */
const largestContent = 256 * 2 ** 20;

/** How many bytes are unpacked at once: they may become a thousand times as many. */
const CHUNK = 2 ** 16;

/** `explainError` has the texts for users: where PDF files are put together, there is no window. */
const createSizeError = (): Error => new Error('Content too large');

/** Unpacks deflated data, with or without the frame of zlib. */
export function inflate(packed: Uint8Array, isZlib = false): Uint8Array {
  const parts: Uint8Array[] = [];
  let size = 0;
  const stream = new (isZlib ? Unzlib : Inflate)(part => {
    size += part.length;
    if (size > largestContent) throw createSizeError();
    parts.push(part);
  });
  for (let at = 0; at < packed.length; ) {
    // The checksum at the end of zlib's frame has to come in one piece
    const end = at + 2 * CHUNK > packed.length ? packed.length : at + CHUNK;
    stream.push(packed.subarray(at, end), end === packed.length);
    at = end;
  }
  if (parts.length === 1) return parts[0];
  const content = new Uint8Array(size);
  let end = 0;
  for (const part of parts) {
    content.set(part, end);
    end += part.length;
  }
  return content;
}

/** Fails for what is no archive, and for one whose wanted entries would fill the memory, before any is unpacked. */
export function checkArchiveSize(bytes: Uint8Array, isWanted: (entry: UnzipFileInfo) => boolean): void {
  let size = 0;
  const filter = (entry: UnzipFileInfo): boolean => {
    if (isWanted(entry)) size += entry.originalSize;
    return false;
  };
  try {
    unzipSync(bytes, { filter });
  } catch (cause) {
    throw new Error('Not an archive', { cause });
  }
  if (size > largestContent) throw createSizeError();
}
