/*
 * Measures how much room elements visibly take up, with the thickness of lines, the reach of
 * filters and the clips of groups counted in. The work is recursive: a group asks for the boxes of
 * its children, unites them in its own units and only then moves the result by its own matrix, so
 * a box is given in the units around its element.
 */
import svgpath from 'svgpath';
import type { ISvgElement } from '../ISvgElement';
import { type BBox, createBBox, updateBBox } from '../path/BBox';
import { computePaintedPathBoundingBox } from '../path/pathBoundingBox';
import { SVGStyle } from '../style';
import { addFilterReach, findReferred } from './effects';
import { apply, getScale, type Matrix, toMatrix } from './matrix';

/** Thinner lines can hardly be seen. */
const thinnest = 0.5;

const getTransform = (element: ISvgElement): string => new SVGStyle(element).getStyle('transform') ?? '';

/** The factor between the units of an element and those of the page. */
export const getOwnScale = (element: ISvgElement): number => getScale(toMatrix(getTransform(element))) || 1;

/** How thick the line of a path is on the page. */
export const getStrokeWidth = (path: ISvgElement): number =>
  Math.max(thinnest, getOwnScale(path) * Number.parseFloat(new SVGStyle(path).getStyle('stroke-width') ?? '') || 0);

function getPathBox(path: ISvgElement): BBox {
  const transform = getTransform(path);
  const own = path.getAttribute('d') ?? '';
  // The matrix goes into the outline before measuring, so the line width has to be scaled apart
  // from it: under scale(2) a stroke-width of 3 counts as 6.
  const d = transform ? svgpath(own).matrix(toMatrix(transform)).round(3).toString() : own;
  return addFilterReach(computePaintedPathBoundingBox(d, getStrokeWidth(path)), path, getOwnScale(path));
}

function getImageBox(image: ISvgElement): BBox {
  // A missing attribute is null, which Number turns into 0.
  const [x, y, width, height] = ['x', 'y', 'width', 'height'].map(name => Number(image.getAttribute(name)));
  return { minX: x, minY: y, maxX: x + width, maxY: y + height };
}

/**
 * Written as a negation so that a box with NaN in it counts as empty too, as does one without
 * width or height.
 */
export const isEmpty = ({ minX, minY, maxX, maxY }: BBox): boolean => !(minX < maxX && minY < maxY);

export const contains = (outer: BBox, inner: BBox): boolean =>
  outer.minX <= inner.minX && outer.minY <= inner.minY && outer.maxX >= inner.maxX && outer.maxY >= inner.maxY;

/**
 * Boxes that don't meet give a minimum above the maximum, which isEmpty recognises: 0 to 10 and 20
 * to 30 become 20 to 10.
 */
export const intersect = (one: BBox, other: BBox): BBox => ({
  minX: Math.max(one.minX, other.minX),
  minY: Math.max(one.minY, other.minY),
  maxX: Math.min(one.maxX, other.maxX),
  maxY: Math.min(one.maxY, other.maxY),
});

function unite(boxes: BBox[]): BBox {
  const united = createBBox();
  for (const box of boxes.filter(candidate => !isEmpty(candidate))) {
    updateBBox(united, { x: box.minX, y: box.minY });
    updateBBox(united, { x: box.maxX, y: box.maxY });
  }
  return united;
}

/** The upright box around one that a matrix has moved. */
function transformBox({ minX, minY, maxX, maxY }: BBox, matrix: Matrix): BBox {
  const moved = createBBox();
  // All four corners are needed: turned by 45 degrees, a square from 0 to 10 reaches from about
  // -7.07 to 7.07 across, while (0, 0) and (10, 10) both land at x = 0.
  for (const x of [minX, maxX]) for (const y of [minY, maxY]) updateBBox(moved, apply(matrix, x, y));
  return moved;
}

function getGroupBox(group: ISvgElement): BBox {
  const inner = transformBox(unite(group.children.map(getPaintedBox)), toMatrix(getTransform(group)));
  const content = addFilterReach(inner, group, getOwnScale(group));
  const clip = findReferred(group, 'clip-path');
  // The clip comes last because it also cuts off what the filter adds. Its shapes are not moved by
  // the group's matrix.
  return clip ? intersect(content, unite(clip.children.map(getPaintedBox))) : content;
}

const boxes: Record<string, (element: ISvgElement) => BBox> = { g: getGroupBox, image: getImageBox };

/** The part of the page that an element of a prepared drawing is seen on. */
export function getPaintedBox(element: ISvgElement): BBox {
  const { tagName } = element;
  return (Object.hasOwn(boxes, tagName) ? boxes[tagName] : getPathBox)(element);
}
