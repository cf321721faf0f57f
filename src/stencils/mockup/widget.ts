import type { CustomProperty } from '../../core/shape/qzShape';
import { drawnShape, type Lengths, type ShapeTable, SIDE_POINTS } from '../../editor/shapes/drawing';

/** How the format panel calls the style keys that many widgets read, in its order. */
const labels: Readonly<Record<string, string>> = {
  mainText: 'Text',
  subText: 'Further Text',
  buttonText: 'Button Text',
  textSize: 'Text Size',
  textSize2: 'Button Text Size',
  textColor: 'Text Color',
  textColor2: 'Second Text Color',
  fillColor2: 'Second Fill Color',
  fillColor3: 'Third Fill Color',
  strokeColor2: 'Second Line Color',
  strokeColor3: 'Third Line Color',
  strokeColor4: 'Fourth Line Color',
  barPos: 'Position, %',
};

export type Row = Partial<CustomProperty>;

/** Where a widget reads only the second one of such a pair, it has the name of the first one. */
const firsts: Readonly<Record<string, string>> = { buttonText: 'mainText', textColor2: 'textColor' };

const PERCENT: Row = { min: 0, max: 100 };

const describe = (defaults: Readonly<Record<string, unknown>>): Record<string, Row> =>
  Object.fromEntries(
    Object.keys(labels)
      .filter(key => Object.hasOwn(defaults, key))
      .map(key => [
        key,
        {
          dispName: labels[firsts[key] && !Object.hasOwn(defaults, firsts[key]) ? firsts[key] : key],
          // Some widgets take the colours of several texts as a list.
          ...(/Color\d?$/.test(key) && !String(defaults[key]).includes(',') ? { type: 'color' } : {}),
          ...(key === 'barPos' ? PERCENT : {}),
        },
      ]),
  );

/** A shape for drawings of windows and pages: users change its texts and colours, and connect it at its sides. */
export const widget = <D extends Record<string, number | string | boolean>, L extends Lengths = Record<never, never>>(
  table: ShapeTable<D, L>,
) =>
  drawnShape<D, L>({
    points: SIDE_POINTS,
    ...table,
    properties: { ...describe(table.defaults ?? {}), ...table.properties } as ShapeTable<D, L>['properties'],
  });
