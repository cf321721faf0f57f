import { writePicture } from './pictureFile';

/** The script of the thread that encodes pictures: see `encodeAhead`. */

export interface EncodingTask {
  picture: ImageBitmap;
  /** Such as "image/png". */
  type: string;
  xml: string | null;
  dpi: number | null;
}

/** The quality in which browsers encode without another wish. */
const usualQuality = -1;

async function encode({ picture, type, xml, dpi }: EncodingTask): Promise<string | null> {
  const canvas = new OffscreenCanvas(picture.width, picture.height);
  canvas.getContext('bitmaprenderer')!.transferFromImageBitmap(picture);
  const blob = await canvas.convertToBlob({ type, quality: usualQuality });
  return writePicture({ type: blob.type, bytes: new Uint8Array(await blob.arrayBuffer()) }, xml, dpi);
}

addEventListener('message', ({ data }: MessageEvent<EncodingTask>) => {
  encode(data).then(postMessage, () => postMessage(null));
});
