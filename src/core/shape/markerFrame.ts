import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';

/**
 * Positions around the end of a line: `along` counts forwards in the line's direction, `across` to its side, both
 * from `origin`.
 */
export interface Frame {
  canvas: qzAbstractCanvas2D;
  x: number;
  y: number;
  unitX: number;
  unitY: number;
}

export const at = ({ x, y, unitX, unitY }: Frame, along: number, across: number): [number, number] => [
  x + along * unitX - across * unitY,
  y + along * unitY + across * unitX,
];

/** Adds a polyline through positions. */
export const trace = (frame: Frame, ...positions: [along: number, across: number][]): void => {
  positions.forEach(([along, across], i) => {
    const [x, y] = at(frame, along, across);
    if (i === 0) frame.canvas.moveTo(x, y);
    else frame.canvas.lineTo(x, y);
  });
};

/** Paints the outline of a marker. */
export const paint = (canvas: qzAbstractCanvas2D, filled: boolean): void => {
  if (filled) canvas.fillAndStroke();
  else canvas.stroke();
};
