/*
 * Checks that the quick way of writing a picture gives the same text as the plain serialiser, and
 * that the tree, whose addresses and children are swapped meanwhile, is restored afterwards.
 */
import { expect, test } from 'vitest';
import { qzUtils } from '../../../core/util/qzUtils';
import { getPictureXml } from './pictureXml';

const png = 'data:image/png;base64,iVBORw0KGgo=';
const image = (address: string): string => `<image xlink:href="${address}"/>`;

// The 2000 groups exceed the portion of 500, so they are written piecemeal. The last text equals
// the placeholder: two marks for one picture force the plain way.
test.each([
  ['pictures of all kinds', `${image(png)}${image('data:image/svg+xml,%3Csvg/%3E&amp;')}${image('a.png')}<image/>`],
  ['pictures in labels', `<p xmlns="http://www.w3.org/1999/xhtml"><img src="${png}"/><img/> &lt; ä</p>${image(png)}`],
  [
    'thousands of elements',
    `<g id="a"><g>${image(png)}ä<g>${image(png)}</g></g><g>${'<g/> '.repeat(2000)}${image(png)}</g></g>`,
  ],
  ['a text that reads like a picture', `<text>data:,picture</text>${image(png)}`],
])('a picture with %s is written as any other XML, and stays as it is', (_, content) => {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink">${content}</svg>`;
  const root = qzUtils.parseXml(svg).documentElement;
  const text = qzUtils.getXml(root);
  expect(text).toContain(png);
  expect(getPictureXml(root)).toBe(text);
  expect(qzUtils.getXml(root)).toBe(text);
});
