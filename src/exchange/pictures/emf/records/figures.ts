/*
 * Turns records for lines, curves and areas into path commands. Each handler reads its points,
 * then passes `player.draw` a function that adds to the current path, with a flag that is true for
 * closed areas. Coordinates take two routes: `player.add` and `player.addPolygon` get them in the
 * record's units, while ellipses and arcs are converted to pixels here and go straight to
 * `UDOC.G`. Records that continue a figure start at `state.cpos` and leave it at their last point,
 * so their order matters.
 */
import type { Player } from '../Player';
import type { RecordReader } from '../RecordReader';
import { UDOC } from '../UDOC';
import type { RecordHandler, RecordHandlers } from './RecordHandler';

const fullTurn = 2 * Math.PI;

interface Ellipse {
  x: number;
  y: number;
  rx: number;
  ry: number;
}

/** The ellipse within a box, in pixels. */
function readEllipse({ state }: Player, record: RecordReader, at = 8): Ellipse {
  // Both corners are converted before anything is measured. The mapping may flip an axis, which is
  // why the radii take absolute values.
  const [left, top, right, bottom] = record.int32s(at, 4);
  const [x1, y1] = UDOC.G.adjustCoordinates(state, left, top);
  const [x2, y2] = UDOC.G.adjustCoordinates(state, right, bottom);
  return { x: (x1 + x2) / 2, y: (y1 + y2) / 2, rx: Math.abs(x2 - x1) / 2, ry: Math.abs(y2 - y1) / 2 };
}

function drawEllipse(player: Player, record: RecordReader): void {
  const { x, y, rx, ry } = readEllipse(player, record);
  player.draw(() => {
    const { pth } = player.state;
    // The rightmost point is where angle 0 lies, so the arc starts there without a connecting
    // line.
    UDOC.G.add(pth, 'M', x + rx, y);
    UDOC.G.addArc(pth, x, y, rx, ry, 0, fullTurn);
    UDOC.G.add(pth, 'Z');
  }, true);
}

type ArcEnd = 'open' | 'chord' | 'pie' | 'continued';

/** Part of an ellipse, between the rays through two points. */
const drawArc =
  (end: ArcEnd): RecordHandler =>
  (player, record) => {
    const { x, y, rx, ry } = readEllipse(player, record);
    // The two points only give directions and need not lie on the ellipse. Dividing by the radii
    // turns them into angles of the ellipse's own equation: with rx 20 and ry 10, a point 20 right
    // of and 10 below the centre gives atan2(1, 1), a 45 degree angle. A radius of zero is
    // replaced by 1 to avoid dividing by it.
    const [start, stop] = [24, 32].map(at => {
      const [pointX, pointY] = record.int32s(at, 2);
      const [deviceX, deviceY] = UDOC.G.adjustCoordinates(player.state, pointX, pointY);
      return Math.atan2((deviceY - y) / (ry || 1), (deviceX - x) / (rx || 1));
    });
    // Brings the difference into the range above 0 up to a full turn; equal directions mean the
    // whole ellipse. As y grows downwards in pixels, growing angles run clockwise. From 90 to 0
    // degrees the difference of -90 becomes 270.
    const clockwise = (((stop - start) % fullTurn) + fullTurn) % fullTurn || fullTurn;
    // The other direction is what remains of the turn, as a negative angle: 270 - 360 = -90. A
    // full turn would leave 0 and is kept as a negative full turn.
    const sweep = player.settings.isClockwise ? clockwise : clockwise - fullTurn || -fullTurn;
    player.draw(
      () => {
        const { pth } = player.state;
        // The current position is in the record's units, so it goes through `player.add`; the
        // points after it are pixels already.
        if (end === 'continued') player.add(pth.cmds.length ? 'L' : 'M', ...player.state.cpos);
        if (end === 'pie') UDOC.G.add(pth, 'M', x, y);
        const joins = end === 'pie' || end === 'continued';
        // Pies and continued arcs are joined to the point before by a line, the others start
        // afresh.
        UDOC.G.add(pth, joins ? 'L' : 'M', x + rx * Math.cos(start), y + ry * Math.sin(start));
        UDOC.G.addArc(pth, x, y, rx, ry, start, sweep);
        if (end === 'chord' || end === 'pie') UDOC.G.add(pth, 'Z');
      },
      end === 'chord' || end === 'pie',
    );
    if (end === 'continued') player.state.cpos = record.int32s(32, 2) as [number, number];
  };

function drawRectangle(player: Player, record: RecordReader): void {
  const [left, top, right, bottom] = record.int32s(8, 4);
  player.draw(() => player.addPolygon([left, top, right, top, right, bottom, left, bottom]), true);
}

function drawRoundedRectangle(player: Player, record: RecordReader): void {
  const { x, y, rx, ry } = readEllipse(player, record);
  const [scaleX, scaleY] = player.getScale();
  // The record gives the full width and height of the corner ellipse, hence the halving. Corners
  // stop at half the box: in a box 40 wide, a corner width of 100 gives min(20, 50) = 20, and the
  // straight edges there shrink to nothing.
  const cornerX = Math.min(rx, Math.abs(record.int32(24) * scaleX) / 2);
  const cornerY = Math.min(ry, Math.abs(record.int32(28) * scaleY) / 2);
  player.draw(() => {
    const { pth } = player.state;
    // Corners from the lower right one on, clockwise
    for (const [corner, [signX, signY]] of [
      [1, 1],
      [-1, 1],
      [-1, -1],
      [1, -1],
    ].entries()) {
      const centerX = x + signX * (rx - cornerX);
      const centerY = y + signY * (ry - cornerY);
      // Corner 0 starts at angle 0 and each next one a quarter turn later, where the one before
      // ended. The `L` therefore draws the straight edge between two corners.
      const start = (corner * Math.PI) / 2;
      const startX = centerX + cornerX * Math.cos(start);
      UDOC.G.add(pth, corner ? 'L' : 'M', startX, centerY + cornerY * Math.sin(start));
      UDOC.G.addArc(pth, centerX, centerY, cornerX, cornerY, start, Math.PI / 2);
    }
    UDOC.G.add(pth, 'Z');
  }, true);
}

