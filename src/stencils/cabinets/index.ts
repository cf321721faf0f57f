/*
 * Draws an enclosure and a cover plate from lists of paint steps in box coordinates, takes two
 * dimension lines over from the floor plan, and registers all four under one prefix. Lengths
 * without a factor of w or h, such as the 15 of the frame, stay the same when a cell is resized.
 */
import { drawnShape, fillAndStroke, registerFamily, shadowOff, stroke } from '../../editor/shapes/drawing';
import { qzDimensionAbove, qzDimensionBelow } from '../floorplan/dimensions';

/** An enclosure on a stand, or on a plain base. */
export class qzCabinetsCabinet extends drawnShape({
  defaults: { hasStand: '' },
  paint: [
    fillAndStroke('rect(0, 0, w, h)'),
    shadowOff,
    stroke('rect(0, 0, w, 15)', 'M(15, 15) L(15, h) M(w − 15, 15) L(w − 15, h)'),
    fillAndStroke(({ values }) => (values.hasStand === '1' ? 'rect(0, h − 40, w, 40)' : 'rect(0, h − 15, w, 15)')),
  ],
  properties: { hasStand: { dispName: 'Has Stand', type: 'bool', defVal: true } },
}) {}

/** A plate with a window, through which the devices behind it show. */
export class qzCabinetsCoverPlate extends drawnShape({
  paint: [
    fillAndStroke(`(0, 0) (w, 0) (w, h) (0, h) Z
      (10, h/2 − 12.5) (10, h/2 + 12.5) (w − 10, h/2 + 12.5) (w − 10, h/2 − 12.5) Z`),
  ],
}) {}

export class qzCabinetsDimension extends qzDimensionAbove {}
export class qzCabinetsDimensionBottom extends qzDimensionBelow {}

// The table in constants.ts looks up dimensionBottom under this prefix, so both have to change
// together.
registerFamily('qzgraph.cabinets', {
  cabinet: qzCabinetsCabinet,
  coverPlate: qzCabinetsCoverPlate,
  dimension: qzCabinetsDimension,
  dimensionBottom: qzCabinetsDimensionBottom,
});
