import { Worker } from 'node:worker_threads';
import script from './built/reader.js?raw';

/** Damaged drawings may never come to an end. */
const patience = 30_000;

/**
 * The pages of a drawing from before they were packages, as SVG documents; an empty text for anything else. The reader
 * runs in a thread of its own, so that the program goes on meanwhile. `scripts/old-drawings/build.sh` makes it from libvisio.
 */
export const readOldDrawing = (data: string): Promise<string> =>
  new Promise((resolve, reject) => {
    const thread = new Worker(script, { eval: true, workerData: Buffer.from(data, 'base64') });
    const timer = setTimeout(() => thread.terminate(), patience);
    thread.once('message', resolve);
    thread.once('error', reject);
    thread.once('exit', () => {
      clearTimeout(timer);
      reject(new Error('The drawing could not be read.'));
    });
  });
