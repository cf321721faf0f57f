import { at, type Frame, paint, trace } from '../../core/shape/markerFrame';
import { type MarkerFactory, qzMarker } from '../../core/shape/qzMarker';

interface Look {
  size: number;
  sw: number;
  filled: boolean;
  source: boolean;
}

/** A marker for which the line ends `length` earlier. */
const marker =
  (length: (size: number, sw: number) => number, draw: (end: Frame, look: Look) => void): MarkerFactory =>
  (canvas, _shape, _type, pe, unitX, unitY, size, source, sw, filled) => {
    const end = { canvas, x: pe.x, y: pe.y, unitX, unitY };
    [pe.x, pe.y] = at(end, -length(size, sw), 0);
    return () => draw(end, { size, sw, filled, source });
  };

/** Strokes single lines, each between two positions. */
const strokeLines = (end: Frame, ...lines: Parameters<typeof trace>[1][][]): void => {
  end.canvas.begin();
  for (const line of lines) trace(end, ...line);
  end.canvas.stroke();
};

/** The line runs through to the end. */
const none = (): number => 0;
const whole = (size: number, sw: number): number => size + sw + 1;

const circleLength = (size: number, sw: number): number => 2 * size + 3 * sw;
const drawCircle = (end: Frame, { size, sw, filled }: Look): void => {
  const r = size + sw;
  const [x, y] = at(end, -r - sw, 0);
  end.canvas.ellipse(x - r, y - r, 2 * r, 2 * r);
  paint(end.canvas, filled);
};

/** How far the mitred tip of a half head stands out, for a stroke width of 1. */
const TIP = 1.118;
/** Half heads lie on the same side of the line at both of its ends. */
const sideOf = ({ source }: Look): number => (source ? 1 : -1);

/** One barb; `widthFactor` tells how much longer than wide it is. */
const createOpenAsyncArrow = (widthFactor = 2): MarkerFactory =>
  marker(none, (end, look) => {
    const length = look.size + look.sw;
    strokeLines(end, [
      [0, 0],
      [-length, (sideOf(look) * length) / widthFactor],
    ]);
  });

const factories: Record<string, MarkerFactory> = {
  dash: marker(none, (end, { size, sw }) => {
    const l = whole(size, sw);
    strokeLines(end, [
      [-0.5 * l, 0.5 * l],
      [-1.5 * l, -0.5 * l],
    ]);
  }),
  cross: marker(none, (end, { size, sw }) => {
    const l = whole(size, sw);
    const slash = (side: number): [number, number][] => [
      [-0.5 * l, side * l],
      [-1.5 * l, -side * l],
    ];
    strokeLines(end, slash(0.5), slash(-0.5));
  }),
  box: marker(whole, (end, { size, sw, filled }) => {
    const l = whole(size, sw);
    end.canvas.begin();
    trace(end, [0, l / 2], [0, -l / 2], [-l, -l / 2], [-l, l / 2]);
    end.canvas.close();
    paint(end.canvas, filled);
  }),
  circle: marker(circleLength, drawCircle),
  circlePlus: marker(circleLength, (end, look) => {
    const { size, sw } = look;
    const r = size + sw;
    drawCircle(end, look);
    strokeLines(
      end,
      [
        [-sw, 0],
        [-circleLength(size, sw), 0],
      ],
      [
        [-r - sw, r],
        [-r - sw, -r],
      ],
    );
  }),
  /** A cup that is open towards the terminal. */
  halfCircle: marker(whole, (end, { size, sw }) => {
    const l = whole(size, sw);
    const { canvas } = end;
    canvas.begin();
    canvas.moveTo(...at(end, 0, l));
    canvas.quadTo(...at(end, -l, l), ...at(end, -l, 0));
    canvas.quadTo(...at(end, -l, -l), ...at(end, 0, -l));
    canvas.stroke();
  }),
  async: marker(
    (size, sw) => size + sw + TIP * sw,
    (end, look) => {
      const tip = -TIP * look.sw;
      const length = look.size + look.sw;
      end.canvas.begin();
      trace(end, [tip, 0], [tip - length, (sideOf(look) * length) / 2], [tip - length, 0]);
      end.canvas.close();
      paint(end.canvas, look.filled);
    },
  ),
  openAsync: createOpenAsyncArrow(),
};
for (const [type, factory] of Object.entries(factories)) qzMarker.addMarker(type, factory);
for (const type of ['circle', 'circlePlus', 'halfCircle']) qzMarker.wideMarkers.add(type);
