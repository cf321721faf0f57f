/*
 * Holds the fast reader to the browser's own parser: both must give the same tree, and what the
 * reader declines must come back as null.
 */
import { expect, test } from 'vitest';
import { readSheetXml } from './readSheetXml';
import type { XmlElement } from './types';

/**
 * Nested arrays let trees of different classes be compared; a missing attribute is null in both.
 */
const describe = (element: XmlElement): unknown => [
  element.nodeName,
  element.getAttribute('N'),
  element.getAttribute('r:id'),
  [...element.childNodes].map(node => ('getAttribute' in node ? describe(node as XmlElement) : node.textContent)),
];

test.each([
  `<?xml version='1.0' encoding='utf-8' ?>\r\n<a xmlns:r="r"><b N='x "y" &amp;lt;' r:id = "7"/>1 &lt; 2\r\n&#x41;&#66;<b\n N="two\tlines"></b > </a>`,
  '<a N="a>b">&amp;amp; <c><c N=""/></c>\u2028</a>\n',
])('elements and texts are those of the browser', text => {
  const expected = new DOMParser().parseFromString(text, 'text/xml').documentElement;
  expect(describe(readSheetXml(text)!.documentElement!)).toEqual(describe(expected));
});

// One case for each kind of refusal, from broken nesting to comments and document types.
test.each([
  ...['', 'text', '<a>', '<a></b>', '<a/><b/>', '<a N="1/>', '<a N=1/>', '<a>&other;</a>', '<a>1 & 2</a>'],
  ...['<a><!-- x --></a>', '<a><![CDATA[x]]></a>', '<!DOCTYPE a><a/>'],
])('%s is left to the browser', text => expect(readSheetXml(text)).toBeNull());
