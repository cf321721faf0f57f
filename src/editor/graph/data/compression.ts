import { deflateSync, strToU8, zlibSync } from 'fflate';
import { toBase64 } from '../../../core/io/base64';
import { inflate } from '../../../core/io/unpacking';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

/** How many characters are made at once: a call takes only so many arguments. */
const CHUNK = 0x8000;

const utf8 = new TextDecoder();

/**
 * Diagrams and other long texts as compact printable text: percent-encoded, deflated and written in base64.
 * Files, libraries, links and styles hold texts in this form.
 */
const compression = {
  /** Throws for a text with half a surrogate pair, since no encoding can keep it. */
  compress<T extends string | null | undefined>(text: T, zlib = false): T {
    if (!text) return text;
    const bytes = strToU8(encodeURIComponent(text));
    return toBase64(zlib ? zlibSync(bytes) : deflateSync(bytes)) as T;
  },

  /**
   * Throws for what is no compressed text. `checked` leaves characters in the text that XML doesn't allow, for callers
   * that want it exactly as it was stored.
   */
  decompress<T extends string | null | undefined>(data: T, zlib?: boolean | null, checked?: boolean): T {
    if (!data) return data;
    const bytes = Graph.stringToArrayBuffer(atob(data));
    const text = decodeURIComponent(utf8.decode(inflate(bytes, !!zlib)));
    return (checked ? text : Graph.zapGremlins(text)) as T;
  },

  /** The compressed XML of an element. */
  compressNode(node: Element): string {
    return Graph.compress(qzUtils.getXml(node));
  },

  /** The text without the characters that XML doesn't allow. */
  zapGremlins(text: string): string {
    return qzUtils.zapGremlins(text);
  },

  /** A text with one character for each byte. */
  arrayBufferToString(buffer: ArrayBuffer | ArrayLike<number>): string {
    const bytes = buffer instanceof Uint8Array ? buffer : new Uint8Array(buffer);
    let text = '';
    for (let i = 0; i < bytes.length; i += CHUNK) text += String.fromCharCode(...bytes.subarray(i, i + CHUNK));
    return text;
  },

  stringToArrayBuffer(text: string): Uint8Array<ArrayBuffer> {
    const bytes = new Uint8Array(text.length);
    for (let i = 0; i < text.length; i++) bytes[i] = text.charCodeAt(i);
    return bytes;
  },

  /** Where the text, a character for each byte, begins in the bytes; -1 when they don't hold it. */
  arrayBufferIndexOfString(bytes: ArrayLike<number>, text: string, start = 0): number {
    if (text === '') return -1;
    for (let i = start; i + text.length <= bytes.length; i++) {
      let matched = 0;
      while (matched < text.length && bytes[i + matched] === text.charCodeAt(matched)) matched++;
      if (matched === text.length) return i;
    }
    return -1;
  },
};

type Compression = typeof compression;
declare module '../Graph' {
  namespace Graph {
    let compress: Compression['compress'];
    let decompress: Compression['decompress'];
    let compressNode: Compression['compressNode'];
    let zapGremlins: Compression['zapGremlins'];
    let arrayBufferToString: Compression['arrayBufferToString'];
    let stringToArrayBuffer: Compression['stringToArrayBuffer'];
    let arrayBufferIndexOfString: Compression['arrayBufferIndexOfString'];
  }
}
Object.assign(Graph, compression);
