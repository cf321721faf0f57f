import type { ISvgElement } from '../ISvgElement';
import type { BBox } from '../path/BBox';
import { SVGStyle } from '../style';

const readNumber = (element: ISvgElement, name: string): number =>
  Number.parseFloat(element.getAttribute(name) ?? '') || 0;

/** How far a blur is seen, in its standard deviations. */
const reach = 3;

/** The element that an entry of a style refers to, as in "url(#shadow)". */
export function findReferred(element: ISvgElement, name: string): ISvgElement | undefined {
  const id = /url\(["']?#([^)"']+)/.exec(new SVGStyle(element).getStyle(name) ?? '')?.[1];
  if (!id) return undefined;
  let top = element;
  for (let parent = top.parentElement; parent; parent = parent.parentElement) top = parent;
  return top.getElementsByTagName('*').find(candidate => candidate.getAttribute('id') === id);
}

/** The box of an element with the shadow or glow that its filter adds. */
export function addFilterReach(box: BBox, element: ISvgElement, scale: number): BBox {
  const steps = findReferred(element, 'filter')?.children ?? [];
  const sum = (name: string): number => scale * steps.reduce((total, step) => total + readNumber(step, name), 0);
  const [dx, dy, blur] = [sum('dx'), sum('dy'), reach * sum('stdDeviation')];
  return {
    minX: Math.min(box.minX, box.minX + dx - blur),
    minY: Math.min(box.minY, box.minY + dy - blur),
    maxX: Math.max(box.maxX, box.maxX + dx + blur),
    maxY: Math.max(box.maxY, box.maxY + dy + blur),
  };
}
