/*
 * Checks the Visio import from end to end: drawings are built in memory with createVsdx, go
 * through doImportVisio, and the text that comes back is compared as it is or unpacked into cells.
 * For this, convert gives the raw text, openPages unpacks its pages, and open narrows them to the
 * cells of the main layer. Measures go in as inches from the bottom left and come out as pixels
 * from the top left, at 101.6 to the inch. Pages without a size of their own are 10 inches high
 * here, so a point at height 8 lands at 2 times 101.6, or 203.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import { expect, test, vi } from 'vitest';
import { qzCodec } from '../../../core/io/qzCodec';
import type { qzCell } from '../../../core/model/qzCell';
import { qzGraphModel } from '../../../core/model/qzGraphModel';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { box, cells, createVsdx, outline } from './createVsdx.testing';
import '.';

type Drawing = Parameters<typeof createVsdx>[0];

/**
 * Runs the method with an empty object as its "this", so there is no alert to call; tests about
 * messages call it themselves and pass one. Its two callbacks settle the promise, so a failed
 * import shows as a rejection.
 */
const convert = (file: File): Promise<string> =>
  new Promise((resolve, reject) => EditorUi.prototype.doImportVisio.call({} as EditorUi, file, resolve, reject));

/**
 * The codec fills the model that is passed to decode, which is why the result of that call isn't
 * used. The text must still be compressed, as it stands in a diagram element or a library entry.
 */
const readModel = (compressed: string): qzGraphModel => {
  const model = new qzGraphModel();
  const document = qzUtils.parseXml(Graph.decompress(compressed));
  new qzCodec(document).decode(document.documentElement, model);
  return model;
};

/**
 * Gives the pages in the order of their diagram elements. The children of the model's root are its
 * layers, so a background or a hidden layer shows up here beside the main one.
 */
const openPages = async (drawing: Drawing): Promise<{ name: string; xml: string; layers: qzCell[] }[]> => {
  const text = await convert(createVsdx(drawing));
  return Array.from(qzUtils.parseXml(text).getElementsByTagName('diagram'), diagram => ({
    name: diagram.getAttribute('name')!,
    xml: Graph.decompress(diagram.textContent),
    layers: readModel(diagram.textContent).getRoot()!.children!,
  }));
};

/** The cells of the first layer of each page. */
const open = async (drawing: Drawing): Promise<qzCell[][]> =>
  (await openPages(drawing)).map(({ layers }) => layers.find(layer => layer.id === '1')!.children ?? []);

/**
 * Positions count from the parent cell, so a member of a group or lane is measured from the corner
 * of that group or lane, not from the page.
 */
const boundsOf = (cell: qzCell): number[] => {
  const { x, y, width, height } = cell.getGeometry()!;
  return [x, y, width, height];
};

/**
 * A precision of -0.5 allows a difference below 10^0.5 / 2, about 1.6 pixels. That covers values
 * cut to whole numbers, such as 101 for 101.6, but not a misplaced shape.
 */
const near = (x: number, y: number): { x: number; y: number } => ({
  x: expect.closeTo(x, -0.5),
  y: expect.closeTo(y, -0.5),
});

/**
 * Ends are in inches on the page, while the rows count from the start of the line: from (1, 8) to
 * (5, 5) the second row is (4, -3), and the height is negative too. No pin is set, so tests that
 * need one add it through content.
 */
const line = (id: number, [x1, y1, x2, y2]: number[], content = ''): string => {
  const place = cells({ BeginX: x1, BeginY: y1, EndX: x2, EndY: y2, Width: x2 - x1, Height: y2 - y1 });
  const rows = `<Row T="MoveTo" IX="1">${cells({ X: 0, Y: 0 })}</Row><Row T="LineTo" IX="2">${cells({ X: x2 - x1, Y: y2 - y1 })}</Row>`;
  return `<Shape ID="${id}" Type="Shape">${place}<Section N="Geometry" IX="0">${rows}</Section>${content}</Shape>`;
};

/**
 * PinX ties the end to the shape as a whole; a name such as Connections.X2 ties it to one
 * connection point, counted from 1, so X2 is the row with IX 1.
 */
const glue = (from: number, end: 'BeginX' | 'EndX', to: number, cell = 'PinX'): string =>
  `<Connect FromSheet="${from}" FromCell="${end}" ToSheet="${to}" ToCell="${cell}"/>`;

// Names are put into the XML as they are, so they must be escaped here already. In the ids of the
// pages, spaces turn into underscores.
test('pages keep their names, numbers and order', async () => {
  const pages = [{ name: 'A &amp; B' }, { name: 'Back 1', attributes: 'Background="1"' }];
  const text = await convert(createVsdx({ pages }));
  expect(text).toMatch(/^<\?xml version="1.0" encoding="UTF-8"\?><qzfile><diagram name="A &amp; B" id="A_&amp;_B">/);
  // No page refers to this background, so it comes as a page of its own with a suffix to its name.
  // One that is in use becomes a layer instead, as a later test shows.
  expect(text).toMatch(/<diagram name="Back 1 \(Background\)" id="Back_1">[^<]+<\/diagram><\/qzfile>$/);
  expect(await convert(createVsdx({}))).toBe('<?xml version="1.0" encoding="UTF-8"?><qzfile></qzfile>');
});

