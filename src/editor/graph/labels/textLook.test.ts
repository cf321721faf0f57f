/*
 * Feeds small marked-up labels to `readLook` and checks which font styles come back, and in what
 * order.
 */
import { expect, test } from 'vitest';
import '..';
import { readLook } from './textLook';

const BOLD = 1;

test.each([
  ['most letters decide', '<b>long text</b>word', [BOLD, 0]],
  ['in other texts between the same tags too', '<b>word</b>long text', [0, BOLD]],
  ['entities are single letters', '<b>a&amp;b</b>word', [0, BOLD]],
  ['blanks are none', '<b>&nbsp;</b>word', undefined],
  ['a text may lie outside of its table', '<table>one<tr><th>two words</th></tr></table>', [BOLD, 0]],
  ['a lone end tag divides nothing', 'long</i> text<b>word</b>', [0, BOLD]],
  ['a text may contain the end of a tag', '5 > <b>4 and more</b>', [BOLD, 0]],
  ['fields hide nothing of elements', '<form><input name=attributes></form><b>long text</b>word', [BOLD, 0]],
])('what a label looks like: %s', (_name, label, fontStyle) => {
  // In the first row 9 bold characters outweigh 4 plain ones, so 1 precedes 0. Where all counted
  // text has the surrounding 0, the key is left out, hence undefined.
  expect(readLook(label, { fontStyle: 0 }).get('fontStyle')).toEqual(fontStyle);
});
