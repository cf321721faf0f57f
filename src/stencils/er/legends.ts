/*
 * Draws three tables that explain the signs of the Chen, Information Engineering and Bachman
 * notations. Their grids, texts and points are shares of the size, while the sample signs are
 * measured from the right end of their line in steps of e. The two tables with samples share
 * sampleTable and sampleLengths, and small functions build pieces of path that are joined to one
 * string. The background comes first in the paint steps, then the texts and the samples.
 */
import {
  BOX,
  drawnShape,
  fill,
  fillAndStroke,
  font,
  registerFamily,
  SIDE_POINTS,
  type Step,
  shadowOff,
  stroke,
  write,
} from '../../editor/shapes/drawing';

/** Tables that explain a notation. */
const defaults = { textColor: '#666666', fontSize: 17 };
const properties = { textColor: { dispName: 'Text Color', type: 'color' } };

const heading = (text: string, place: string): Step[] => [font('fontSize', 'textColor'), write(text, place)];

/** Texts in a smaller font, each with its place. */
const entries = (scale: number, align: 'left' | 'center', places: Record<string, string>): Step[] => [
  font('fontSize', 'textColor', scale),
  ...Object.entries(places).map(([place, text]) => write(text, place, align)),
];

/**
 * The title fills a row of a quarter of the height, the next row has two columns and the last two
 * have four. Texts are centred in their cells: '(0.375w, 0.625h)' is the second column of the
 * third row.
 */
export class qzShapeERChen extends drawnShape({
  defaults,
  lengths: (_, w, h) => ({ w: Math.max(w, 40), h: Math.max(h, 40) }),
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    stroke(`M(0, 0.25h) L(w, 0.25h) M(0, 0.5h) L(w, 0.5h) M(0, 0.75h) L(w, 0.75h)
      M(0.25w, 0.5h) L(0.25w, h) M(0.5w, 0.25h) L(0.5w, h) M(0.75w, 0.5h) L(0.75w, h)`),
    ...heading("ERD Peter Chen's Notation", '(0.5w, 0.125h)'),
    ...entries(0.85, 'center', { '(0.25w, 0.375h)': 'Cardinality', '(0.75w, 0.375h)': 'Optionality' }),
    ...entries(0.7, 'center', {
      '(0.125w, 0.625h)': '1',
      '(0.375w, 0.625h)': 'One',
      '(0.625w, 0.625h)': '0',
      '(0.875w, 0.625h)': 'Optional',
      '(0.125w, 0.875h)': 'N',
      '(0.375w, 0.875h)': 'Many',
      '(0.625w, 0.875h)': '1',
      '(0.875w, 0.875h)': 'Mandatory',
    }),
  ],
  points: SIDE_POINTS,
  properties,
}) {}

/** A title above four rows, each with a sample of a line at its left. */
const sampleTable = (title: string): Step[] => [
  fillAndStroke(BOX),
  shadowOff,
  stroke(
    'M(0, 0.2h) L(w, 0.2h) M(0, 0.4h) L(w, 0.4h) M(0, 0.6h) L(w, 0.6h) M(0, 0.8h) L(w, 0.8h) M(0.5w, 0.2h) L(0.5w, h)',
  ),
  ...heading(title, '(0.5w, 0.1h)'),
  ...entries(0.85, 'left', {
    '(0.52w, 0.3h)': 'Zero or one',
    '(0.52w, 0.5h)': 'One only',
    '(0.52w, 0.7h)': 'Zero or more',
    '(0.52w, 0.9h)': 'One or more',
  }),
];
/** `end` is the right end of the samples, `e` a twelfth of the height. */
const sampleLengths = ({ fontSize }: { fontSize: number }, w: number, h: number) => {
  // Five rows need at least a font size each. The width keeps room for the signs, which reach back
  // up to 3e: 100 × 240 becomes 160 wide, so a line is 0.42 × 160 = 67.2 long and 3e is 60.
  const size = { w: Math.max(w, h / 1.5), h: Math.max(h, 5 * fontSize) };
  return { ...size, e: size.h / 12, end: 0.46 * size.w };
};

const line = (y: string): string => `M(0.04w, ${y}) L(end, ${y})`;
/**
 * The arguments are pasted into the formula as text: bar('end − e', '0.3h') begins with 'M(end −
 * e, 0.3h − 0.05h)'.
 */
const bar = (x: string, y: string): string => `M(${x}, ${y} − 0.05h) L(${x}, ${y} + 0.05h)`;
/**
 * The toes stand at the end of the line and the heel 2e before it, where the circle of 'Zero or
 * more' touches it.
 */
const foot = (y: string): string => `M(end, ${y} − 0.05h) L(end − 2e, ${y}) L(end, ${y} + 0.05h)`;

/**
 * The circles come after the lines, so that their fill covers the line that runs through them.
 */
export class qzShapeERInfEng extends drawnShape({
  defaults,
  lengths: sampleLengths,
  paint: [
    ...sampleTable('ERD Information Engineering Notation'),
    stroke(
      line('0.3h') + bar('end − e', '0.3h'),
      line('0.5h') + bar('end − 2e', '0.5h') + bar('end − 2.5e', '0.5h'),
      line('0.7h') + foot('0.7h'),
    ),
    stroke(line('0.9h') + foot('0.9h') + bar('end − 2.5e', '0.9h')),
    fillAndStroke('ellipse(end − 3e, 0.3h − 0.5e, e, e)'),
    fillAndStroke('ellipse(end − 3e, 0.7h − 0.5e, e, e)'),
  ],
  points: SIDE_POINTS,
  properties,
}) {}

const arrow = (y: string): string => `M(end − e, ${y} − 0.5e) L(end, ${y}) L(end − e, ${y} + 0.5e)`;
/**
 * Ends 1.5e before the end of the line, half an e clear of the arrow head. Hollow dots have to be
 * painted before the fill colour changes to that of the lines.
 */
const dot = (y: string): string => `ellipse(end − 2.5e, ${y} − 0.5e, e, e)`;

/** Circles tell whether there must be one, arrows whether there may be more. */
export class qzShapeERBachman extends drawnShape({
  defaults,
  lengths: sampleLengths,
  paint: [
    ...sampleTable('ERD Bachman Notation'),
    stroke(line('0.3h'), line('0.5h'), line('0.7h') + arrow('0.7h'), line('0.9h') + arrow('0.9h')),
    fillAndStroke(dot('0.3h')),
    fillAndStroke(dot('0.7h')),
    pen => pen.c.setFillColor(pen.c.state.strokeColor),
    fill(dot('0.5h')),
    fill(dot('0.9h')),
  ],
  points: SIDE_POINTS,
  properties,
}) {}

registerFamily('qzgraph.er', { chen: qzShapeERChen, infEng: qzShapeERInfEng, bachman: qzShapeERBachman });
