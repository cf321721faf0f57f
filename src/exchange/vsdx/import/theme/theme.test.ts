/*
 * Checks the answers of a theme against a small one written as XML. createTheme builds it with
 * four scheme colours, one variant of three colours, three fills, one line and two connector
 * extensions; the tests vary only its background and the monotone attribute. Expected colours
 * follow from the index and matrix in QuickStyleVals, and the last tests look at transforms and at
 * circular references.
 */
import { expect, test } from 'vitest';
import { parseXml } from '../codec/xmlText';
import { Color } from './Color';
import { OoxmlColorFactory } from './OoxmlColorFactory';
import { QuickStyleVals } from './QuickStyleVals';
import { qzVsdxTheme } from './qzVsdxTheme';

const rgb = (value: string): string => `<a:srgbClr val="${value}"/>`;
/**
 * Takes on the colour that the shape has chosen, changed by the given transforms.
 */
const placeholder = (transforms = ''): string => `<a:schemeClr val="phClr">${transforms}</a:schemeClr>`;
const stop = (color: string): string => `<a:gs pos="0">${color}</a:gs>`;

/**
 * Index 2 is FF0000 and 3 is 00FF00; the variant holds 000010, 000020 and 000030 as 100 to 102.
 */
const createTheme = ({ background = 'FFFFFF', monotone = '' } = {}): qzVsdxTheme => {
  const names = ['dk1', 'lt1', 'accent1', 'accent2'];
  const colors = ['101010', 'F0F0F0', 'FF0000', '00FF00'];
  const variants = [1, 2, 3].map(number => `<vt:varColor${number}>${rgb(`0000${number}0`)}</vt:varColor${number}>`);
  // The reader looks inside an extension's first element, so the content needs exactly one root.
  const ext = (content: string): string => `<a:ext uri="x">${content}</a:ext>`;
  const text = `<a:theme xmlns:a="a" xmlns:vt="vt" name="Mine"><a:themeElements>
    <a:clrScheme name="Bubble">${names.map((name, index) => `<a:${name}>${rgb(colors[index])}</a:${name}>`).join('')}
      <a:extLst>${ext('<vt:schemeID schemeEnum="41"/>')}${ext(`<vt:bkgnd>${rgb(background)}</vt:bkgnd>`)}${ext(
        `<vt:variationClrSchemeLst><vt:variationClrScheme ${monotone}>${variants.join('')}</vt:variationClrScheme></vt:variationClrSchemeLst>`,
      )}</a:extLst></a:clrScheme>
    <a:fmtScheme name="x"><a:fillStyleLst><a:solidFill>${placeholder()}</a:solidFill><a:pattFill/>
      <a:gradFill><a:gsLst>${stop(rgb('FF0000'))}${stop(rgb('00FF00'))}${stop(placeholder())}</a:gsLst></a:gradFill></a:fillStyleLst>
      <a:lnStyleLst><a:ln w="9000"><a:solidFill>${placeholder()}</a:solidFill><a:prstDash val="dash"/></a:ln></a:lnStyleLst>
    </a:fmtScheme>
    <a:extLst>${ext('<vt:lineStyles><vt:fmtConnectorSchemeLineStyles><vt:lineStyle/><vt:lineStyle><vt:lineEx pattern="2" end="13"/></vt:lineStyle></vt:fmtConnectorSchemeLineStyles></vt:lineStyles>')}
      ${ext('<vt:variationStyleSchemeLst><vt:variationStyleScheme><vt:varStyle fillIdx="1"/><vt:varStyle fillIdx="3" lineIdx="1"/></vt:variationStyleScheme></vt:variationStyleSchemeLst>')}
    </a:extLst></a:themeElements></a:theme>`;
  return new qzVsdxTheme(parseXml(text)!.documentElement);
};

/**
 * The line matrix stays 0, so the line's colour is simply the index passed last.
 */
const fill = (color: number, matrix: number, variation = 0, line = 0): QuickStyleVals =>
  new QuickStyleVals(color, matrix, 0, 0, line, 0, variation);

