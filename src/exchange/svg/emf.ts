import { toBase64 } from '../../core/io/base64';
import { EMF2PNG2 } from '../pictures/emf';

/** Paints a picture in the Enhanced Metafile format; takes and gives Base64 text. */
export async function convertEmfToPng(emfBase64: string): Promise<string> {
  return toBase64(await EMF2PNG2(Uint8Array.from(atob(emfBase64), character => character.charCodeAt(0))));
}
