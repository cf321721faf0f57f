import {
  choices,
  clamp,
  each,
  fillAndStroke,
  font,
  type Pen,
  type Step,
  shadowOff,
  stroke,
  textOf,
  write,
} from '../../editor/shapes/drawing';
import { widget } from './widget';

const orientation = choices('Ticks', { down: 'Bottom', up: 'Top' });

/** The lengths of ticks: of every tenth, of those in the middle between them and of the others. */
type Ticks = readonly [major: number, middle: number, minor: number];

/** Ticks at the edge to which the ruler faces; `getLengths` tells how long they are. */
const ticks = (getDistance: (pen: Pen) => number, getLengths: (h: number) => Ticks): Step =>
  each(pen => {
    const { w, h } = pen.lengths;
    const { rulerOrient } = pen.values;
    const [major, middle, minor] = getLengths(h);
    const distance = Math.max(1, getDistance(pen));
    const count = rulerOrient === 'down' || rulerOrient === 'up' ? Math.ceil(w / distance) - 1 : 0;
    return Array.from({ length: Math.max(0, count) }, (_, i) => {
      const length = (i + 1) % 10 === 0 ? major : (i + 1) % 5 === 0 ? middle : minor;
      const top = rulerOrient === 'down' ? h - length : 0;
      return { x: (i + 1) * distance, top, bottom: top + length };
    });
  }, stroke('M(x, top) L(x, bottom)'));

export class qzShapeMockupRuler extends widget({
  defaults: { rulerOrient: 'down', unitSize: 10 },
  paint: [
    fillAndStroke('rect(0, 0, w, h)'),
    shadowOff,
    ticks(
      ({ values }) => values.unitSize,
      h => [0.5 * h, 0.3 * h, 0.2 * h],
    ),
  ],
  properties: { rulerOrient: orientation, unitSize: { dispName: 'Distance of Ticks', min: 1 } },
}) {}

/** The label of the cell is the number at the first long tick: its multiples stand at the next ones. */
const numbers = ({ shape: { state }, values, lengths: { w, h } }: Pen) => {
  const label = state ? String(state.view?.graph.getLabel(state.cell) ?? '') : '';
  const unit = label.trim() ? Math.round(100 * Number(label)) / 100 : Number.NaN;
  const distance = Math.max(10, values.dx);
  if (!unit) return [];
  return Array.from({ length: Math.max(0, Math.ceil(w / distance) - 2) }, (_, i) => ({
    text: String(Number(((i + 2) * unit).toFixed(2))),
    x: (i + 2) * distance,
    y: values.rulerOrient === 'down' ? (h - 10) / 2 : (h + 10) / 2,
  }));
};

/** How far the label begins before its tick. */
const LABEL_OFFSET = 4;

/** Keeps the label at its tick. The change is for the drawing only, not for the cell. */
const placeLabel: Step = ({ shape: { state }, values, lengths: { w } }) => {
  if (!state) return;
  const start = Math.round(1000 * clamp(values.dx, 0, w)) / 1000 - LABEL_OFFSET;
  // Other cells may have theirs in common with this one.
  if (state.style.spacingLeft !== start) state.style = { ...state.style, spacingLeft: start };
  // The label reads the style again only when that of the cell has changed.
  if (state.text) state.text.spacingLeft = start + state.text.spacing;
};

const getDistance = ({ x, w }: { x: number; w: number }): number => Math.round(1000 * clamp(x, 0, w)) / 1000;

/** A ruler whose long ticks have numbers. */
export class qzShapeMockupRuler2 extends widget({
  defaults: { rulerOrient: 'down', dx: 100, fontColor: '#000000', fontSize: 12 },
  paint: [
    placeLabel,
    fillAndStroke('rect(0, 0, w, h)'),
    shadowOff,
    ticks(
      ({ values }) => values.dx / 10,
      () => [10, 6, 4],
    ),
    font('fontSize', 'fontColor'),
    each(numbers, write(textOf('text'), '(x, y)')),
  ],
  lengths: ({ dx }, w) => ({ d: clamp(dx, 0, w) }),
  handles: [
    {
      at: '(d, h − 10)',
      set: {
        dx: getDistance,
        spacingLeft: place => getDistance(place) - LABEL_OFFSET,
        align: () => 'left',
        verticalAlign: () => 'middle',
        // The label keeps clear of the ticks.
        spacingBottom: ({ rulerOrient }) => (rulerOrient === 'down' ? 10 : 0),
        spacingTop: ({ rulerOrient }) => (rulerOrient === 'down' ? 0 : 10),
        spacingRight: () => 0,
        spacing: () => 0,
      },
      isExact: true,
    },
  ],
  properties: { rulerOrient: orientation, dx: { dispName: 'Unit Length', min: 10 } },
}) {}
