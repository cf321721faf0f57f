import svgpath from 'svgpath';

export type Outline = InstanceType<typeof svgpath>;

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Turns a path into lines and cubic curves with absolute coordinates. */
export const simplify = (path: string): Outline => svgpath(path).abs().unshort().unarc();

/** The area that the path covers. Curves are measured at a few points. */
export function measure(path: Outline): Box {
  const xs: number[] = [];
  const ys: number[] = [];
  path.iterate(([command, ...values], _index, x, y) => {
    const numbers = values as number[];
    if (command === 'H') xs.push(numbers[0]);
    else if (command === 'V') ys.push(numbers[0]);
    else if (command === 'C' || command === 'Q') {
      const points = [x, y, ...numbers];
      for (let step = 1; step <= 8; step++) {
        xs.push(
          getCurvePoint(
            points.filter((_value, index) => index % 2 === 0),
            step / 8,
          ),
        );
        ys.push(
          getCurvePoint(
            points.filter((_value, index) => index % 2 === 1),
            step / 8,
          ),
        );
      }
    } else if (command !== 'Z') {
      xs.push(numbers[0]);
      ys.push(numbers[1]);
    }
  });
  const left = Math.min(...xs);
  const top = Math.min(...ys);
  return { x: left, y: top, width: Math.max(...xs) - left, height: Math.max(...ys) - top };
}

/** Where a curve with any number of control values is at a position from 0 to 1, on one axis. */
const getCurvePoint = (values: number[], position: number): number =>
  values.length === 1
    ? values[0]
    : getCurvePoint(
        values.slice(1).map((value, index) => values[index] + (value - values[index]) * position),
        position,
      );

const steps: Record<string, (values: (number | string)[]) => string> = {
  M: ([x, y]) => `<move x="${x}" y="${y}"/>`,
  L: ([x, y]) => `<line x="${x}" y="${y}"/>`,
  Q: ([x1, y1, x2, y2]) => `<quad x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}"/>`,
  C: ([x1, y1, x2, y2, x3, y3]) => `<curve x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}" x3="${x3}" y3="${y3}"/>`,
  Z: () => '<close/>',
};

/** The path as stencils describe it. */
export function toStencilPath(path: Outline): string {
  const drawn: string[] = [];
  path.round(2).iterate(([command, ...values], _index, x, y) => {
    if (command === 'H') drawn.push(steps.L([values[0] as number, y]));
    else if (command === 'V') drawn.push(steps.L([x, values[0] as number]));
    else drawn.push(steps[command](values as number[]));
  });
  return `<path>${drawn.join('')}</path>`;
}
