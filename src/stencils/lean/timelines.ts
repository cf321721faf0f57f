import { drawnShape, each, font, type Pen, type Step, textOf, write } from '../../editor/shapes/drawing';

/** Lines that run on two levels under a value stream: waiting times on one, processing times on the other. */

interface Span {
  text: string;
  /** Both are lengths in the cell. */
  start: number;
  end: number;
}

/** "20,Waiting,5,Processing" gives two spans; the cell is as wide as all times together. */
const getSpans = ({ values, lengths: { w } }: Pen): Span[] => {
  const items = String(values.mainText).split(',');
  const times = items.flatMap((item, i) => (i % 2 ? [] : [Number.parseFloat(item)]));
  const scale = w / times.reduce((sum, time) => sum + time, 0);
  if (!Number.isFinite(scale)) return [];
  let start = 0;
  return times.slice(0, Math.floor(items.length / 2)).map((time, i) => {
    const span = { text: items[2 * i + 1], start, end: start + time * scale };
    start = span.end;
    return span;
  });
};

const steps: Step = pen => {
  const { c, lengths } = pen;
  const { w, h, top } = lengths;
  const spans = getSpans(pen);
  c.begin();
  c.moveTo(0, h);
  if (spans.length === 0) c.lineTo(w, h);
  spans.forEach(({ end }, i) => {
    const [level, next] = i % 2 ? [top, h] : [h, top];
    c.lineTo(end, level);
    c.lineTo(end, next);
  });
  c.stroke();
};

/** The times and their names stand in the style. */
export class qzLeanTimeline extends drawnShape({
  defaults: {
    mainText: '20,Time 1,50,Time 2,30,Time 3,40,Time 4,30,Time 5,50,Time 6,20,Time 7',
    fontSize: 12,
    fontColor: '#000000',
  },
  lengths: ({ fontSize }) => ({ top: 1.5 * fontSize }),
  paint: [
    steps,
    font('fontSize', 'fontColor'),
    each(
      pen => {
        const { h, top } = pen.lengths;
        return getSpans(pen).map(({ text, start, end }, i) => ({
          text,
          x: (start + end) / 2,
          y: i % 2 ? top / 2 : h - top / 2,
        }));
      },
      write(textOf('text'), '(x, y)'),
    ),
  ],
}) {}

const corners = [1, 2, 3, 4, 5, 6];

/** Six corners: "dx2" to "dx5" are their distances from the left side, "dy1" to "dy6" say which of them lie below. */
const corneredLine: Step = ({ c, lengths: { w, h }, values }) => {
  const levels = corners.map(corner => (values[`dy${corner}`] <= 0.5 ? 0 : h));
  c.begin();
  c.moveTo(0, levels[0]);
  for (let i = 1; i < corners.length; i++) {
    const x = i === corners.length - 1 ? w : values[`dx${i + 1}`];
    c.lineTo(x, levels[i - 1]);
    if (levels[i] !== levels[i - 1]) c.lineTo(x, levels[i]);
  }
  c.stroke();
};

export class qzShapeLeanTimeline extends drawnShape({
  defaults: { dy1: 0, dx2: 0, dy2: 0, dx3: 0, dy3: 0, dx4: 0, dy4: 0, dx5: 0, dy5: 0, dy6: 0 },
  paint: [corneredLine],
}) {}
