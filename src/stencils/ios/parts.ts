import { clamp, type Pen, type Step, setGradient, type write } from '../../editor/shapes/drawing';
import { decode, split } from '../parts/lists';

/** What the shapes of this family have in common. */

export const ownText = ({ values }: Pen): string => decode(values.buttonText);

/** An item of a list of texts. */
export const item =
  (index: number): Parameters<typeof write>[0] =>
  pen =>
    split(ownText(pen))[index];

/** From the colour of the fill to the second one, if the style has that. */
export const shaded: Step = setGradient('fillColor', 'fillColor2');

/** A shine on the upper half. */
export const gloss = setGradient('fillColor3', 'fillColor3', 0.8, 0.1);

/** The middle of the height. */
export const middle = (_: unknown, _w: number, h: number) => ({ m: h / 2 });

/** How far a bar is filled: a part of the width from `from` on. */
export const filledTo = (barPos: number, width: number, from = 0): number =>
  from + (width * clamp(barPos, 0, 100)) / 100;

/** The band under the title of a box with round corners of the radius r; its lower edge sags. */
export const TITLE_BAND = `M(w − r, 0) A(r, r, 0, 1 → w, r) L(w, b) A(1.67w, 2.5h, 0, 1 → 0, b) L(0, r)
  A(r, r, 0, 1 → r, 0) Z`;
export const titleBand = (radius: number, w: number, h: number) => ({
  r: clamp(radius, 0, Math.min(w, h) / 2),
  b: Math.min(17.5, h),
});
