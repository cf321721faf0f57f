import type { Pen, Step } from '../../editor/shapes/drawing';
import { barTexts, roundFrame, type Segments } from '../mockup/bars';
import { decode, getBarWidth, type Item, readItems, shareWidth } from './lists';

/** Segmented bars of phones: small round corners, and the font of the cell. */

const SPACING = { margin: 2.5 };

export const segmentStyle = {
  buttonText: '+Button 1, Button 2, Button 3',
  fontSize: 8.5,
  textColor: '#666666',
  textColor2: '#ffffff',
  strokeColor: '#666666',
  fillColor: '#ffffff',
};

export const readButtons = ({ buttonText }: { buttonText: string }): Item[] => readItems(decode(buttonText));

export const segmentedBarSize = (values: { buttonText: string; fontSize: number }, w: number, h: number) => ({
  w: Math.max(w, getBarWidth(readButtons(values), values.fontSize, SPACING)),
  h: Math.max(h, 1.5 * values.fontSize, 10),
});

/** `getColors` gives those that aren't in the style; `paint` may change how the selected segment is filled. */
export const segmentedBar = (
  getColors: (pen: Pen) => { fillColor2?: string; strokeColor2?: string | null },
  ...paint: readonly Step[]
): readonly Step[] => {
  const segments: Segments = pen => {
    const { values, lengths } = pen;
    const own = { textSize: values.fontSize, ...getColors(pen) };
    return shareWidth(readButtons(values as typeof segmentStyle), values.fontSize, lengths, SPACING).map(segment => ({
      ...segment,
      ...own,
    }));
  };
  return [...roundFrame(segments, false, 2.5, ...paint), barTexts(segments)];
};