// A box is given by its middle and its size. The first one reaches from 1 to 3 inches across and
// up to a height of 8.5, so its corner is at 101.6 and 1.5 times 101.6 = 152.4, both cut to whole
// numbers.
test('shapes stand where they were, and what would show nothing goes', async () => {
  const shapes = [
    box(1, [2, 8, 2, 1], `${outline}<Text>Box\n</Text>`),
    box(2, [5, 5, 1, 1], '<Text>Only text</Text>'),
    box(3, [6, 6, 1, 1]),
  ];
  // The third box has neither an outline nor a text, so no cell may come of it.
  const [[first, text, ...others]] = await open({ pages: [{ shapes: shapes.join('') }] });
  expect(boundsOf(first)).toEqual([101, 152, 203, 101]);
  expect(first.getAttribute('label')).toBe('Box');
  expect(first.getStyle()).toContain('strokeWidth=1;');
  expect(text.getStyle()).toMatch(/fillColor=none.*strokeColor=none|strokeColor=none.*fillColor=none/);
  expect(others).toHaveLength(0);
});

test('shapes turn about their pin, cells about their centre', async () => {
  // The middle is (1, 0.5) away from the pin. A quarter turn to the left makes that (-0.5, 1),
  // which puts it at (4.5, 6) on the page.
  const turned = `<Shape ID="1" Type="Shape">${cells({ PinX: 5, PinY: 5, Width: 2, Height: 1, LocPinX: 0, LocPinY: 0, Angle: Math.PI / 2 })}${outline}</Shape>`;
  const [[cell]] = await open({ pages: [{ shapes: turned }] });
  // The shape stands upright to the left of its pin and above it: its middle is at 4.5 by 4 inches from the top.
  const [x, y, width, height] = boundsOf(cell);
  // A cell keeps its unturned width and height and turns about its own centre, so the centre is
  // what can be compared with the drawing; the corner can't.
  expect({ x: x + width / 2, y: y + height / 2 }).toEqual(near(4.5 * 101.6, 4 * 101.6));
});

// The line is drawn between the two boxes and has to come out second, or it would cover or be
// covered by the wrong shapes. Both pages use the same shape IDs, so an end that found its shape
// on the other page would fail here.
test('connectors hold on to their shapes and stay between the others', async () => {
  const shapes = [box(1, [1, 9, 1, 1], outline), line(2, [1, 8, 5, 5]), box(3, [5, 5, 1, 1], outline)];
  const connects = glue(2, 'BeginX', 1) + glue(2, 'EndX', 3);
  const drawing = { shapes: shapes.join(''), connects };
  // The second page shows whether pages disturb each other.
  for (const [first, edge, last] of await open({ pages: [drawing, drawing] })) {
    expect([edge.source, edge.target]).toEqual([first, last]);
  }
});

test('a line that draws its arrowhead itself has one, and its text in the middle, also in a turned group', async () => {
  // Makes an outline from its corners: the first moves the pen, the others draw lines to them,
  // with row numbers from 1.
  const figure = (index: number, ...corners: [x: number, y: number][]): string => {
    const rows = corners.map(
      ([x, y], i) => `<Row T="${i ? 'LineTo' : 'MoveTo'}" IX="${i + 1}">${cells({ X: x, Y: y })}</Row>`,
    );
    return `<Section N="Geometry" IX="${index}">${rows.join('')}</Section>`;
  };
  // A closed triangle with its tip at (4, 0), the end of the line. The stroke in the second
  // section stops at 3.9, where the triangle begins, so neither section alone is the whole arrow.
  const head = figure(0, [3.9, 0.1], [3.9, -0.1], [4, 0], [3.9, 0.1]);
  // The line is 4 long and turned by a quarter to the right about its middle, so it runs straight
  // down through the group from (2, 4) to (2, 0).
  const pin = { PinX: 2, PinY: 2, Width: 4, LocPinX: 2, Angle: -Math.PI / 2, BeginX: 2, BeginY: 4, EndX: 2, EndY: 0 };
  const text = `${cells({ TxtPinX: 2, TxtLocPinX: 2, TxtWidth: 4 })}<Text>calls</Text>`;
  const down = `<Shape ID="2">${cells(pin)}${head}${figure(1, [0, 0], [3.9, 0])}${text}</Shape>`;
  // A replacement by string changes the first match alone. Here that is the type of the outer
  // shape, which has to be a group to hold members; the tests below rely on the same.
  const getGroup = (angle: number): string =>
    box(1, [5, 5, 4, 4], `${cells({ Angle: angle })}<Shapes>${down}</Shapes>`).replace('"Shape"', '"Group"');
  const pages = await open({ pages: [{ shapes: getGroup(0) }, { shapes: getGroup(-Math.PI / 2) }] });
  const edges = pages.map(([group]) => group.children!.find(({ edge }) => edge)!);
  // In the upright group the line goes from the top middle to the bottom middle, 4 inches or 406
  // pixels down. Turned by a quarter to the right, the top becomes the right side, so it runs from
  // right to left.
  expect(edges.map(edge => edge.getGeometry())).toMatchObject([
    { sourcePoint: near(203, 0), targetPoint: near(203, 406) },
    { sourcePoint: near(406, 203), targetPoint: near(0, 203) },
  ]);
  for (const [index, edge] of edges.entries()) {
    const [label] = edge.children!;
    const { offset, width, height } = label.getGeometry()!;
    expect(edge.getStyle()).toContain('endArrow=block');
    // The offset is that of the label's corner, so half its size is added to get its middle, which
    // must lie on the middle of the edge.
    expect([offset!.x + width / 2, offset!.y + height / 2]).toEqual([0, 0].map(place => expect.closeTo(place, -0.5)));
    // The lines point 90 and 180 degrees clockwise from the horizontal. The texts are half a turn
    // further on, at 270 and 0, so that the second doesn't stand on its head.
    expect(label.getStyle()).toContain(['rotation=270', 'rotation=0'][index]);
  }
});

