import { at, type Frame, trace } from '../../core/shape/markerFrame';
import { type MarkerFactory, qzMarker } from '../../core/shape/qzMarker';
import { qzConstants } from '../../core/util/qzConstants';

type Line = Parameters<typeof trace>[1][];

/** The lines of a marker, for the unit `n` in which all of them are measured. */
type Lines = (n: number, sw: number, filled: boolean) => Line[];

const bar = (distance: number, n: number): Line => [
  [-distance, n / 2],
  [-distance, -n / 2],
];
/** The toes of a crow's foot lie at the end of the line. */
const foot = (n: number): Line => [
  [0, -n / 2],
  [-n, 0],
  [0, n / 2],
];
const stem = (length: number): Line => [
  [-length, 0],
  [0, 0],
];

const strokeLines = (end: Frame, lines: Line[]): void => {
  end.canvas.begin();
  for (const line of lines) trace(end, ...line);
  end.canvas.stroke();
};

const plain =
  (lines: Lines): MarkerFactory =>
  (canvas, _shape, _type, { x, y }, unitX, unitY, size, _source, sw, filled) => {
    const end = { canvas, x, y, unitX, unitY };
    return () => strokeLines(end, lines(size + sw + 1, sw, filled));
  };

/** A circle stands before the other lines. A white one covers the edge; an open one interrupts it. */
const zero =
  (lines: Lines): MarkerFactory =>
  (canvas, shape, _type, pe, unitX, unitY, size, _source, sw, filled) => {
    const end = { canvas, x: pe.x, y: pe.y, unitX, unitY };
    const n = size + sw + 1;
    if (!filled) [pe.x, pe.y] = at(end, sw / 2 - 2 * n, 0);
    return () => {
      const [x, y] = at(end, -1.5 * n, 0);
      canvas.ellipse(x - size / 2, y - size / 2, size, size);
      if (filled) {
        canvas.setFillColor('#ffffff');
        canvas.fillAndStroke();
        canvas.setFillColor(shape.style?.[qzConstants.STYLE_STROKECOLOR] ?? '#666666');
      } else canvas.stroke();
      strokeLines(end, lines(n, sw, filled));
    };
  };

/** The ends of relations, by how many there are on that side. */
const factories: Record<string, MarkerFactory> = {
  ERone: plain(n => [bar(n / 2, n)]),
  ERmandOne: plain(n => [bar(n / 2, n), bar(n, n)]),
  ERmany: plain(n => [foot(n)]),
  ERoneToMany: plain(n => [bar(n, n), foot(n)]),
  ERzeroToMany: zero((n, _sw, filled) => (filled ? [foot(n)] : [foot(n), stem(n)])),
  ERzeroToOne: zero((n, sw, filled) => (filled ? [bar(n / 2, n)] : [bar(n / 2, n), stem(n + sw / 2)])),
};
for (const [type, factory] of Object.entries(factories)) qzMarker.addMarker(type, factory);
