/** False for a text that ends before its outermost element does: a crash can cut it behind any other tag as well. */
export function isWholeMarkup(text: string): boolean {
  // Comments and declarations may come before the element.
  for (const [, root] of text.matchAll(/<!--.*?-->|<[?!][^>]*>|<([\w:.-]+)/gs)) {
    if (root) return text.trimEnd().endsWith(`</${root}>`);
  }
  return false;
}