test('texts at the ends of a connector go with it, and lines drawn as figures stay figures', async () => {
  const end = box(4, [0.2, 0.2, 0.2, 0.2], '<Text>0..1</Text>');
  // The pin at (3, 9) less the local pin of (2, 0) puts the origin of the group at (1, 9), exactly
  // where the line begins.
  const place = cells({ PinX: 3, PinY: 9, LocPinX: 2, LocPinY: 0 });
  const association = line(2, [1, 9, 5, 9], `${place}<Shapes>${end}</Shapes>`).replace('"Shape"', '"Group"');
  // Without the Rel prefix the values of the rows count as lengths and not as parts of the size.
  // The shape has BeginX and EndX like a connector, yet these cells alone must not make it an
  // edge.
  const arrow = box(5, [5, 5, 2, 1], cells({ BeginX: 4, EndX: 6 }) + outline.replaceAll('"Rel', '"'));
  const [[edge, figure]] = await open({ pages: [{ shapes: association + arrow }] });
  expect(edge.children![0].getAttribute('label')).toContain('0..1');
  // An x of -1 is the start of the edge. The small text box reaches from 0.1 to 0.3 inches beside
  // and above that point, so its top left corner is 10 to the right and 30 up.
  expect(edge.children![0].getGeometry()).toMatchObject({ x: -1, relative: true, offset: near(10, -30) });
  expect([edge.edge, figure.edge]).toEqual([true, false]);
});

// The second point is in the middle of the right side, at (1.5, 9) on the page, which is where the
// line begins. The other end is glued to nothing, so it keeps its place: (5, 5) gives 508 both
// ways.
test('a connector that is glued to a point stays there', async () => {
  const points = `<Section N="Connection"><Row IX="0">${cells({ X: 0, Y: 0.5 })}</Row><Row IX="1">${cells({ X: 1, Y: 0.5 })}</Row></Section>`;
  const shapes = box(1, [1, 9, 1, 1], outline + points) + line(2, [1.5, 9, 5, 5]);
  const [[, edge]] = await open({ pages: [{ shapes, connects: glue(2, 'BeginX', 1, 'Connections.X2') }] });
  expect(edge.getStyle()).toContain('exitX=1;exitY=0.5;');
  expect(edge.getGeometry()!.targetPoint).toMatchObject({ x: 508, y: 508 });
});

test('a connection point that differs from that of the master has only its own values', async () => {
  const points = (rows: string): string => `<Section N="Connection">${rows}</Section>`;
  const original = points(`<Row IX="0">${cells({ X: 0, Y: 0 })}</Row><Row IX="1">${cells({ X: 0.25, Y: 1 })}</Row>`);
  const masters = [{ name: 'Box', shapes: box(5, [0.5, 0.5, 1, 1], outline + original) }];
  // The row sets X and leaves out Y, which must still come from the master. Y is 1, the upper
  // side, and as exitY counts from the top it becomes 0.
  const changed = points(`<Row IX="1">${cells({ X: 0.75 })}</Row>`);
  const shapes = box(1, [1, 8, 1, 1], changed, 'Master="1"') + line(2, [1.25, 8.5, 5, 9]);
  const [[, edge]] = await open({ pages: [{ shapes, connects: glue(2, 'BeginX', 1, 'Connections.X2') }], masters });
  expect(edge.getStyle()).toContain('exitX=0.75;exitY=0;');
});

// Both lines are glued to the box as a whole, which leaves the choice of the exact point to the
// edge. The first starts inside the box, three quarters across, so this must be written down. The
// second starts at the right side, level with the middle, where the edge would leave anyway, so it
// needs no exit point.
test('ends stay where they were drawn when the edge would go elsewhere', async () => {
  const shapes = box(1, [1, 9, 1, 1], outline) + line(2, [1.25, 9, 5, 5]) + line(3, [1.5, 9, 5, 9]);
  const [[, inside, straight]] = await open({
    pages: [{ shapes, connects: glue(2, 'BeginX', 1) + glue(3, 'BeginX', 1) }],
  });
  expect(inside.getStyle()).toMatch(/exitX=0\.7\d*;exitY=0\.5/);
  expect(straight.getStyle()).not.toContain('exitX');
});

test('lines that run across and down still do so when shapes are moved', async () => {
  // The path goes 4 to the right and then 3 down. With its origin at (1, 8), the corner is at (5,
  // 8), which gives 508 and 203.
  const corner = `<Row T="LineTo" IX="2">${cells({ X: 4, Y: 0 })}</Row><Row T="LineTo" IX="3">${cells({ X: 4, Y: -3 })}</Row>`;
  const place = cells({ PinX: 1, PinY: 8, LocPinX: 0, LocPinY: 0 });
  const bent = line(1, [1, 8, 5, 5], place).replace(/<Row T="LineTo".*<\/Row>/, corner);
  const [[edge, slanted]] = await open({ pages: [{ shapes: bent + line(2, [1, 8, 5, 5]) }] });
  expect(edge.getStyle()).toContain('edgeStyle=orthogonalEdgeStyle');
  expect(edge.getGeometry()!.points).toMatchObject([near(508, 203)]);
  expect(slanted.getStyle()).toContain('edgeStyle=none');
});

test('curves bend as far as their connector reaches', async () => {
  // With 0 for both types, the points in the formula are parts of width and height: (0.5, 0) and
  // (0.5, 1) of 4 by -2 are (2, 0) and (2, -2). From the origin at (1, 9) the control points are
  // thus (3, 9) and (3, 7), with the ends at (1, 9) and (5, 7).
  const curve = `<Row T="MoveTo" IX="1">${cells({ X: 0, Y: 0 })}</Row><Row T="NURBSTo" IX="2">${cells({ X: 4, Y: -2, A: 0, B: 1, C: 0, D: 1, E: 'NURBS(1, 3, 0, 0, 0.5, 0, 0, 1, 0.5, 1, 0, 1)' })}</Row>`;
  const place = cells({ PinX: 3, PinY: 8, LocPinX: 2, LocPinY: -1 });
  const ends = cells({ BeginX: 1, BeginY: 9, EndX: 5, EndY: 7, Width: 4, Height: -2 });
  const shapes = `<Shape ID="1" Type="Shape">${place}${ends}<Section N="Geometry" IX="0">${curve}</Section></Shape>`;
  const [[edge]] = await open({ pages: [{ shapes }] });
  // The points of the edge aren't the control points but lie three quarters of the way to them: 1
  // + 0.75 times 2 is 2.5 inches or 254, and 5 - 0.75 times 2 is 3.5 inches or 355.
  expect(edge.getStyle()).toContain('curved=1');
  // The curve runs through the middle, and level at both ends.
  expect(edge.getGeometry()!.points).toMatchObject([near(254, 101), near(355, 305)]);
});

