/*
 * Draws callouts, whose pointer takes its height from the box, and rectangles with altered
 * corners. In a callout, e is the height of the pointer and the body ends at h − e; handles
 * measure the pointer upwards from the lower side. The other figures spread "corners", which
 * supplies the corner length c with its handle and property, and add just a path and points.
 */
import { clamp, drawnShape, fillAndStroke, registerFamily } from '../../editor/shapes/drawing';

const pointer = { dx: 43, dy: 22 };
const pointerProperties = {
  dx: { dispName: 'Pointer Position', min: 0 },
  dy: { dispName: 'Pointer Length', min: 0 },
};

export class qzShapeBasicRectCallout extends drawnShape({
  defaults: pointer,
  // The foot of the pointer is e wide around d, and its tip lies e to the left of d. The defaults
  // 43 and 22 give a foot from 32 to 54 and a tip at 21.
  lengths: ({ dx, dy }, w, h) => ({ d: clamp(dx, 0, w), e: clamp(dy, 0, h) }),
  paint: [fillAndStroke('(d − 0.5e, h − e) (0, h − e) (0, 0) (w, 0) (w, h − e) (d + 0.5e, h − e) (d − e, h) Z')],
  points: `(0, 0) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0)
    [w, 0.5h − 0.5e] [w, h − e] [d − e, h] [0, h − e] [0, 0.5h − 0.5e]`,
  handles: [
    {
      at: '(d, h − e)',
      set: { dx: ({ x, w }) => clamp(x, 0, w), dy: ({ y, h }) => Math.round(clamp(h - y, 0, h)) },
    },
  ],
  properties: pointerProperties,
}) {}

export class qzShapeBasicRoundRectCallout extends drawnShape({
  defaults: { ...pointer, size: 12 },
  lengths: ({ dx, dy, size }, w, h) => {
    const e = clamp(dy, 0, h);
    // The radius is limited by the body above the pointer, not by the full height, so that the
    // arcs of one side can't overlap.
    const r = Math.min((h - e) / 2, w / 2, clamp(size, 0, h));
    // The pointer stays on the straight part of the lower edge.
    const d = Math.min(w - r - e / 2, Math.max(r + e / 2, clamp(dx, 0, w)));
    // px and corner place the handles by the stored values, while d and r are the corrected ones
    // for the path.
    return { d, e, r, px: clamp(dx, 0, w), corner: clamp(size, 0, w) };
  },
  paint: [
    fillAndStroke(`M(d − 0.5e, h − e) L(r, h − e) A(r, r, 0, 0, 1 → 0, h − e − r) L(0, r) A(r, r, 0, 0, 1 → r, 0)
      L(w − r, 0) A(r, r, 0, 0, 1 → w, r) L(w, h − e − r) A(r, r, 0, 0, 1 → w − r, h − e)
      L(d + 0.5e, h − e) L(d − e, h) Z`),
  ],
  // The quarter points are offered only where the side is still straight, that is, while the
  // radius is below a quarter of its length. 0.293 is 1 − √½, the place of the middle of a
  // corner's arc.
  points: ({ w, h, e, r }) => `${r < w / 4 ? '(0.25, 0) (0.75, 0)' : ''}
    ${r < (h - e) / 4 ? '[w, 0.25(h − e)] [w, 0.75(h − e)] [0, 0.25(h − e)] [0, 0.75(h − e)]' : ''}
    [0.293r, 0.293r] (0.5, 0) [w − 0.293r, 0.293r] [w, 0.5(h − e)] [0, 0.5(h − e)]
    [w − 0.293r, h − e − 0.293r] [0.293r, h − e − 0.293r] [d − e, h]`,
  handles: [
    {
      at: '(px, h − e)',
      set: {
        // Keeps slightly more than half the foot's width from both sides: for dy 22 and w 120, dx
        // stays between 13.2 and 106.8.
        dx: ({ x, w, dy }) => clamp(x, 0.6 * dy, w - 0.6 * dy),
        dy: ({ y, h }) => Math.round(clamp(h - y, 0, h)),
      },
    },
    { at: '(w − corner, 10)', set: { size: ({ x, w, h, dy }) => Math.max(0, Math.min(w / 2, (h - dy) / 2, w - x)) } },
  ],
  properties: { ...pointerProperties, size: { dispName: 'Corner Size', min: 0 } },
}) {}

