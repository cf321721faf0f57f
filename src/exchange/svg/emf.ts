import { toBase64 } from '../../core/io/base64';
import { EMF2PNG2 } from '../pictures/emf';
import { getPreview } from '../pictures/getPreview';

const toBytes = (base64: string): Uint8Array => Uint8Array.from(atob(base64), character => character.charCodeAt(0));

/** Paints a metafile; takes and gives Base64 text. */
export async function convertEmfToPng(emfBase64: string): Promise<string> {
  return toBase64(await EMF2PNG2(toBytes(emfBase64)));
}

/** Paints what an embedded document shows of itself; takes and gives Base64 text. Null when it shows nothing. */
export async function convertDocumentToPng(base64: string): Promise<string | null> {
  const preview = getPreview(toBytes(base64));
  return preview && toBase64(await EMF2PNG2(preview));
}
