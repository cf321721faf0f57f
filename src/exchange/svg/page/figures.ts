import svgpath from 'svgpath';
import { toISvgElement } from '../ISvgElement';
import { SVGStyle } from '../style';
import { getOutline } from './basicShapes';
import { getScale, identity, toMatrix } from './matrix';
import { type Prepare, setStyles } from './Setting';

/** All figures become paths. They stay in their own units, in which their gradients, masks and filters are given too. */
export const prepareFigure: Prepare = (element, { matrix, styles, viewport }) => {
  const d = element.localName === 'path' ? element.getAttribute('d') : getOutline(element, viewport);
  if (!d) return [];
  const path = element.ownerDocument.createElementNS(element.namespaceURI, 'path');
  element.replaceWith(path);
  path.setAttribute('d', d);
  const style = setStyles(path, styles, () => true);
  if (style.hasStyle('stroke') && !style.hasStyle('stroke-width')) style.setStyle('stroke-width', '1');
  const isMoved = matrix.some((value, index) => value !== identity[index]);
  if (isMoved) style.setStyle('transform', `matrix(${matrix.join(' ')})`);
  return [path];
};

/** Brings a path into the units of the page: edges run through its points. */
export function settleTransform(path: Element): void {
  const style = new SVGStyle(toISvgElement(path));
  const matrix = toMatrix(style.getStyle('transform') ?? '');
  const scale = getScale(matrix);
  style.removeStyle('transform');
  path.setAttribute('d', svgpath(path.getAttribute('d')!).matrix(matrix).round(3).toString());
  for (const name of ['stroke-width', 'stroke-dasharray']) {
    const lengths = style.getStyle(name);
    const scaled = lengths?.replace(/[\d.]+/g, length =>
      String(Number((Number.parseFloat(length) * scale).toFixed(3))),
    );
    if (scaled) style.setStyle(name, scaled);
  }
}
