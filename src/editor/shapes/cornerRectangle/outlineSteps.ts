import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import { CORNERS, type Corner, comesUpright, innerTurn, kindOf, outerTurn, paintTurn, place } from './corners';

/** Canvas, box, the common style of all corners, that of the corner that a step paints or runs into, and its size. */
type Place = [
  c: qzAbstractCanvas2D,
  x: number,
  y: number,
  w: number,
  h: number,
  rectStyle: string,
  cornerStyle: string,
  s: number,
];

/** `isShaped` tells whether both sides of the corner are on. */
type OuterStep = (...args: [...Place, isShaped: boolean]) => void;

const outer =
  (corner: Corner, paint: (c: qzAbstractCanvas2D, turn: ReturnType<typeof outerTurn>) => void): OuterStep =>
  (c, _x, _y, ...corners) =>
    paint(c, outerTurn(corner, ...corners));
const run = (c: qzAbstractCanvas2D, { points: [[x, y]] }: ReturnType<typeof outerTurn>): void => c.lineTo(x, y);

/** The inner outline goes round counter-clockwise: `current` is the side that ends in the corner, `next` the other. */
type InnerStep = (...args: [...Place, d: number, isNextOn: boolean, isCurrentOn: boolean]) => void;

const inner =
  (corner: Corner, paint: typeof run): InnerStep =>
  (c, _x, _y, w, h, rectStyle, cornerStyle, s, d, isNextOn, isCurrentOn) => {
    const [isLyingOn, isUprightOn] = comesUpright(corner, false) ? [isNextOn, isCurrentOn] : [isCurrentOn, isNextOn];
    paint(c, innerTurn(corner, w, h, rectStyle, cornerStyle, s, d, isLyingOn, isUprightOn));
  };

/** The point in which the inner outline leaves the corner along its upright side, as the start of a single side. */
const innerPoint =
  (operation: 'moveTo' | 'lineTo', corner: Corner) =>
  (...[c, , , w, h, rectStyle, cornerStyle, s, d, isLyingOn, isUprightOn]: [...Place, number, boolean, boolean]) => {
    const { points } = innerTurn(corner, w, h, rectStyle, cornerStyle, s, d, isLyingOn, isUprightOn);
    const [x, y] = points[comesUpright(corner, false) ? 0 : points.length - 1];
    c[operation](x, y);
  };

/** For corners from which a single side can only start where the side before them is off. */
const sideStart =
  (operation: 'moveTo' | 'lineTo', corner: Corner) =>
  (...[c, x, y, w, h, rectStyle, cornerStyle, s, d, isOn]: [...Place, d: number, isOn: boolean]): void => {
    const [isLyingOn, isUprightOn] = corner === 'SE' ? [isOn, true] : [true, isOn];
    innerPoint(operation, corner)(c, x, y, w, h, rectStyle, cornerStyle, s, d, isLyingOn, isUprightOn);
  };

/** The parts of the two outlines, from which the rectangle is put together. */
export const outlineSteps = {
  moveNW: outer('NW', (c, { points: [[x, y]] }) => c.moveTo(x, y)),
  paintNW: outer('NW', paintTurn),
  paintTop: outer('NE', run),
  paintNE: outer('NE', paintTurn),
  paintRight: outer('SE', run),
  paintSE: outer('SE', paintTurn),
  paintBottom: outer('SW', run),
  paintSW: outer('SW', paintTurn),
  paintLeft: outer('NW', run),

  paintLeftInner: inner('SW', run),
  paintSWInner: inner('SW', paintTurn),
  paintBottomInner: inner('SE', run),
  paintSEInner: inner('SE', paintTurn),
  paintRightInner: inner('NE', run),
  paintNEInner: inner('NE', paintTurn),
  paintTopInner: inner('NW', run),
  paintNWInner: inner('NW', paintTurn),

  moveNWInner: innerPoint('moveTo', 'NW'),
  lineNWInner: innerPoint('lineTo', 'NW'),
  moveSWInner: sideStart('moveTo', 'SW'),
  lineSWInner: sideStart('lineTo', 'SW'),
  moveSEInner: sideStart('moveTo', 'SE'),
  lineSEInner: sideStart('lineTo', 'SE'),
  moveNEInner: sideStart('moveTo', 'NE'),
  lineNEInner: sideStart('lineTo', 'NE'),

  /** Adds the flap of each folded corner whose sides are on. */
  paintFolds(
    c: qzAbstractCanvas2D,
    _x: number,
    _y: number,
    w: number,
    h: number,
    rectStyle: string,
    topLeftStyle: string,
    topRightStyle: string,
    bottomRightStyle: string,
    bottomLeftStyle: string,
    s: number,
    top: boolean,
    right: boolean,
    bottom: boolean,
    left: boolean,
  ): void {
    const styles = [topLeftStyle, topRightStyle, bottomRightStyle, bottomLeftStyle];
    const areShaped = [top && left, top && right, right && bottom, bottom && left];
    CORNERS.forEach((corner, i) => {
      if (!areShaped[i] || kindOf(rectStyle, styles[i]) !== 'fold') return;
      const flap = [place(corner, w, h, 0, s), place(corner, w, h, s, s), place(corner, w, h, s, 0)];
      if (corner === 'NE') flap.reverse();
      c.moveTo(...flap[0]);
      for (const [x, y] of flap.slice(1)) c.lineTo(x, y);
    });
  },
};
