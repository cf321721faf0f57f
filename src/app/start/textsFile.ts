let content = '';

/** Fetches the texts of the interface, in the language of the page. This needs no other script of the program. */
export async function fetchTexts(): Promise<string> {
  const address = `${RESOURCE_BASE}${qzLanguage === 'en' ? '' : `_${qzLanguage}`}.txt`;
  const response = await fetch(address);
  if (!response.ok) throw new Error(`${address}: ${response.status}`);
  content = await response.text();
  return content;
}

export const getFetchedTexts = (): string => content;
