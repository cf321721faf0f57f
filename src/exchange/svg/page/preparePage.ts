import svgpath from 'svgpath';
import { toISvgElement } from '../ISvgElement';
import { SVGStyle, splitFont } from '../style';
import { getOutline } from './basicShapes';
import { apply, getScale, identity, type Matrix, multiply, toMatrix } from './matrix';
import { movePaints } from './paints';
import { placeText } from './textLines';

type Styles = Map<string, string>;

/** What elements take over from those around them. */
const inherited =
  /^(color|fill|fill-.*|clip-rule|stroke|stroke-.*|marker-.*|font-.*|letter-spacing|word-spacing|text-anchor|visibility)$/;
/** What counts for texts. */
const textual = /^(fill|fill-opacity|opacity|font-.*|letter-spacing|word-spacing|text-anchor|text-decoration)$/;

/** Elements whose content is drawn as if it stood around them. */
const containers = new Set(['svg', 'g', 'a', 'switch']);

/** References within references could go on for ever. */
const deepest = 8;
const mostCopies = 10_000;

const readNumber = (element: Element, name: string): number => Number.parseFloat(element.getAttribute(name) ?? '') || 0;

/** From the units of the drawing to those of the page. Physical lengths say nothing about pixels. */
function getPageMatrix(root: Element): Matrix {
  const [x, y, width, height] = (root.getAttribute('viewBox') ?? '')
    .trim()
    .split(/[\s,]+/)
    .map(Number);
  if (!(width > 0 && height > 0)) return identity;
  const sizes = ['width', 'height'].map(name => /^\s*([\d.]+)(px)?\s*$/.exec(root.getAttribute(name) ?? '')?.[1]);
  const scale = sizes.every(Boolean) ? Math.min(Number(sizes[0]) / width, Number(sizes[1]) / height) : 1;
  return multiply([scale, 0, 0, scale, 0, 0], [1, 0, 0, 1, -x, -y]);
}

/**
 * Brings the elements of a drawing into the form that the converters read: each with all of its style, in the
 * coordinates of the page, and basic shapes as paths. Gives those that are drawn, from the back to the front.
 */
export function preparePage(root: Element): Element[] {
  const drawn: Element[] = [];
  let copies = 0;

  const prepare = (element: Element, outer: Matrix, outerStyles: Styles, depth: number): void => {
    const style = new SVGStyle(toISvgElement(element));
    splitFont(style);
    const matrix = multiply(outer, toMatrix(style.getStyle('transform') ?? ''));
    const styles: Styles = new Map([...outerStyles, ...style.getAllStyles()]);
    const opacities = [outerStyles, style.getAllStyles()].map(from => Number.parseFloat(from.get('opacity') ?? '1'));
    const opacity = opacities[0] * opacities[1];
    if (opacity < 1) styles.set('opacity', String(opacity));
    if (styles.get('display') === 'none') return;

    if (containers.has(element.localName)) {
      const passed = new Map([...styles].filter(([name]) => inherited.test(name) || name === 'opacity'));
      const isNested = element.localName === 'svg' && element !== root;
      const place: Matrix = [1, 0, 0, 1, readNumber(element, 'x'), readNumber(element, 'y')];
      for (const child of [...element.children]) {
        prepare(child, isNested ? multiply(matrix, place) : matrix, passed, depth);
      }
      return;
    }
    if (element.localName === 'use') {
      const id = (element.getAttribute('href') ?? element.getAttribute('xlink:href') ?? '').slice(1);
      const target = [...root.getElementsByTagName('*')].find(candidate => candidate.getAttribute('id') === id);
      if (!id || !target || depth >= deepest || ++copies > mostCopies) return;
      const place = element.ownerDocument.createElementNS(root.namespaceURI, 'g');
      const copy = target.cloneNode(true) as Element;
      place.append(...(target.localName === 'symbol' ? copy.childNodes : [copy]));
      element.replaceWith(place);
      const moved = multiply(matrix, [1, 0, 0, 1, readNumber(element, 'x'), readNumber(element, 'y')]);
      prepare(place, moved, styles, depth + 1);
      return;
    }
    if (styles.get('visibility') === 'hidden') return;

    const setStyles = (isUsed: (name: string) => boolean, target = element): SVGStyle => {
      target.removeAttribute('style');
      const result = new SVGStyle(toISvgElement(target));
      for (const [name, value] of styles) if (name !== 'transform' && isUsed(name)) result.setStyle(name, value);
      return result;
    };
    const d = element.localName === 'path' ? element.getAttribute('d') : getOutline(element);
    if (d) {
      const path = element.ownerDocument.createElementNS(root.namespaceURI, 'path');
      element.replaceWith(path);
      const isMoved = matrix.some((value, index) => value !== identity[index]);
      path.setAttribute('d', isMoved ? svgpath(d).matrix(matrix).round(3).toString() : d);
      const pathStyle = setStyles(() => true, path);
      const scale = getScale(matrix);
      if (pathStyle.hasStyle('stroke')) {
        const width = Number.parseFloat(pathStyle.getStyle('stroke-width') ?? '1');
        pathStyle.setStyle('stroke-width', String(Number((width * scale).toFixed(3))));
        const dashes = pathStyle.getStyle('stroke-dasharray');
        const scaled = dashes?.replace(/[\d.]+/g, length => String(Number.parseFloat(length) * scale));
        if (scaled) pathStyle.setStyle('stroke-dasharray', scaled);
      }
      if (isMoved) movePaints(path, matrix);
      drawn.push(path);
    } else if (element.localName === 'text') {
      // One with a box has been placed on the page before.
      if (element.hasAttribute('width')) {
        drawn.push(element);
        return;
      }
      setStyles(name => textual.test(name));
      drawn.push(...placeText(element, matrix));
    } else if (element.localName === 'image') {
      const scale = getScale(matrix);
      const size = [readNumber(element, 'width') * scale, readNumber(element, 'height') * scale];
      const local = ['x', 'y'].map(name => readNumber(element, name));
      const centre = apply(matrix, local[0] + size[0] / scale / 2, local[1] + size[1] / scale / 2);
      const angle = (Math.atan2(matrix[1], matrix[0]) * 180) / Math.PI;
      const place = { x: centre.x - size[0] / 2, y: centre.y - size[1] / 2, width: size[0], height: size[1] };
      for (const [name, value] of Object.entries(place)) element.setAttribute(name, String(Number(value.toFixed(3))));
      const imageStyle = setStyles(name => name === 'opacity');
      if (Math.abs(angle) > 0.01) imageStyle.setStyle('transform', `rotate(${Number(angle.toFixed(2))})`);
      drawn.push(element);
    }
  };

  prepare(root, getPageMatrix(root), new Map(), 0);
  return drawn;
}
