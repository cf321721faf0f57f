import { each, fillAndStroke, type Pen, type Step, shadowOff, stroke } from '../../editor/shapes/drawing';
import { decode, split } from './lists';

/** More boxes than this in a row can't be told apart. */
const MOST = 100;

export const gridRow = { gridSize: { dispName: 'Grid Size' } };

/**
 * The boxes of a grid that fills the cell, as left, top, width and height. The style tells the number of columns and
 * rows as "4,7"; the gaps are a part of the size of a box.
 */
export const getBoxes =
  (gap: number) =>
  ({ values, lengths: { w, h } }: Pen) => {
    const [columns, rows] = split(decode(values.gridSize)).map(count => Math.min(Number.parseInt(count, 10), MOST));
    if (!(columns > 0 && rows > 0)) return [];
    const width = w / (columns + gap * (columns - 1));
    const height = h / (rows + gap * (rows - 1));
    return Array.from({ length: columns * rows }, (_, i) => ({
      left: width * (1 + gap) * (i % columns),
      top: height * (1 + gap) * Math.floor(i / columns),
      width,
      height,
    }));
  };

const boxes = getBoxes(0.5);

/** Places of pictures, each crossed by its diagonals. */
export const picturePlaces: readonly Step[] = [
  each(boxes, fillAndStroke('rect(left, top, width, height)')),
  shadowOff,
  each(boxes, stroke('M(left, top) L(left + width, top + height) M(left + width, top) L(left, top + height)')),
];
