/*
 * Lists braces, lines and marks for crossing out, each as one widget; the vertical ones reuse the
 * horizontal shape with width and height swapped and `direction=north`.
 */
import { widget } from './style';

/**
 * The red X goes without it, having a fill and no stroke.
 */
const GREY = 'strokeColor=#999999;';

export const markup = [
  widget('Horizontal Curly Brace', 'markup.curlyBrace', [100, 20], GREY, 'bracket'),
  widget(
    'Vertical Curly Brace',
    'markup.curlyBrace',
    [20, 100],
    `${GREY}direction=north;labelPosition=right;align=left;`,
    'bracket',
  ),
  widget('Horizontal Line', 'markup.line', [100, 20], GREY, 'rule'),
  widget('Vertical Line', 'markup.line', [20, 100], `${GREY}direction=north;`, 'rule'),
  widget('Scratch Out', 'markup.scratchOut', [200, 100], `${GREY}strokeWidth=4;`, 'delete scribble'),
  widget('Red X', 'markup.redX', [200, 100], 'fillColor=#ff0000;strokeColor=none;', 'delete cross remove'),
];
