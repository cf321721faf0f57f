/*
 * Prepares painting steps for a spinner in two tables with the same keys, so one key picks the
 * buttons and the text position that belong together. Arrows are offsets added to a centre: 'up'
 * around 10 and 0.25h becomes '(10 − 4, 0.25h + 3) (10 − 0, 0.25h − 4) (10 + 4, 0.25h + 3) Z'.
 * They keep their size when the shape grows.
 */
import { fill, type Step, stroke, textOf, write } from '../../editor/shapes/drawing';

/** The buttons of a spinner and its text, by where the buttons are. */

const points = {
  up: ['− 4, + 3', '− 0, − 4', '+ 4, + 3'],
  down: ['− 4, − 3', '+ 0, + 4', '+ 4, − 3'],
  left: ['+ 3, − 4', '− 4, − 0', '+ 3, + 4'],
  right: ['− 3, − 4', '+ 4, + 0', '− 3, + 4'],
};

/** A triangle around a point. */
const arrow = (direction: keyof typeof points, x: string, y: string): string =>
  `${points[direction]
    .map(point => {
      const [dx, dy] = point.split(', ');
      return `(${x} ${dx}, ${y} ${dy})`;
    })
    .join(' ')} Z`;

const buttons = (lines: string, ...arrows: readonly string[]): readonly Step[] => [stroke(lines), fill(...arrows)];

/**
 * Strips at the sides are 20 wide, those at the top and bottom 15 high. The arrows stand at half
 * of that, so a new size has to change the lines, the arrow centres and spinnerTexts.
 */
export const spinnerButtons = {
  right: buttons(
    'M(w − 20, 0) L(w − 20, h) M(w − 20, 0.5h) L(w, 0.5h)',
    arrow('up', 'w − 10', '0.25h'),
    arrow('down', 'w − 10', '0.75h'),
  ),
  left: buttons('M(20, 0) L(20, h) M(0, 0.5h) L(20, 0.5h)', arrow('up', '10', '0.25h'), arrow('down', '10', '0.75h')),
  top: buttons('M(0, 15) L(w, 15) M(0.5w, 0) L(0.5w, 15)', arrow('down', '0.25w', '7.5'), arrow('up', '0.75w', '7.5')),
  bottom: buttons(
    'M(0, h − 15) L(w, h − 15) M(0.5w, h − 15) L(0.5w, h)',
    arrow('down', '0.25w', 'h − 7.5'),
    arrow('up', '0.75w', 'h − 7.5'),
  ),
  vertical: buttons(
    'M(0, 15) L(w, 15) M(0, h − 15) L(w, h − 15)',
    arrow('up', '0.5w', '7.5'),
    arrow('down', '0.5w', 'h − 7.5'),
  ),
  horizontal: buttons(
    'M(20, 0) L(20, h) M(w − 20, 0) L(w − 20, h)',
    arrow('left', '10', '0.5h'),
    arrow('right', 'w − 10', '0.5h'),
  ),
};

/**
 * Sets no font; that has to happen before this step.
 */
const at = (place: string): readonly Step[] => [write(textOf('mainText'), place)];

/**
 * The text moves by half a strip, 10 or 7.5, to the middle of the free part. With a strip at both
 * ends the middle stays where it is.
 */
export const spinnerTexts = {
  right: at('(0.5w − 10, 0.5h)'),
  left: at('(0.5w + 10, 0.5h)'),
  top: at('(0.5w, 0.5h + 7.5)'),
  bottom: at('(0.5w, 0.5h − 7.5)'),
  vertical: at('(0.5w, 0.5h)'),
  horizontal: at('(0.5w, 0.5h)'),
};
