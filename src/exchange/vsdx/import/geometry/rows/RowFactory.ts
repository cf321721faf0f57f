import { qzVsdxUtils } from '../../qzVsdxUtils';
import type { XmlElement } from '../../xml/types';
import { ArcTo } from './ArcTo';
import { DelRow } from './DelRow';
import { Ellipse } from './Ellipse';
import { EllipticalArcTo } from './EllipticalArcTo';
import { InfiniteLine } from './InfiniteLine';
import { LineTo } from './LineTo';
import { MoveTo } from './MoveTo';
import { NURBSTo } from './NURBSTo';
import { PolylineTo } from './PolylineTo';
import { RelCubBezTo } from './RelCubBezTo';
import { RelEllipticalArcTo } from './RelEllipticalArcTo';
import { RelLineTo } from './RelLineTo';
import { RelMoveTo } from './RelMoveTo';
import { RelQuadBezTo } from './RelQuadBezTo';
import type { Row, RowValues } from './Row';
import { SplineKnot } from './SplineKnot';
import { SplineStart } from './SplineStart';

type RowClass = new (index: number, values: RowValues) => Row;

/** The kinds of rows by their names, which classes lose when the program is packed. */
const kinds = new Map<string, RowClass>(
  Object.entries({
    ...{ MoveTo, LineTo, ArcTo, EllipticalArcTo, NURBSTo, SplineStart, SplineKnot, InfiniteLine, Ellipse, PolylineTo },
    ...{ RelMoveTo, RelLineTo, RelCubBezTo, RelQuadBezTo, RelEllipticalArcTo },
  }),
);

/** Turns the row elements of outlines into rows. */
export const RowFactory = {
  getIndex(element: XmlElement): number {
    return qzVsdxUtils.getIntAttr(element, 'IX', 1) || 1;
  },

  getDoubleVal(text: string | null | undefined): number | null {
    const value = Number.parseFloat(text ?? '');
    return Number.isFinite(value) ? value : null;
  },

  /** What the row leaves out comes from the inherited one in its place. Null for a kind that isn't known. */
  buildRow(element: XmlElement, inherited?: Row | null): Row | null {
    const index = RowFactory.getIndex(element);
    if (element.getAttribute('Del') === '1') return new DelRow(index);
    const type = element.getAttribute('T');
    const Kind = type ? kinds.get(type) : (inherited?.constructor as RowClass | undefined);
    if (!Kind) return null;
    const cells = new Map(
      qzVsdxUtils.getDirectChildNamedElements(element, 'Cell').map(cell => [cell.getAttribute('N') ?? '', cell]),
    );
    const known: RowValues = inherited instanceof Kind ? inherited : {};
    const read = (name: string): number | null => RowFactory.getDoubleVal(cells.get(name)?.getAttribute('V'));
    return new Kind(index, {
      x: read('X') ?? known.x,
      y: read('Y') ?? known.y,
      a: read('A') ?? known.a,
      b: read('B') ?? known.b,
      c: read('C') ?? known.c,
      d: read('D') ?? known.d,
      formulaA: getFormula(cells.get('A')) ?? known.formulaA,
      formulaE: getFormula(cells.get('E')) ?? known.formulaE,
    });
  },
};

/** Files hold the result of a formula in place of its text where both are the same. */
const getFormula = (cell: XmlElement | undefined): string | null =>
  [cell?.getAttribute('F'), cell?.getAttribute('V')].find(text => text?.includes('(')) ?? null;
