import { drawnShape, stroke } from '../../editor/shapes/drawing';

/** A dimension line with its two arrowheads and the lines from the measured edges, which lie above or below it. */
const dimension = (line: string, inner: string, outer: string, edge: string) =>
  drawnShape({
    paint: [
      stroke(`M(0, ${line}) L(w, ${line}) M(10, ${inner}) L(0, ${line}) L(10, ${outer})
        M(w − 10, ${inner}) L(w, ${line}) L(w − 10, ${outer}) M(0, ${inner}) L(0, ${edge}) M(w, ${inner}) L(w, ${edge})`),
    ],
  });

export class qzDimensionAbove extends dimension('20', '15', '25', 'h') {}
export class qzDimensionBelow extends dimension('h − 20', 'h − 15', 'h − 25', '0') {}