test('curves of this program keep their points', async () => {
  // This curve has degree 2 and its types are 1, so (2, 0) and (2, -2) are lengths. They must come
  // back unchanged as points of the edge: (3, 9) and (3, 7) on the page, or 305 by 101 and 305 by
  // 305.
  const curve = `<Row T="MoveTo" IX="1">${cells({ X: 0, Y: 0 })}</Row><Row T="NURBSTo" IX="2">${cells({ X: 4, Y: -2, A: 1, B: 1, C: 0, D: 1, E: 'NURBS(2, 2, 1, 1, 2, 0, 0, 1, 2, -2, 0, 1)' })}</Row>`;
  const place = cells({ PinX: 3, PinY: 8, LocPinX: 2, LocPinY: -1 });
  const ends = cells({ BeginX: 1, BeginY: 9, EndX: 5, EndY: 7, Width: 4, Height: -2 });
  const shapes = `<Shape ID="1" Type="Shape">${place}${ends}<Section N="Geometry" IX="0">${curve}</Section></Shape>`;
  const [[edge]] = await open({ pages: [{ shapes }] });
  expect(edge.getGeometry()!.points).toMatchObject([near(305, 101), near(305, 305)]);
});

test('members turn with their group', async () => {
  // The member fills the top left corner of a group that is 4 wide and 2 high.
  const member = box(2, [0.5, 1.5, 1, 1], outline);
  const group = (angle: number): string => {
    const content = `${cells({ Angle: angle })}<Shapes>${member}</Shapes>`;
    return box(1, [5, 5, 4, 2], content).replace('Type="Shape"', 'Type="Group"');
  };
  const [[upright], [turned]] = await open({
    pages: [{ shapes: group(0) }, { shapes: group(Math.PI / 2) }],
  });
  expect(boundsOf(upright)).toEqual([304, 406, 406, 203]);
  expect(boundsOf(upright.children![0])).toEqual([0, 0, 101, 101]);
  // A quarter to the left takes the top left corner to the bottom left one.
  const [x, y] = boundsOf(turned.children![0]);
  // The group keeps its unturned box of 4 by 2, and the member is placed against that. Its middle
  // is (-1.5, 0.5) from the group's middle and turns to (-0.5, -1.5), which is 1.5 from the left
  // and 2.5 from the top of the box. Half its size less gives 1 and 2 inches, or 101 and 203.
  expect([x, y]).toEqual([expect.closeTo(101, -1), expect.closeTo(203, -1)]);
  expect(turned.children![0].getStyle()).toContain('rotation=270');
});

test('the text of a group stands on its members, exactly in its own area', async () => {
  const content = `<Text>Region</Text><Shapes>${box(2, [1, 1, 1, 1], outline)}</Shapes>`;
  const [[group]] = await open({ pages: [{ shapes: box(1, [5, 5, 4, 2], content).replace('"Shape"', '"Group"') }] });
  // The text has to be the last child, as later children are drawn over earlier ones and the
  // members would hide it.
  const text = group.children!.at(-1)!;
  expect(text.getValue()).toContain('Region');
  expect(text.getStyle()).toMatch(/^text;.*spacing=0;/);
});

test('members that were taken out of a group stay out', async () => {
  const original = box(5, [1, 1, 2, 2], `<Shapes>${box(6, [1, 1, 1, 1], `${outline}<Text>Gone</Text>`)}</Shapes>`);
  const masters = [{ name: 'Group', shapes: original.replace('"Shape"', '"Group"') }];
  // The deleted member is matched to the master's by MasterShape, not by its own ID.
  const removed = '<Shapes><Shape Del="1" MasterShape="6" ID="4294967295"/></Shapes>';
  const shapes = box(1, [1, 1, 2, 2], outline + removed, 'Master="1"').replace('"Shape"', '"Group"');
  const [page] = await openPages({ pages: [{ shapes }], masters });
  // The search covers the whole XML of the page, so the text would be found in whatever cell or
  // layer it had ended up.
  expect(page.xml).not.toContain('Gone');
});

test('pages keep the size of their paper and what shows through them', async () => {
  const sheet = cells({ PageWidth: 11, PageHeight: 8.5 });
  // The first page names the second as its background. The second is therefore no page in the
  // result but a layer with its name, below the main layer.
  const pages = [
    { name: 'Plan', shapes: box(1, [5, 5, 1, 1], outline), sheet, attributes: 'BackPage="1"' },
    { name: 'Frame', shapes: box(1, [5, 0.5, 9, 1], outline), attributes: 'Background="1"' },
  ];
  const found = await openPages({ pages });
  expect(found.map(({ name }) => name)).toEqual(['Plan']);
  // The size of the paper is rounded, not cut: 11 inches are 1117.6 and 8.5 are 863.6.
  expect(found[0].xml).toMatch(/<qzGraphModel[^>]* pageWidth="1118" pageHeight="864"/);
  const [frame, plan] = found[0].layers;
  expect([frame.getValue(), plan.id]).toEqual(['Frame', '1']);
  // Both lie at the foot of their page.
  expect(frame.children![0].getGeometry()!.y).toBeCloseTo(7.5 * 101.6, -0.5);
});

