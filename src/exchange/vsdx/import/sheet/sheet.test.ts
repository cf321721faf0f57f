/*
 * Checks how shapes find their cell values through style sheets and how text formats become HTML.
 * Small XML strings are built by the helpers, parsed, and given to real Style and StyledText
 * objects. Only the model is a stub: it offers the properties manager and the style sheet lookup,
 * and the casts hide that it has nothing else. One test uses the global document, so a DOM must be
 * present.
 */
import { expect, test } from 'vitest';
import { parseXml } from '../codec/xmlText';
import { cells } from '../createVsdx.testing';
import type { qzVsdxModel } from '../model/qzVsdxModel';
import { qzPropertiesManager } from './qzPropertiesManager';
import { Style } from './Style';
import { StyledText } from './StyledText';

const row = (values: Record<string, string | number>, index = 0): string => `<Row IX="${index}">${cells(values)}</Row>`;
const section = (name: string, rows: string): string => `<Section N="${name}">${rows}</Section>`;
const element = (text: string): Element => parseXml(text)!.documentElement;

/** The text of a shape whose style sheets are given by their numbers. */
const createText = (content: string, sheets: Record<string, string> = {}): StyledText => {
  // The colour table has the single entry 24, so a test can tell a colour of the file from a
  // default one.
  const pm = new qzPropertiesManager();
  pm.initialise(element('<x><Colors><ColorEntry IX="24" RGB="#123456"/></Colors></x>'));
  const styles = new Map<string, Style>();
  const model = { getPropertiesManager: () => pm, getStylesheet: (id: string) => styles.get(id) ?? null };
  for (const [id, sheet] of Object.entries(sheets)) {
    // A sheet is written as its attributes, a bar, and then its content; the bar is needed even
    // where there are no attributes.
    const [attributes, ...rest] = sheet.split('|');
    const text = `<StyleSheet ID="${id}" ${attributes}>${rest.join('')}</StyleSheet>`;
    styles.set(id, new Style(element(text), model as unknown as qzVsdxModel));
  }
  // References are resolved in a second pass, since sheets may name others that come later or,
  // like 1 and 3 below, each other.
  for (const style of styles.values()) style.stylesheetRefs(model as unknown as qzVsdxModel);
  const parents = 'LineStyle="1" FillStyle="1" TextStyle="1"';
  return new StyledText(element(`<Shape ID="7" ${parents}>${content}</Shape>`), model as unknown as qzVsdxModel);
};

// The shape names sheet 1 for all three kinds. For fills and text, sheet 1 passes on to sheet 3,
// which gives colour 2 and size 0.25. It names no parent for lines, so the line colour in sheet 3
// must not be found.
test('cells come from the shape, else from the style sheets of their kind', () => {
  const sheets = {
    1: `FillStyle="3" TextStyle="3"|${cells({ LineWeight: 0.01 })}`,
    3: `FillStyle="1"|${cells({ FillForegnd: 2, LineColor: 3 })}${section('Character', row({ Size: 0.25 }))}`,
  };
  const text = createText(cells({ FillPattern: 1 }), sheets);
  expect(text.getFillColor()).toBe('#FF0000');
  // The sheet that governs fills says nothing about lines.
  expect(text.getStrokeColor()).toBe('');
  expect(text.getTextSize('0')).toBe('25.4');
  // The two sheets inherit from each other.
  expect(text.getCellElement('FillBkgnd')).toBeNull();
});

// The size 0.5 of sheet 0 replaces the themed one and gives 50.8, while the themed colour cell is
// returned as it stands.
test('values of the theme come from the base style sheet, but not colours', () => {
  const themed = (name: string): string => `<Cell N="${name}" V="Themed" F="THEMEVAL()"/>`;
  const own = section('Character', `<Row IX="0">${themed('Size')}${themed('Color')}</Row>`);
  const text = createText(own, { 0: `|${section('Character', row({ Size: 0.5, Color: 2 }))}` });
  expect(text.getTextSize('0')).toBe('50.8');
  expect(text.getCellElement('Color', '0', 'Character')?.getAttribute('V')).toBe('Themed');
});

// Pattern 0 wins over any colour. Index 24 is in the file's table, 25 in neither table, and a
// literal colour passes through.
test.each([
  [{ FillPattern: 0, FillForegnd: 2 }, 'none'],
  [{ FillPattern: 1, FillForegnd: 24 }, '#123456'],
  [{ FillPattern: 1, FillForegnd: 25 }, ''],
  [{ FillPattern: 1, FillForegnd: '#abcdef' }, '#abcdef'],
  [{ FillPattern: 1, FillForegnd: 'Themed' }, '#FFFFFF'],
])('the fill of %j is %s', (values, color) => {
  expect(createText(cells(values)).getFillColor()).toBe(color);
});

// Styles are sums of bits: 7 is bold, italic and underline, and 9 is bold with small capitals.
test.each([
  [{ Style: 17 }, 'a', '<b>a</b>'],
  [{ Style: 7 }, 'a', '<u><i><b>a</b></i></u>'],
  [{ Style: 'Themed' }, 'a', 'a'],
  [{ Case: 1, Style: 1 }, 'a&lt;<br/>b', '<b>A&lt;<br/>B</b>'],
  [{ Case: 2 }, 'hello big World', 'Hello Big World'],
  [{ Pos: 2, Strikethru: 1 }, 'a', '<s><sub>a</sub></s>'],
  [{ Style: 9, Size: 0.1 }, 'A&amp;b', '<b>A&amp;<font style="font-size:7.9375px">B</font></b>'],
])('characters with %j', (values, text, html) => {
  const formatted = createText(section('Character', row(values))).getTextCharFormated(text);
  // Only the outer font tag is cut off, by its place at the start and end, so that the inner one
  // of the small capitals remains to be compared.
  expect(formatted.replace(/^<font style="[^"]*">|<\/font>$/g, '')).toBe(html);
});

// The XML parser turns the entities into real quotes, so the name reaches the formatter with
// quotes in it. Parsing the result as HTML shows whether they were escaped again.
test('a font name cannot leave its attribute', () => {
  const text = createText(section('Character', `<Row IX="0"><Cell N="Font" V="x&quot; onclick=&quot;y"/></Row>`));
  const holder = document.createElement('div');
  holder.innerHTML = text.getTextCharFormated('a');
  expect(holder.firstElementChild?.getAttributeNames()).toEqual(['style']);
});

test('paragraphs have the format of their row', () => {
  const rows = row({ HorzAlign: 3, SpLine: -1.2, Bullet: 4 }) + row({ HorzAlign: 2, IndLeft: 0.5, Flags: 1 }, 1);
  const text = createText(section('Paragraph', rows) + cells({ VerticalAlign: 0 }));
  // Justified text exists only when the second argument is true; otherwise the same row counts as
  // centred.
  expect([text.getHorizontalAlign('0', true), text.getHorizontalAlign('0', false)]).toEqual(['justify', 'center']);
  expect([text.getSpcLine('0'), text.getSpcLine('1')]).toEqual(['120%', '100%']);
  expect([text.getPPList('0'), text.getPPList('1')]).toEqual([expect.stringContaining('square'), null]);
  // Without this marker the paragraph would take row 0 and be justified. Row 1 gives right
  // alignment, the indent and, by its flag, right-to-left text.
  text.getIndex(element('<pp IX="1"/>'));
  expect(text.getTextParagraphFormated('<p>')).toBe(
    '<p style="text-align:right;margin-left:51px;margin-right:0px;margin-top:0px;margin-bottom:0px;' +
      'text-indent:0px;vertical-align:top;direction:rtl;">',
  );
});
