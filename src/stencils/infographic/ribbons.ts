/*
 * Draws ribbons, banners and a flag from polygons and darkens or lightens the faces that a fold
 * sets apart. Shared functions limit the stored fold sizes and derive the lengths that outlines,
 * shades, connection points and handles refer to by name. Related ribbons spread a common
 * definition and differ mainly in their shaded faces. Outline and shade texts repeat the same
 * corners, so a change to one has to be made in the other. Handles compute the stored values from
 * a dragged place, within limits that may depend on other lengths.
 */
import {
  clamp,
  drawnShape,
  fillAndStroke,
  registerFamily,
  type ShapeHandle,
  type Step,
  shade,
  shadowOff,
  stroke,
} from '../../editor/shapes/drawing';

type Size = Record<'w' | 'h', number>;
/**
 * What the setters of the tail handles read: the size together with the stored fold values.
 */
type Folds = Size & Record<'dx' | 'dy' | 'notch', number>;

/** A figure, faces that lie in the shade of a fold, and the outline once more, since the shade dims it. */
const folded = (outline: string, ...faces: readonly Step[]): readonly Step[] => [
  fillAndStroke(outline),
  shadowOff,
  ...faces,
  stroke(outline),
];

/**
 * Shared entries. The banners spread them and then replace dx, since there it is the length of a
 * tail.
 */
const properties = {
  dx: { dispName: 'Fold Width', min: 0 },
  dy: { dispName: 'Fold Height', min: 0 },
  notch: { dispName: 'Notch Depth', min: 0 },
};

/** `m` is the height of the inner point of a notch between `D` and the lower side. */
const fold = ({ dx, dy }: Record<'dx' | 'dy', number>, w: number, h: number) => {
  // Half the height is the most, because the rolled ribbons lose D at the top and at the bottom.
  // With h = 60 and dy = 12 their band runs from 12 to 48, and m is 36.
  const D = clamp(dy, 0, h / 2);
  return { X: clamp(dx, 0, w), D, m: (h + D) / 2 };
};

// The points along the upper and the lower edge of a ribbon
const UPPER = '(0, 0; 0, D) (0.25, 0; 0, D) (0.5, 0; 0, D) (0.75, 0; 0, D) (1, 0; 0, D)';
const LOWER = '(0.75, 0; 0, h − D) (0.5, 0; 0, h − D) (0.25, 0; 0, h − D)';

/**
 * The band with one triangular ear above its left end and another below its right end.
 * `LOWER_FOLD` names the corners of the second ear again for the shade.
 */
const ROLLED = '(0, D) (X, 0) (X, D) (w, D) (w, h − D) (w − X, h) (w − X, h − D) (0, h − D) Z';
const LOWER_FOLD = '(w, h − D) (w − X, h) (w − X, h − D) Z';
/**
 * One handle sets the width and the height of the fold. Its limits equal those in `fold`, so a
 * dragged value is drawn as it was stored.
 */
const foldHandle: ShapeHandle<Size> = {
  at: '(X, D)',
  set: { dx: ({ x, w }) => clamp(x, 0, w), dy: ({ y, h }) => clamp(y, 0, h / 2) },
};
const rolled = {
  defaults: { dx: 12, dy: 12 },
  lengths: fold,
  handles: [foldHandle],
  properties: { dx: properties.dx, dy: properties.dy },
};

export class qzShapeInfographicRibbonRolled extends drawnShape({
  ...rolled,
  paint: folded(ROLLED, shade(0.2, '(0, D) (X, 0) (X, D) Z', LOWER_FOLD)),
  points: `${UPPER} (1, 0.5) [w, h − D] ${LOWER} (0, 1; 0, −D) (0, 0.5)`,
}) {}

/**
 * The whole left face is shaded, not just the ear. Its two sides are both h − 2D high, so the face
 * is a parallelogram: with h = 60 and D = 12 it runs from 12 to 48 on the left and from 0 to 36 on
 * the right.
 */
export class qzShapeInfographicRibbonDoubleFolded extends drawnShape({
  ...rolled,
  paint: folded(ROLLED, shade(0.2, '(0, D) (X, 0) (X, h − 2D) (0, h − D) Z', LOWER_FOLD)),
  points: `${UPPER} (1, 0.5) (1, 0; 0, h − D) ${LOWER} (0, 0; 0, h − D) (0, 0.5)`,
}) {}

/**
 * Unlike the rolled band, this one reaches down to h along its whole length and has a notch at its
 * right end, N deep.
 */
