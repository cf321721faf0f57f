import {
  drawnShape,
  fill,
  fillAndStroke,
  fillAndStrokeRound,
  type Lengths,
  type Step,
  setFill,
  within,
} from '../../editor/shapes/drawing';

/** What the kits for drawings of user interfaces have in common: the blocks of which their widgets are made. */

/** Invisible: it groups the parts of a widget, holds texts and takes clicks. */
export const anchor: readonly Step[] = [setFill('none'), fill('rect(0, 0, w, h)')];

/** The connection points of a pin on a map: on its round head and at its tip. */
export const PIN_POINTS = '(0.5, 0) (1, 0.2) (0.5, 1) (0, 0.2)';

const DEFAULT_RADIUS = 10;
/** `shown` is what the format panel shows as long as nobody has chosen a radius. */
const radiusRow = (shown: number) => ({ rSize: { dispName: 'Arc Size', min: 0, defVal: shown } });
const wholeRadius = (rSize: number): number => Math.max(0, Math.trunc(rSize));

/** A box whose corners have the radius "rSize". */
export const roundedBox = (shown = DEFAULT_RADIUS) =>
  drawnShape({
    defaults: { rSize: DEFAULT_RADIUS },
    paint: [pen => fillAndStrokeRound(wholeRadius(pen.values.rSize))(pen)],
    properties: radiusRow(shown),
  });

type Corners = readonly [upperLeft: number, upperRight: number, lowerRight: number, lowerLeft: number];

/** The lengths a to d for `cornerBox`: one radius for the corners that are marked with 1, less where it has no room. */
export const measureCorners = (radius: number, [a, b, c, d]: Corners, w: number, h: number): Lengths => {
  const across = Math.max(a + b, c + d);
  const down = Math.max(a + d, b + c);
  const r = Math.max(0, Math.min(radius, across ? w / across : w, down ? h / down : h));
  return { a: a * r, b: b * r, c: c * r, d: d * r };
};

/** The outline of a box whose corners have radii of their own: a to d, clockwise from the upper left one. */
export const cornerBox = (left = '0', top = '0', right = 'w', bottom = 'h'): string =>
  `M(${left}, ${top} + a) A(a, a, 0, 0, 1 → ${left} + a, ${top}) L(${right} − b, ${top})
    A(b, b, 0, 0, 1 → ${right}, ${top} + b) L(${right}, ${bottom} − c) A(c, c, 0, 0, 1 → ${right} − c, ${bottom})
    L(${left} + d, ${bottom}) A(d, d, 0, 0, 1 → ${left}, ${bottom} − d) Z`;

/** A box with round corners on one side, such as the end of a row of buttons. */
const sideButton =
  (corners: Corners) =>
  (shown = DEFAULT_RADIUS) =>
    drawnShape({
      defaults: { rSize: DEFAULT_RADIUS },
      lengths: ({ rSize }, w, h) => measureCorners(wholeRadius(rSize), corners, w, h),
      paint: [fillAndStroke(cornerBox())],
      properties: radiusRow(shown),
    });
export const topButton = sideButton([1, 1, 0, 0]);
export const bottomButton = sideButton([0, 0, 1, 1]);
export const rightButton = sideButton([0, 1, 1, 0]);
export const leftButton = sideButton([1, 0, 0, 1]);

const margin = (dispName: string) => ({ dispName, min: 0 });

/**
 * A box at a distance from the sides of the cell, which keeps room for labels, tabs and the like. `own` are further
 * style keys, which its step reads.
 */
export const marginBox = (box: Step, own: { defaults?: object; properties?: object } = {}) =>
  drawnShape({
    defaults: {
      rectMargin: 0,
      rectMarginTop: 0,
      rectMarginLeft: 0,
      rectMarginBottom: 0,
      rectMarginRight: 0,
      ...own.defaults,
    },
    lengths: ({ rectMargin: all, rectMarginTop, rectMarginLeft, rectMarginBottom, rectMarginRight }, w, h) => ({
      left: all + rectMarginLeft,
      top: all + rectMarginTop,
      width: w - 2 * all - rectMarginLeft - rectMarginRight,
      height: h - 2 * all - rectMarginTop - rectMarginBottom,
    }),
    paint: [within('left, top, width, height', box)],
    properties: {
      rectMargin: margin('Global Margin'),
      rectMarginTop: margin('Top Margin'),
      rectMarginLeft: margin('Left Margin'),
      rectMarginBottom: margin('Bottom Margin'),
      rectMarginRight: margin('Right Margin'),
      ...own.properties,
    },
  });
