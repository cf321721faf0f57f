import type { Body } from './Body';

/** Space that is kept between bodies. */
const GAP = 15;
const MAX_ROUNDS = 50;
/** Keeps the numbers of fields apart that lie in different columns. */
const ROW = 2 ** 25;

type Box = Pick<Body, 'x' | 'y' | 'width' | 'height'>;

/**
 * Calls the visitor for bodies that are too close, with how deep they lie in each other. Says whether there are any.
 * Those that are `fixed` are not compared with each other.
 */
function findOverlaps(
  bodies: Box[],
  gap: number,
  visit?: (a: Box, b: Box, dx: number, dy: number) => void,
  fixed: Box[] = [],
): boolean {
  // Bodies in fields that don't touch can't overlap.
  const size = [...bodies, ...fixed].reduce((max, { width, height }) => Math.max(max, width, height), 1) + gap;
  const fields = new Map<number, Box[]>();
  let found = false;
  const add = (body: Box, column: number, row: number): void => {
    const key = column * ROW + row;
    const field = fields.get(key);
    if (field) field.push(body);
    else fields.set(key, [body]);
  };
  for (const body of fixed) add(body, Math.floor(body.x / size), Math.floor(body.y / size));
  for (const body of bodies) {
    const column = Math.floor(body.x / size);
    const row = Math.floor(body.y / size);
    for (let x = column - 1; x <= column + 1; x++) {
      for (let y = row - 1; y <= row + 1; y++) {
        for (const other of fields.get(x * ROW + y) ?? []) {
          const dx = (other.width + body.width) / 2 + gap - Math.abs(body.x - other.x);
          const dy = (other.height + body.height) / 2 + gap - Math.abs(body.y - other.y);
          if (dx <= 0 || dy <= 0) continue;
          if (!visit) return true;
          found = true;
          visit(other, body, dx, dy);
        }
      }
    }
    add(body, column, row);
  }
  return found;
}

export const haveOverlaps = (bodies: Box[], fixed?: Box[]): boolean => findOverlaps(bodies, 0, undefined, fixed);

/** Pushes bodies apart, each pair the shorter way. */
export function removeOverlaps(bodies: Body[]): void {
  for (let round = 0; round < MAX_ROUNDS; round++) {
    const found = findOverlaps(bodies, GAP, (a, b, dx, dy) => {
      // A little further than needed, to come to an end
      const [field, push] = dx < dy ? (['x', dx] as const) : (['y', dy] as const);
      const side = b[field] < a[field] ? -1 : 1;
      a[field] -= side * (push / 2 + 0.5);
      b[field] += side * (push / 2 + 0.5);
    });
    if (!found) return;
  }
}
