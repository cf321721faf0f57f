import svgpath from 'svgpath';
import { readIcon } from './icons.ts';
import { type Box, measure, simplify } from './outlines.ts';

/** A picture whose frame is put around it where it is used, in the proportions of a cell. */
interface OpenPicture {
  box: readonly [x: number, y: number, width: number, height: number];
  /** The colours are rules of a style sheet, which the format panel can change. */
  content: string;
}

const MAIN = '#4285f4';
const FOLD = '#669df6';
const LIGHT = '#8ab4f8';

interface Outline {
  path: string;
  box: Box;
}

const contains = (outer: Outline, inner: Outline): boolean =>
  outer !== inner &&
  inner.box.x >= outer.box.x &&
  inner.box.y >= outer.box.y &&
  inner.box.x + inner.box.width <= outer.box.x + outer.box.width &&
  inner.box.y + inner.box.height <= outer.box.y + outer.box.height;

/** The separate parts of an icon, each with its holes, the largest first. */
function split(icon: string): string[] {
  const outlines = svgpath(icon)
    .abs()
    .unshort()
    .round(2)
    .toString()
    .split(/(?=M)/)
    .map((path): Outline => ({ path, box: measure(simplify(path)) }));
  const getDepth = (outline: Outline): number => outlines.filter(other => contains(other, outline)).length;
  const getArea = ({ box }: Outline): number => box.width * box.height;
  return outlines
    .filter(outline => getDepth(outline) % 2 === 0)
    .sort((a, b) => getArea(b) - getArea(a))
    .map(outline => {
      const depth = getDepth(outline) + 1;
      const holes = outlines.filter(other => getDepth(other) === depth && contains(outline, other));
      return outline.path + holes.map(({ path }) => path).join('');
    });
}

/** The smaller parts of the icon are lighter than the largest one; an icon in one piece looks folded in the middle. */
export function createTwoTone(name: string): OpenPicture {
  const { path } = readIcon(name);
  const { x, y, width, height } = measure(simplify(path));
  const [main, ...others] = split(path);
  const content = others.length
    ? `<style>.a{fill:${MAIN}}.b{fill:${LIGHT}}</style><path class="a" d="${main}"/><path class="b" d="${others.join('')}"/>`
    : `<style>.a{stop-color:${FOLD}}.b{stop-color:${MAIN}}</style><linearGradient id="f"><stop class="a" offset=".5"/>` +
      `<stop class="b" offset=".5"/></linearGradient><path fill="url(#f)" d="${main}"/>`;
  return { box: [x, y, width, height], content };
}
