/*
 * Checks how style strings become style maps. The table runs each string through `getCellStyle`
 * with and without resolving, and holds `getValue` to the unresolved answer, since that method
 * finds its value by another way, from the last token backwards. The last test fills a stylesheet
 * from XML through the codec.
 */
import { expect, it } from 'vitest';
import { qzCodec } from '../io/qzCodec';
import type { StyleMap } from '../types';
import { qzUtils } from '../util/qzUtils';
import { qzStylesheet } from './qzStylesheet';

const base = { fillColor: '#C3D9FF', align: 'center' };

// Later tokens win: in "size=1;big" the named style sets size to 9, in "big;size=1" it ends as 1.
// A "none" that comes from a named style stays, as resolving looks at the string's own keys.
// Unknown names are skipped.
it.each([
  ['a key without the default', ';fontSize=12', { fontSize: 12 }],
  ['numbers and texts', 'rotation=-90;align=left;image=a=b', { ...base, rotation: -90, align: 'left', image: 'a=b' }],
  ['none', 'fillColor=none;', { align: 'center' }],
  ['named styles in their turn', 'size=1;big;other;;', { ...base, size: 9, fillColor: 'none' }],
  ['a key after a named style', 'big;size=1', { ...base, size: 1, fillColor: 'none' }],
  ['names that all objects have', 'constructor;toString=1', { ...base, toString: 1 }],
])('resolves %s', (_name, style, expected) => {
  const stylesheet = new qzStylesheet();
  stylesheet.putCellStyle('big', { size: 9, fillColor: 'none' });
  const before = { ...base };
  const result = stylesheet.getCellStyle(style, base);
  expect(result).toEqual(expected);
  const unresolved: StyleMap = stylesheet.getCellStyle(style, base, false);
  for (const key of ['size', 'align', 'fillColor']) {
    expect(stylesheet.getValue(style, base, key)).toBe(unresolved[key]);
  }
  // What a caller does to the result must reach neither the default nor the next answer
  result.fillColor = 'changed';
  expect(stylesheet.getCellStyle(style, base)).toEqual(expected);
  expect(base).toEqual(before);
});

it('keeps "none" when it is not asked to resolve, and gives the default itself for no style', () => {
  const stylesheet = new qzStylesheet();
  expect(stylesheet.getCellStyle('fillColor=none', {}, false)).toEqual({ fillColor: 'none' });
  // Without a style no copy is made, so callers share this object.
  expect(stylesheet.getCellStyle('', base)).toBe(base);
});

it('takes its defaults and named styles from a theme', () => {
  const stylesheet = new qzStylesheet();
  const theme = qzUtils.parseXml(
    '<qzStylesheet><add as="defaultVertex" value="shape=ellipse;fillColor=#FFFFFF"/><add as="text" value="fillColor=none"/>' +
      '<add as="title" value="text;fontSize=18"/><add as="script">alert(1)</add></qzStylesheet>',
  );
  new qzCodec(theme).decode(theme.documentElement, stylesheet);
  expect(stylesheet.getDefaultVertexStyle()).toEqual({ shape: 'ellipse', fillColor: '#FFFFFF' });
  // "text" is looked up by name within "title", which brings its "none" along.
  expect(stylesheet.getCellStyle('title', null)).toEqual({ fillColor: 'none', fontSize: 18 });
  expect(stylesheet.styles).not.toHaveProperty('script');
});
