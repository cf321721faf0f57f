/*
 * Places signs in the corner of a box and defines the labelled element, whose outline and sign are
 * chosen by two independent style keys. The signs are wrapped once, when the module loads, from
 * the rows of `elementTypes` and the drawings in `figures`. Painting, connection points and
 * constants all draw on the same values, so the parts have to change together.
 */
import {
  BOX,
  choices,
  choose,
  drawnShape,
  fillAndStroke,
  type Pen,
  type Step,
  shadowOff,
  when,
  within,
} from '../../editor/shapes/drawing';
import { elementTypes } from './elementTypes';
import { figures, ink } from './figures';

/** Signs have solid lines, unless these belong to them. */
export const solid: Step = ({ c }) => c.setDashed(false);

/**
 * Draws in the upper right corner, in the middle of a square of 20 units that is `inset` units further inside; small
 * shapes have no room.
 */
export const inCorner = ([width, height]: readonly [number, number], figure: readonly Step[], inset = 0): Step => {
  // Each step gets a copy of the pen marked `isCorner`, by which some figures choose thinner
  // lines. The caller's values stay unmarked, but the canvas is shared, so a colour or width set
  // by one step holds for the next.
  const draw: Step = pen => {
    for (const step of figure) step({ ...pen, values: { ...pen.values, isCorner: true } });
  };
  // For a size of [20, 12] without inset, `right` is 25 and `top` is 9, so the sign spans w − 25
  // to w − 5 and 9 to 21. The test below then needs w above 25 and h above 21.
  const [right, top] = [15 + inset + width / 2, 15 + inset - height / 2];
  return when(
    ({ shape, lengths: { w, h } }) => !shape.outline && w > right && h > top + height,
    within(`w − ${right}, ${top}, ${width}, ${height}`, solid, draw),
  );
};

const signs = Object.fromEntries(
  elementTypes.map(({ value, figure, size }) => [value, figure && size ? [inCorner(size, figures[figure])] : []]),
);

/**
 * The cuts take 10 units from both ends of a side, so below 20 they would cross; such a cell is
 * treated as square.
 */
const isOctagon = (form: string, { w, h }: { w: number; h: number }): boolean => form === 'oct' && w >= 20 && h >= 20;
/**
 * Exactly one of the three forms holds for a cell, since an unknown or too small form counts as
 * 'square'. One outline is therefore painted, never two or none.
 */
const hasForm =
  (form: string) =>
  ({ values, lengths }: Pen): boolean => {
    const { archiType } = values;
    const isOct = isOctagon(archiType, lengths as { w: number; h: number });
    return form === (isOct ? 'oct' : archiType === 'rounded' ? 'rounded' : 'square');
  };

export const ROUND_BOX = 'roundrect(0, 0, w, h, 10)';
export const OCTAGON = '(0, 10) (10, 0) (w − 10, 0) (w, 10) (w, h − 10) (w − 10, h) (10, h) (0, h − 10) Z';

/** A labelled element: "archiType" is the form of its outline, "appType" the sign in its corner. */
export class qzArchiMate3Application extends drawnShape({
  defaults: { ...ink, archiType: 'square', appType: 'generic' },
  paint: [
    when(hasForm('rounded'), fillAndStroke(ROUND_BOX)),
    when(hasForm('oct'), fillAndStroke(OCTAGON)),
    when(hasForm('square'), fillAndStroke(BOX)),
    shadowOff,
    choose('appType', signs),
  ],
  // The corner points move in by `d` to lie on the outline. The same octagon test as in painting
  // keeps them right on small cells, where `d` falls back to 0.
  points: (size, { archiType }) => {
    const d = archiType === 'rounded' ? 2.9 : isOctagon(archiType, size) ? 5 : 0;
    return `(0.25, 0) (0.5, 0) (0.75, 0) (1, 0.25) (1, 0.5) (1, 0.75) (0.75, 1) (0.5, 1) (0.25, 1) (0, 0.75) (0, 0.5)
      (0, 0.25) (0, 0; ${d}, ${d}) (1, 0; −${d}, ${d}) (1, 1; −${d}, −${d}) (0, 1; ${d}, −${d})`;
  },
  properties: {
    archiType: { ...choices('Type', { square: 'Square', rounded: 'Rounded', oct: 'Octagonal' }), defVal: undefined },
    appType: {
      ...choices('App Type', Object.fromEntries(elementTypes.map(({ value, name }) => [value, name]))),
      defVal: undefined,
    },
  },
}) {}

qzArchiMate3Application.prototype.cst = {
  TYPE: 'appType',
  ARCHI_TYPE: 'archiType',
  TYPE_SQUARE: 'square',
  TYPE_ROUNDED: 'rounded',
  TYPE_OCT: 'oct',
  ...Object.fromEntries(elementTypes.map(({ constant, value }) => [constant, value])),
};
