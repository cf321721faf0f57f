import { inflateSync } from 'fflate';
import { whenIdle } from './whenIdle';

/** Shorter texts aren't worth the work. In characters. */
const LONG = 100_000;

const HALF_PAIR = /\p{Surrogate}/u;

/** With the byte order mark that a text may begin with. */
const utf8 = new TextDecoder('utf-8', { ignoreBOM: true });

/**
 * A text that may be very long and that hardly anybody asks for again, such as that of an open document. It is packed
 * while the window is idle, mostly to less than a tenth.
 */
export class RestingText {
  private static latest: RestingText | null = null;

  private text: string | null;
  private packed: Uint8Array | null = null;

  /** Equal texts in a row are one. */
  static of(text: string): RestingText {
    const { latest } = RestingText;
    if (latest?.text === text) return latest;
    RestingText.latest = new RestingText(text);
    return RestingText.latest;
  }

  private constructor(text: string) {
    this.text = text;
    if (text.length >= LONG) whenIdle(() => void this.pack(text).catch(console.error));
  }

  toString(): string {
    return this.text ?? utf8.decode(inflateSync(this.packed!));
  }

  private async pack(text: string): Promise<void> {
    // Bytes can't keep these
    if (HALF_PAIR.test(text)) return;
    const stream = new Blob([text]).stream().pipeThrough(new CompressionStream('deflate-raw'));
    this.packed = new Uint8Array(await new Response(stream).arrayBuffer());
    this.text = null;
  }
}
