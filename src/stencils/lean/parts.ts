import { BOX, drawnShape, fillAndStroke, type Step, setFill, shadowOff } from '../../editor/shapes/drawing';

/** What the symbols of value stream maps have in common. */

/** Places on the outline that move with it. */
export const onOutline = (places: string): string => places.replaceAll(')', ')P');

export const BOX_POINTS =
  onOutline(`(0, 0) (1, 0) (0, 1) (1, 1) (0.25, 0) (0.5, 0) (0.75, 0) (0, 0.25) (0, 0.5) (0, 0.75)
  (1, 0.25) (1, 0.5) (1, 0.75) (0.25, 1) (0.5, 1) (0.75, 1)`);

export const ink = { strokeColor: '#000000' };

/** Fills what follows with the colour of the lines. */
export const inked = setFill('strokeColor');

export const box = fillAndStroke(BOX);

/** A figure that casts a shadow, and lines and signs that don't. */
export const symbol = (points: string, body: Step, ...signs: Step[]) =>
  drawnShape({ defaults: { ...ink }, paint: signs.length > 0 ? [body, shadowOff, ...signs] : [body], points });

/** Lines thinner than the outline; cells without a width have one of 2. */
export const thinLines: Step = ({ c, values }) => c.setStrokeWidth(values.strokeWidth / 2);