test('hidden layers stay hidden', async () => {
  const layers = ['1', '0'].map(
    (isVisible, index) => `<Row IX="${index}">${cells({ Name: `L${index}`, Visible: isVisible })}</Row>`,
  );
  // The first shape is also in a layer that shows, so it stays in the main layer. The second is in
  // the hidden layer alone and moves into a cell layer that is hidden as well.
  const shapes = ['0;1', '1'].map((member, index) =>
    box(index + 1, [1, 1, 1, 1], outline + cells({ LayerMember: member })),
  );
  const sheet = `<Section N="Layer">${layers.join('')}</Section>`;
  const [page] = await openPages({ pages: [{ shapes: shapes.join(''), sheet }] });
  expect(page.layers.map(layer => [layer.getValue() ?? null, layer.isVisible(), layer.getChildCount()])).toEqual([
    [null, true, 1],
    ['L1', false, 1],
  ]);
});

test('pages in other scales come in the size of the paper', async () => {
  // Four inches in the drawing are one on paper, so a shape 4 wide must come out about 101 wide
  // and not 406.
  const sheet = cells({ PageScale: 1, DrawingScale: 4 });
  const [[cell]] = await open({ pages: [{ shapes: box(1, [4, 8, 4, 4], outline), sheet }] });
  expect(cell.getGeometry()!.width).toBeCloseTo(101.5);
});

test('shapes bring their layers, data and links', async () => {
  // Tags are separated by spaces, so the space in a layer's name becomes an underscore. Names of
  // data are changed in the same way to be valid as attributes: "Cost (EUR)" gives Cost_EUR_.
  const layers = `<Section N="Layer"><Row IX="0">${cells({ Name: 'Main flow' })}</Row><Row IX="1">${cells({ Name: 'Notes' })}</Row></Section>`;
  const data = `<Section N="Property"><Row N="Row_1">${cells({ Label: 'Cost (EUR)', Value: 12 })}</Row></Section>`;
  const link = `<Section N="Hyperlink"><Row IX="0">${cells({ SubAddress: 'Page-2' })}</Row></Section>`;
  const shapes =
    box(1, [1, 1, 1, 1], outline + cells({ LayerMember: '0;1' }) + data + link) + box(2, [1, 1, 1, 1], outline);
  const [[cell, other]] = await open({ pages: [{ shapes, sheet: layers }, {}] });
  expect(cell.getAttribute('tags')).toBe('Main_flow Notes');
  expect(cell.getAttribute('Cost_EUR_')).toBe('12');
  expect(cell.getAttribute('link')).toBe('data:page/id,Page-2');
  // A shape that is in no layer must not get an empty list of tags.
  expect(other.getAttribute('tags')).not.toBe('');
});

test('shapes look like their masters', async () => {
  const masters = [
    {
      name: 'Box',
      shapes: box(
        5,
        [0.5, 0.5, 1, 1],
        `${outline}<Text>Master</Text>${cells({ FillPattern: 1, FillForegnd: '#ff0000' })}`,
      ),
    },
  ];
  // The shape has no outline, text or fill of its own, so all that is checked below must come from
  // the master. The number refers to the master and not to the shape with ID 5 inside it.
  const shapes = box(1, [1, 1, 1, 1], '', 'Master="1"');
  const [[cell]] = await open({ pages: [{ shapes }], masters });
  expect(cell.getStyle()).toContain('fillColor=#ff0000');
  expect(cell.getAttribute('label')).toContain('Master');
});

test('further formats of a text say only in what they differ from the usual one', async () => {
  const format = (values: Record<string, string | number>, index = 0): string =>
    `<Row IX="${index}">${cells(values)}</Row>`;
  const styles = `<StyleSheet ID="1"><Section N="Character">${format({ Size: 0.25 })}</Section></StyleSheet>`;
  // The second format sets a colour and nothing else. Its size must come from the style sheet,
  // where 0.25 inches are 25.4 pixels, just as for the first words.
  const content = `<Section N="Character">${format({ Color: '#ff0000' }, 1)}</Section><Text>Now <cp IX="1"/>or never</Text>`;
  const [[cell]] = await open({ pages: [{ shapes: box(1, [1, 1, 1, 1], content, 'TextStyle="1"') }], styles });
  expect(cell.getAttribute('label').match(/font-size:[^;]*/g)).toEqual(['font-size:25.4px', 'font-size:25.4px']);
});

/** A lane, or what is drawn like one, by the box that it fills and that of its title. */
const titled = (id: number, name: string, [x, y, width, height]: number[], title: number[], text: string): string => {
  // The bar takes the number after the given one, so callers must leave a gap between theirs. Its
  // box is measured from the lower left corner of the lane, not from the page.
  const bar = box(id + 1, title as [number, number, number, number], `${outline}<Text>${text}</Text>`);
  const drawing = `${outline}<Shapes>${bar}</Shapes>`;
  return box(id, [x, y, width, height], drawing, `NameU="${name}.${id}"`).replace('"Shape"', '"Group"');
};

const pool = titled(10, 'CFF Container', [5, 5, 8, 4.4], [4, 4.2, 8, 0.4], 'Order');
/**
 * The pool reaches from 2.8 to 7.2 in height, with its title in the uppermost 0.4. The lanes fill
 * the rest: Client from 4.8 to 6.8 and Shop from 2.8 to 4.8. That places Ask, at height 6, in the
 * first and Send, at 4, in the second.
 */
