/*
 * Registers the SysML line ends with qzMarker. Each painter works in a frame at the end of the
 * line: points are given along and across the line, and at or trace turns them into canvas
 * positions. A shared factory adapts the painters to the signature that qzMarker expects.
 */
import { at, type Frame, trace } from '../../core/shape/markerFrame';
import { type MarkerFactory, qzMarker } from '../../core/shape/qzMarker';
import type { qzShape } from '../../core/shape/qzShape';
import { qzConstants } from '../../core/util/qzConstants';
import { qzUtils } from '../../core/util/qzUtils';

/** Paints a line end whose lengths follow from the unit `n`; `size` is the width of its circle. */
type Paint = (end: Frame, n: number, size: number, shape: qzShape) => void;

/**
 * Puts all the lines into one path and strokes it once; each line is a list of points, given as
 * along and across.
 */
const strokeLines = (end: Frame, ...lines: Parameters<typeof trace>[1][][]): void => {
  end.canvas.begin();
  for (const line of lines) trace(end, ...line);
  end.canvas.stroke();
};

/** A circle behind the end of the line. */
const circle = (end: Frame, n: number, size: number): void => {
  const [x, y] = at(end, -n / 2, 0);
  end.canvas.ellipse(x - size / 2, y - size / 2, size, size);
};

const fillWith = ({ canvas }: Frame, { style }: qzShape, key: string, fallback: string): void =>
  canvas.setFillColor(qzUtils.getValue(style, key, fallback));

/**
 * Filled with the line's colour, which must be set before the circle is painted.
 */
const dot: Paint = (end, n, size, shape) => {
  fillWith(end, shape, qzConstants.STYLE_STROKECOLOR, '#000000');
  circle(end, n, size);
  end.canvas.fillAndStroke();
};

const markers: Record<string, Paint> = {
  sysMLPackCont(end, n, size) {
    // The cross line is stroked first, since circle only lays down an outline and leaves painting
    // it to the caller.
    strokeLines(end, [
      [-n / 2, n / 2],
      [-n / 2, -n / 2],
    ]);
    circle(end, n, size);
    end.canvas.stroke();
  },
  sysMLReqInt(end, n, size, shape) {
    fillWith(end, shape, qzConstants.STYLE_FILLCOLOR, qzConstants.NONE);
    circle(end, n, size);
    end.canvas.fillAndStroke();
  },
  sysMLProvInt(end, n, size, shape) {
    const { canvas } = end;
    fillWith(end, shape, qzConstants.STYLE_FILLCOLOR, qzConstants.NONE);
    canvas.begin();
    canvas.moveTo(...at(end, 0, n / 2));
    canvas.arcTo(size / 2, size / 2, 0, 0, 1, ...at(end, 0, -n / 2));
    canvas.fillAndStroke();
  },
  sysMLx(end, n) {
    strokeLines(
      end,
      [
        [-n / 2, n / 2],
        [n / 2, -n / 2],
      ],
      [
        [n / 2, n / 2],
        [-n / 2, -n / 2],
      ],
    );
  },
  sysMLLost(end, n, size, shape) {
    // The tip of the arrow head lies at the centre of the dot, which is painted afterwards and
    // covers it.
    strokeLines(end, [
      [-1.5 * n, n / 2],
      [-n / 2, 0],
      [-1.5 * n, -n / 2],
    ]);
    dot(end, n, size, shape);
  },
  sysMLFound: dot,
};

// The factory only returns a function, and painting waits until that is called. The unit grows
// with the stroke width: size 6 and width 1 give n = 8, so circles are centred 4 behind the end.
for (const [type, paint] of Object.entries(markers)) {
  const factory: MarkerFactory =
    (canvas, shape, _type, { x, y }, unitX, unitY, size, _source, sw) =>
    () =>
      paint({ canvas, x, y, unitX, unitY }, size + sw + 1, size, shape);
  qzMarker.addMarker(type, factory);
}
