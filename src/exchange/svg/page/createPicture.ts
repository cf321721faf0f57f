import type { ISvgElement } from '../ISvgElement';
import type { KestleElement } from '../KestleElement';
import { SVGStyle } from '../style';

/** CSS needs units in transforms; the attribute takes them as drawings have them. */
function restoreTransform(element: ISvgElement): void {
  const style = new SVGStyle(element);
  const transform = style.getStyle('transform');
  if (!transform) return;
  element.setAttribute('transform', transform);
  style.removeStyle('transform');
}

/** Gradients, patterns and the like that an element is painted with, and what these refer to themselves. */
function findReferences(element: ISvgElement): ISvgElement[] {
  let top = element;
  for (let parent = top.parentElement; parent; parent = parent.parentElement) top = parent;
  const found = new Map<string, ISvgElement>();
  const collect = (markup: string): void => {
    for (const [, addressed, linked] of markup.matchAll(/url\((?:&quot;|["'])?#([^)"'&]+)|href="#([^"]+)"/g)) {
      const id = addressed ?? linked;
      if (found.has(id)) continue;
      const target = top.getElementsByTagName('*').find(candidate => candidate.getAttribute('id') === id);
      if (!target) continue;
      found.set(id, target);
      collect(target.outerHTML);
    }
  };
  collect(element.outerHTML);
  return [...found.values()];
}

function serialize(element: ISvgElement): string {
  const copy = element.cloneNode(true);
  for (const part of [copy, ...copy.getElementsByTagName('*')]) restoreTransform(part);
  return copy.outerHTML;
}

/** An SVG picture that shows just the element, as Base64 text. */
export function createPicture(element: ISvgElement, box: KestleElement, strokeWidth: number): string {
  const { xPx, yPx, widthPx, heightPx } = box;
  const references = findReferences(element).map(serialize).join('');
  const shown = element.cloneNode(true);
  const style = new SVGStyle(shown);
  if (style.hasStyle('stroke')) style.setStyle('stroke-width', String(strokeWidth));
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" width="${widthPx}" height="${heightPx}" ` +
    `viewBox="${xPx} ${yPx} ${widthPx} ${heightPx}">` +
    `${references && `<defs>${references}</defs>`}${serialize(shown)}</svg>`;
  let text = '';
  for (const byte of new TextEncoder().encode(svg)) text += String.fromCharCode(byte);
  return btoa(text);
}
