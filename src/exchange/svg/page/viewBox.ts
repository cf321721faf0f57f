import type { Size } from './lengths';
import { toPixels } from './lengths';
import { identity, type Matrix } from './matrix';

/** What size attributes may say, in a page as in a process without one. */
type Attributes = Pick<Element, 'getAttribute'>;

const defaultSize: Size = { width: 800, height: 600 };

function readViewBox(element: Attributes): [x: number, y: number, width: number, height: number] | null {
  const numbers = (element.getAttribute('viewBox') ?? '')
    .trim()
    .split(/[\s,]+/)
    .map(Number);
  return numbers.length === 4 && numbers[2] > 0 && numbers[3] > 0
    ? (numbers as [number, number, number, number])
    : null;
}

/** The size of a page in pixels. Without a view box the drawing has pixels as its units, whatever its size is told in. */
export function getPageSize(root: Attributes): Size {
  const viewBox = readViewBox(root);
  const [width, height] = ['width', 'height'].map(name => {
    const text = root.getAttribute(name) ?? '';
    return viewBox || text.endsWith('%') ? toPixels(text) : Number.parseFloat(text);
  });
  if (width && height && width > 0 && height > 0) return { width, height };
  return viewBox ? { width: viewBox[2], height: viewBox[3] } : defaultSize;
}

/** What shares of lengths in a drawing refer to, in the drawing's own units. */
export function getInnerSize(element: Attributes, size: Size): Size {
  const viewBox = readViewBox(element);
  return viewBox ? { width: viewBox[2], height: viewBox[3] } : size;
}

/** Fits what an element shows into a size: as a whole and in the middle, unless it may be distorted. */
export function fitViewBox(element: Attributes, size: Size): Matrix {
  const viewBox = readViewBox(element);
  if (!viewBox) return identity;
  const [x, y, width, height] = viewBox;
  const scales = [size.width / width, size.height / height];
  const isDistorted = element.getAttribute('preserveAspectRatio')?.trim() === 'none';
  const [scaleX, scaleY] = isDistorted ? scales : [Math.min(...scales), Math.min(...scales)];
  const [left, top] = [(size.width - width * scaleX) / 2, (size.height - height * scaleY) / 2];
  return [scaleX, 0, 0, scaleY, left - x * scaleX, top - y * scaleY];
}
