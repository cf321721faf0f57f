import { toISvgElement } from '../ISvgElement';
import { SVGStyle } from '../style';

interface Rule {
  selector: string;
  declarations: string;
}

/** Rules may begin with the root of the drawing, or speak of it alone. */
function select(root: Element, selector: string): Element[] {
  try {
    return [...root.ownerDocument.querySelectorAll(selector)].filter(element => root.contains(element));
  } catch {
    // A selector that is not for drawings.
    return [];
  }
}

/** How closely a selector describes what it is for: an id counts more than any classes, a class more than any names. */
function getWeight(selector: string): number {
  const count = (pattern: RegExp): number => selector.match(pattern)?.length ?? 0;
  return 1e6 * count(/#[\w-]/g) + 1e3 * count(/[.[]|(?<!:):(?!:)/g) + count(/(^|[\s>+~])[a-z]/gi);
}

function readRules(css: string): Rule[] {
  const rules = css.replace(/\/\*[\s\S]*?\*\//g, '').matchAll(/([^{}@;]+)\{([^{}]*)\}/g);
  return [...rules].flatMap(([, selectors, declarations]) =>
    selectors.split(/,(?![^(]*\))/).map(selector => ({ selector: selector.trim(), declarations })),
  );
}

/**
 * Gives the elements what the drawing's style sheets say of them. The closest description wins, and the later one of two
 * that are as close; inline declarations stay.
 */
export function applyStyleSheets(root: Element): void {
  const css = Array.from(root.getElementsByTagName('style'), sheet => sheet.textContent ?? '').join('\n');
  const inline = new Map<Element, Set<string>>();
  const rules = readRules(css).sort((one, other) => getWeight(one.selector) - getWeight(other.selector));
  for (const { selector, declarations } of rules) {
    for (const element of select(root, selector)) {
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
