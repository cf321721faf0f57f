/** What whole texts have from their page or document. In a label they take that from the label. */
export const PAGE_LOOK = ['font-family', 'font-size', 'color', 'background'];

/** Browsers write all that a page says about text on what is copied from it, which one of the properties tells. */
export function removePageLook(content: HTMLElement): void {
  for (const element of content.querySelectorAll<HTMLElement>('[style*="text-stroke-width"]')) {
    for (const property of PAGE_LOOK) element.style.removeProperty(property);
  }
}

/**
 * Markup whose elements have the look themselves that a style sheet in it gives them. Office programs copy texts and
 * tables with a sheet, which a label can't keep. Properties can be left out. What the sheet hides, as comments on cells,
 * goes.
 */
export function inlineStyleSheets(markup: string, ignored: string[] = []): string {
  if (!/<style[\s>]/i.test(markup)) return markup;
  const page = new DOMParser().parseFromString(markup, 'text/html');
  const looks = new Map<HTMLElement, string>();
  for (const { textContent } of page.querySelectorAll('style')) {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(textContent ?? '');
    for (const rule of sheet.cssRules) {
      if (!(rule instanceof CSSStyleRule)) continue;
      for (const property of ignored) rule.style.removeProperty(property);
      for (const element of page.body.querySelectorAll<HTMLElement>(rule.selectorText)) {
        looks.set(element, `${looks.get(element) ?? ''}${rule.style.cssText}`);
      }
    }
  }
  for (const [element, look] of looks) {
    element.setAttribute('style', look + (element.getAttribute('style') ?? ''));
    if (element.style.display === 'none') element.remove();
  }
  return page.body.innerHTML;
}
