import type { Size } from '../labelSizes';
import { packForScreen, RATIO } from '../parts';
import type { Place } from '../placeCells';

/** A row may always be about as long as two screens. */
const LEAST_WIDTH = 2400;

/**
 * How far flows that stand in a row have to move so that they stand in several ones where it would be too long. Ranks that
 * run down the page make columns.
 */
export function wrapRow(flows: Size[], spacing: number, isAcross: boolean): Place[] {
  const sizes = flows.map(({ width, height }) => ({ width: width + spacing, height: height + spacing }));
  const places = isAcross
    ? packForScreen(sizes, 1 / RATIO, LEAST_WIDTH / RATIO)
    : packForScreen(sizes, RATIO, LEAST_WIDTH);
  let start = 0;
  return places.map(({ x, y }, i) => {
    const move = { x: x - start, y };
    start += sizes[i].width;
    return move;
  });
}