const lanes = [
  titled(20, 'Swimlane', [5, 5.8, 8, 2], [0.2, 1, 0.4, 2], 'Client'),
  titled(30, 'Swimlane', [5, 3.8, 8, 2], [0.2, 1, 0.4, 2], 'Shop'),
];
const steps = [box(1, [2, 6, 1, 1], `${outline}<Text>Ask</Text>`), box(2, [7, 4, 1, 1], `${outline}<Text>Send</Text>`)];
const shop = {
  shapes: [pool, ...lanes, ...steps, line(3, [2.5, 6, 6.5, 4])].join(''),
  connects: glue(3, 'BeginX', 1) + glue(3, 'EndX', 2),
};

test('lanes come with the steps that stand in them, and as the lanes of their pool', async () => {
  const [[order, ...others]] = await open({ pages: [shop] });
  expect([order.getAttribute('label'), others]).toEqual(['Order', []]);
  const [client, seller, edge] = order.children!;
  // Lanes start below the title of 0.4 inches, at 40, and are 2 inches or 203 high, so the second
  // starts at 243.
  expect([client, seller].map(lane => [lane.getAttribute('label'), boundsOf(lane)])).toEqual([
    ['Client', [0, 40, 812, 203]],
    ['Shop', [0, 243, 812, 203]],
  ]);
  expect([client, seller].map(lane => lane.children!.map(step => step.getAttribute('label')))).toEqual([
    ['Ask'],
    ['Send'],
  ]);
  expect(boundsOf(client.children![0])).toEqual([51, 30, 101, 101]);
  // The steps have moved into their lanes, but the edge must still hold on to them. As it joins
  // two lanes, it is a child of the pool.
  expect([edge.source, edge.target]).toEqual([client.children![0], seller.children![0]]);
  expect(order.getStyle()).toContain('childLayout=stackLayout');
});

test('titles of lanes are bold only when they were', async () => {
  const [[order]] = await open({ pages: [{ ...shop, shapes: shop.shapes.replace('Client', 'R&amp;D') }] });
  // The style has to state 0 outright; leaving the entry out wouldn't pass.
  expect(order.children![0].getStyle()).toContain('fontStyle=0');
});

test('titles of lanes are as deep as on the paper', async () => {
  const sheet = cells({ PageScale: 1, DrawingScale: 4 });
  const [[order]] = await open({ pages: [{ ...shop, sheet }] });
  // At a scale of 1 to 4 the lane's 2 inches become 0.5, about 51 pixels, and the title's 0.4
  // become 0.1, or 10.
  expect([order.children![0].getGeometry()!.height, order.getStyle()]).toEqual([
    expect.closeTo(51, -0.5),
    expect.stringContaining('startSize=10;'),
  ]);
});

test('lanes without a pool get one', async () => {
  // The pool and the connector are gone from the shapes, but the connects of the shop still name
  // the connector; entries without a shape must do no harm.
  const [[pool, ...others]] = await open({ pages: [{ ...shop, shapes: [...lanes, ...steps].join('') }] });
  expect([pool.children!.map(cell => cell.getAttribute('label')), others]).toEqual([['Client', 'Shop'], []]);
});

test('lanes that are divided into phases become a table', async () => {
  // The phases part the pool at 5 inches across. Ask, at 2, is in the first and Send, at 7, in the
  // second.
  const phases = [
    titled(40, 'Phase', [3, 5, 4, 4.4], [2, 4.2, 4, 0.4], 'First'),
    titled(50, 'Phase', [7, 5, 4, 4.4], [2, 4.2, 4, 0.4], 'Then'),
  ];
  const [[table, ...others]] = await open({ pages: [{ ...shop, shapes: shop.shapes + phases.join('') }] });
  expect([table.getStyle(), others]).toEqual([expect.stringContaining('childLayout=tableLayout'), []]);
  // Lanes are rows and phases are columns, so two of the four cells stay empty. The filter leaves
  // out the connector, which is a child of the table too.
  const texts = table
    .children!.filter(row => row.vertex)
    .map(row => row.children!.map(cell => cell.children?.[0]?.getAttribute('label')));
  expect(texts).toEqual([
    ['Ask', undefined],
    [undefined, 'Send'],
  ]);
  expect(table.children![0].children!.map(cell => cell.getAttribute('label'))).toEqual(['First', 'Then']);
});

test('other containers keep their drawing and take what stands in them', async () => {
  // The name of this shape says nothing about containers; the user cell is what makes it one. The
  // section must go before the members, hence the replacement at the first Shapes element.
  const structure = `<Section N="User"><Row N="msvStructureType">${cells({ Value: 'Container' })}</Row></Section>`;
  const frame = titled(10, 'Classic', [5, 5, 8, 6], [4, 5, 6, 1], 'Area').replace('<Shapes>', `${structure}<Shapes>`);
  const [[area, ...others]] = await open({ pages: [{ shapes: frame + steps.join('') }] });
  expect(others).toEqual([]);
  expect(area.children!.map(cell => cell.getAttribute('label'))).toEqual(['Area', 'Ask', 'Send']);
  // The title bar belongs to the drawing of the container and is marked as a part of it, unlike
  // the steps that were taken in.
  expect(area.children![0].getStyle()).toContain('part=1');
});

test('stencils become a library', async () => {
  const masters = ['One', 'Two'].map(name => ({ name, shapes: box(5, [3, 3, 1, 2], outline) }));
  // The ending of the file's name decides between a library and a drawing, whether in capitals or,
  // as in the last line, followed by a query.
  const text = await convert(createVsdx({ masters }, 'shapes.VSSX'));
  const entries = JSON.parse(/^<qzlibrary>(.*)<\/qzlibrary>$/.exec(text)![1]);
  expect(entries.map(({ title, w, h }: any) => [title, w, h])).toEqual([
    ['One', 101, 203],
    ['Two', 101, 203],
  ]);
  // The stencil was drawn around (3, 3), but in the library it must start at its own corner.
  expect(boundsOf(readModel(entries[0].xml).getCell('1')!.children![0])).toEqual([0, 0, 101, 203]);
  expect(await convert(createVsdx({}, 'x.vsx?dl=1'))).toBe('<qzlibrary>[]</qzlibrary>');
});

