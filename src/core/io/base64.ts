/** Bytes for one call, which takes only so many arguments. Groups of three become whole characters of the result. */
const CHUNK = 0x6000;

/** In pieces, since one text with a character for each byte would first have to be put together. */
function encode(bytes: Uint8Array): string {
  const parts: string[] = [];
  for (let i = 0; i < bytes.length; i += CHUNK) {
    // Spreading the bytes takes ten times as long.
    parts.push(btoa(String.fromCharCode.apply(null, bytes.subarray(i, i + CHUNK) as unknown as number[])));
  }
  return parts.join('');
}

function decode(base64: string): Uint8Array<ArrayBuffer> {
  const text = atob(base64);
  const bytes = new Uint8Array(text.length);
  for (let i = 0; i < text.length; i++) bytes[i] = text.charCodeAt(i);
  return bytes;
}

/** Newer browsers do both themselves, in a tenth of the time. */
const native = Uint8Array as { fromBase64?: (base64: string) => Uint8Array<ArrayBuffer> };

export const toBase64 = (bytes: Uint8Array): string =>
  (bytes as { toBase64?: () => string }).toBase64?.() ?? encode(bytes);

export const fromBase64 = (base64: string): Uint8Array<ArrayBuffer> => native.fromBase64?.(base64) ?? decode(base64);
