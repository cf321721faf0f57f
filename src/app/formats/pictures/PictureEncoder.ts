import { fromBase64 } from '../../../core/io/base64';
import type { EncodedPicture, EncodingTask, Part } from './encodingThread';

/** Starts the thread; null where there can be none, as after a gap in the network. */
const startThread = (): Promise<Worker | null> =>
  new Promise(resolve => {
    const thread = new Worker(new URL('./encodingThread.ts', import.meta.url), { type: 'module' });
    thread.onmessage = () => resolve(thread);
    thread.onerror = () => resolve(null);
  });

/** The same as the thread does, while the window has to wait. */
function encodeHere(picture: ImageBitmap, { top, width, height }: Part, type: string): EncodedPicture {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width, height });
  canvas.getContext('2d', { willReadFrequently: true })!.drawImage(picture, 0, -top);
  const address = canvas.toDataURL(type);
  const [start, base64] = address.split(',');
  return { type: start.slice('data:'.length, start.indexOf(';')), bytes: fromBase64(base64) };
}

/** Encodes pictures while the window goes on: that takes as long as drawing them. */
export class PictureEncoder {
  private readonly thread = startThread();

  /** Encodes parts of a picture, which nobody else can use afterwards. */
  async encode(picture: ImageBitmap, parts: Part[], type = 'image/png'): Promise<EncodedPicture[]> {
    const thread = await this.thread;
    if (!thread) return parts.map(part => encodeHere(picture, part, type));
    const { port1, port2 } = new MessageChannel();
    const task: EncodingTask = { picture, parts, type, answer: port2 };
    thread.postMessage(task, [picture, port2]);
    const encoded = await new Promise<EncodedPicture[] | null>(resolve => {
      port1.onmessage = ({ data }) => resolve(data);
    });
    port1.close();
    if (!encoded) throw new Error('The picture cannot be encoded');
    return encoded;
  }

  async end(): Promise<void> {
    (await this.thread)?.terminate();
  }
}
