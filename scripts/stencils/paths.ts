/** Commands of a path with absolute coordinates. */
type Letter = 'M' | 'L' | 'Q' | 'C' | 'A' | 'Z';
export type Command = readonly [Letter, ...number[]];

const lengths: Record<string, number> = { M: 2, L: 2, H: 1, V: 1, Q: 4, C: 6, A: 7, Z: 0, O: 4, R: 4 };

/** "O x y r" is a circle around a point, "O x y rx,ry" an ellipse. */
const ellipse = (x: number, y: number, rx: number, ry: number): Command[] => [
  ['M', x - rx, y],
  ['A', rx, ry, 0, 0, 1, x + rx, y],
  ['A', rx, ry, 0, 0, 1, x - rx, y],
  ['Z'],
];

const rectangle = (x: number, y: number, w: number, h: number): Command[] => [
  ['M', x, y],
  ['L', x + w, y],
  ['L', x + w, y + h],
  ['L', x, y + h],
  ['Z'],
];

/**
 * Reads path data as SVG has it, without smooth curves, and with two more commands: "O x y r" or "O x y rx,ry" for a
 * circle or an ellipse around a point, and "R x y w h" for a rectangle.
 */
export function parsePath(text: string): Command[] {
  const commands: Command[] = [];
  let [x, y, startX, startY] = [0, 0, 0, 0];
  for (const [part, letter, rest] of text.matchAll(/([a-zA-Z])([^a-zA-Z]*)/g)) {
    const name = letter.toUpperCase();
    const isRelative = letter !== name;
    const numbers = rest.match(/-?(?:\d+\.?\d*|\.\d+)/g)?.map(Number) ?? [];
    if (name === 'O' && !rest.includes(',')) numbers.push(numbers[2]);
    const length = lengths[name];
    if (length === undefined || (length ? numbers.length === 0 || numbers.length % length : numbers.length)) {
      throw new Error(`Not a path at "${part}": ${text}`);
    }
    for (let i = 0; i === 0 || i < numbers.length; i += length || 1) {
      const values = numbers.slice(i, i + length);
      const [dx, dy] = isRelative ? [x, y] : [0, 0];
      if (name === 'O') commands.push(...ellipse(...(values as [number, number, number, number])));
      else if (name === 'R') commands.push(...rectangle(...(values as [number, number, number, number])));
      else if (name === 'Z') {
        commands.push(['Z']);
        [x, y] = [startX, startY];
      } else {
        if (name === 'H') values.push(y - dy);
        if (name === 'V') values.unshift(x - dx);
        const firstPoint = name === 'A' ? 5 : 0;
        for (let k = firstPoint; k < values.length; k += 2) {
          values[k] += dx;
          values[k + 1] += dy;
        }
        // More points after the first one of a sub-path are lines to them.
        const isMove = name === 'M' && i === 0;
        commands.push([isMove ? 'M' : name === 'Q' || name === 'C' || name === 'A' ? name : 'L', ...values]);
        [x, y] = values.slice(-2);
        if (isMove) [startX, startY] = [x, y];
      }
    }
  }
  return commands;
}

const toText = (commands: readonly Command[]): string =>
  commands.map(([letter, ...values]) => letter + values.map(value => Number(value.toFixed(3))).join(' ')).join('');

/** A path that is scaled, or mirrored by a negative factor, and then moved. */
export const place = (path: string, dx: number, dy: number, sx = 1, sy = Math.abs(sx)): string =>
  toText(
    parsePath(path).map(([letter, ...values]): Command => {
      if (letter !== 'A') return [letter, ...values.map((value, i) => (i % 2 ? value * sy + dy : value * sx + dx))];
      const [rx, ry, turn, large, sweep, x, y] = values;
      const isMirrored = sx * sy < 0;
      return [
        'A',
        ...[rx * Math.abs(sx), ry * Math.abs(sy), isMirrored ? -turn : turn, large],
        ...[isMirrored ? 1 - sweep : sweep, x * sx + dx, y * sy + dy],
      ];
    }),
  );

/** A path whose rows and columns are exchanged: what ran to the right now runs down. */
export const flip = (path: string): string =>
  toText(
    parsePath(path).map(([letter, ...values]): Command => {
      if (letter === 'A') {
        const [rx, ry, turn, large, sweep, x, y] = values;
        return ['A', ry, rx, -turn, large, 1 - sweep, y, x];
      }
      return [letter, ...values.map((_, i) => values[i % 2 ? i - 1 : i + 1])];
    }),
  );

/** The ends of the open lines of a path. */
export function getEnds(commands: readonly Command[]): [x: number, y: number][] {
  const lines: Command[][] = [];
  for (const command of commands) {
    if (command[0] === 'M') lines.push([]);
    lines.at(-1)?.push(command);
  }
  return lines
    .filter(line => line.at(-1)?.[0] !== 'Z')
    .flatMap(line => [line[0], line[line.length - 1]].map(([, ...values]) => values.slice(-2) as [number, number]));
}
