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

  readonly length: number;
  private text: string | null;
  private packed: Uint8Array | null = null;

  /** Equal texts in a row are one. */
  static of(text: string): RestingText {
    const { latest } = RestingText;
    if (latest?.text === text) return latest;
    RestingText.latest = new RestingText(text);
    return RestingText.latest;
  }

  static unpack(packed: Uint8Array): string {
    return utf8.decode(inflateSync(packed));
  }

  private constructor(text: string) {
    this.text = text;
    this.length = text.length;
    if (text.length >= LONG) whenIdle(() => void this.pack().catch(console.error));
  }

  toString(): string {
    return this.text ?? RestingText.unpack(this.packed!);
  }

  private async pack(): Promise<void> {
    const packed = await this.getPacked();
    if (!packed) return;
    this.packed = packed;
    this.text = null;
  }

  /** The text as UTF-8, deflated; null for one that bytes can't keep. */
  async getPacked(): Promise<Uint8Array | null> {
    const { text } = this;
    if (text === null) return this.packed;
    if (HALF_PAIR.test(text)) return null;
    const stream = new Blob([text]).stream().pipeThrough(new CompressionStream('deflate-raw'));
    return new Uint8Array(await new Response(stream).arrayBuffer());
  }
}
