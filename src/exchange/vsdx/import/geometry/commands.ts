import type { qzPoint } from '../../../../core/util/qzPoint';
import { qzVsdxUtils } from '../qzVsdxUtils';
import type { Shape } from '../sheet/Shape';

/** A place or a step, in the frame that the text around says. */
export type Pair = readonly [x: number, y: number];

export const toHundredths = (value: number): number => Math.round(value * 100) / 100;

/** Points of outlines count in percent of the shape's size, from its top left corner. */
export const fromInches = ([x, y]: Pair, shape: Shape): Pair => [
  (x * qzVsdxUtils.conversionFactor * 100) / (shape.getWidth() || 1),
  100 - (y * qzVsdxUtils.conversionFactor * 100) / (shape.getHeight() || 1),
];

export const fromFractions = ([x, y]: Pair): Pair => [x * 100, 100 - y * 100];

/** The width and height of a shape in inches. */
export const getSize = (shape: Shape): Pair => [
  shape.getWidth() / qzVsdxUtils.conversionFactor,
  shape.getHeight() / qzVsdxUtils.conversionFactor,
];

/** The pen's place in inches from the lower left corner. */
export const getPen = (shape: Shape): Pair => {
  const [width, height] = getSize(shape);
  return [(shape.getLastX() * width) / 100, ((100 - shape.getLastY()) * height) / 100];
};

export function setPen(shape: Shape, [x, y]: Pair): void {
  shape.setLastX(toHundredths(x));
  shape.setLastY(toHundredths(y));
}

export function setPoint(point: qzPoint, [x, y]: Pair): void {
  point.x = toHundredths(x);
  point.y = toHundredths(y);
}

/** A command of a shape's description for a stencil. Several points have numbered attributes. */
export function writeCommand(name: string, ...points: Pair[]): string {
  const attributes = points.map(([x, y], i) => {
    const number = points.length > 1 ? i + 1 : '';
    return ` x${number}="${toHundredths(x)}" y${number}="${toHundredths(y)}"`;
  });
  return `<${name}${attributes.join('')}/>`;
}
