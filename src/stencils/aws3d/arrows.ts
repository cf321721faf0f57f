/*
 * Draws isometric arrows, dashed edges and flat bands by writing formula strings and passing them
 * to `drawnShape`. Points are given as fixed distances from the cell's corners, so only the
 * stretches between the ends grow. The solid arrows are one drawing mirrored by `mirror`, while
 * the dashed and flat ones combine an outline with a choice of colours.
 */
import { defaults } from '../../core/compose';
import {
  drawnShape,
  fill,
  fillAndStroke,
  type Step,
  setFill,
  setLineWidth,
  setStroke,
  stroke,
} from '../../editor/shapes/drawing';
import { roundEnds } from './isometricIcon';

/** Arrows between icons. Their heads keep their size when the cell grows. */

/** Writes a point of an arrow that runs to the upper right for one that runs elsewhere. */
const mirror =
  (isLeft: boolean, isDown: boolean) =>
  (x: string, y: string): string =>
    `${isLeft ? `w − (${x})` : x}, ${isDown ? `h − (${y})` : y}`;

/**
 * Continues an open path and closes it, so the caller has to start with a move.
 */
const tail = (isLeft: boolean, isDown: boolean): string => {
  // For a downward arrow 'h − 3.5' becomes 'h − (h − 3.5)', 3.5 from the top.
  const at = mirror(isLeft, isDown);
  // One mirroring reverses the way an arc turns; two cancel out.
  const arc = (rx: number, ry: number, x: string, y: string): string =>
    `A(${rx}, ${ry}, 0, 0, ${isLeft === isDown ? 1 : 0} → ${at(x, y)})`;
  return `L(${at('9.7', 'h − 3.5')}) ${arc(6, 3, '9', 'h − 0.4')} ${arc(5.2, 3, '1', 'h − 1.4')}
    ${arc(6, 2.8, '3', 'h − 5.4')} ${arc(5, 3, '6.7', 'h − 5.2')} Z`;
};

const arrow = (isLeft: boolean, isDown: boolean) => {
  const at = mirror(isLeft, isDown);
  return drawnShape({
    paint: [
      fillAndStroke(`M(${at('w − 17', '8')}) L(${at('w − 21', '5.5')}) L(${at('w', '0')}) L(${at('w − 9.7', '12.2')})
        L(${at('w − 13.9', '9.8')}) ${tail(isLeft, isDown)}`),
    ],
  });
};

export class qzShapeAws3dArrowNE extends arrow(false, false) {}
export class qzShapeAws3dArrowSE extends arrow(false, true) {}
export class qzShapeAws3dArrowSW extends arrow(true, true) {}
export class qzShapeAws3dArrowNW extends arrow(true, false) {}
export class qzShapeAws3dArrowlessNE extends drawnShape({
  paint: [fillAndStroke(`M(w − 3.1, 0) L(w, 1.8) ${tail(false, false)}`)],
}) {}

const BLUE = '#2D6195';
const dashes: Step[] = [setLineWidth(4), ({ c }) => c.setDashed(true), roundEnds];
const blue = [setFill(BLUE), setStroke(BLUE)];
/** The line has the colour of the cell's lines anyway. */
const own = [setFill('strokeColor')];

/**
 * Colours come first because the heads are filled at once; the dashes concern just the line after
 * them.
 */
const dashed = (colors: Step[], heads: string, line: string) =>
  drawnShape({ defaults: { strokeColor: '#000000' }, paint: [...colors, fill(heads), ...dashes, stroke(line)] });

/**
 * The line ends halfway between a head's tip and the middle of its base, (15.35, 8.85), so the
 * head hides the end.
 */
const both = [
  '(21, 5.5) (0, 0) (9.7, 12.2) Z (w − 21, h − 5.5) (w, h) (w − 9.7, h − 12.2) Z',
  'M(7.675, 4.425) L(w − 7.675, h − 4.425)',
] as const;
const single = ['(w − 21, 5.5) (w, 0) (w − 9.7, 12.2) Z', 'M(w − 7.675, 4.425) L(0, h)'] as const;
const plain = ['', 'M(0, 0) L(w, h)'] as const;

export class qzShapeAws3dDashedEdgeDouble extends dashed(blue, ...both) {}
export class qzShapeAws3dDashedEdgeDouble2 extends dashed(own, ...both) {}
export class qzShapeAws3dDashedEdge extends dashed(blue, ...single) {}
export class qzShapeAws3dDashedEdge2 extends dashed(own, ...single) {}
export class qzShapeAws3dDashedArrowlessEdge extends dashed(blue, ...plain) {}
export class qzShapeAws3dDashedArrowlessEdge2 extends dashed(own, ...plain) {}

for (const line of [
  ...[qzShapeAws3dDashedEdge, qzShapeAws3dDashedEdge2],
  ...[qzShapeAws3dDashedArrowlessEdge, qzShapeAws3dDashedArrowlessEdge2],
]) {
  defaults(line, { overhang: 1.5 });
}

/**
 * Both long sides run about w − 46 across and h − 26.5 down, so they stay parallel at any size.
 */
const flatArrow = `(w − 46, 8.8) (w − 61.2, 0) (w, 0) (w, 35.5) (w − 15.4, 26.5) (30.7, h) (0, h − 17.7) Z`;
const flatEnd = [
  ...['15.3, 61.9', '30.8, 53.2', '15.4, 44.2', '0, 53.2', '15.4, 8.8', '92.1, 0', '76.5, 8.8', '92.1, 17.7'],
  '107.4, 8.8',
];
/**
 * A half turn about the cell's centre: '0, 53.2' becomes 'w − 0, h − 53.2'. It keeps the direction
 * of the outline, so the points can follow `flatEnd` in the same order. The split needs a comma
 * and one space in each entry.
 */
const otherEnd = flatEnd.map(point => {
  const [x, y] = point.split(', ');
  return `w − ${x}, h − ${y}`;
});
const flatBand = `${[...flatEnd, ...otherEnd].map(point => `(${point})`).join(' ')} Z`;

const yellow = (outline: string) => drawnShape({ paint: [setFill('#F4B934'), fill(outline)] });
const coloured = (outline: string) => drawnShape({ paint: [fillAndStroke(outline)] });

export class qzShapeAws3dFlatEdge extends yellow(flatArrow) {}
export class qzShapeAws3dFlatEdge2 extends coloured(flatArrow) {}
export class qzShapeAws3dFlatDoubleEdge extends yellow(flatBand) {}
export class qzShapeAws3dFlatDoubleEdge2 extends coloured(flatBand) {}
