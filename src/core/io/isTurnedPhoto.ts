/** Photos tell within so many characters of Base64 text how the camera was held. */
const HEADER = 88_000;
const ORIENTATION = 0x0112;

/** The number that the description of a photo has for its orientation: 1 for an upright one. */
function readOrientation(view: DataView, start: number): number {
  const isLittle = view.getUint16(start) === 0x4949;
  const directory = start + view.getUint32(start + 4, isLittle);
  const count = view.getUint16(directory, isLittle);
  for (let entry = directory + 2; entry < directory + 2 + 12 * count; entry += 12) {
    if (view.getUint16(entry, isLittle) === ORIENTATION) return view.getUint16(entry + 8, isLittle);
  }
  return 1;
}

/**
 * Whether the pixels of a photo, given as a data URI, lie on their side or upside down, and it only says how to turn them.
 * Browsers do so, but most other programs show the pixels as they are.
 */
export function isTurnedPhoto(uri: string): boolean {
  if (!/^data:image\/jpe?g\b/.test(uri)) return false;
  const start = uri.indexOf(',') + 1;
  try {
    const bytes = Uint8Array.from(atob(uri.slice(start, start + HEADER)), character => character.charCodeAt(0));
    const view = new DataView(bytes.buffer);
    for (let at = 2; view.getUint8(at) === 0xff && view.getUint8(at + 1) !== 0xda; at += 2 + view.getUint16(at + 2)) {
      const isDescription = view.getUint8(at + 1) === 0xe1 && view.getUint32(at + 4) === 0x45786966;
      if (isDescription) return readOrientation(view, at + 10) > 1;
    }
  } catch {
    // A damaged or very short picture says nothing.
  }
  return false;
}
