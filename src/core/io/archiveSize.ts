import { type UnzipFileInfo, unzipSync } from 'fflate';
import { qzResources } from '../util/qzResources';

/** In bytes. A few megabytes can hold gigabytes of nothing, which would stop the window. */
const largestContent = 256 * 2 ** 20;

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
    throw new Error(qzResources.get('formatNotSupported'), { cause });
  }
  if (size > largestContent) throw new Error(qzResources.get('diagramTooLarge'));
}
