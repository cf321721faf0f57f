import { toBase64 } from '../../../core/io/base64';
import { percentEncode } from '../../../core/io/percentEncoding';

/** In bytes, for the usual length of pieces. */
const MEMORY = 0x80000;

/** The same form that `Graph.compress` gives, for a long text that comes in pieces and is never there as a whole. */
export async function compressTexts(texts: Iterable<string>): Promise<string> {
  const { readable, writable } = new CompressionStream('deflate-raw');
  const compressed = new Response(readable).arrayBuffer();
  const writer = writable.getWriter();
  // A piece has been read when the next one is written.
  const memory = new Uint8Array(MEMORY);
  for (const text of texts) await writer.write(percentEncode(text, memory));
  await writer.close();
  return toBase64(new Uint8Array(await compressed));
}
