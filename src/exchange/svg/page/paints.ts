import { toISvgElement } from '../ISvgElement';
import { SVGStyle } from '../style';
import type { Matrix } from './matrix';

/** How the elements that others are painted with say where they lie, and whether they do so on the drawing. */
const kinds: Record<string, { units: string; isOnDrawing: boolean; transform: string }> = {
  linearGradient: { units: 'gradientUnits', isOnDrawing: false, transform: 'gradientTransform' },
  radialGradient: { units: 'gradientUnits', isOnDrawing: false, transform: 'gradientTransform' },
  pattern: { units: 'patternUnits', isOnDrawing: false, transform: 'patternTransform' },
  clipPath: { units: 'clipPathUnits', isOnDrawing: true, transform: 'transform' },
};

let copies = 0;

/** Moves gradients, patterns and clips along with an element whose outline has been moved by a matrix. */
export function movePaints(element: Element, matrix: Matrix): void {
  const style = new SVGStyle(toISvgElement(element));
  const root = element.ownerDocument.documentElement;
  for (const [name, value] of [...style.getAllStyles()]) {
    const id = /url\(["']?#([^)"']+)/.exec(value)?.[1];
    const paint = id && [...root.getElementsByTagName('*')].find(candidate => candidate.getAttribute('id') === id);
    if (!paint || !Object.hasOwn(kinds, paint.localName)) continue;
    const { units, isOnDrawing, transform } = kinds[paint.localName];
    const place = paint.getAttribute(units);
    if (place ? place !== 'userSpaceOnUse' : !isOnDrawing) continue;
    const copy = paint.cloneNode(true) as Element;
    const copyStyle = new SVGStyle(toISvgElement(copy));
    const own = copy.getAttribute(transform) ?? copyStyle.getStyle('transform') ?? '';
    copyStyle.removeStyle('transform');
    copy.setAttribute(transform, `matrix(${matrix.join(' ')}) ${own}`.trim());
    copy.setAttribute('id', `${id}-moved-${++copies}`);
    paint.after(copy);
    style.setStyle(name, value.replace(`#${id}`, `#${copy.getAttribute('id')}`));
  }
}
