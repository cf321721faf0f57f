/*
 * Builds the palette entries for push buttons and button bars. A single button is one `widget`
 * with a shape, a size, a style, words and a label; a bar is composed of one cell for each text in
 * `texts`. `ends` styles a cell by its index, so the outer cells get shapes of their own, the
 * middle one stays a plain box and the first one is selected.
 */
import { COLUMNS, composed, FITTED, ROWS, series } from '../parts/interfaceParts';
import { BOX, GROUP, SELECTED, select, WORDS, widget } from './style';

const BUTTON = `strokeColor=none;${SELECTED}fontSize=17;fontStyle=1;whiteSpace=wrap;mainText=;`;
/**
 * Both bars count on exactly three texts: 3 × 100 fills the width of 300 and 3 × 36 the height of
 * 108. `ends` also knows only the indexes 0 to 2; for a fourth cell its array gives undefined, and
 * that word would end up in the style.
 */
const texts = ['Button 1', 'Button 2', 'Button 3'];

/** The cells at both ends have round corners. */
const ends = (first: string, last: string, style = '') =>
  select(
    0,
    i => `${BOX}${style}fontStyle=1;${[first, '', last][i] && `shape=qzgraph.mockup.buttons.${[first, '', last][i]};`}`,
  );

export const buttons = [
  widget('Push Button', 'buttons.button', [150, 50], `buttonStyle=round;${BUTTON}`, 'click', 'Button Text'),
  widget('Arrow Button', 'buttons.button', [150, 50], `buttonStyle=chevron;${BUTTON}`, 'next chevron', 'Button Text'),
  widget(
    'Button with Two Lines',
    'buttons.multiButton',
    [150, 50],
    `buttonStyle=round;subText=;${BUTTON}`,
    'multi formatted',
    'Main Text<br><font style="font-size: 10px">Sub Text</font>',
  ),
  widget('On-Off Button', 'buttons.onOffButton', [100, 30], 'mainText=ON,OFF;', 'button switch toggle'),
  composed(
    'Horizontal Button Bar',
    `${WORDS} button segment`,
    GROUP + COLUMNS,
    [300, 36],
    series(texts, { size: [100, 36], step: [100, 0], style: ends('leftButton', 'rightButton', FITTED) }),
  ),
  composed(
    'Vertical Button Bar',
    `${WORDS} button segment`,
    GROUP + ROWS,
    [120, 108],
    series(texts, { size: [120, 36], step: [0, 36], style: ends('topButton', 'bottomButton') }),
  ),
];
