/*
 * Draws racks with bars, rails and unit numbers, using the shared steps for body, frame and scale.
 * Those steps work in lengths that each shape has to supply: W and H for the frame, and strip for
 * the room that the numbers take on its left. The container fits its frame to the cell, the
 * numbering takes its size from its style, and the cabinets get their height from a number of
 * units.
 */
import { choices, drawnShape, font, setFill, setStroke, shadowOff, when } from '../../editor/shapes/drawing';
import { BAR, besideStrip, body, frame, RACK_UNIT, scale } from './frame';

/** Racks in front view: for devices that are put into them, or with a number of units of their own. */

const numbers = (labels: Record<string, string>) => choices('Unit Numbers', labels);
const textColor = { dispName: 'Text Color', type: 'color' };
/**
 * The minimum only describes the property. A style may still hold zero, so the scale and the third
 * cabinet test the unit height themselves.
 */
const unitHeight = { dispName: 'Unit Height', min: 1 };
const textSize = { dispName: 'Text Size', min: 1 };
const unitNum = { dispName: 'Units', min: 0 };
const startUnit = { dispName: 'First Unit', type: 'int' };

/** Twice the size of the numbers. */
const CONTAINER_STRIP = 24;

/**
 * A cell 200 high has 200 − 2 · 21 = 158 between the bars, which is room for ten units of 14.8;
 * the remaining 10 stay empty. The frame is left out where W or H is not above 42, as its two bars
 * would then fill or exceed the body.
 */
export class qzRackContainer extends drawnShape({
  defaults: {
    numDisp: 'ascend',
    fillColor: '#ffffff',
    fillColor2: '#f4f4f4',
    textColor: '#666666',
    rackUnitSize: RACK_UNIT,
  },
  lengths: ({ numDisp }, w, h) => {
    // Without numbers the frame moves to the left edge and gets the full width.
    const strip = numDisp === 'off' ? 0 : CONTAINER_STRIP;
    // A cell narrower than the strip gives a width of zero, not a negative one.
    return { strip, W: Math.max(w - strip, 0), H: h };
  },
  paint: [
    besideStrip(
      setFill('fillColor'),
      body,
      shadowOff,
      setFill('fillColor2'),
      when(({ lengths: { W, H } }) => W > 42 && H > 42, ...frame),
      when(
        ({ lengths: { W }, values }) => values.numDisp !== 'off' && W > 42,
        font(12, 'textColor'),
        scale(({ lengths: { H }, values: { numDisp, rackUnitSize: unit } }) => ({
          // The frame keeps its height, so that the last unit may end above the lower bar.
          count: Math.floor((H - 2 * BAR) / unit),
          unit,
          from: numDisp === 'descend' ? 'top' : 'bottom',
          top: BAR,
          left: -CONTAINER_STRIP,
          right: 0,
          textSize: CONTAINER_STRIP / 2,
        })),
      ),
    ),
  ],
  properties: {
    numDisp: numbers({ ascend: 'From Bottom', descend: 'From Top', off: 'None' }),
    rackUnitSize: unitHeight,
    textColor,
    fillColor2: { dispName: 'Frame Color', type: 'color' },
  },
}) {
  /** The unit of all racks: containers lay their devices out on it. */
  static unitSize = RACK_UNIT;
}

/** A scale that stands beside a rack. Its height follows from the number of units. */
export class qzRackRackNumbering extends drawnShape({
  defaults: { unitNum: 42, unitHeight: RACK_UNIT, textSize: 12, textColor: '#666666', numDir: 'descend' },
  // The size of the cell plays no part: 42 units of 14.8 are 621.6 high. The numbers take two text
  // sizes of the width, and the lines between units run one further.
  lengths: ({ unitNum, unitHeight, textSize }) => ({ W: 3 * textSize, H: unitNum * unitHeight }),
  paint: [
    shadowOff,
    font('textSize', 'textColor'),
    setStroke('#dddddd'),
    scale(({ lengths: { W }, values: { unitNum, unitHeight, textSize, numDir } }) => ({
      count: unitNum,
      unit: unitHeight,
      from: numDir === 'ascend' ? 'top' : 'bottom',
      top: 0,
      left: 0,
      right: W,
      textSize,
    })),
  ],
  properties: {
    unitNum,
    unitHeight,
    textSize,
    textColor,
    numDir: numbers({ descend: 'From Bottom', ascend: 'From Top' }),
  },
}) {}

