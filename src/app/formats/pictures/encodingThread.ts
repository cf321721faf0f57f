/** The script of the thread that encodes pictures: see `PictureEncoder`. */

/** Lines of a picture from its left side on. */
export interface Part {
  top: number;
  width: number;
  height: number;
}

export interface EncodedPicture {
  /** That of another format when a browser doesn't write the wanted one. */
  type: string;
  bytes: Uint8Array<ArrayBuffer>;
}

export interface EncodingTask {
  picture: ImageBitmap;
  parts: Part[];
  /** Such as "image/png". */
  type: string;
  /** Takes the encoded parts; null when one can't be encoded. */
  answer: MessagePort;
}

/** The quality in which browsers encode without another wish. */
const USUAL = -1;

const cut = (picture: ImageBitmap, { top, width, height }: Part): OffscreenCanvas => {
  const canvas = new OffscreenCanvas(width, height);
  // A whole picture needs no copy, which would take as much memory again
  if (width === picture.width && height === picture.height) {
    canvas.getContext('bitmaprenderer')!.transferFromImageBitmap(picture);
  } else canvas.getContext('2d', { willReadFrequently: true })!.drawImage(picture, 0, -top);
  return canvas;
};

async function encode({ picture, parts, type }: EncodingTask): Promise<EncodedPicture[]> {
  const encoded: EncodedPicture[] = [];
  for (const part of parts) {
    const blob = await cut(picture, part).convertToBlob({ type, quality: USUAL });
    encoded.push({ type: blob.type, bytes: new Uint8Array(await blob.arrayBuffer()) });
  }
  return encoded;
}

addEventListener('message', ({ data: task }: MessageEvent<EncodingTask>) => {
  encode(task).then(
    encoded =>
      task.answer.postMessage(
        encoded,
        encoded.map(({ bytes }) => bytes.buffer),
      ),
    () => task.answer.postMessage(null),
  );
});

// The window waits for this before it hands pictures over
postMessage('ready');
