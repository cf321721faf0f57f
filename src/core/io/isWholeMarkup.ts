/** The name of a text's outermost element; none for a text without elements. */
export function getRootName(text: string): string | undefined {
  // Comments and declarations may come before the element.
  for (const [, name] of text.matchAll(/<!--.*?-->|<[?!][^>]*>|<([\w:.-]+)/gs)) if (name) return name;
  return undefined;
}

/** False for a text that ends before its outermost element does: a crash can cut it behind any other tag as well. */
export function isWholeMarkup(text: string): boolean {
  const root = getRootName(text);
  return !!root && text.trimEnd().endsWith(`</${root}>`);
}
