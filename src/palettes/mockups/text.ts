/*
 * Builds the palette entries for links, text blocks and notes. All are single widgets except the
 * link bar, composed of three cells of 100 that fill its width of 300, with the first one
 * selected.
 */
import { COLUMNS, composed, FITTED, series } from '../parts/interfaceParts';
import { BOX, GROUP, select, WORDS, widget } from './style';

const LINK = 'linkText=;fontColor=#1a73e8;fontStyle=4;fontSize=17;';
/**
 * Both lists append `spacingLeft=0`, which replaces the 5 given here; their indent comes from the
 * padding in the label's HTML.
 */
const BLOCK = 'mainText=;align=left;verticalAlign=top;spacingLeft=5;whiteSpace=wrap;fontSize=17;';
const lines = 'Line 1<br>Line 2<br>Line 3';

/**
 * The bulleted and the numbered list have the same shape and style. Only the label tells them
 * apart, as an unordered or an ordered HTML list.
 */
export const text = [
  widget('Link', 'text.link', [60, 30], LINK, 'hyperlink url', 'Link'),
  composed(
    'Link Bar',
    `${WORDS} hyperlink navigation`,
    GROUP + COLUMNS,
    [300, 30],
    series(['Link 1', 'Link 2', 'Link 3'], {
      size: [100, 30],
      step: [100, 0],
      style: select(0, `${BOX}${FITTED}fontStyle=4;`),
    }),
  ),
  widget('Text Box', 'text.textBox', [160, 100], BLOCK, 'paragraph area', lines),
  widget(
    'Bulleted List',
    'text.bulletedList',
    [160, 100],
    `${BLOCK}spacingLeft=0;`,
    'points',
    '<ul style="margin: 0; padding-left: 24px"><li>Item 1</li><li>Item 2</li><li>Item 3</li></ul>',
  ),
  widget(
    'Numbered List',
    'text.bulletedList',
    [160, 100],
    `${BLOCK}spacingLeft=0;`,
    'ordered',
    '<ol style="margin: 0; padding-left: 28px"><li>Item 1</li><li>Item 2</li><li>Item 3</li></ol>',
  ),
  widget(
    'Sticky Note',
    'text.stickyNote',
    [180, 170],
    'mainText=;whiteSpace=wrap;fontSize=17;strokeColor=none;fillColor=#ffffcc;shadow=1;',
    'post comment reminder',
    lines,
  ),
  widget('Captcha', 'text.captcha', [150, 50], 'mainText=;fontSize=25;', 'robot check code', 'fG2yPs'),
  widget('Alphabetical Index', 'text.alphanumeric', [450, 30], 'textColor=#1a73e8;', 'letters a-z alphanumeric'),
  widget('Callout with Line', 'text.callout', [180, 60], 'mainText=Callout;', 'annotation explanation'),
];
