import {
  apart,
  details,
  drawnShape,
  fill,
  fillAndStroke,
  type Step,
  setFill,
  setStroke,
  shadowOff,
  stroke,
} from '../../editor/shapes/drawing';
import { polygon } from './projection';

/** Blocks seen from the front, with two of their sides in the shade. */

const RIM = '#292929';

/** One block. */
export interface Block {
  outline: string;
  /** The sides in the shade, each a list of polygons. */
  left?: readonly string[];
  right?: readonly string[];
  /** The lines on the block; without them those around the sides. */
  edges?: string;
}

interface Icon {
  /** The size at which the lines are as wide as the style says. */
  size: readonly [width: number, height: number];
  /** The outline of all blocks, which casts their shadow; without it each block has one. */
  ground?: string;
  /** From back to front. */
  blocks: readonly Block[];
  /** What lies on the last block. */
  glyph?: readonly Step[];
  /** How dark the sides are, in place of what the style says. */
  shades?: readonly [left: number, right: number];
}

/** A multiple of the width of lines, which grow with the icon. */
export const width =
  (factor: number): Step =>
  ({ c, lengths: { s } }) =>
    c.setStrokeWidth(factor * s);

export const roundJoins: Step = ({ c }) => c.setLineJoin('round');
export const roundEnds: Step = ({ c }) => c.setLineCap('round');

const rim = [width(2), setStroke(RIM), roundJoins];

const DEFAULT_SHADES = [0.1, 0.3];

const shadeSides =
  ({ left = [], right = [] }: Block, shades: Icon['shades']): Step =>
  pen => {
    const { c, shape, values } = pen;
    const given = String(values.shadingCols).split(',').map(Number);
    const [first, second] = shades ?? DEFAULT_SHADES.map((shade, i) => (given[i] >= 0 ? given[i] : shade));
    // The light comes from one side, also onto a flipped icon.
    const isSwapped = shape.flipH && !shades;
    c.setFillColor('#000000');
    c.setAlpha(isSwapped ? second : first);
    fill(polygon(...left))(pen);
    c.setAlpha(isSwapped ? first : second);
    fill(polygon(...right))(pen);
  };

const block = (drawn: Block, shades: Icon['shades'], glyph: readonly Step[]): Step[] => {
  const { left = [], right = [], edges = polygon(...left, ...right) } = drawn;
  const outline = polygon(drawn.outline);
  return [
    apart(...rim, fillAndStroke(outline)),
    details(
      apart(
        shadowOff,
        apart(shadeSides(drawn, shades)),
        apart(width(1), roundJoins, stroke(edges)),
        apart(...glyph),
        ...rim,
        stroke(outline),
      ),
    ),
  ];
};

export const isometricIcon = ({ size: [w0, h0], ground, blocks, glyph = [], shades }: Icon) =>
  drawnShape({
    defaults: { strokeWidth: 1, strokeColor: '#000000', fillColor: '#ffffff', shadingCols: '0.1,0.3' },
    lengths: ({ strokeWidth }, w, h) => ({ s: strokeWidth * Math.min(w / w0, h / h0) }),
    paint: [
      ...(ground ? [apart(...rim, fillAndStroke(polygon(ground))), shadowOff] : []),
      ...blocks.flatMap((drawn, i) => block(drawn, shades, i === blocks.length - 1 ? glyph : [])),
    ],
  });

/** A figure in the colour of the lines. */
export const inked = (figure: string): Step[] => [setFill('strokeColor'), fill(figure)];

/** Broad lines with round ends. */
export const broadLines = (figure: string, factor = 3): Step[] => [
  width(factor),
  roundEnds,
  roundJoins,
  stroke(figure),
];

/** A block with a square ground; its upper side takes `depth` of the height. */
export const cube = (depth: number): Block => {
  const middle = depth / 2;
  return {
    outline: `0 ${middle}, 0.5 0, 1 ${middle}, 1 ${1 - middle}, 0.5 1, 0 ${1 - middle}`,
    left: [`0 ${middle}, 0.5 ${depth}, 0.5 1, 0 ${1 - middle}`],
    right: [`0.5 ${depth}, 1 ${middle}, 1 ${1 - middle}, 0.5 1`],
  };
};
