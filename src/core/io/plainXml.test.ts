/*
 * Holds `readPlainXml` against the browser's parser, first by what codecs make of a regular model,
 * then by the bare trees of many damaged variants. The reader may give up with null, but whatever
 * it does read must equal the browser's result.
 */
import { expect, it } from 'vitest';
import { qzUtils } from '../util/qzUtils';
import { readPlainXml } from './plainXml';
import { qzCodec } from './qzCodec';

/** What codecs make of an element, or why they refuse it. */
function write(element: Element): string {
  try {
    return qzUtils.getXml(new qzCodec().encode(new qzCodec(element.ownerDocument).decode(element)));
  } catch (error) {
    // A refusal becomes text too, so two elements also count as equal when codecs refuse both with
    // the same message.
    return String(error);
  }
}

type Tree = [name: string, attributes: (string | null)[][], children: Tree[]];

const toTree = (element: Element): Tree => [
  element.nodeName,
  element.getAttributeNames().map(name => [name, element.getAttribute(name)]),
  qzUtils.getChildNodes(element).map(toTree),
];

const model =
  '<qzGraphModel dx="1">\n<root><qzCell id="0"/><qzCell id="1" parent="0"/>' +
  '<qzCell id="3" edge="1" parent="1" source="b2" style="a=&quot;1&quot;;"><qzGeometry relative="1" as="geometry">' +
  '<Array as="points"><qzPoint x="1" y="-2.5"/></Array></qzGeometry></qzCell>' +
  '<UserObject id="b2" label="&lt;b&gt;&#10;&#x41f; \u{1F600}" x.y="z"><qzCell vertex="1" parent="1"/></UserObject></root></qzGraphModel>\n';

it('reads a model like the browser’s parser', () => {
  expect(write(readPlainXml(model)!)).toBe(write(qzUtils.parseXml(model).documentElement));
});

it('leaves damaged and unusual texts to the browser’s parser, whatever is wrong with them', () => {
  const insertions = [
    '',
    '<',
    '>',
    '/',
    '"',
    "'",
    '&',
    '&#0;',
    '&#13;',
    '\u{feff}',
    '&amp;',
    '=',
    ' ',
    '\n',
    '\t',
    ' id="1"',
    'x',
    ':',
    '<!--a-->',
    '<a/>',
  ];
  let read = 0;
  for (let at = 0; at <= model.length; at++) {
    for (const removed of [0, 1]) {
      for (const inserted of insertions) {
        // `readPlainXml` gives null for a text that `zapGremlins` would change, so without this
        // call such variants would never be compared.
        const text = qzUtils.zapGremlins(model.slice(0, at) + inserted + model.slice(at + removed));
        const element = readPlainXml(text);
        if (!element) continue;
        read++;
        // A text that the browser refuses gives the tree of its error message
        expect(toTree(element), text).toEqual(toTree(qzUtils.parseXml(text).documentElement));
      }
    }
  }
  // Fails if the reader refuses everything: the unchanged text alone comes up `model.length + 1`
  // times, once for each position.
  expect(read).toBeGreaterThan(model.length);
  // 6000 levels exceed the 1000 that the reader accepts.
  expect(readPlainXml('<Array>'.repeat(6000) + '</Array>'.repeat(6000))).toBeNull();
});