/**
 * The style values from which a cabinet's number of units can be worked out.
 */
interface CabinetKeys {
  unitNum: number;
  unitHeight: number;
  textSize: number;
  numDisp: string;
}

/**
 * The same word means opposite things in different shapes: ascend counts from the top here and in
 * the numbering, but from the bottom in the container. Keep each value with its own label. A value
 * without an entry gives lines but no numbers.
 */
const directions = new Map<string, 'top' | 'bottom'>([
  ['ascend', 'top'],
  ['descend', 'bottom'],
  ['on', 'bottom'],
]);

/** A cabinet that is as high as its units need, whatever the height of the cell. */
const cabinet = (
  frameColor: string,
  getWidth: (width: number) => number,
  getUnits: (values: CabinetKeys, h: number) => number,
  hasUnits: boolean,
) =>
  drawnShape({
    defaults: {
      unitNum: 12,
      unitHeight: RACK_UNIT,
      textSize: 12,
      numDisp: 'on',
      textColor: '#666666',
      startUnit: 1,
      fillColor: '#f4f4f4',
    },
    // With the defaults, the strip is 24 and the height 12 · 14.8 + 2 · 21 = 219.6.
    lengths: (values, w, h) => {
      const strip = values.numDisp === 'off' ? 0 : 2 * values.textSize;
      // The third cabinet rounds instead of cutting off, so its frame can be slightly higher than
      // the cell: a height of 230 has room for 12.7 units, gets 13, and is drawn 234.4 high.
      const n = getUnits(values, h);
      // The width function sees what the strip leaves over, and may ignore it.
      return { strip, n, W: Math.max(0, getWidth(w - strip)), H: n * values.unitHeight + 2 * BAR };
    },
    paint: [
      besideStrip(
        setFill('#ffffff'),
        body,
        shadowOff,
        setFill(frameColor),
        ...frame,
        when(
          ({ values }) => values.numDisp !== 'off',
          font('textSize', 'textColor'),
          setStroke('textColor'),
          scale(({ lengths: { n, strip }, values: { unitHeight, textSize, numDisp, startUnit } }) => ({
            count: n,
            unit: unitHeight,
            from: directions.get(numDisp),
            first: startUnit,
            top: BAR,
            left: -strip,
            right: 0,
            textSize,
          })),
        ),
      ),
    ],
    properties: {
      ...(hasUnits && { unitNum }),
      numDisp: numbers({ on: 'From Bottom', ascend: 'From Top', off: 'None' }),
      startUnit,
      unitHeight,
      textSize,
      textColor,
    },
  });

/**
 * For cabinets whose number of units is a property; the height of the cell is ignored.
 */
const own = ({ unitNum }: CabinetKeys): number => unitNum;

/**
 * Always 180 wide beside its strip, with a fixed frame color.
 */
export class qzRackRackCabinet extends cabinet('#f4f4f4', () => 180, own, true) {}
/**
 * As wide as the cell allows, with the frame in the shape's fill color.
 */
export class qzRackRackCabinet2 extends cabinet('fillColor', w => w, own, true) {}
/** As many units as the cell has room for. */
export class qzRackRackCabinet3 extends cabinet(
  'fillColor',
  w => w,
  ({ unitHeight }, h) => (unitHeight > 0 ? Math.round((h - 2 * BAR) / unitHeight) : 0),
  false,
) {}
