import { qzResources } from '../../core/util/qzResources';

/** Loads the texts of the interface; documents get some of them too, such as the names of pages. */
export async function loadTexts(): Promise<void> {
  qzResources.loadDefaultBundle = false;
  const address =
    qzResources.getDefaultBundle(RESOURCE_BASE, qzLanguage) ?? qzResources.getSpecialBundle(RESOURCE_BASE, qzLanguage);
  const response = await fetch(address!);
  if (!response.ok) throw new Error(`${address}: ${response.status}`);
  qzResources.parse(await response.text());
}
