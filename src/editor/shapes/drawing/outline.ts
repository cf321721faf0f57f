import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import { qzConnectionConstraint } from '../../../core/shape/qzConnectionConstraint';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';

/** The lengths that an outline names: `w` and `h`, the size of the shape, and those that its table adds. */
export type Lengths = Readonly<Record<string, number>>;

/** A sum of named lengths with factors; a plain number has an empty name. */
type Sum = readonly (readonly [name: string, factor: number])[];

/** Gets the values of a command, the lengths of the shape and where the command before it has ended. */
type Draw = (c: qzAbstractCanvas2D, values: readonly number[], lengths: Lengths, start: readonly number[]) => void;

interface Command {
  readonly draw: Draw;
  /** Figures are painted one by one, the other commands build one path. */
  readonly isFigure: boolean;
  readonly values: readonly Sum[];
}

/** A turned ellipse is one of a square shape, and stretched like all else where the shape isn't square. */
const drawStretchedArc: Draw = (c, [rx, ry, turn, large, sweep, x, y], { w, h }, [x0, y0]) => {
  const curves = qzUtils.arcToCurves(x0 / w, y0 / h, rx / w, ry / h, turn, large, sweep, x / w, y / h) ?? [];
  for (let i = 0; i < curves.length; i += 6) {
    const [x1, y1, x2, y2, x3, y3] = curves.slice(i, i + 6);
    c.curveTo(x1 * w, y1 * h, x2 * w, y2 * h, x3 * w, y3 * h);
  }
};

/** Lines of a path as in SVG, all absolute. An arc may leave out the turn of its axes, and also its large-arc flag. */
const segments: Record<string, Draw> = {
  M: (c, [x, y]) => c.moveTo(x, y),
  L: (c, [x, y]) => c.lineTo(x, y),
  Q: (c, [x1, y1, x, y]) => c.quadTo(x1, y1, x, y),
  C: (c, [x1, y1, x2, y2, x, y]) => c.curveTo(x1, y1, x2, y2, x, y),
  A: (c, [rx, ry, ...rest], lengths, start) => {
    const [turn, large, sweep, x, y] = [...Array(5 - rest.length).fill(0), ...rest];
    if (turn && lengths.w && lengths.h) drawStretchedArc(c, [rx, ry, turn, large, sweep, x, y], lengths, start);
    else c.arcTo(rx, ry, turn, large, sweep, x, y);
  },
  Z: c => c.close(),
};

const figures: Record<string, Draw> = {
  rect: (c, [x, y, w, h]) => c.rect(x, y, w, h),
  roundrect: (c, [x, y, w, h, rx, ry = rx]) => c.roundrect(x, y, w, h, rx, ry),
  ellipse: (c, [x, y, w, h]) => c.ellipse(x, y, w, h),
};

/** A point of a shape: fractions of its width and height, and a distance from there. */
interface Place {
  readonly fraction: readonly Sum[];
  readonly distance: readonly Sum[];
  /** Moves with the outline on which edges end. */
  readonly isProjected: boolean;
}
const none: readonly Sum[] = [[], []];

/** Reads the tokens of outlines and places: see `parseOutline` and `parsePlaces`. */
class Reader {
  private position = 0;
  private readonly tokens: string[];

  constructor(private readonly text: string) {
    this.tokens = text.match(/\d+(?:\.\d+)?|[A-Za-z]\w*|[^\s°]/g) ?? [];
  }

  get isAtEnd(): boolean {
    return this.position >= this.tokens.length;
  }

  private accept(...expected: string[]): string | null {
    const token = this.tokens[this.position];
    if (!expected.includes(token)) return null;
    this.position++;
    return token;
  }

  private expect(condition: unknown): asserts condition {
    if (!condition) throw new Error(`Not an outline at "${this.tokens[this.position] ?? 'its end'}": ${this.text}`);
  }

  command(isStart: boolean): Command {
    this.accept(',', ';');
    // Points without a letter are the corners of a polygon.
    const isPoint = this.tokens[this.position] === '(';
    const name = isPoint ? (isStart ? 'M' : 'L') : this.tokens[this.position++];
    const isFigure = Object.hasOwn(figures, name);
    const draw = isFigure ? figures[name] : Object.hasOwn(segments, name) ? segments[name] : null;
    this.expect(draw);
    const values: Sum[] = [];
    // The corner after the end of a polygon begins another one.
    if (draw !== segments.Z && this.accept('(')) {
      do values.push([...this.sum()]);
      while (this.accept(',', '→'));
      this.expect(this.accept(')'));
    }
    return { draw, isFigure, values };
  }

  place(): Place {
    this.accept(',', ';');
    const isFraction = this.accept('(') != null;
    this.expect(isFraction || this.accept('['));
    const point = this.pair();
    const distance = isFraction && this.accept(';') ? this.pair() : none;
    this.expect(this.accept(isFraction ? ')' : ']'));
    const isProjected = this.accept('P') != null;
    return isFraction ? { fraction: point, distance, isProjected } : { fraction: none, distance: point, isProjected };
  }

  private pair(): Sum[] {
    const x = [...this.sum()];
    this.expect(this.accept(','));
    return [x, [...this.sum()]];
  }

