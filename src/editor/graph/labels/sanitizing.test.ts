/*
 * Hands markup, a parsed picture and links to the sanitizing functions on Graph and compares what
 * comes back. Markup returns as a string, a picture is changed in place, and a refused link gives
 * null. One test measures text instead, and looks at a global variable that its handler would set.
 */
import { expect, test } from 'vitest';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '..';

test('labels keep what users put into them', () => {
  for (const markup of [
    'a < b & c',
    '<table style="width: 100%"><tbody><tr><td colspan="2">x</td></tr></tbody></table>',
    '<font face="Inter" data-font-src="https://example.com/inter.woff2">x</font>',
    '<a href="data:page/id,p1" target="_blank">x</a><img src="data:image/png;base64,AA==">',
    '<svg><foreignObject width="9"><div>label of an exported diagram</div></foreignObject></svg>',
  ]) {
    // Both sides go through the parser, so spelling doesn't count: "a < b & c" reads back as "a
    // &lt; b &amp; c" on either.
    const page = new DOMParser().parseFromString(markup, 'text/html').body.innerHTML;
    expect(new DOMParser().parseFromString(Graph.sanitizeHtml(markup), 'text/html').body.innerHTML).toBe(page);
  }
});

test.each([
  ['handlers', '<img src="x" onerror="hit=1"><b>ok</b>', '<img src="x"><b>ok</b>'],
  ['scripts', '<script>hit=1</script><a href="java\nscript:hit=1">ok</a>', '<a>ok</a>'],
  ['style sheets', 'ok<style>* { display: none }</style>', 'ok'],
  [
    'scripts in pictures',
    '<svg><foreignObject><iframe src="x"></iframe></foreignObject><a onclick="x"></a></svg>',
    '<svg><foreignObject></foreignObject><a></a></svg>',
  ],
])('%s never reach the page', (_, markup, clean) => {
  expect(Graph.sanitizeHtml(markup)).toBe(clean);
});

test('text is measured without running what it holds', async () => {
  qzUtils.getSizeForString('<img src="data:," onerror="window.measured = 1">');
  // A picture reports its error later, so a check right after measuring would pass even if the
  // handler was about to run.
  await new Promise(resolve => setTimeout(resolve, 50));
  expect((window as any).measured).toBeUndefined();
});

test('pictures are cleaned in place and keep their style sheets', () => {
  const text =
    '<svg xmlns="http://www.w3.org/2000/svg"><style>.a{}</style><linearGradient id="a"/><path onclick="x"/></svg>';
  const picture = qzUtils.parseXml(text).documentElement;
  expect(qzUtils.getXml(Graph.sanitizeNode(picture))).toBe(text.replace(' onclick="x"', ''));
});

test('links that would run as scripts are refused', () => {
  for (const link of ['https://example.com/?a=b', 'page.html#a', 'data:page/id,a', 'mailto:a@example.com']) {
    expect(Graph.sanitizeLink(link)).toBe(link);
  }
  // Browsers skip the leading space and the tab, which makes the second link the same as the
  // first.
  for (const link of ['javascript:alert(1)', ' JAVA\tscript:alert(1)', '', null]) {
    expect(Graph.sanitizeLink(link)).toBeNull();
  }
});
