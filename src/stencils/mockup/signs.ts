/*
 * Draws icons from fixed outlines whose coordinates are fractions of the width and height, so they
 * stretch with the shape. All but the shopping cart are built by one helper that paints the
 * background, turns the shadow off and makes the line colour the fill colour before the picture
 * follows. A picture can therefore fill at once, and needs a colour step only to change that. The
 * helpers run while the classes are being defined, so they have to stand above them.
 */
import {
  COMPASS_POINTS,
  fill,
  fillAndStroke,
  SIDE_POINTS,
  type Step,
  setFill,
  setLineWidth,
  shadowOff,
  stroke,
} from '../../editor/shapes/drawing';
import { widget } from './widget';

/** Small pictures in the colour of the lines, on a tile or a disc. */

const sign = (background: string, points: string, ...picture: readonly Step[]) =>
  widget({
    defaults: { strokeColor: '#999999', fillColor: '#ffffff' },
    paint: [fillAndStroke(background), shadowOff, setFill('strokeColor'), ...picture],
    points,
  });
/**
 * The corners are rounded by 5% of each side, so they become oval when the shape is not square.
 */
const tile = (...picture: readonly Step[]) => sign('roundrect(0, 0, w, h, 0.05w, 0.05h)', SIDE_POINTS, ...picture);
const disc = (...picture: readonly Step[]) => sign('ellipse(0, 0, w, h)', COMPASS_POINTS, ...picture);

/**
 * The pencil is in three pieces: tip, shaft and end. The narrow gaps between them let the tile
 * show through and act as its lines.
 */
export class qzShapeMockupEdit extends tile(
  fill(
    '(0.11w, 0.8h) (0.2w, 0.89h) (0.05w, 0.95h) Z (0.74w, 0.16h) (0.84w, 0.26h) (0.22w, 0.88h) (0.12w, 0.78h) Z',
    '(0.755w, 0.145h) (0.82w, 0.08h) (0.92w, 0.18h) (0.855w, 0.245h) Z',
  ),
) {}

/**
 * The sheet ends at 0.52h and the printer begins at 0.55h, which leaves a visible gap. The folded
 * corner is a separate triangle, 0.02 away from the notch in the sheet.
 */
export class qzShapeMockupPrint extends tile(
  fill(
    `M(0.15w, 0.58h) A(0.03w, 0.03h, 0, 0, 1 → 0.18w, 0.55h) L(0.82w, 0.55h) A(0.03w, 0.03h, 0, 0, 1 → 0.85w, 0.58h)
      L(0.85w, 0.82h) A(0.03w, 0.03h, 0, 0, 1 → 0.82w, 0.85h) L(0.18w, 0.85h)
      A(0.03w, 0.03h, 0, 0, 1 → 0.15w, 0.82h) Z`,
    '(0.7w, 0.52h) (0.3w, 0.52h) (0.3w, 0.15h) (0.55w, 0.15h) (0.55w, 0.3h) (0.7w, 0.3h) Z',
    '(0.57w, 0.15h) (0.7w, 0.28h) (0.57w, 0.28h) Z',
  ),
) {}

/**
 * The figure is painted in fillColor on a square in the line colour. Without the change of colour
 * between the two fills it would vanish in the square.
 */
export class qzShapeMockupShare extends tile(
  fill('roundrect(0.15w, 0.15h, 0.7w, 0.7h, 0.03w, 0.03h)'),
  setFill('fillColor'),
  fill(`M(0.563w, 0.34h) A(0.095w, 0.095h, 0, 1, 1 → 0.603w, 0.42h) L(0.44w, 0.5h) L(0.602w, 0.582h)
    A(0.095w, 0.095h, 0, 1, 1 → 0.563w, 0.653h) L(0.403w, 0.575h) A(0.095w, 0.095h, 0, 1, 1 → 0.4w, 0.42h) Z`),
) {}

/**
 * Three bars of width 0.1w start 0.18w apart, which leaves gaps of 0.08w: 0.26 to 0.36, 0.44 to
 * 0.54 and 0.62 to 0.72.
 */
