import { fill, type Step, setFill } from '../../editor/shapes/drawing';
import { widget } from '../mockup/widget';

const dot = (x: string): string => `ellipse(${x}, 0.5h − r, 2r, 2r)`;

/** The first page is shown. */
export const firstDot: readonly Step[] = [setFill('strokeColor'), fill(dot('0'))];

/** A dot for each of four pages, after what stands for the first one. */
export const pageControl = (first: readonly Step[]) =>
  widget({
    lengths: (_, w, h) => ({ r: Math.min(0.5 * h, 0.05 * w) }),
    paint: [...first, setFill('fillColor'), fill(dot('0.35w − r'), dot('0.65w − r'), dot('w − 2r'))],
  });
