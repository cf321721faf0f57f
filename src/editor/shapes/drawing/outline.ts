import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';

/** The lengths that an outline names: `w` and `h`, the size of the shape, and those that its table adds. */
export type Lengths = Readonly<Record<string, number>>;

/** A sum of named lengths with factors; a plain number has an empty name. */
type Sum = readonly (readonly [name: string, factor: number])[];

type Draw = (c: qzAbstractCanvas2D, ...values: number[]) => void;

export interface Command {
  readonly draw: Draw;
  /** Figures are painted one by one, the other commands build one path. */
  readonly isFigure: boolean;
  readonly values: readonly Sum[];
}

/** Lines of a path as in SVG, all absolute. An arc may leave out the turn of its axes, and also its large-arc flag. */
const segments: Record<string, Draw> = {
  M: (c, x, y) => c.moveTo(x, y),
  L: (c, x, y) => c.lineTo(x, y),
  Q: (c, x1, y1, x, y) => c.quadTo(x1, y1, x, y),
  C: (c, x1, y1, x2, y2, x, y) => c.curveTo(x1, y1, x2, y2, x, y),
  A: (c, rx, ry, ...rest) => {
    const [turn, large, sweep, x, y] = [...Array(5 - rest.length).fill(0), ...rest];
    c.arcTo(rx, ry, turn, large, sweep, x, y);
  },
  Z: c => c.close(),
};

const figures: Record<string, Draw> = {
  rect: (c, x, y, w, h) => c.rect(x, y, w, h),
  roundrect: (c, x, y, w, h, rx, ry = rx) => c.roundrect(x, y, w, h, rx, ry),
  ellipse: (c, x, y, w, h) => c.ellipse(x, y, w, h),
};

/** Reads the tokens of an outline: see `parseOutline`. */
class Reader {
  private position = 0;
  private readonly tokens: string[];

  constructor(private readonly text: string) {
    this.tokens = text.match(/\d+(?:\.\d+)?|[A-Za-z]\w*|[^\s;°]/g) ?? [];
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
    this.accept(',');
    // Points without a letter are the corners of a polygon.
    const isPoint = this.tokens[this.position] === '(';
    const name = isPoint ? (isStart ? 'M' : 'L') : this.tokens[this.position++];
    const isFigure = Object.hasOwn(figures, name);
    const draw = isFigure ? figures[name] : Object.hasOwn(segments, name) ? segments[name] : null;
    this.expect(draw);
    const values: Sum[] = [];
    if (this.accept('(')) {
      do values.push([...this.sum()]);
      while (this.accept(',', '→'));
      this.expect(this.accept(')'));
    }
    return { draw, isFigure, values };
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

const parsed = new Map<string, readonly Command[]>();

/**
 * Reads an outline, each text once: "M(0, 0.5h) L(w, 0.5h)", a polygon "(0, h) (dx, 0) (w, (h − dx)/2) Z" or
 * figures such as "ellipse(0, 0, w, h)". Coordinates are sums of lengths; those of an arc read
 * "A(rx, ry, turn, large, sweep → x, y)".
 */
export function parseOutline(text: string): readonly Command[] {
  let commands = parsed.get(text);
  if (!commands) {
    const reader = new Reader(text);
    const read: Command[] = [];
    while (!reader.isAtEnd) read.push(reader.command(read.length === 0 || read[read.length - 1].draw === segments.Z));
    commands = read;
    parsed.set(text, commands);
  }
  return commands;
}

export const measure = ({ values }: Command, lengths: Lengths): number[] =>
  values.map(sum => {
    let total = 0;
    for (const [name, factor] of sum) total += factor * (name ? lengths[name] : 1);
    return total;
  });

/** The points of a polygon. */
export const measureCorners = (outline: string, lengths: Lengths): [x: number, y: number][] =>
  parseOutline(outline)
    .filter(({ values }) => values.length > 0)
    .map(corner => measure(corner, lengths) as [number, number]);
