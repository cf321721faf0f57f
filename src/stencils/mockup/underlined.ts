import { each, font, getTextWidth, type Step, setStroke, stroke, textOf, write } from '../../editor/shapes/drawing';

export const ALPHABET = '0-9 A B C D E F G H I J K L M N O P Q R S T U V X Y Z';

export const linkStyle = { textSize: 17, textColor: '#0000ff' };

/** The text of a style key in the middle of the shape, with a line below it. */
export const underlined = (key: string, read = (text: string): string => text): readonly Step[] => [
  setStroke('textColor'),
  font('textSize', 'textColor'),
  each(
    ({ values }) => {
      const text = read(values[key]);
      return [{ text, length: getTextWidth(text, values.textSize), s: values.textSize }];
    },
    write(textOf('text'), '(0.5w, 0.5h)'),
    stroke('M(0.5w − 0.5length, 0.5h + 0.5s) L(0.5w + 0.5length, 0.5h + 0.5s)'),
  ),
];
