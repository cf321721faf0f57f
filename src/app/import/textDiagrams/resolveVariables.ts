import { parseColor } from '../../../core/util/utils/parseColor';

const hasVariable = (value: string): boolean => value.includes('var(');

/** A value as every program reads it: new forms of colours are for browsers only. */
function simplify(value: string): string {
  if (!/^color\(|^oklch|^oklab|^lab|^lch/.test(value)) return value;
  const [red, green, blue, alpha] = parseColor(value) ?? [0, 0, 0, 1];
  return `rgb(${red},${green},${blue}${alpha < 1 ? `,${alpha}` : ''})`;
}

/** Replaces the variables in the styles of a picture by their values: outside of browsers, they make black boxes. */
export function resolveVariables(svg: Element): void {
  const copy = document.importNode(svg, true) as unknown as SVGSVGElement;
  copy.style.cssText += ';position:absolute;visibility:hidden';
  document.body.append(copy);
  const [originals, copies] = [svg, copy].map(root => [root, ...root.querySelectorAll('*')]);
  for (const [index, element] of originals.entries()) {
    const computed = getComputedStyle(copies[index]);
    for (const { name, value } of [...element.attributes]) {
      if (name !== 'style' && hasVariable(value)) {
        element.setAttribute(name, simplify(computed.getPropertyValue(name)));
      }
    }
    const { style } = element as SVGElement;
    for (const name of [...style]) {
      if (name.startsWith('--')) style.removeProperty(name);
      else if (hasVariable(style.getPropertyValue(name))) {
        style.setProperty(name, simplify(computed.getPropertyValue(name)));
      }
    }
  }
  copy.remove();
}
