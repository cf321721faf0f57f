import { toBase64 } from '../../../core/io/base64';
import type { ISvgElement } from '../ISvgElement';
import type { KestleElement } from '../KestleElement';
import { SVGStyle } from '../style';
import { getInnerSize, getPageSize } from './viewBox';

/** CSS needs units in transforms; the attribute takes them as drawings have them. */
function restoreTransform(element: ISvgElement): void {
  const style = new SVGStyle(element);
  const transform = style.getStyle('transform');
  if (!transform) return;
  element.setAttribute('transform', transform);
  style.removeStyle('transform');
}

function getRoot(element: ISvgElement): ISvgElement {
  let root = element;
  for (let parent = root.parentElement; parent; parent = parent.parentElement) root = parent;
  return root;
}

/** Gradients, masks, filters and the like that an element is painted with, and what these refer to themselves. */
function findReferences(element: ISvgElement, root: ISvgElement): ISvgElement[] {
  const found = new Map<string, ISvgElement>();
  const collect = (markup: string): void => {
    for (const [, addressed, linked] of markup.matchAll(/url\((?:&quot;|["'])?#([^)"'&]+)|href="#([^"]+)"/g)) {
      const id = addressed ?? linked;
      if (found.has(id)) continue;
      const target = root.getElementsByTagName('*').find(candidate => candidate.getAttribute('id') === id);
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

/** An SVG picture that shows just the element, as Base64 text. `strokeWidth`, for a path, is in the units of the element. */
export function createPicture(element: ISvgElement, box: KestleElement, strokeWidth = 1): string {
  const { xPx, yPx, widthPx, heightPx } = box;
  const shown = element.cloneNode(true);
  const style = new SVGStyle(shown);
  if (style.hasStyle('stroke')) style.setStyle('stroke-width', String(strokeWidth));
  let content = serialize(shown);
  const root = getRoot(element);
  const references = findReferences(element, root).map(serialize).join('');
  if (references) {
    // Filters and masks have places that are shares of the whole drawing.
    const { width, height } = getInnerSize(root, getPageSize(root));
    content = `<defs>${references}</defs><svg width="${width}" height="${height}" overflow="visible">${content}</svg>`;
  }
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" width="${widthPx}" height="${heightPx}" ` +
    `viewBox="${xPx} ${yPx} ${widthPx} ${heightPx}">${content}</svg>`;
  return toBase64(new TextEncoder().encode(svg));
}