/** Rectangles whose corners take twice the length "dx". */
const corners = {
  defaults: { dx: 7 },
  // Beyond half of the smaller side, the corners of one side would cross; a box of 20 by 60
  // therefore gets 10 instead of the 14 from the default.
  lengths: ({ dx }: { dx: number }, w: number, h: number) => ({ c: Math.min(w / 2, h / 2, 2 * clamp(dx, 0, w)) }),
  handles: [
    {
      at: '(c, 0)',
      set: { dx: ({ x, w, h }: Record<'x' | 'w' | 'h', number>) => clamp(x, 0, Math.min(w, h) / 2) / 2 },
    },
  ],
  properties: { dx: { dispName: 'Half Corner Size', min: 0 } },
};

export class qzShapeBasicDiagSnipRect extends drawnShape({
  ...corners,
  paint: [fillAndStroke('(c, 0) (w, 0) (w, h − c) (w − c, h) (0, h) (0, c) Z')],
  points: '[0.5c, 0.5c] (0.5, 0) (1, 0) (1, 0.5) [w − 0.5c, h − 0.5c] (0.5, 1) (0, 1) (0, 0.5)',
}) {}

/**
 * The last flag of the arcs is 1 here, which bends them outwards; the plaque has 0 there and so
 * gets hollow corners.
 */
export class qzShapeBasicDiagRoundRect extends drawnShape({
  ...corners,
  paint: [
    fillAndStroke('M(c, 0) L(w, 0) L(w, h − c) A(c, c, 0, 0, 1 → w − c, h) L(0, h) L(0, c) A(c, c, 0, 0, 1 → c, 0) Z'),
  ],
  points: '(0.5, 0) (1, 0) (1, 0.5) (0.5, 1) (0, 1) (0, 0.5)',
}) {}

export class qzShapeBasicCornerRoundRect extends drawnShape({
  ...corners,
  paint: [fillAndStroke('M(c, 0) L(w, 0) L(w, h) L(0, h) L(0, c) A(c, c, 0, 0, 1 → c, 0) Z')],
  points: '(0.5, 0) (1, 0) (1, 0.5) (1, 1) (0.5, 1) (0, 1) (0, 0.5)',
}) {}

export class qzShapeBasicPlaque extends drawnShape({
  ...corners,
  paint: [
    fillAndStroke(`M(w − c, 0) A(c, c, 0, 0, 0 → w, c) L(w, h − c) A(c, c, 0, 0, 0 → w − c, h)
      L(c, h) A(c, c, 0, 0, 0 → 0, h − c) L(0, c) A(c, c, 0, 0, 0 → c, 0) Z`),
  ],
  points: '(0.5, 0) (1, 0.5) (0.5, 1) (0, 0.5)',
}) {}

/** The lower left corner is sharp. */
export class qzShapeBasicThreeCornerRoundRect extends drawnShape({
  ...corners,
  paint: [
    fillAndStroke(`M(c, 0) L(w − c, 0) A(c, c, 0, 0, 1 → w, c) L(w, h − c) A(c, c, 0, 0, 1 → w − c, h)
      L(0, h) L(0, c) A(c, c, 0, 0, 1 → c, 0) Z`),
  ],
  points: '(0.5, 0) (1, 0.5) (0.5, 1) (0, 1) (0, 0.5)',
}) {}

registerFamily('qzgraph.basic', {
  rectangular_callout: qzShapeBasicRectCallout,
  rounded_callout: qzShapeBasicRoundRectCallout,
  diag_snip_rect: qzShapeBasicDiagSnipRect,
  diag_round_rect: qzShapeBasicDiagRoundRect,
  corner_round_rect: qzShapeBasicCornerRoundRect,
  plaque: qzShapeBasicPlaque,
  three_corner_round_rect: qzShapeBasicThreeCornerRoundRect,
});
