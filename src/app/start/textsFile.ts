let content = '';

async function fetchText(name: string): Promise<string> {
  const address = `${RESOURCE_BASE}${name}${qzLanguage === 'en' ? '' : `_${qzLanguage}`}.txt`;
  const response = await fetch(address);
  if (!response.ok) throw new Error(`${address}: ${response.status}`);
  return response.text();
}

/** Fetches the texts of the interface, in the language of the page. This needs no other script of the program. */
export async function fetchTexts(): Promise<void> {
  content = (await Promise.all(['', '_shapes'].map(fetchText))).join('\n');
}

export const getFetchedTexts = (): string => content;
