/*
 * Feeds handwritten Visio XML through the real reader thread and checks the SVG text that comes
 * back. Sizes in the drawing are inches, and the SVG has 100 units for each.
 */
import { expect, test, vi } from 'vitest';
import { readOldDrawing } from '.';

// Each drawing compiles the reader anew, which takes long where much else runs.
vi.setConfig({ testTimeout: 60_000 });

const read = (text: string): Promise<string> => readOldDrawing(Buffer.from(text).toString('base64'));
const page = (name: string, shapes = ''): string =>
  `<Page ID="0" Name="${name}"><PageSheet><PageProps><PageWidth>8</PageWidth><PageHeight>4</PageHeight></PageProps>` +
  `</PageSheet><Shapes>${shapes}</Shapes></Page>`;

test('pages come with their names, and texts with their boxes and lines', async () => {
  const shape =
    '<Shape ID="1" Type="Shape"><XForm><PinX>2</PinX><PinY>2</PinY><Width>1</Width><Height>1</Height><LocPinX>0.5</LocPinX>' +
    '<LocPinY>0.5</LocPinY><Angle>0</Angle></XForm><Text>one &lt;b&gt;\n\nзаметка</Text></Shape>';
  const namespace = 'http://schemas.microsoft.com/visio/2003/core';
  const drawing = `<VisioDocument xmlns="${namespace}"><Pages>${page('Схема', shape)}${page('Two')}</Pages></VisioDocument>`;
  // The lazy match ends at the nearest closing tag, so that each page is a text of its own; the s
  // flag lets it run across line breaks.
  const pages = (await read(drawing)).match(/<svg.*?<\/svg>/gs)!;
  expect(pages.map(text => /width.*?>/.exec(text)?.[0])).toEqual([
    'width="800" height="400" page-name="Схема">',
    'width="800" height="400" page-name="Two">',
  ]);
  // The box is 1 wide around its pin at 2, so it reaches from 1.5 to 2.5 both ways: x is expected
  // at the near edge, 150, but y at the far one, 250.
  expect(pages[0]).toMatch(/<text x="150.00" y="250.00" width="100.00" height="100.00"/);
  // A blank line has something to be high for.
  const lines = [...pages[0].matchAll(/<tspan text-anchor[^>]*><tspan[^>]*>([^<]*)/g)].map(([, text]) => text);
  expect(lines).toEqual(['one &lt;b&gt;', '\u200B', 'заметка']);
});

test('raised and lowered letters are told', async () => {
  const place =
    '<XForm><PinX>2</PinX><PinY>2</PinY><Width>1</Width><Height>1</Height><LocPinX>0.5</LocPinX><LocPinY>0.5</LocPinY></XForm>';
  // Row 1 has position 2, which has to arrive as "sub"; the cp marks in the text switch from one
  // row to the other, here between H and 2.
  const formats = '<Char IX="0"><Pos>0</Pos></Char><Char IX="1"><Pos>2</Pos></Char>';
  const shape = `<Shape ID="1" Type="Shape">${place}${formats}<Text><cp IX="0"/>H<cp IX="1"/>2</Text></Shape>`;
  const namespace = 'http://schemas.microsoft.com/visio/2003/core';
  const text = await read(`<VisioDocument xmlns="${namespace}"><Pages>${page('One', shape)}</Pages></VisioDocument>`);
  expect(text).toMatch(/<tspan[^>]*baseline-shift="sub"[^>]*>2</);
});

// Such input has to resolve with an empty text, not reject.
test.each(['', 'garbage'])('what is no drawing has no pages', async text => {
  expect(await read(text)).toBe('');
});
