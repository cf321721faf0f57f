/** Elements of pictures and formulas, which pages don't know by themselves, come with one of these around them. */
const FOREIGN = /<(svg|math)\b/i;

/** HTML is written in one case: "List<Map>" names a type. */
function isElementName(name: string): boolean {
  if (name !== name.toLowerCase() && name !== name.toUpperCase()) return false;
  try {
    return !(document.createElement(name) instanceof HTMLUnknownElement) && !name.includes('-');
  } catch {
    return false;
  }
}

/**
 * Values such as "List<String>" or "Ann <ann@example.com>" as markup that shows all of them: what only looks like an
 * element would be left out. Real elements stay what they are.
 */
export function showPlainValue(value: string): string {
  if (!value.includes('<') || FOREIGN.test(value)) return value;
  return value.replace(/<(?=\/?([a-z][^\s/>]*))/gi, (found, name: string) => (isElementName(name) ? found : '&lt;'));
}