const FOLDED = '(0, D) (X, 0) (X, D) (w, D) (w − N, m) (w, h) (0, h) Z';
const endFolded = {
  defaults: { dx: 15, dy: 15, notch: 15 },
  lengths: (values: Record<'dx' | 'dy' | 'notch', number>, w: number, h: number) => {
    const own = fold(values, w, h);
    // The drawn notch stops at the fold, while its handle follows the stored value up to the full
    // width. With w = 100, X = 30 and notch = 80, N is 70 but the handle stands at x = 20.
    return { ...own, N: clamp(values.notch, 0, w - own.X), notchHandle: clamp(values.notch, 0, w) };
  },
  points: `${UPPER} [w − N, m] (1, 1) (0.75, 1) (0.5, 1) (0.25, 1) (0, 1) [0, m]`,
  handles: [
    foldHandle,
    { at: '(w − notchHandle, m)', set: { notch: ({ x, w }) => clamp(w - x, 0, w) } },
  ] as ShapeHandle<Size>[],
  properties,
};

/**
 * The shaded face is h − D high on both sides, a flap lying over the front of the band.
 */
export class qzShapeInfographicRibbonFrontFolded extends drawnShape({
  ...endFolded,
  paint: folded(FOLDED, shade(0.2, '(0, D) (X, 0) (X, h − D) (0, h) Z')),
}) {}

/**
 * Only the triangle above the band is shaded, so the fold seems to pass behind it.
 */
export class qzShapeInfographicRibbonBackFolded extends drawnShape({
  ...endFolded,
  paint: folded(FOLDED, shade(0.2, '(0, D) (X, 0) (X, D) Z')),
}) {}

/** A panel with a tail behind it, which hangs `D` lower and is `X` long. */
const RIGHT_TAIL = '(w, D) (w − X, D) (w − X, h − D) (w − X − 2D, h) (w, h) (w − N, m) Z';
/**
 * The small triangle between the panel's lower edge and the slanted end of the tail. It gets a
 * darker shade than the tail itself, which makes the tail appear to lie behind the panel.
 */
const RIGHT_FOLD = '(w − X, h − D) (w − X − 2D, h − D) (w − X − 2D, h) Z';
/**
 * The first handle needs `maxTail`, which is why `tail` returns it among the lengths: the limit
 * differs between a banner with two tails and one with a single tail.
 */
const tailHandles: ShapeHandle<Folds>[] = [
  {
    at: '(w − tailHandle, D)',
    set: { dx: ({ x, w, maxTail }) => clamp(w - x, 0, maxTail), dy: ({ y, h }) => clamp(y, 0, h / 2) },
  } as ShapeHandle<any>,
  { at: '(w − notchHandle, m)', set: { notch: ({ x, w }) => clamp(w - x, 0, w) } },
];
const tail = ({ dx, dy, notch }: Record<'dx' | 'dy' | 'notch', number>, w: number, h: number, maxTail: number) => {
  const D = clamp(dy, 0, h / 2);
  const tailHandle = clamp(dx, 0, maxTail);
  // The tail goes on for 2D behind the panel, so this much is kept back and X + 2D doesn't exceed
  // maxTail. With maxTail = 100 and D = 8, a stored 95 gives X = 84, while the handle stays at 95.
  const X = Math.min(tailHandle, maxTail - 2 * D);
  // The notch may not be deeper than the visible part of the tail, or it would cut into the panel.
  const N = Math.min(clamp(notch, 0, w), X);
  return { D, X, N, m: (h + D) / 2, maxTail, tailHandle, notchHandle: clamp(notch, 0, tailHandle) };
};

export class qzShapeInfographicBanner extends drawnShape({
  defaults: { dx: 27, dy: 8, notch: 8 },
  // Each of the two tails may take half of the width, so that they can't cross in the middle. At
  // 200 by 60 the defaults give D = 8, X = 27, N = 8 and m = 34.
  lengths: (values, w, h) => tail(values, w, h, w / 2),
  paint: [
    fillAndStroke(`(0, D) (X, D) (X, 0) (w − X, 0) (w − X, D) (w, D) (w − N, m) (w, h) (w − X − 2D, h)
      (w − X − 2D, h − D) (X + 2D, h − D) (X + 2D, h) (0, h) (N, m) Z`),
    shadowOff,
    shade(0.2, '(0, D) (X, D) (X, h − D) (X + 2D, h) (0, h) (N, m) Z', RIGHT_TAIL),
    shade(0.4, '(X, h − D) (X + 2D, h − D) (X + 2D, h) Z', RIGHT_FOLD),
  ],
  points: `[X, 0] [X + 0.25(w − 2X), 0] [0.5w, 0] [X + 0.75(w − 2X), 0] [w − X, 0]
    [w − X, 0.5(h − D)] [w − X, h − D] [X + 0.75(w − 2X), h − D] [0.5w, h − D] [X + 0.25(w − 2X), h − D] [X, h − D]
    [X, 0.5(h − D)] [N, m] [w − N, m]`,
  handles: tailHandles,
  properties: { ...properties, dx: { dispName: 'Tail Length', min: 0 } },
}) {}

