import { qzConstants } from '../util/qzConstants';
import { at, paint, trace } from './markerFrame';
import { type MarkerFactory, qzMarker } from './qzMarker';

/** Half the length by which the mitred tip of a head twice as long as wide stands out, for a stroke width of 1. */
const TIP = 1.118;

/** A solid head; the classic ones have a notch in their back. */
const arrow =
  (widthFactor: number): MarkerFactory =>
  (canvas, _shape, type, pe, unitX, unitY, size, _source, sw, filled) => {
    const length = size + sw;
    const half = length / widthFactor;
    const notched = type === qzConstants.ARROW_CLASSIC || type === qzConstants.ARROW_CLASSIC_THIN;
    const [x, y] = at({ canvas, x: pe.x, y: pe.y, unitX, unitY }, -TIP * sw, 0);
    const tip = { canvas, x, y, unitX, unitY };
    [pe.x, pe.y] = at(tip, notched ? -0.75 * length : -length, 0);
    return () => {
      canvas.begin();
      if (notched) trace(tip, [0, 0], [-length, half], [-0.75 * length, 0], [-length, -half]);
      else trace(tip, [0, 0], [-length, half], [-length, -half]);
      canvas.close();
      paint(canvas, filled);
    };
  };

/** Two strokes that meet at the end of the line. */
const openArrow =
  (widthFactor: number): MarkerFactory =>
  (canvas, _shape, _type, pe, unitX, unitY, size, _source, sw) => {
    const length = size + sw;
    const half = length / widthFactor;
    const mitre = (sw / 2) * Math.hypot(1, widthFactor);
    [pe.x, pe.y] = at({ canvas, x: pe.x, y: pe.y, unitX, unitY }, -mitre, 0);
    const tip = { canvas, x: pe.x, y: pe.y, unitX, unitY };
    return () => {
      canvas.begin();
      trace(tip, [-length, half], [0, 0], [-length, -half]);
      canvas.stroke();
    };
  };

const oval: MarkerFactory = (canvas, _shape, _type, pe, unitX, unitY, size, _source, _sw, filled) => {
  const { x, y } = pe;
  const r = size / 2;
  [pe.x, pe.y] = at({ canvas, x, y, unitX, unitY }, -r, 0);
  return () => {
    canvas.ellipse(x - r, y - r, size, size);
    paint(canvas, filled);
  };
};

const diamond: MarkerFactory = (canvas, _shape, type, pe, unitX, unitY, size, _source, sw, filled) => {
  const length = size + sw;
  const half = length / (type === qzConstants.ARROW_DIAMOND ? 2 : 3.4);
  // The slimmer the diamond, the further its tip stands out.
  const mitre = (sw / 2) * Math.hypot(1, length / 2 / half);
  const [x, y] = at({ canvas, x: pe.x, y: pe.y, unitX, unitY }, -mitre, 0);
  const tip = { canvas, x, y, unitX, unitY };
  [pe.x, pe.y] = at(tip, -length, 0);
  return () => {
    canvas.begin();
    trace(tip, [0, 0], [-length / 2, half], [-length, 0], [-length / 2, -half]);
    canvas.close();
    paint(canvas, filled);
  };
};

/** A bar across the end of the line. */
const baseDash: MarkerFactory = (canvas, _shape, _type, pe, unitX, unitY, size, _source, sw) => {
  const end = { canvas, x: pe.x, y: pe.y, unitX, unitY };
  const half = (size + sw + 1) / 2;
  return () => {
    canvas.begin();
    trace(end, [0, half], [0, -half]);
    canvas.stroke();
  };
};

const doubleBlock: MarkerFactory = (canvas, _shape, _type, pe, unitX, unitY, size, _source, sw, filled) => {
  const length = size + sw;
  const half = length / 2;
  const [x, y] = at({ canvas, x: pe.x, y: pe.y, unitX, unitY }, -TIP * sw, 0);
  const tip = { canvas, x, y, unitX, unitY };
  [pe.x, pe.y] = at(tip, -2 * length, 0);
  return () => {
    canvas.begin();
    for (const front of [0, -length]) {
      trace(tip, [front, 0], [front - length, half], [front - length, -half]);
      canvas.close();
    }
    paint(canvas, filled);
  };
};

/** Zero or many: a circle before a foot whose toes spread at the end of the line. */
const manyOptional: MarkerFactory = (canvas, _shape, _type, pe, unitX, unitY, size, _source, sw, filled) => {
  const end = { canvas, x: pe.x, y: pe.y, unitX, unitY };
  const length = size + sw + 1;
  [pe.x, pe.y] = at(end, sw / 2 - 2 * length, 0);
  return () => {
    const [x, y] = at(end, -1.5 * length, 0);
    canvas.ellipse(x - size / 2, y - size / 2, size, size);
    paint(canvas, filled);
    canvas.begin();
    trace(end, [0, 0], [-length, 0]);
    trace(end, [0, -length / 2], [-length, 0], [0, length / 2]);
    canvas.stroke();
  };
};

const factories: Record<string, MarkerFactory> = {
  classic: arrow(2),
  classicThin: arrow(3),
  block: arrow(2),
  blockThin: arrow(3),
  open: openArrow(2),
  openThin: openArrow(3),
  oval,
  diamond,
  diamondThin: diamond,
  baseDash,
  doubleBlock,
  manyOptional,
};
for (const [type, factory] of Object.entries(factories)) {
  qzMarker.addMarker(type, factory);
  qzMarker.plainMarkers.add(type);
}