export class qzShapeMockupTrashcan extends tile(
  fill(
    `M(0.24w, 0.24h) A(0.04w, 0.04h, 0, 0, 1 → 0.24w, 0.16h) L(0.4w, 0.16h) L(0.4w, 0.12h) L(0.6w, 0.12h)
      L(0.6w, 0.16h) L(0.76w, 0.16h) A(0.04w, 0.04h, 0, 0, 1 → 0.76w, 0.24h) Z`,
    ...[0.26, 0.44, 0.62].map(x => `roundrect(${x}w, 0.3h, 0.1w, 0.6h, 0.06w, 0.06h)`),
  ),
) {}

/**
 * The waves are open arcs, so they are stroked, while the loudspeaker is filled. From one to the
 * next the arc starts 0.1w further right and reaches 0.1h further up and down.
 */
export class qzShapeMockupVolume extends tile(
  fill('(0.1w, 0.3h) (0.3w, 0.3h) (0.5w, 0.15h) (0.5w, 0.85h) (0.3w, 0.7h) (0.1w, 0.7h) Z'),
  stroke(
    'M(0.6w, 0.4h) A(0.2w, 0.2h, 0, 0, 1 → 0.6w, 0.6h) M(0.7w, 0.3h) A(0.3w, 0.3h, 0, 0, 1 → 0.7w, 0.7h)',
    'M(0.8w, 0.2h) A(0.4w, 0.4h, 0, 0, 1 → 0.8w, 0.8h)',
  ),
) {}

/**
 * One closed outline: along the inner arc with radius 0.3, out to radius 0.4 and back along the
 * outer arc the other way. That makes a band 0.1 thick, open at the right.
 */
export class qzShapeMockupCopyright extends disc(
  fill(`M(0.713w, 0.288h) A(0.3w, 0.3h, 0, 1, 0 → 0.713w, 0.712h) L(0.784w, 0.783h)
    A(0.4w, 0.4h, 0, 1, 1 → 0.784w, 0.217h) Z`),
) {}

/**
 * The second outline is the inside of the bowl. It runs round in the opposite direction to the
 * first, which is what leaves a hole when both are filled as one path by the non-zero rule.
 */
export class qzShapeMockupRegistered extends disc(
  fill(
    `M(0.29w, 0.9h) L(0.29w, 0.09h) L(0.5w, 0.09h) A(0.2195w, 0.2195h, 0, 0, 1 → 0.545w, 0.525h) L(0.738w, 0.91h)
      L(0.674w, 0.91h) L(0.4825w, 0.53h) L(0.35w, 0.53h) L(0.35w, 0.9h) Z`,
    'M(0.35w, 0.47h) L(0.5w, 0.47h) A(0.15w, 0.15h, 0, 0, 0 → 0.5w, 0.15h) L(0.35w, 0.15h) Z',
  ),
) {}

/**
 * Uses widget directly and so has no background. The frame is drawn with width 3 and the mesh with
 * width 1, so the strokes have to stay behind their own line width. Two of the connection points,
 * at 0.99h, are the lowest points of the wheels.
 */
export class qzShapeMockupShoppingCart extends widget({
  defaults: { strokeColor: '#000000' },
  paint: [
    setLineWidth(3),
    stroke(
      `M(0.975w, 0.025h) L(0.82w, 0.055h) L(0.59w, 0.66h) L(0.7w, 0.765h) A(0.06w, 0.06h, 0, 0, 1 → 0.665w, 0.86h)
        L(0.05w, 0.86h)`,
      'M(0.74w, 0.26h) L(0.03w, 0.28h) L(0.065w, 0.61h) L(0.59w, 0.66h)',
    ),
    setLineWidth(1),
    stroke(
      `M(0.15w, 0.28h) L(0.15w, 0.62h) M(0.265w, 0.275h) L(0.265w, 0.63h) M(0.38w, 0.27h) L(0.38w, 0.64h)
        M(0.495w, 0.265h) L(0.495w, 0.65h) M(0.61w, 0.265h) L(0.61w, 0.61h)`,
      'M(0.69w, 0.405h) L(0.045w, 0.405h) M(0.645w, 0.52h) L(0.055w, 0.52h)',
    ),
    setFill('strokeColor'),
    fillAndStroke('ellipse(0.075w, 0.89h, 0.1w, 0.1h) ellipse(0.62w, 0.89h, 0.1w, 0.1h)'),
  ],
  points: '(0.975, 0.025) (0.385, 0.27) (0.705, 0.36) (0.67, 0.99) (0.125, 0.99) (0.05, 0.445)',
}) {}
