import {
  drawnShape,
  each,
  fillAndStroke,
  fillAndStrokeRound,
  font,
  type Step,
  shadowOff,
  stroke,
  textOf,
  write,
} from '../../editor/shapes/drawing';
import { decode, getWidest, readItems } from './lists';

/** Lists of options on phones: a sign of five units stands before each. */

export const CHECKBOX = 'rect(2.5, y − 2.5, 5, 5)';
export const RADIO_BUTTON = 'ellipse(2.5, y − 2.5, 5, 5)';
export const tick = stroke('M(3.75, y) L(5, y + 1.25) L(6.25, y − 1.25)');
export const dot = fillAndStroke('ellipse(3.75, y − 1.25, 2.5, 2.5)');

/** `color` is the style key of the texts. The signs are drawn for each option; its values tell whether it is marked. */
export const options = (
  colors: Readonly<Record<string, string>>,
  color: string,
  frame: readonly Step[],
  ...sign: Step[]
) =>
  drawnShape({
    defaults: { buttonText: 'Option 1', fontSize: 8, ...(colors as object) },
    lengths: ({ buttonText, fontSize }, w, h) => {
      const items = readItems(decode(buttonText));
      return {
        w: Math.max(w, getWidest(items, fontSize) + 15),
        h: Math.max(h, items.length * Math.max(1.5 * fontSize, 5)),
      };
    },
    paint: [
      ...frame,
      fillAndStrokeRound(2.5),
      shadowOff,
      font('fontSize', color),
      each(
        ({ values, lengths: { h } }) => {
          const items = readItems(decode(values.buttonText));
          return items.map((item, i) => ({ ...item, y: ((i + 0.5) * h) / items.length }));
        },
        write(textOf('text'), '(12.5, y)', 'left'),
        ...sign,
      ),
    ],
    properties: { buttonText: 'Text' },
  });
