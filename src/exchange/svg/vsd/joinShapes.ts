import { toISvgElement } from '../ISvgElement';
import { SHAPE } from '../page/groupShapes';
import { SVGStyle } from '../style';

/** The size of raised and lowered letters beside the others. */
const smallLetters = 0.65;

/** What the drawing goes on with, but for what only others refer to. */
function getNextShown(element: Element): Element | null {
  let next = element.nextElementSibling;
  while (next?.localName === 'defs') next = next.nextElementSibling;
  return next;
}

/** Pages of old drawings have the area and the outline of a shape one after the other. */
function joinPaths(root: Element): void {
  for (const area of [...root.getElementsByTagName('path')]) {
    const outline = getNextShown(area);
    if (outline?.localName !== 'path' || outline.getAttribute('d') !== area.getAttribute('d')) continue;
    const [areaStyle, outlineStyle] = [area, outline].map(path => new SVGStyle(toISvgElement(path)));
    if (areaStyle.hasStyle('stroke') || outlineStyle.getStyle('fill') !== 'none') continue;
    for (const [name, value] of outlineStyle.getAllStyles()) if (name !== 'fill') areaStyle.setStyle(name, value);
    outline.remove();
  }
}

/** Everything with an outline has the arrow heads of its line, which closed shapes don't show. */
function removeArrowHeads(root: Element): void {
  for (const path of root.getElementsByTagName('path')) {
    if (!/z\s*$/i.test(path.getAttribute('d') ?? '')) continue;
    const style = new SVGStyle(toISvgElement(path));
    for (const name of ['marker-start', 'marker-end']) style.removeStyle(name);
  }
}

/** Makes the parts of each shape belong together on a page of an old drawing. */
export function joinShapes(page: string): string {
  const root = new DOMParser().parseFromString(page, 'text/xml').documentElement;
  for (const shape of root.children) if (shape.localName === 'g') shape.setAttribute(SHAPE, '1');
  removeArrowHeads(root);
  joinPaths(root);
  // A picture fills its shape.
  for (const image of root.getElementsByTagName('image')) image.setAttribute('preserveAspectRatio', 'none');
  // Another font takes the place of one that is missing.
  for (const run of root.querySelectorAll('[font-family]')) {
    run.setAttribute('font-family', `${run.getAttribute('font-family')}, sans-serif`);
  }
  for (const run of root.querySelectorAll('[baseline-shift]')) {
    run.setAttribute('font-size', String(smallLetters * Number(run.getAttribute('font-size'))));
  }
  return root.outerHTML;
}
