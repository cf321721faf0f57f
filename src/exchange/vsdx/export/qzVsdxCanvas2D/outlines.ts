import svgpath from 'svgpath';
import { qzConstants } from '../../../../core/util/qzConstants';
import { parseColor } from '../../../../core/util/utils/parseColor';
import { type ISvgElement, toISvgElement } from '../../../svg/ISvgElement';
import { findReferred } from '../../../svg/page/effects';
import { apply, getScale, toMatrix } from '../../../svg/page/matrix';
import { preparePage } from '../../../svg/page/preparePage';
import { readPage } from '../../../svg/SvgToKestleConverter';
import { SVGStyle } from '../../../svg/style';

/** A piece of an outline: the operation of the canvas that draws it, and its points. */
type Step = [operation: 'moveTo' | 'lineTo' | 'quadTo' | 'curveTo' | 'close', ...points: number[]];

interface Fill {
  color: string;
  /** The last colour of a gradient, and where it lies. */
  second?: string;
  direction?: string;
}

interface Figure {
  steps: Step[];
  fill: Fill | null;
  fillOpacity: number;
  stroke: string | null;
  strokeOpacity: number;
  strokeWidth: number;
}

/** A picture that consists of outlines: its figures from the back to the front, in a box from the point (0, 0). */
export interface Outlines {
  width: number;
  height: number;
  figures: Figure[];
}

/** Pictures of more figures than this are illustrations. */
const mostFigures = 60;

/** What shapes of a package have no counterpart for. */
const unknown =
  /<(image|text|foreignObject|pattern|marker|animate\w*)\b|@media|\b(clip-path|filter|mix-blend-mode|stroke-dasharray|stop-opacity)\b/;

const operations: Record<string, Step[0]> = { M: 'moveTo', L: 'lineTo', Q: 'quadTo', C: 'curveTo' };

function getSteps(d: string, transform: string): Step[] {
  const steps: Step[] = [];
  const path = svgpath(d).matrix(toMatrix(transform)).abs().unshort().unarc();
  path.iterate(([letter, ...points], _index, x, y) => {
    if (letter === 'H') steps.push(['lineTo', ...points, y]);
    else if (letter === 'V') steps.push(['lineTo', x, ...points]);
    else steps.push([operations[letter] ?? 'close', ...points]);
  });
  return steps;
}

/** Gradients run from side to side, or from the middle. Null for what is none. */
function readGradient(gradient: ISvgElement | undefined): Fill | null {
  const colors = gradient?.children.map(stop => new SVGStyle(stop).getStyle('stop-color') ?? '#000000') ?? [];
  if (!gradient || colors.length < 2) return null;
  const matrix = toMatrix(gradient.getAttribute('gradientTransform') ?? '');
  const read = (name: string, usual = 0): number => Number.parseFloat(gradient.getAttribute(name) ?? '') || usual;
  const [start, end] = [apply(matrix, read('x1'), read('y1')), apply(matrix, read('x2', 1), read('y2'))];
  const [dx, dy] = [end.x - start.x, end.y - start.y];
  const level = dx < 0 ? qzConstants.DIRECTION_WEST : qzConstants.DIRECTION_EAST;
  const upright = dy < 0 ? qzConstants.DIRECTION_NORTH : qzConstants.DIRECTION_SOUTH;
  const direction = Math.abs(dx) > Math.abs(dy) ? level : upright;
  const isRadial = gradient.tagName === 'radialGradient';
  return { color: colors[0], second: colors.at(-1), direction: isRadial ? qzConstants.DIRECTION_RADIAL : direction };
}

/** Null for a path that is painted in another way than with colours. */
function readFigure(path: ISvgElement, transform = new SVGStyle(path).getStyle('transform') ?? ''): Figure | null {
  const style = new SVGStyle(path);
  const [fill, stroke] = [style.getStyle('fill') ?? '#000000', style.getStyle('stroke') ?? 'none'];
  const gradient = fill.startsWith('url') ? readGradient(findReferred(path, 'fill')) : null;
  if ((fill.startsWith('url') && !gradient) || stroke.startsWith('url')) return null;
  const read = (name: string): number => Number.parseFloat(style.getStyle(name) ?? '1');
  return {
    steps: getSteps(path.getAttribute('d') ?? '', transform),
    fill: gradient ?? (fill === 'none' ? null : { color: fill }),
    fillOpacity: read('opacity') * read('fill-opacity'),
    stroke: stroke === 'none' ? null : stroke,
    strokeOpacity: read('opacity') * read('stroke-opacity'),
    strokeWidth: read('stroke-width') * getScale(toMatrix(transform)),
  };
}

const isWhite = (path: ISvgElement): boolean =>
  !!parseColor(new SVGStyle(path).getStyle('fill'))?.every(part => part === 255 || part === 1);

/** Masks of icons keep a gap around a second figure in front. It becomes white, as the paper is. */
function readGap(path: ISvgElement): (Figure | null)[] {
  if (!new SVGStyle(path).hasStyle('mask')) return [];
  const [whole, ...gaps] = findReferred(path, 'mask')?.children ?? [];
  if (!whole || !isWhite(whole) || gaps.some(isWhite)) return [null];
  return gaps.map(gap => {
    const figure = readFigure(gap, new SVGStyle(path).getStyle('transform'));
    return figure && { ...figure, fill: { color: '#ffffff' }, stroke: figure.stroke && '#ffffff' };
  });
}

/** Null for a picture that holds more than outlines. */
export function readOutlines(svg: string): Outlines | null {
  const page = unknown.test(svg) ? null : readPage(svg);
  const paths = page ? preparePage(page.root).map(toISvgElement) : [];
  if (!page || !paths.length || paths.length > mostFigures) return null;
  const figures = paths.flatMap(path => (path.tagName === 'path' ? [readFigure(path), ...readGap(path)] : null));
  if (!figures.every(figure => figure !== null)) return null;
  return { width: page.width, height: page.height, figures };
}
