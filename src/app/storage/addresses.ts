import { qzResources } from '../../core/util/qzResources';

/**
 * One step of the path of an address. Browsers take "." and ".." for ways to other addresses, even when they are
 * encoded: a name from a link must not lead a request, and its token, elsewhere.
 */
export function encodeStep(text: string): string {
  if (text === '.' || text === '..') throw { message: qzResources.get('fileNotFound') };
  return encodeURIComponent(text);
}

export const encodePath = (path: string): string => path.split('/').map(encodeStep).join('/');

/** A text that may be encoded, as it was written. */
export function decodeText(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
