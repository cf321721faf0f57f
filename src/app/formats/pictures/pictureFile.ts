import { toBase64 } from '../../../core/io/base64';
import { addToPng } from './pngChunks';

export interface EncodedPicture {
  /** That of another format when a browser doesn't write the wanted one. */
  type: string;
  bytes: Uint8Array;
}

/** The address of a picture with the document and the resolution in it when they are given; null for a damaged one. */
export function writePicture({ type, bytes }: EncodedPicture, xml: string | null, dpi: number | null): string | null {
  let picture: Uint8Array | undefined = bytes;
  if (xml) picture = addToPng(picture, 'tEXt', 'qzfile', encodeURIComponent(xml));
  if (picture && type === 'image/png' && dpi && dpi > 0) picture = addToPng(picture, 'pHYs', 'dpi', dpi);
  return picture ? `data:${type};base64,${toBase64(picture)}` : null;
}
