import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';

/** The values of a row's cells; null for those that are missing. */
export interface RowValues {
  x?: number | null;
  y?: number | null;
  a?: number | null;
  b?: number | null;
  c?: number | null;
  d?: number | null;
  formulaA?: string | null;
  formulaE?: string | null;
}

/** One step of an outline. Shapes share the rows that they inherit, so rows never change. */
export abstract class Row {
  readonly x: number | null;
  readonly y: number | null;
  readonly a: number | null;
  readonly b: number | null;
  readonly c: number | null;
  readonly d: number | null;
  readonly formulaA: string | null;
  readonly formulaE: string | null;

  constructor(
    readonly index: number,
    values: RowValues = {},
  ) {
    const { x, y, a, b, c, d, formulaA, formulaE } = values;
    this.x = x ?? null;
    this.y = y ?? null;
    this.a = a ?? null;
    this.b = b ?? null;
    this.c = c ?? null;
    this.d = d ?? null;
    this.formulaA = formulaA ?? null;
    this.formulaE = formulaE ?? null;
  }

  /** Gives the commands that draw the row, and moves the pen of the shape. */
  abstract handle(point: qzPoint, shape: Shape): string;

  getIndex(): number {
    return this.index;
  }

  getX(): number | null {
    return this.x;
  }

  getY(): number | null {
    return this.y;
  }

  getA(): number | null {
    return this.a;
  }

  getB(): number | null {
    return this.b;
  }

  getC(): number | null {
    return this.c;
  }

  getD(): number | null {
    return this.d;
  }

  getFormulaA(): string | null {
    return this.formulaA;
  }

  getFormulaE(): string | null {
    return this.formulaE;
  }
}
