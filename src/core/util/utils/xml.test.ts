/*
 * Checks the conversions between trees and text: XML written, laid out and parsed again, and HTML
 * escaped or read as plain text. One helper parses XML and returns its root element; the other
 * fills a div that never joins the page, so line breaks must be found without layout.
 */
import { describe, expect, it } from 'vitest';
import { qzUtils } from '../qzUtils';

const element = (text: string): Element => qzUtils.parseXml(text).documentElement;

const html = (markup: string): HTMLElement => {
  const div = document.createElement('div');
  div.innerHTML = markup;
  return div;
};

describe('XML text', () => {
  it('reads back as the same tree', () => {
    const node = element('<a/>');
    // A parser turns a bare tab or line feed in an attribute into a blank, so these survive only
    // if written as character references.
    const text = ' 1\t2\n3 "<&>\' \u{1F600}';
    node.setAttribute('b', text);
    node.textContent = text;
    for (const linefeed of [undefined, '\n']) {
      const copy = element(qzUtils.getXml(node, linefeed));
      expect([copy.getAttribute('b'), copy.textContent]).toEqual([text, text]);
    }
  });

  it('tells the cause when it is malformed', () => {
    const error = qzUtils.parseXml('<a><b></a>').getElementsByTagName('parsererror')[0];
    expect(error.getElementsByTagName('div')[0].textContent).toMatch(/line 1/);
  });

  it.each([
    ['<a b="&quot;"><c/></a>', '<a b="&quot;">\n  <c />\n</a>\n'],
    ['<a>  </a>', '<a>\n</a>\n'],
    ['<a> | x\ny &amp; </a>', '<a>\n  | x\ny &amp;\n</a>\n'],
    ['<a><!--b--><![CDATA[<c>]]></a>', '<a>\n  <!--b-->\n  <![CDATA[<c>]]>\n</a>\n'],
  ])('is laid out for people: %s', (text, expected) => {
    // Text of blanks alone is dropped, yet its element still gets separate tags. Other text is
    // trimmed at its ends, while a line feed within it stays and the line after it isn't indented.
    expect(qzUtils.getPrettyXml(qzUtils.parseXml(text))).toBe(expected);
  });

  it('states the namespace of an element made without an attribute for it', () => {
    const svg = qzUtils.createElementNs(qzUtils.createXmlDocument(), 'urn:x', 'svg');
    svg.setAttribute('a', '1');
    svg.appendChild(svg.ownerDocument.createElementNS('urn:x', 'g'));
    // The child shares its parent's namespace, so xmlns is stated once, on the root.
    expect(qzUtils.getPrettyXml(svg)).toBe('<svg a="1" xmlns="urn:x">\n  <g />\n</svg>\n');
  });
});

describe('HTML', () => {
  it('is escaped as asked', () => {
    expect(qzUtils.htmlEntities(null)).toBe('');
    expect(qzUtils.htmlEntities('<a b="\'&\n\t')).toBe('&lt;a b=&quot;&#39;&amp;&#xa;&#x9;');
    expect(qzUtils.htmlEntities('"\n\t', false, false, false)).toBe('"\n\t');
  });

  it.each([
    ['a<div>b</div><div>c</div>', 'a\nb\nc'],
    ['<br>', ''],
    ['<div><br></div><div>a</div>', '\na'],
    ['a<div><br></div><div>b</div>', 'a\n\nb'],
    ['a<!--x--><b>b</b><br>c', 'ab\nc'],
    ['<h1>a</h1>b<ul>\n<li>c</li>\n<li>d</li>\n</ul>e', 'a\nb\nc\nd\ne'],
    ['<table><tr> <td>a</td> <td>b</td></tr><tr><td>c</td><td>d</td></tr></table>', 'a\tb\nc\td'],
  ])('%s reads as plain text with its line breaks', (markup, expected) => {
    // A div that holds just a br counts as one empty line, not two. Blanks between list items or
    // table cells vanish, and cells of a row are joined by tabs.
    expect(qzUtils.extractTextWithWhitespace(html(markup).childNodes)).toBe(expected);
  });
});

it('tells elements of documents from those of the page', () => {
  const value = element('<object a="1"/>');
  // The name matches in either case, and the number 1 matches the attribute text '1'.
  expect(qzUtils.isNode(value, 'OBJECT', 'a', 1)).toBe(true);
  expect(qzUtils.isNode(value, null, 'b', null)).toBe(true);
  expect(qzUtils.isNode(value, 'object', 'a', '2')).toBe(false);
  for (const other of [html(''), 'text', null, element('<a>b</a>').firstChild])
    expect(qzUtils.isNode(other)).toBe(false);
});
