import { toISvgElement } from '../ISvgElement';
import { SVGStyle } from '../style';

function select(root: Element, selector: string): Element[] {
  try {
    return [...root.querySelectorAll(selector)];
  } catch {
    // A selector that is not for drawings.
    return [];
  }
}

/** Gives the elements what the drawing's style sheets say of them. Later rules win; inline declarations stay. */
export function applyStyleSheets(root: Element): void {
  const css = Array.from(root.getElementsByTagName('style'), sheet => sheet.textContent ?? '').join('\n');
  const rules = css.replace(/\/\*[\s\S]*?\*\//g, '').matchAll(/([^{}@;]+)\{([^{}]*)\}/g);
  const inline = new Map<Element, Set<string>>();
  for (const [, selector, declarations] of rules) {
    for (const element of select(root, selector.trim())) {
      const style = new SVGStyle(toISvgElement(element));
      if (!inline.has(element)) inline.set(element, new Set(style.getAllStyles().keys()));
      for (const entry of declarations.split(';')) {
        const [name, ...value] = entry.split(':').map(part => part.trim());
        if (!name || !value.length || inline.get(element)!.has(name)) continue;
        style.setStyle(name, value.join(':').replace(/\s*!important$/, ''));
        element.removeAttribute(name);
      }
    }
  }
}