  private sum(): Map<string, number> {
    const sum = new Map<string, number>();
    let sign = this.accept('-', '−') ? -1 : 1;
    for (;;) {
      for (const [name, factor] of this.product()) sum.set(name, (sum.get(name) ?? 0) + sign * factor);
      const operator = this.accept('+', '-', '−');
      if (!operator) return sum;
      sign = operator === '+' ? 1 : -1;
    }
  }

  private product(): Map<string, number> {
    let product = this.factor();
    for (;;) {
      const divide = this.accept('/') != null;
      const isFactor = divide || this.accept('·', '*') != null || /^[\w(]/.test(this.tokens[this.position] ?? '');
      if (!isFactor) return product;
      const next = this.factor();
      const [length, number] = next.size === 1 && next.has('') ? [product, next] : [next, product];
      const factor = number.get('');
      this.expect(number.size === 1 && factor !== undefined && (!divide || length === product));
      product = new Map([...length].map(([name, value]) => [name, divide ? value / factor : value * factor]));
    }
  }

  private factor(): Map<string, number> {
    if (this.accept('(')) {
      const sum = this.sum();
      this.expect(this.accept(')'));
      return sum;
    }
    const token = this.tokens[this.position];
    this.expect(/^\w/.test(token ?? ''));
    this.position++;
    return /^\d/.test(token) ? new Map([['', Number(token)]]) : new Map([[token, 1]]);
  }
}

/** Reads each text once. */
const remember = <T>(read: (reader: Reader, before: readonly T[]) => T): ((text: string) => readonly T[]) => {
  const known = new Map<string, readonly T[]>();
  return text => {
    let items = known.get(text);
    if (!items) {
      const reader = new Reader(text);
      const found: T[] = [];
      while (!reader.isAtEnd) found.push(read(reader, found));
      items = found;
      known.set(text, items);
    }
    return items;
  };
};

/**
 * Reads an outline: "M(0, 0.5h) L(w, 0.5h)", a polygon "(0, h) (dx, 0) (w, (h − dx)/2) Z" or
 * figures such as "ellipse(0, 0, w, h)". Coordinates are sums of lengths; those of an arc read
 * "A(rx, ry, turn, large, sweep → x, y)".
 */
export const parseOutline = remember<Command>((reader, before) => {
  const last = before.at(-1);
  return reader.command(!last || last.isFigure || last.draw === segments.Z);
});

/**
 * Reads a list of places: "(0.5, 1)" is given by fractions of the width and height, "(1, 0.5; −s, 0)" adds a distance
 * in units, and "[s, h − s]" is a point of the figure, at a distance from the upper left corner. A "P" after a place
 * projects it onto the outline on which edges end.
 */
const parsePlaces = remember<Place>(reader => reader.place());

/** Three connection points on each side of a box, clockwise from the left end of its top. */
export const SIDE_POINTS = `(0.25, 0) (0.5, 0) (0.75, 0) (1, 0.25) (1, 0.5) (1, 0.75)
  (0.75, 1) (0.5, 1) (0.25, 1) (0, 0.75) (0, 0.5) (0, 0.25)`;

/** The corners of a box and three connection points on each of its sides, clockwise. */
export const CORNERS_AND_SIDES = `(0, 0) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0) (1, 0.25) (1, 0.5) (1, 0.75)
  (1, 1) (0.75, 1) (0.5, 1) (0.25, 1) (0, 1) (0, 0.75) (0, 0.5) (0, 0.25)`;

/** Eight connection points on an ellipse, clockwise. */
export const COMPASS_POINTS =
  '(0.145, 0.145) (0.5, 0) (0.855, 0.145) (1, 0.5) (0.855, 0.855) (0.5, 1) (0.145, 0.855) (0, 0.5)';

/** The outline of a box. */
export const BOX = '(0, 0) (w, 0) (w, h) (0, h) Z';

/** The outline of a box between four sides with round corners. The radius is a length: a name or a number. */
export const roundBox = (left: string, top: string, right: string, bottom: string, r: string): string => {
  const corner = (x: string, y: string): string => `A(${r}, ${r}, 0, 0, 1 → ${x}, ${y})`;
  return `M(${left}, ${top} + ${r}) ${corner(`${left} + ${r}`, top)} L(${right} − ${r}, ${top})
    ${corner(right, `${top} + ${r}`)} L(${right}, ${bottom} − ${r}) ${corner(`${right} − ${r}`, bottom)}
    L(${left} + ${r}, ${bottom}) ${corner(left, `${bottom} − ${r}`)} Z`;
};

const measureSums = (sums: readonly Sum[], lengths: Lengths): number[] =>
  sums.map(sum => {
    let total = 0;
    for (const [name, factor] of sum) total += factor * (name ? lengths[name] : 1);
    return total;
  });

export const measure = ({ values }: Command, lengths: Lengths): number[] => measureSums(values, lengths);

/** The points of a polygon. */
export const measureCorners = (outline: string, lengths: Lengths): [x: number, y: number][] =>
  parseOutline(outline)
    .filter(({ values }) => values.length > 0)
    .map(corner => measure(corner, lengths) as [number, number]);

/** The connection points at a list of places. */
export const measurePlaces = (places: string, lengths: Lengths): qzConnectionConstraint[] =>
  parsePlaces(places).map(({ fraction, distance, isProjected }) => {
    const [x, y] = measureSums(fraction, lengths);
    const [dx, dy] = measureSums(distance, lengths);
    return new qzConnectionConstraint(new qzPoint(x, y), isProjected, null, dx, dy);
  });
