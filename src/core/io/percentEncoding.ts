const encoder = new TextEncoder();
const digits = encoder.encode('0123456789ABCDEF');
const PERCENT = 37;
const unreserved = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.!~*'()";

/** How many bytes a byte becomes. */
const sizes = new Uint8Array(256).fill(3);
for (const byte of encoder.encode(unreserved)) sizes[byte] = 1;

/** Characters that are encoded at once. */
const CHUNK = 0x4000;
/** Their bytes: up to three for each. */
const bytes = new Uint8Array(3 * CHUNK);

const isHighSurrogate = (code: number): boolean => code >= 0xd800 && code < 0xdc00;

/** Puts the text in UTF-8 into the array, piece by piece. */
function readBytes(text: string, use: (length: number) => void): void {
  for (let start = 0; start < text.length; ) {
    let end = Math.min(start + CHUNK, text.length);
    if (end < text.length && isHighSurrogate(text.charCodeAt(end - 1))) end--;
    use(encoder.encodeInto(text.slice(start, end), bytes).written);
    start = end;
  }
}

/**
 * What `encodeURIComponent` gives, as bytes: the text of a large diagram would take several times its size in between.
 * Throws for half a surrogate pair, too.
 */
export function percentEncode(text: string): Uint8Array<ArrayBuffer> {
  if (/\p{Surrogate}/u.test(text)) throw new URIError('URI malformed');
  let size = 0;
  readBytes(text, length => {
    for (let i = 0; i < length; i++) size += sizes[bytes[i]];
  });
  const encoded = new Uint8Array(size);
  let at = 0;
  readBytes(text, length => {
    for (let i = 0; i < length; i++) {
      const byte = bytes[i];
      if (sizes[byte] === 1) encoded[at++] = byte;
      else {
        encoded[at] = PERCENT;
        encoded[at + 1] = digits[byte >> 4];
        encoded[at + 2] = digits[byte & 15];
        at += 3;
      }
    }
  });
  return encoded;
}