test('a damaged part costs only itself', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const parts = { 'visio/media/image1.png': new Uint8Array(500).fill(7), 'visio/theme/theme1.xml': '<broken' };
  const file = createVsdx({ pages: [{ shapes: box(1, [1, 1, 1, 1], outline) }], parts });
  const bytes = new Uint8Array(await file.arrayBuffer());
  // The first byte of the picture's data: its name stands right before it.
  const name = strToU8('visio/media/image1.png');
  const start = bytes.findIndex((_, index) => name.every((byte, offset) => bytes[index + offset] === byte));
  // Deflate has no kind of block for a first byte of 255, so compressed data that starts with it
  // can't be unpacked. The rest of the package stays intact.
  bytes.fill(255, start + name.length, start + name.length + 4);
  expect(await convert(new File([bytes], 'a.vsdx'))).toMatch(/<diagram name="Page-1" id="Page-1">[^<]+<\/diagram>/);
});

test('the user is told of pages that cannot be read', async () => {
  const file = createVsdx({ pages: [{ name: 'First' }, { name: 'Second' }], parts: {} });
  const entries = unzipSync(new Uint8Array(await file.arrayBuffer()));
  // The elements aren't closed, so the XML of this page can't be parsed while the first page
  // remains readable.
  entries['visio/pages/page2.xml'] = strToU8('<PageContents><Shapes>');
  const alert = vi.fn();
  await new Promise((resolve, reject) =>
    EditorUi.prototype.doImportVisio.call({ alert } as any, new File([zipSync(entries)], 'a.vsdx'), resolve, reject),
  );
  // The message may come after the import has called back, so the test waits for it instead of
  // checking at once.
  await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());
});

test('a package that would fill the memory is turned down at once', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const bytes = new Uint8Array(await createVsdx({ parts: { 'visio/media/a.png': new Uint8Array(9) } }).arrayBuffer());
  // The view shares its memory with bytes, so what is written through it changes the package. It
  // looks for the signature of a directory entry, whose size after unpacking is 24 bytes further
  // on, low byte first, and sets that to 1 GiB. The real content is tiny, so the import has to go
  // by the stated sizes.
  const view = new DataView(bytes.buffer);
  // Each entry of the list at the end tells the size of its content.
  for (let at = 0; at < bytes.length - 28; at++)
    if (view.getUint32(at) === 0x504b0102) view.setUint32(at + 24, 2 ** 30, true);
  await expect(convert(new File([bytes], 'a.vsdx'))).rejects.toThrow();
});

test('packages may have prefixes before the names of elements, and paths of another system', async () => {
  const shapes = box(1, [2, 8, 2, 1], `${outline}<Text>Box</Text>`);
  const parts = unzipSync(new Uint8Array(await createVsdx({ pages: [{ shapes }] }).arrayBuffer()));
  const entries = Object.entries(parts).map(([path, bytes]) => {
    const text = strFromU8(bytes);
    // Names of elements get the prefix in opening and closing tags, while the XML declaration is
    // left out, as a question mark follows its bracket. The namespace must be bound to the same
    // prefix, or the XML would be invalid.
    const prefixed = text.replace(/(<\/?)(?=\w)/g, '$1v:').replace(' xmlns=', ' xmlns:v=');
    return [path.replaceAll('/', '\\'), strToU8(path.endsWith('.rels') ? text : prefixed)];
  });
  const text = await convert(new File([zipSync(Object.fromEntries(entries))], 'test.vsdx'));
  expect(Graph.decompress(qzUtils.parseXml(text).documentElement.textContent)).toContain('Box');
});

test('what is no drawing is reported once', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await expect(convert(new File(['text'], 'a.vsdx'))).rejects.toBeDefined();
  const empty = createVsdx({ parts: { 'visio/document.xml': strToU8('<broken') } });
  await expect(convert(empty)).rejects.toThrow();
});

test('users are told which parts of a damaged drawing are missing', async () => {
  // The list of relationships has an entry for the first page alone, so the second can't be found.
  // The first page has a shape whose master doesn't exist. Both must be told in one message, and
  // both pages must still be in the result.
  const rels = '<Relationships><Relationship Id="rId1" Type="x/page" Target="page1.xml"/></Relationships>';
  const file = createVsdx({
    pages: [{ shapes: box(1, [1, 1, 1, 1], outline, 'Master="9"') }, { name: 'Plan' }],
    parts: { 'visio/pages/_rels/pages.xml.rels': rels },
  });
  const alert = vi.fn();
  const text = await new Promise<string>((resolve, reject) =>
    EditorUi.prototype.doImportVisio.call({ alert } as unknown as EditorUi, file, resolve, reject),
  );
  expect(text.match(/<diagram /g)).toHaveLength(2);
  await vi.waitFor(() => expect(alert).toHaveBeenCalledWith(expect.stringMatching(/unreadPages.*\n.*unreadShapes/s)));
});