/** A banner with a tail on the right and a point on the left, which is `P` long. */
export class qzShapeInfographicBannerSingleFold extends drawnShape({
  defaults: { dx: 27, dy: 8, notch: 8, dx2: 20 },
  // The single tail may use the full width, and the point gets what is left before the hidden part
  // of the tail: at 200 by 60 with the defaults P can be at most 200 − 27 − 16 = 157. The last
  // four lengths don't shape the outline's tail; P does the point, and `pointHandle`, `middle` and
  // `maxPoint` serve its handle, which stands at (20, 26) here.
  lengths: (values, w, h) => {
    const own = tail(values, w, h, w);
    const D2 = clamp(values.dy, 0, h);
    return {
      ...own,
      P: clamp(values.dx2, 0, w - own.X - 2 * own.D),
      pointHandle: clamp(values.dx2, 0, w - own.tailHandle),
      middle: (h - D2) / 2,
      maxPoint: w - own.tailHandle - 2 * D2,
    };
  },
  paint: folded(
    `(P, 0) (w − X, 0) (w − X, D) (w, D) (w − N, m) (w, h) (w − X − 2D, h) (w − X − 2D, h − D) (P, h − D)
      (0, 0.5(h − D)) Z`,
    shade(0.05, RIGHT_TAIL),
    shade(0.4, RIGHT_FOLD),
  ),
  points: `[0, 0.5(h − D)] [P, 0] [P + 0.25(w − X − P), 0] [P + 0.5(w − X − P), 0] [P + 0.75(w − X − P), 0] [w − X, 0]
    [w − 0.25X, D] [w − 0.5X, D] [w − 0.75X, D] [w, D] [w − N, m] [w, h]
    [w − X − 2D, h] [w − 0.75(X + 2D), h] [w − 0.5(X + 2D), h] [w − 0.25(X + 2D), h]
    [P, h − D] [P + 0.25(w − X − P), h − D] [P + 0.5(w − X − P), h − D] [P + 0.75(w − X − P), h − D] [w − X, h − D]`,
  handles: [...tailHandles, { at: '(pointHandle, middle)', set: { dx2: ({ x, maxPoint }) => clamp(x, 0, maxPoint) } }],
  properties: {
    ...properties,
    dx: { dispName: 'Tail Length', min: 0 },
    dx2: { dispName: 'Tip Length', min: 0 },
  },
}) {}

/** A band as high as "dx" that folds down at its right end into a tail as wide. */
export class qzShapeInfographicBannerHalfFold extends drawnShape({
  defaults: { dx: 30, dx2: 20, notch: 10 },
  lengths: ({ dx, dx2, notch }, w, h) => {
    // X comes first because it is both the height of the band and the width of the tail; point and
    // notch share out what remains. At 200 by 120 the defaults leave 170 for P and 90 for N. The
    // fold itself is the diagonal from (w − X, 0) to (w, X).
    const X = clamp(dx, 0, w);
    return { X, P: clamp(dx2, 0, w - X), N: clamp(notch, 0, h - X) };
  },
  paint: folded(
    '(P, 0) (w − X, 0) (w, X) (w, h) (w − 0.5X, h − N) (w − X, h) (w − X, X) (P, X) (0, 0.5X) Z',
    shade(0.2, '(w − X, X) (w, X) (w, h) (w − 0.5X, h − N) (w − X, h) Z'),
  ),
  points: `[0, 0.5X] [P, 0] [P + 0.25(w − X − P), 0] [P + 0.5(w − X − P), 0] [P + 0.75(w − X − P), 0]
    [w − X, 0] [w − 0.5X, 0.5X] [w, X] [w, X + 0.25(h − X)] [w, X + 0.5(h − X)] [w, X + 0.75(h − X)] (1, 1)
    [w − 0.5X, h − N] [w − X, h] [w − X, X + 0.75(h − X)] [w − X, X + 0.5(h − X)] [w − X, X + 0.25(h − X)] [w − X, X]
    [P + 0.25(w − X − P), X] [P + 0.5(w − X − P), X] [P + 0.75(w − X − P), X] [P, X]`,
  handles: [
    { at: '(w − X, X)', set: { dx: ({ x, w }) => clamp(w - x, 0, w) } },
    { at: '(w − 0.5X, h − N)', set: { notch: ({ y, h }) => clamp(h - y, 0, h) } },
    { at: '(P, X)', set: { dx2: ({ x, w, X }) => clamp(x, 0, w - X) } },
  ],
  properties: {
    dx: { dispName: 'Band Width', min: 0 },
    dx2: { dispName: 'Tip Length', min: 0 },
    notch: properties.notch,
  },
}) {}