// In the last case F0F0F0 lies about 0.06 in lightness from white, less than 0.1666. Fill and line
// then compete, and the red line wins with a distance of 0.5.
test.each([
  ['a colour of the scheme', fill(2, 0), '#FF0000'],
  ['a colour of the variant', fill(101, 0), '#000020'],
  ['the same by its other number', fill(201, 0), '#000020'],
  ['a solid style', fill(3, 1), '#00FF00'],
  ['a style without a counterpart', fill(3, 2), '#00FF00'],
  ['a gradient by its last stop', fill(2, 3), '#FF0000'],
  ['a style of the variant', fill(2, 101), '#FF0000'],
  ['a fill that the background would swallow', fill(1, 1, 8, 2), '#FF0000'],
])('fills with %s', (_, values, color) => {
  expect(createTheme().getFillColor(values).toHexStr()).toBe(color);
});

test('gradients, dark backgrounds and variants in one hue', () => {
  // The value 0 still makes the variant monotone, since only the attribute's presence counts.
  const theme = createTheme({ background: '606060', monotone: 'monotone="0"' });
  expect(theme.getFillGraientColor(fill(2, 3))?.toHexStr()).toBe('#FF0000');
  expect(theme.getFillGraientColor(fill(2, 1))).toBeNull();
  // Matrix 100 belongs to the variant, so index 2 is replaced by 100 and red gives way to the
  // variant's first colour.
  expect(theme.getFillColor(fill(2, 100)).toHexStr()).toBe('#000010');
  const dark = createTheme({ background: '606060' });
  // Red has a lightness of 0.5 and the background about 0.38. That is too close, and the
  // background is dark enough for white.
  expect(dark.getFillColor(fill(2, 1, 8)).toHexStr()).toBe('#FFFFFF');
  // The number in the extension goes before the name of the scheme.
  expect(dark.getThemeIndex()).toBe(41);
});

test('lines of shapes and connectors', () => {
  const theme = createTheme();
  const values = new QuickStyleVals(0, 0, 0, 0, 2, 1);
  expect([theme.getLineColor(values).toHexStr(), theme.getLineWidth(values)]).toEqual(['#FF0000', 10000]);
  // The theme has no extensions for shapes, so the dash comes from the line itself.
  expect(theme.getLineDashPattern(values)).toEqual([4, 3]);
  // Matrix 1 picks the second connector extension, whose pattern 2 is above 1 and whose end is 13.
  expect([theme.isConnLineDashed(values), theme.getConnEdgeMarker(false, values)]).toEqual([true, 13]);
  // 50 is neither a position in a list nor a style of the variant, so the defaults answer.
  const none = new QuickStyleVals(0, 0, 0, 0, 0, 50);
  expect([theme.isLineDashed(none), theme.getStartSize(none), theme.getEdgeMarker(true, none)]).toEqual([false, 4, 0]);
});

test('transforms of colours are made once', () => {
  const theme = createTheme();
  const read = (content: string): Element =>
    parseXml(`<x xmlns:a="a">${content}</x>`)!.documentElement.firstElementChild!;
  const change = (transform: string): string => {
    const color = OoxmlColorFactory.getOoxmlColor(read(placeholder(transform)))!;
    // The first result is dropped on purpose: if the second call started from it, the transform
    // would show twice. A placeholder fetches the theme's colour again each time.
    color.getColor(2, theme);
    return color.getColor(2, theme).toHexStr();
  };
  // The values that office programs show for half of a pure red
  expect(change('<a:shade val="50000"/>')).toBe('#BC0000');
  expect(change('<a:tint val="50000"/>')).toBe('#FFBCBC');
  expect(change('<a:lumMod val="50000"/>')).toBe('#800000');
  // This transform isn't among those read, so the red stays as it was.
  expect(change('<a:lumOff val="50000"/>')).toBe('#FF0000');
  // Without lastClr the name decides, and windowText means black.
  const system = OoxmlColorFactory.getOoxmlColor(read('<a:sysClr val="windowText"/>'))!;
  expect(system.getColor(theme).toHexStr()).toBe('#000000');
});

test('colours of a damaged theme that refer to themselves end', () => {
  const text =
    '<a:theme xmlns:a="a"><a:themeElements><a:clrScheme><a:dk1><a:schemeClr val="tx1"/></a:dk1></a:clrScheme></a:themeElements></a:theme>';
  // When the chain comes back to dk1, that colour already counts as initialized and returns the
  // value it was created with, which ends the recursion.
  expect(new qzVsdxTheme(parseXml(text)!.documentElement).getStyleColor(0)).toBeInstanceOf(Color);
});
