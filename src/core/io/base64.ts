/** Bytes for one call, which takes only so many arguments. Groups of three become whole characters of the result. */
const CHUNK = 0x6000;

/** In pieces, since one text with a character for each byte would first have to be put together. */
export function toBase64(bytes: Uint8Array): string {
  const parts: string[] = [];
  for (let i = 0; i < bytes.length; i += CHUNK) {
    // Spreading the bytes takes ten times as long.
    parts.push(btoa(String.fromCharCode.apply(null, bytes.subarray(i, i + CHUNK) as unknown as number[])));
  }
  return parts.join('');
}

export const fromBase64 = (base64: string): Uint8Array<ArrayBuffer> =>
  Uint8Array.from(atob(base64), character => character.charCodeAt(0));