/** A band with a notch on the left and a point on the right. */
export class qzShapeInfographicRibbonSimple extends drawnShape({
  defaults: { notch1: 15, notch2: 15 },
  // Each depth is limited by the width alone. The handles also subtract the other depth, so
  // dragging stops where the two ends meet: with w = 100 and notch2 = 15, notch1 can be dragged up
  // to 85.
  lengths: ({ notch1, notch2 }, w) => ({ N1: clamp(notch1, 0, w), N2: clamp(notch2, 0, w) }),
  paint: [fillAndStroke('(0, h) (N1, 0.5h) (0, 0) (w − N2, 0) (w, 0.5h) (w − N2, h) Z')],
  points: `[0, 0] [0.25(w − N2), 0] [0.5(w − N2), 0] [0.75(w − N2), 0] [w − N2, 0] (1, 0.5)
    [w − N2, h] [0.75(w − N2), h] [0.5(w − N2), h] [0.25(w − N2), h] (0, 1) [N1, 0.5h]`,
  handles: [
    { at: '(N1, 0.5h)', set: { notch1: ({ x, w, notch2 }) => clamp(x, 0, w - notch2) } },
    { at: '(w − N2, 0)', set: { notch2: ({ x, w, notch1 }) => clamp(w - x, 0, w - notch1) } },
  ],
  properties: { notch1: { dispName: 'Notch Depth', min: 0 }, notch2: { dispName: 'Tip Length', min: 0 } },
}) {}

/** A panel with a bookmark that hangs down on the left. */
export class qzShapeInfographicFlag extends drawnShape({
  defaults: { dx: 30, dy: 20 },
  // The panel ends at h − D and only the bookmark's tip reaches h. At 100 by 80 the defaults put
  // the panel's lower edge at 60 and the tip at (15, 80). The handle at (X, h − D) sets both
  // values.
  lengths: ({ dx, dy }, w, h) => ({ X: clamp(dx, 0, w), D: clamp(dy, 0, h) }),
  paint: [
    fillAndStroke('(0, 0) (w, 0) (w, h − D) (X, h − D) (0.5X, h) (0, h − D) Z'),
    shadowOff,
    shade(-0.2, '(0, 0) (X, 0) (X, h − D) (0.5X, h) (0, h − D) Z'),
  ],
  points: `(0, 0) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0) [w, 0.5(h − D)] [w, h − D] [0, h − D] [0, 0.5(h − D)]
    [0.75w, h − D] [0.5w, h − D] [0.25w, h − D] [0.5X, h] [0.5X, 0]`,
  handles: [{ at: '(X, h − D)', set: { dx: ({ x, w }) => clamp(x, 0, w), dy: ({ y, h }) => clamp(h - y, 0, h) } }],
  properties: { dx: { dispName: 'Bookmark Width', min: 0 }, dy: { dispName: 'Tip Length', min: 0 } },
}) {}

// Adds to the family that the callouts also register under, with keys of its own.
registerFamily('qzgraph.infographic', {
  ribbonRolled: qzShapeInfographicRibbonRolled,
  ribbonDoubleFolded: qzShapeInfographicRibbonDoubleFolded,
  ribbonFrontFolded: qzShapeInfographicRibbonFrontFolded,
  ribbonBackFolded: qzShapeInfographicRibbonBackFolded,
  banner: qzShapeInfographicBanner,
  bannerSingleFold: qzShapeInfographicBannerSingleFold,
  bannerHalfFold: qzShapeInfographicBannerHalfFold,
  ribbonSimple: qzShapeInfographicRibbonSimple,
  flag: qzShapeInfographicFlag,
});
