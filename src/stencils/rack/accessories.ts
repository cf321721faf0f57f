/*
 * Draws plates, cable ducts, routing banks, a shelf and a cabinet leg. Most are a filled rectangle
 * with details stroked over it after the shadow is off. Repeated details come from a list of
 * places, for each of which a step is painted with that place's x or y. The places are either
 * computed from the cell's size or fixed.
 */
import {
  apart,
  drawnShape,
  each,
  fill,
  fillAndStroke,
  type Pen,
  type Step,
  setAlpha,
  setFill,
  shadowOff,
  stroke,
  when,
} from '../../editor/shapes/drawing';
import { qzRackContainer } from './cabinets';
import { RACK_UNIT } from './frame';

/** What fills a rack beside devices. */

const accessory = (...details: Step[]) =>
  drawnShape({ paint: [fillAndStroke('rect(0, 0, w, h)'), shadowOff, ...details], points: '(0, 0.5) (1, 0.5)' });

/** The ears on which a plate is mounted are darker. */
export class qzRackPlate extends accessory(
  when(
    ({ lengths: { w } }) => w > 18,
    apart(setFill('#000000'), setAlpha(0.23), fill('rect(0, 0, 9, h) rect(w − 9, 0, 9, h)')),
    stroke('rect(0, 0, w, h) rect(9, 0, w − 18, h)'),
  ),
) {}

/** Places at a distance that leaves the same margin on both sides. */
const spread = (room: number, pitch: number): { x: number }[] => {
  // For a routing bank 180 wide, the room is 144 and the pitch 22: six steps, 12 left over, first
  // place at 10 + 6 = 16. The seventh slot starts at 148 and ends at 164, which leaves 16 on the
  // right as well.
  const count = Math.floor(room / pitch);
  // Written this way round so that NaN gives no places either, as does room for less than one
  // step.
  if (!(count > 0)) return [];
  const first = 10 + Math.floor((room - pitch * count) / 2);
  return Array.from({ length: count + 1 }, (_, i) => ({ x: first + i * pitch }));
};
const at =
  (...places: number[]) =>
  (): { x: number }[] =>
    places.map(x => ({ x }));

/**
 * The two parts add up to 7 + 7.8 = 14.8, one unit.
 */
const slot = stroke('rect(x, 0, 3, 7) rect(x, 7, 3, 7.8)');

export class qzRackHorCableDuct extends accessory(each(({ lengths: { w } }) => spread(w - 20, 33), slot)) {}

/**
 * These places do not follow the width of the cell.
 */
const slots = at(12, 45.5, 79, 112.5, 146);
export class qzRackHorCableDuct1U extends accessory(each(slots, slot)) {}
export class qzRackHorCableDuct2U extends accessory(each(slots, stroke('rect(x, 0, 3, 7) rect(x, 7, 3, 22.6)'))) {}

/**
 * Only whole units get a row: a height of 50 gives three, at 4, 18.8 and 33.6. The unit size is
 * read at each painting.
 */
const rows = ({ lengths: { h } }: Pen): { y: number }[] =>
  Array.from({ length: Math.floor(h / qzRackContainer.unitSize) }, (_, i) => ({ y: 4 + i * qzRackContainer.unitSize }));

/**
 * The outer loop supplies y and the inner one x. The 36 taken off the width are 10 on each side
 * and the 16 of the last slot.
 */
export class qzRackHorRoutingBank extends accessory(
  each(
    rows,
    each(({ lengths: { w } }) => spread(w - 36, 22), stroke('rect(x, y, 16, 6.8)')),
  ),
) {}

export class qzRackHorRoutingBank2U extends accessory(
  each(at(10, 31, 52, 73, 94, 115, 136), stroke(`rect(x, 4, 17, 6.8) rect(x, ${4 + RACK_UNIT}, 17, 6.8)`)),
) {}

/** Four units, of which the shelf itself takes the lowest. */
export class qzRackShelf4U extends drawnShape({
  // In a cell lower than a unit the shelf takes the whole height, and the sides shrink to nothing
  // instead of turning over.
  lengths: (_, _w, h) => ({ b: Math.min(RACK_UNIT, h) }),
  paint: [
    fillAndStroke('(0, 0) (9, 0) (9, h − b) (w − 9, h − b) (w − 9, 0) (w, 0) (w, h) (0, h) Z'),
    shadowOff,
    stroke(`M(9, h − b) L(9, h) M(w − 9, h − b) L(w − 9, h)
      ellipse(2.5, 5, 4, 4) ellipse(w − 6.5, 5, 4, 4) ellipse(2.5, h − 9, 4, 4) ellipse(w − 6.5, h − 9, 4, 4)`),
  ],
}) {}

export class qzRackCabinetLeg extends drawnShape({
  paint: [
    fillAndStroke(`(0, h − 10) (5, h − 10) (5, h − 12) (9, h − 12) (9, h − 10) (w − 10, h − 10) (w − 10, 9)
      (w − 12, 9) (w − 12, 5) (w − 10, 5) (w − 10, 0) (w, 0) (w, h) (0, h) Z`),
  ],
}) {}
