import { isOldMetafile, toEnhancedMetafile } from './oldMetafiles';
import { parseEMF } from './parseEMF';
import { ToContext2D } from './ToContext2D';

/** The canvas of a program without a window, which writes files itself. */
interface FileCanvas {
  toBuffer(type: string): Uint8Array;
}

function draw(buffer: ArrayBuffer | Uint8Array): ToContext2D {
  const target = new ToContext2D();
  const bytes = new Uint8Array(buffer);
  parseEMF(isOldMetafile(bytes) ? toEnhancedMetafile(bytes) : bytes, target);
  return target;
}

/** Draws an enhanced metafile as a PNG image, which is empty when the metafile has no area. */
export async function EMF2PNG(blob: Blob): Promise<Blob> {
  const { isValid, canvas } = draw(await blob.arrayBuffer());
  return isValid ? canvas.convertToBlob({ type: 'image/png' }) : new Blob([]);
}

/** The same from bytes to bytes, which also works in programs without a window. */
export async function EMF2PNG2(buffer: ArrayBuffer | Uint8Array): Promise<Uint8Array> {
  const { isValid, canvas } = draw(buffer);
  if (!isValid) return new Uint8Array();
  if (typeof window === 'undefined') return (canvas as unknown as FileCanvas).toBuffer('image/png');
  const image = await canvas.convertToBlob({ type: 'image/png' });
  return new Uint8Array(await image.arrayBuffer());
}

Object.assign(globalThis, { EMF2PNG, EMF2PNG2 });
