import {
  apart,
  bold,
  each,
  fill,
  fillAndStroke,
  font,
  type Pen,
  type Step,
  setFill,
  setStroke,
  shadowOff,
  stroke,
  textOf,
  when,
  write,
} from '../../editor/shapes/drawing';
import { cornerBox } from '../parts/blocks';
import { type BarSpacing, getBarWidth, readItems, type Segment, shareWidth } from '../parts/lists';

/** Bars of texts, one of which may be selected: what they read, and their parts. */
export const barStyle = {
  mainText: '+Button 1, Button 2, Button 3',
  textColor: '#666666',
  textColor2: '#ffffff',
  textSize: 17,
  strokeColor2: '#c4c4c4',
  fillColor2: '#008cff',
};

interface BarValues {
  mainText: string;
  textSize: number;
}

/** A bar is at least as large as its texts. */
export const barSize =
  (spacing?: BarSpacing, minHeight = 20) =>
  ({ mainText, textSize }: BarValues, w: number, h: number) => ({
    w: Math.max(w, getBarWidth(readItems(mainText), textSize, spacing)),
    h: Math.max(h, 1.5 * textSize, minHeight),
  });

export type Segments = (pen: Pen) => readonly Segment[];

export const horizontal =
  (spacing?: BarSpacing): Segments =>
  ({ values, lengths }) =>
    shareWidth(readItems(values.mainText), values.textSize, lengths, spacing);

const isSelected = ({ values }: Pen): boolean => values.isSelected;
const isDivided = ({ values }: Pen): boolean => values.isDivided;

/** The box of one item. */
export const SEGMENT = '(left, top) (right, top) (right, bottom) (left, bottom) Z';

export const separators = (segments: Segments, line: string): Step =>
  each(segments, when(isDivided, setStroke('strokeColor2'), stroke(line)));

export const selection = (segments: Segments, ...steps: readonly Step[]): Step =>
  each(segments, when(isSelected, setFill('fillColor2'), ...steps));

/** The items with the colours of their texts. */
export const coloured =
  (segments: Segments): Segments =>
  pen =>
    segments(pen).map(segment => ({
      ...segment,
      color: segment.isSelected ? pen.values.textColor2 : pen.values.textColor,
    }));

export const barTexts = (segments: Segments, ...further: readonly Step[]): Step =>
  each(coloured(segments), font('textSize', 'color'), write(textOf('text'), '(x, y)'), ...further);

const paintBar = (
  segments: Segments,
  line: string,
  frame: string,
  segment: string,
  ...paint: readonly Step[]
): readonly Step[] => [
  fillAndStroke(frame),
  apart(separators(segments, line), selection(segments, ...paint, fill(segment))),
  stroke(frame),
  shadowOff,
];

/** A bar with a frame around it. */
export const squareBar = (segments: Segments): readonly Step[] =>
  paintBar(segments, 'M(left, 0) L(left, h)', '(0, 0) (w, 0) (w, h) (0, h) Z', SEGMENT);

/**
 * The items of a bar whose corners are round, also those of a selected item at its end. `paint` may change how that is
 * filled.
 */
export const roundFrame = (
  segments: Segments,
  isUpright: boolean,
  radius: number,
  ...paint: readonly Step[]
): readonly Step[] => {
  const rounded: Segments = pen =>
    segments(pen).map(segment => {
      const [first, last] = [segment.isFirst ? radius : 0, segment.isLast ? radius : 0];
      const corners = isUpright ? { a: first, b: first, c: last, d: last } : { a: first, b: last, c: last, d: first };
      return { ...segment, ...corners };
    });
  const line = isUpright ? 'M(0, top) L(w, top)' : 'M(left, 0) L(left, h)';
  const segment = cornerBox('left', 'top', 'right', 'bottom');
  return [
    each(
      () => [{ a: radius, b: radius, c: radius, d: radius }],
      ...paintBar(rounded, line, cornerBox(), segment, ...paint),
    ),
  ];
};

export const roundBar = (segments: Segments, isUpright: boolean): readonly Step[] => [
  ...roundFrame(segments, isUpright, 10),
  bold,
  barTexts(segments),
];
