import { keepTrying } from '../../core/util/keepTrying';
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

/** Names of the shapes in the palettes that come once the window stands. Without them, the shapes have English names. */
export async function loadShapeTexts(): Promise<void> {
  const address = qzResources.getShapesBundle(RESOURCE_BASE, qzLanguage)!;
  const response = await keepTrying(() => fetch(address));
  if (response.ok) qzResources.parse(await response.text());
  else console.error(`The names of shapes in ${address} are missing: ${response.status}`);
}