// The first two values of a row serve the title alone; the others are the style sheets and whether
// the colour is expected. A ThemeIndex of 0 in a style sheet turns the theme off, while a document
// that says nothing gets its first theme.
test.each([
  ['the first theme of the document', 'a choice of their own', '', true],
  ['none', 'a theme', `<StyleSheet ID="0">${cells({ ThemeIndex: 0 })}</StyleSheet>`, false],
])('pages have %s without %s', async (_theme, _choice, styles, isThemed) => {
  const color = '<a:srgbClr val="4472C4"/>';
  const variants = `<vt:variationClrSchemeLst><vt:variationClrScheme><vt:varColor1>${color}</vt:varColor1></vt:variationClrScheme></vt:variationClrSchemeLst>`;
  // The two empty elements put the variants in third place in the list. The same colour stands in
  // accent1 too, so the test doesn't depend on which of them is read.
  const scheme = `<a:accent1>${color}</a:accent1><a:extLst><a:ext/><a:ext/><a:ext>${variants}</a:ext></a:extLst>`;
  const theme = `<a:theme xmlns:a="a" xmlns:vt="vt"><a:themeElements><a:clrScheme>${scheme}</a:clrScheme></a:themeElements></a:theme>`;
  const content = `${cells({ FillForegnd: 'Themed', FillPattern: 1, QuickStyleFillColor: 100 })}${outline}`;
  const [[shape]] = await open({ pages: [{ shapes: box(1, [1, 1, 1, 1], content) }], styles, theme });
  expect(shape.style?.includes('4472C4')).toBe(isThemed);
});

test('a loose line is where its outline is, when its ends say otherwise', async () => {
  // The origin is at (2, 2), so the outline runs level from (2, 3) to (4, 3), while the ends
  // describe a slanted line. The outline wins: 7 inches from the top are 711 for both points.
  const place = { PinX: 3, PinY: 3, Width: 2, Height: 2, LocPinX: 1, LocPinY: 1 };
  const ends = { BeginX: 2, BeginY: 4, EndX: 4, EndY: 2 };
  const rows = [
    [0, 1],
    [2, 1],
  ].map(([x, y], index) => `<Row T="${index ? 'LineTo' : 'MoveTo'}" IX="${index + 1}">${cells({ X: x, Y: y })}</Row>`);
  const content = `${cells({ ...place, ...ends })}<Section N="Geometry" IX="0">${rows.join('')}</Section>`;
  const [[edge]] = await open({ pages: [{ shapes: `<Shape ID="1" Type="Shape">${content}</Shape>` }] });
  const { sourcePoint, targetPoint } = edge.getGeometry()!;
  expect([sourcePoint, targetPoint]).toMatchObject([
    { x: 203, y: 711 },
    { x: 406, y: 711 },
  ]);
});

test('long texts keep to their own area in the shape, and nothing of them is cut off', async () => {
  const text = '<Text>A text of several lines in the middle of a decision</Text>';
  // The text area is 1 inch wide in the middle of a shape of 2, which leaves half an inch, about
  // 50 pixels, on each side. The shape is just 0.3 high, so an overflow setting could cut off
  // lines.
  const shapes = box(1, [2, 2, 2, 0.3], `${cells({ TxtWidth: 1, TxtPinX: 1, TxtLocPinX: 0.5 })}${outline}${text}`);
  const [[shape]] = await open({ pages: [{ shapes }] });
  expect(shape.style).toMatch(/spacingLeft=49.*spacingRight=49/);
  expect(shape.style).not.toContain('overflow');
});

test('a title in the middle above a list at the left has all of the shape for both', async () => {
  // The first paragraph is centred and the second is at the left, so no single alignment of the
  // cell suits both. The label takes the full width, and the margin of 0.1 inches becomes a
  // padding of 10 pixels inside it.
  const rows = [1, 0].map((align, index) => `<Row IX="${index}">${cells({ HorzAlign: align })}</Row>`);
  const text = '<Text><pp IX="0"/>Order\n<pp IX="1"/>number\ntotal</Text>';
  const content = `<Section N="Paragraph">${rows.join('')}</Section>${cells({ LeftMargin: 0.1 })}${outline}${text}`;
  const [[shape]] = await open({ pages: [{ shapes: box(1, [2, 2, 2, 1], content) }] });
  expect(shape.style).toContain('overflow=width');
  expect(shape.getAttribute('label')).toMatch(/^<div style="padding:0px 0px 0px 10px">/);
});

test('a frame stands for a picture that nobody can read, and users are told how many there are', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const rels = '<Relationships><Relationship Id="rId1" Type="x/image" Target="../media/image1.emf"/></Relationships>';
  // The relationship leads to a part that exists, so the picture is found; what fails is reading
  // its content.
  const parts = { 'visio/pages/_rels/page1.xml.rels': rels, 'visio/media/image1.emf': new Uint8Array(99) };
  const file = createVsdx({
    pages: [{ shapes: box(1, [1, 1, 1, 1], '<ForeignData><Rel r:id="rId1"/></ForeignData>') }],
    parts,
  });
  const alert = vi.fn();
  const text = await new Promise<string>((resolve, reject) =>
    EditorUi.prototype.doImportVisio.call({ alert } as unknown as EditorUi, file, resolve, reject),
  );
  const model = readModel(qzUtils.parseXml(text).getElementsByTagName('diagram')[0].textContent);
  expect(model.getCell('1')!.children![0].style).toContain('dashed=1');
  await vi.waitFor(() => expect(alert).toHaveBeenCalledWith(expect.stringContaining('unreadPictures')));
});

test('a text that runs from right to left does so, and wide lines stay wide', async () => {
  const format = (values: Record<string, number>): string =>
    `${outline}<Section N="Paragraph"><Row IX="0">${cells(values)}</Row></Section><Text>Text</Text>`;
  // Negative line spacing is a share of the size of the letters: -2 gives 200%. As -1.2 is the
  // usual spacing, the last text needs no format and its label stays plain.
  const formats: Record<string, number>[] = [{ Flags: 1 }, { SpLine: -2 }, { SpLine: -1.2 }];
  const shapes = formats.map((values, i) => box(i + 1, [2, 2 * i + 1, 2, 1], format(values)));
  const [page] = await open({ pages: [{ shapes: shapes.join('') }] });
  const [arabic, wide, usual] = page.map(cell => cell.getAttribute('label'));
  expect(arabic).toContain('direction:rtl');
  expect(wide).toContain('line-height:200%');
  expect(usual).toBe('Text');
});
