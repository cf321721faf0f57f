/*
 * Checks the qzUtils helpers for style entries, lists, cell order, copies, links, colours and
 * fonts, mostly with inputs at the border between two results. Each test builds its own data, and
 * in the tables a row is one test that ends with what is expected. Colours are read through a
 * canvas and the copied cell holds a parsed XML element, so the tests need a DOM.
 */
import { expect, test } from 'vitest';
import { qzCell } from '../../model/qzCell';
import { qzGeometry } from '../../model/qzGeometry';
import { qzPoint } from '../qzPoint';
import { qzUtils } from '../qzUtils';

test('style entries: 0 and empty texts are values, null is none', () => {
  const map = { zero: 0, none: null, off: 'none', word: 'abc', empty: '' };
  expect([qzUtils.getValue(map, 'zero', 5), qzUtils.getValue(map, 'none', 5), qzUtils.getValue(null, 'a', 5)]).toEqual([
    0, 5, 5,
  ]);
  // 'abc' gives NaN, not the fallback. The missing key falls back to 0, while the empty text is
  // kept and becomes 0 through Number('').
  expect(['word', 'missing', 'empty'].map(key => qzUtils.getNumber(map, key))).toEqual([Number.NaN, 0, 0]);
  expect([qzUtils.getColor(map, 'off', '#fff'), qzUtils.getColor(map, 'missing', '#fff')]).toEqual([null, '#fff']);
});

test.each([
  [{ a: '1' }, { a: 1 }, true],
  [{ a: 1 }, { a: 1, b: 2 }, false],
  [{ a: Number.NaN }, { a: Number.NaN }, true],
  [{ a: 1 }, null, false],
  [{ a: null }, { b: null }, false],
])('maps %o and %o', (a, b, equal) => {
  // In the last row both maps have one key, and null counts as the same as the undefined read from
  // b. Only the check that b owns the key tells them apart.
  expect(qzUtils.equalEntries(a, b)).toBe(equal);
});

test('lists', () => {
  const [a, b, c] = [{}, {}, {}];
  expect(qzUtils.addItems([a], [a, [b, null, [c]], null])).toEqual([a, b, c]);
  expect(qzUtils.indexOf([1, 2], '2')).toBe(1);
  const list = [a, b, a];
  qzUtils.remove(a, list);
  expect(list).toEqual([b]);
});

test('cells are sorted as they are painted', () => {
  const [root, group, back, front, inner] = Array.from({ length: 5 }, () => new qzCell());
  for (const cell of [back, group, front]) root.insert(cell);
  group.insert(inner);
  expect(qzUtils.sortCells([front, inner, back, group])).toEqual([back, group, inner, front]);
  // Descending order is the whole list reversed, so a child comes before its parent here.
  expect(qzUtils.sortCells([inner, group, front], false)).toEqual([front, inner, group]);
});

test('a copy shares nothing and has an identity of its own', () => {
  const geometry = new qzGeometry(1, 2, 3, 4);
  geometry.points = [new qzPoint(5, 6)];
  const element = new DOMParser().parseFromString('<object label="a"/>', 'text/xml').documentElement;
  const cell = new qzCell(element, geometry);
  cell.parent = new qzCell();

  const copy = cell.clone();
  copy.value.setAttribute('label', 'b');
  copy.geometry!.points![0].x = 0;
  expect([cell.getAttribute('label'), geometry.points[0].x, copy.parent]).toEqual(['a', 5, null]);
  expect(copy.geometry).toBeInstanceOf(qzGeometry);
  expect(copy.geometry!.equals(geometry)).toBe(false);
});

test.each([
  ['12', true, true],
  [-3, true, true],
  ['012', false, true],
  ['1.5', false, true],
  ['12px', false, false],
  ['', false, false],
  ['0x10', false, false],
  [' 12', false, false],
])('%o is a whole number: %o, a number: %o', (value, integer, numeric) => {
  // '012' is no integer since parseInt gives 12, which is written differently. Number would accept
  // '', '0x10' and ' 12', but the pattern for numeric texts doesn't.
  expect([qzUtils.isInteger(value), qzUtils.isNumeric(value)]).toEqual([integer, numeric]);
});

test.each([
  ['javascript:alert(1)', 'alert(1)'],
  [' JavaScript:javaSCRIPT:x()', 'x()'],
  ['\0java\tscript\n:x()', 'x()'],
  ['https://example.org/javascript:', 'https://example.org/javascript:'],
])('the link %o can run no script', (link, safe) => {
  // The second row loses two schemes, one per pass. In the third, NUL is removed first; the tab
  // and line feed are skipped only for the match, and go with the cut after the colon.
  expect(qzUtils.removeJavascriptProtocol(link)).toBe(safe);
});

test.each([
  ['ellipse;a=1;b=2;', 'a', 3, 'ellipse;a=3;b=2;'],
  ['ellipse;a=1;b=2;', 'a', null, 'ellipse;b=2;'],
  [';a=1', 'b', 0, ';a=1;b=0;'],
  [null, 'b', 'x', 'b=x;'],
  ['aa=1;', 'a', null, 'aa=1;'],
])('the style %o with %s=%s', (style, key, value, expected) => {
  // A key matches only together with its equals sign, so 'a' leaves 'aa=1;' alone.
  expect(qzUtils.setStyle(style, key, value)).toBe(expected);
});

test('colours', () => {
  expect(['#FF0000', '#f00', 'red', 'rgb(255,0,0)'].map(color => qzUtils.hex2rgb(color))).toEqual(
    Array(4).fill('rgb(255, 0, 0)'),
  );
  expect(['#FF0000', '#f0a', 'rgb(255, 0, 16)', 'rgba(0, 0, 0, 0)', 'none', null].map(qzUtils.rgba2hex)).toEqual([
    '#FF0000',
    '#ff00aa',
    '#ff0010',
    null,
    null,
    null,
  ]);
  expect(qzUtils.hex2rgba('#000000', 0.25)).toBe('rgba(0, 0, 0, 0.25)');
});

test('texts', () => {
  expect(qzUtils.trim('|\0 a b |')).toBe('a b');
  // The lone half of a pair goes, but the complete pair of the emoji stays, because the pattern
  // reads whole code points.
  expect(qzUtils.zapGremlins('a\u0001b\t\u007f\ud83d😀')).toBe('ab\t\u007f😀');
  expect(qzUtils.getCssFontFamily('"Open Sans" ,serif')).toBe('Open Sans, serif');
  expect(qzUtils.parseCssFontFamily('Open Sans, serif', true)).toBe("'Open Sans', serif");
  expect(qzUtils.parseCssFontFamily(8514)).toBe('"8514"');
  expect(qzUtils.parseCssFontFamily(`x";}<b onclick='a'>`, true)).not.toMatch(/["<>;}]/);
  expect(qzUtils.replaceTrailingNewlines('a\nb\n\n', '<br>')).toBe('a\nb<br><br>');
  expect([qzUtils.format('2.3456'), qzUtils.format(1.5), qzUtils.format('x')]).toEqual([2.35, 1.5, Number.NaN]);
});