function addCurves(player: Player, points: number[], start: number): void {
  // A curve takes three points, six numbers; an incomplete rest is left out.
  for (let i = start; i + 5 < points.length; i += 6) player.add('C', ...points.slice(i, i + 6));
}

const addLines = (player: Player, points: number[]): void => {
  for (let i = 0; i + 1 < points.length; i += 2) player.add('L', points[i], points[i + 1]);
};

const readPoints = (record: RecordReader, isShort: boolean): number[] => record.points(28, record.uint32(24), isShort);

/** Lines or curves that start at the current position and move it. */
const continueFrom =
  (isShort: boolean, addPoints: (player: Player, points: number[]) => void): RecordHandler =>
  (player, record) => {
    const points = readPoints(record, isShort);
    continuePath(player, points, () => addPoints(player, points));
  };

function continuePath(player: Player, points: number[], build: () => void): void {
  const { state } = player;
  player.draw(() => {
    // An empty path has to begin at the current position. One that has commands already simply
    // goes on.
    if (!state.pth.cmds.length) player.add('M', ...state.cpos);
    build();
  }, false);
  // Set only after drawing, because the path may have to start from the old position. An empty
  // list leaves it unchanged.
  if (points.length > 1) state.cpos = [points.at(-2)!, points.at(-1)!];
}

const drawMany =
  (isShort: boolean, isClosed: boolean): RecordHandler =>
  (player, record) => {
    // The number of figures is at 24, the number of points in all at 28, then come the lengths and
    // after them the points. With 3 figures the points start at 32 + 12 = 44.
    const count = record.uint32(24);
    const lengths = Array.from({ length: count }, (_, i) => record.uint32(32 + i * 4));
    const points = record.points(32 + count * 4, record.uint32(28), isShort);
    let at = 0;
    player.draw(() => {
      for (const length of lengths) {
        // Lengths count points, but the list holds two numbers for each, hence the doubling.
        player.addPolygon(points.slice(at, at + length * 2), isClosed);
        at += length * 2;
      }
    }, isClosed);
  };

const pointTypes = { close: 1, line: 2, curve: 4, move: 6 };

/** Moves, lines and curves in any order, each point with its type. */
const drawMixed =
  (isShort: boolean): RecordHandler =>
  (player, record) => {
    const points = readPoints(record, isShort);
    // One type byte per point follows the points: 5 short points fill 20 bytes, so their types
    // start at 48.
    const types = record.bytes(28 + points.length * (isShort ? 2 : 4), points.length / 2);
    continuePath(player, points, () => {
      for (let i = 0; i < types.length; i++) {
        // Closing is a flag on top of the type: 3 is a line that also closes the figure.
        const type = types[i] & ~pointTypes.close;
        const at = i * 2;
        if (type === pointTypes.curve) {
          player.add('C', ...points.slice(at, at + 6));
          // A curve uses up three points. After this step `i` is at the last of them, so the check
          // below reads the closing flag of the curve's end.
          i += 2;
        } else player.add(type === pointTypes.move ? 'M' : 'L', points[at], points[at + 1]);
        if (types[i] & pointTypes.close) player.add('Z');
      }
    });
  };

/** The same records exist with points of 4 bytes and with points of 2. */
const createPointRecords = (isShort: boolean, types: number[]): RecordHandlers => {
  // The order must match the lists of type numbers passed in below, as handlers and types are
  // paired by place: the third handler serves 4 and 87.
  const handlers: RecordHandler[] = [
    (player, record) => {
      const points = readPoints(record, isShort);
      player.draw(() => {
        player.add('M', points[0], points[1]);
        addCurves(player, points, 2);
      }, false);
    },
    (player, record) => player.draw(() => player.addPolygon(readPoints(record, isShort)), true),
    (player, record) => player.draw(() => player.addPolygon(readPoints(record, isShort), false), false),
    continueFrom(isShort, (player, points) => addCurves(player, points, 0)),
    continueFrom(isShort, addLines),
    drawMany(isShort, false),
    drawMany(isShort, true),
    drawMixed(isShort),
  ];
  return Object.fromEntries(handlers.map((handler, i) => [types[i], handler]));
};

/** Lines, curves and areas. */
export const figureRecords: RecordHandlers = {
  ...createPointRecords(false, [2, 3, 4, 5, 6, 7, 8, 56]),
  ...createPointRecords(true, [85, 86, 87, 88, 89, 90, 91, 92]),
  27: (player, record) => {
    player.state.cpos = record.int32s(8, 2) as [number, number];
    // While a path is gathered, a move has to start a new figure in it. Otherwise remembering the
    // position is enough, since `continuePath` begins there.
    if (player.isGathering) player.add('M', ...player.state.cpos);
  },
  42: drawEllipse,
  43: drawRectangle,
  44: drawRoundedRectangle,
  45: drawArc('open'),
  46: drawArc('chord'),
  47: drawArc('pie'),
  54: (player, record) => {
    const point = record.int32s(8, 2);
    continuePath(player, point, () => addLines(player, point));
  },
  55: drawArc('continued'),
  57: (player, record) => {
    // This changes the direction of later arcs, chords and pies; a value other than 2 means
    // anticlockwise.
    player.settings.isClockwise = record.uint32(8) === 2;
  },
};
