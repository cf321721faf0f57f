import { qzResources } from '../../core/util/qzResources';
import { fetchTexts, getFetchedTexts } from './textsFile';

/** Puts the texts into use that the page has fetched; documents get some of them too, such as the names of pages. */
export function showFetchedTexts(): void {
  qzResources.loadDefaultBundle = false;
  qzResources.parse(getFetchedTexts());
}

export async function loadTexts(): Promise<void> {
  await fetchTexts();
  showFetchedTexts();
}
