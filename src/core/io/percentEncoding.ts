const encoder = new TextEncoder();
const decoder = new TextDecoder('utf-8', { fatal: true, ignoreBOM: true });
const digits = encoder.encode('0123456789ABCDEF');
const PERCENT = 37;

/** The values of digits by their character codes; 16 for other characters. */
const values = new Uint8Array(256).fill(16);
for (const [value, digit] of digits.entries()) values[digit] = value;
const unreserved = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.!~*'()";

/** 1 for bytes that stay as they are. */
const isPlain = new Uint8Array(256);
for (const byte of encoder.encode(unreserved)) isPlain[byte] = 1;

/** Characters that are encoded at once. */
const CHUNK = 0x4000;

const isHighSurrogate = (code: number): boolean => code >= 0xd800 && code < 0xdc00;

/**
 * What `encodeURIComponent` gives, as bytes: the text of a large diagram would take several times its size in between.
 * Throws for half a surrogate pair, too. The bytes lie in the given memory if there is room for them.
 */
export function percentEncode(text: string, memory?: Uint8Array<ArrayBuffer>): Uint8Array<ArrayBuffer> {
  if (/\p{Surrogate}/u.test(text)) throw new URIError('URI malformed');
  // Memory that is never written to costs nothing, while a look at the whole text for its size takes as long as this.
  let encoded = memory ?? new Uint8Array(3 * text.length);
  // Up to three for each character
  const bytes = new Uint8Array(3 * Math.min(text.length, CHUNK));
  let at = 0;
  for (let start = 0; start < text.length; ) {
    let end = Math.min(start + CHUNK, text.length);
    if (end < text.length && isHighSurrogate(text.charCodeAt(end - 1))) end--;
    const length = encoder.encodeInto(text.slice(start, end), bytes).written;
    start = end;
    if (at + 3 * length > encoded.length) {
      const larger = new Uint8Array(2 * encoded.length + 3 * length);
      larger.set(encoded);
      encoded = larger;
    }
    for (let i = 0; i < length; i++) {
      const byte = bytes[i];
      if (isPlain[byte]) encoded[at++] = byte;
      else {
        encoded[at] = PERCENT;
        encoded[at + 1] = digits[byte >> 4];
        encoded[at + 2] = digits[byte & 15];
        at += 3;
      }
    }
  }
  return encoded.subarray(0, at);
}

/** What `encodeURIComponent` gives, which takes several times as long for a whole text of megabytes as for its pieces. */
export function encodeInPieces(text: string): string {
  let encoded = '';
  for (let start = 0; start < text.length; ) {
    let end = start + CHUNK;
    if (isHighSurrogate(text.charCodeAt(end - 1))) end++;
    encoded += encodeURIComponent(text.slice(start, end));
    start = end;
  }
  return encoded;
}

/**
 * The text that `percentEncode` has encoded. The bytes are used up: they become those of the text. Null for bytes that
 * it doesn't give, which `decodeURIComponent` may still understand.
 */
export function percentDecode(encoded: Uint8Array): string | null {
  let size = 0;
  for (let i = 0; i < encoded.length; i++) {
    let byte = encoded[i];
    if (byte === PERCENT) {
      // What is missing at the end counts as no digit.
      const high = values[encoded[i + 1]] ?? 16;
      const low = values[encoded[i + 2]] ?? 16;
      if (high > 15 || low > 15) return null;
      byte = high * 16 + low;
      i += 2;
    } else if (byte > 127) return null;
    encoded[size++] = byte;
  }
  try {
    return decoder.decode(encoded.subarray(0, size));
  } catch {
    return null;
  }
}
