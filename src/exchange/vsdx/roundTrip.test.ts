/*
 * Draws cells in an editor window, exports them as a package, imports that package and compares
 * the cells that come out with those that went in. Every test goes through `writeAndRead`, which
 * destroys the window at its end, so the cells to check are those of the returned model and not of
 * the graph. The model holds cells only; what belongs to the page as a whole is read from `page`,
 * which each run overwrites. Cells are mostly found by label, or by style or kind where the trip
 * rewrites the label.
 */
import { expect, test, vi } from 'vitest';
import { qzCodec } from '../../core/io/qzCodec';
import type { qzCell } from '../../core/model/qzCell';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { drawingSettings } from '../../editor/graph/drawingSettings';
import { openWindow } from '../../editor/ui/openWindow.testing';
import { VsdxExport } from './export/VsdxExport';
import '../../editor/pages';
import '../../editor/shapes';
import './import';

/** What was read last. */
let page: Element;

/** Writes the open page as a package and gives the model that comes of reading it. */
async function writeAndRead({ ui, graph }: ReturnType<typeof openWindow>): Promise<qzGraphModel> {
  // Some tests set points, the background or the use of formulas directly, without a change of the
  // model that the view would notice. The view has to catch up before it is exported.
  graph.refresh();
  const data = await new Promise<string>(resolve => {
    // Takes the place of the window's own saving, so that the content ends up in the promise. If
    // the export never gets as far as saving, the promise stays open and the test runs into its
    // time limit.
    const saveData = (_name: string, _format: string, content: string): void => resolve(content);
    new VsdxExport(Object.assign(ui, { saveData })).exportCurrentDiagrams();
  });
  // The content is base64. `atob` gives one character for each byte, and these must be copied as
  // numbers: a string given to `File` would be written as UTF-8, which makes two bytes of each one
  // above 127.
  const file = new File([Uint8Array.from(atob(data), character => character.charCodeAt(0))], 'a.vsdx');
  const text = await new Promise<string>((resolve, reject) => ui.doImportVisio(file, resolve, reject));

  const diagram = qzUtils.parseXml(text).getElementsByTagName('diagram')[0];
  // The import gives a file whose diagram is packed text, so there are two documents to parse: the
  // outer one and the one inside of the diagram.
  const document = qzUtils.parseXml(Graph.decompress(diagram.textContent));
  page = document.documentElement;
  const model = new qzGraphModel();
  new qzCodec(document).decode(page, model);
  ui.destroy();
  return model;
}

/**
 * Takes the first match, so labels must be unique within a test. It sees only cells whose value is
 * an element with a label; if there is none, the result is undefined in spite of its type, and the
 * test fails where it uses it.
 */
const find = (model: qzGraphModel, label: string): qzCell =>
  Object.values(model.cells!).find(cell => cell.getAttribute('label') === label)!;

test('what has been written as a package comes back', async () => {
  const window = openWindow();
  const { graph } = window;
  const parent = graph.getDefaultParent();
  const first = graph.insertVertex(parent, null, 'One', 40, 60, 120, 60, 'whiteSpace=wrap;html=1;fillColor=#d5e8d4;');
  const second = graph.insertVertex(parent, null, 'Two', 300, 200, 80, 80, 'ellipse;html=1;rotation=30;');
  const edge = graph.insertEdge(parent, null, 'goes', first, second, 'edgeStyle=none;html=1;endArrow=classic;');
  // A bend in the line, written straight into the geometry. It must come back in the coordinates
  // of the page, as both ends are in the default layer.
  edge.getGeometry()!.points = [new qzPoint(340, 90)];
  graph.insertVertex(first, null, 'In', 10, 10, 20, 20);

  const model = await writeAndRead(window);
  const [one, two, goes, inside] = ['One', 'Two', 'goes', 'In'].map(label => find(model, label));
  // The outline of a cell with others inside is one of them.
  expect(one.getParent()!.getGeometry()).toMatchObject({ x: 40, y: 60, width: 120, height: 60 });
  expect(one.getStyle()).toMatch(/shape=rectangle;fillColor=#d5e8d4;strokeColor=#000000;strokeWidth=1;/);
  expect(one.getStyle()).toContain('fontSize=12;');
  // "In" was a child of "One" and is now its sibling in the group. The group lies at 40, 60 as
  // "One" did, so the distance of 10 from its left side is still the same number.
  expect([inside.getParent(), inside.getGeometry()!.x]).toEqual([one.getParent(), 10]);
  expect(two.getGeometry()).toMatchObject({ x: 300, y: 200, width: 80, height: 80 });
  expect(two.getStyle()).toMatch(/shape=ellipse;.*rotation=30;/);
  // The edge must be tied to the outline "One" itself, not to the group around it.
  expect([goes.source, goes.target]).toEqual([one, two]);
  expect(goes.getGeometry()!.points).toMatchObject([{ x: 340, y: 90 }]);
  expect(goes.getStyle()).toContain('endArrow=classic;');
});

test('pools, lanes and classes come back as these, in colours that were changed meanwhile', async () => {
  const window = openWindow();
  const { graph } = window;
  const parent = graph.getDefaultParent();
  const poolStyle =
    'swimlane;childLayout=stackLayout;resizeParent=1;horizontalStack=0;horizontal=0;startSize=20;html=1;';
  const laneStyle = 'swimlane;horizontal=0;startSize=24;fillColor=#dae8fc;html=1;';
  const pool = graph.insertVertex(parent, null, 'Pool', 40, 60, 400, 200, poolStyle);
  // The title of the pool takes a strip of 20 at its left, so the lane starts at 20 and has 400 -
  // 20 = 380 for its width.
  const lane = graph.insertVertex(pool, null, 'Lane', 20, 0, 380, 200, laneStyle);
  const step = graph.insertVertex(lane, null, 'Step', 50, 40, 80, 40, 'html=1;');
  const next = graph.insertVertex(lane, null, 'Next', 200, 40, 80, 40, 'html=1;');
  graph.insertEdge(lane, null, 'goes', step, next, 'html=1;');

  const model = await writeAndRead(window);
  const names = ['Pool', 'Lane', 'Step'].map(label => find(model, label));
  // Each cell is asked for the label of its parent: the pool lies in a layer without one, the lane
  // in the pool and the step in the lane.
  expect(names.map(cell => cell.getParent()!.getAttribute('label') ?? '')).toEqual(['', 'Pool', 'Lane']);
  // These are compared as whole strings, unlike the styles in the first test, so even the order of
  // the entries has to survive.
  expect(names.slice(0, 2).map(cell => cell.getStyle())).toEqual([poolStyle, laneStyle]);
  expect(names[1].getGeometry()).toMatchObject({ x: 20, y: 0, width: 380, height: 200 });
  // The order of children is the order of painting, and the edge has to stay in the lane with the
  // cells that it joins.
  expect(names[1].children!.map(cell => cell.getAttribute('label'))).toEqual(['Step', 'Next', 'goes']);
});

test('a plain text in a class shows no markup', async () => {
  const window = openWindow();
  const { graph } = window;
  const style = 'swimlane;childLayout=stackLayout;startSize=26;html=1;';
  const person = graph.insertVertex(null, null, 'Person', 0, 0, 160, 86, style);
  // This style has no `html=1`, so the angle brackets are letters of the text and not a tag.
  graph.insertVertex(person, null, '+ greet(Map<String>)', 0, 26, 160, 26, 'text;align=left;');
  // Found by its style, because the label comes back in another form than it was written.
  const row = Object.values((await writeAndRead(window)).cells!).find(cell => cell.getStyle()?.startsWith('text;'))!;
  expect(row.getStyle()).toContain('html=1');
  // The row that was read does use markup. Without the escapes, the browser would take the type in
  // brackets for an unknown tag and show nothing of it.
  expect(row.getAttribute('label')).toContain('+ greet(Map&lt;String&gt;)');
});

test('names of classes keep the formats that their markup gives them', async () => {
  const window = openWindow();
  const style = 'swimlane;childLayout=stackLayout;fontStyle=1;html=1;';
  const names = [
    '<i>Shape</i>',
    '<font style="font-size: 20px">Large</font>',
    '<font face="Courier">Code</font>',
    'Usual',
  ];
  for (const [i, name] of names.entries()) window.graph.insertVertex(null, null, name, i * 200, 0, 160, 86, style);
  const model = await writeAndRead(window);
  // Finding the cells by their bare names also shows that the markup is gone from the labels.
  const looks = ['Shape', 'Large', 'Code', 'Usual'].map(name => find(model, name).getStyle());
  // The formats move from the markup into the style. The style has 1 for bold, and italics add 2,
  // which makes 3; size and font are appended as entries of their own. The usual name adds
  // nothing, so its style stays as it was.
  expect(looks).toEqual([
    style.replace('fontStyle=1', 'fontStyle=3'),
    `${style}fontSize=20;`,
    `${style}fontFamily=Courier;`,
    style,
  ]);
});

test('tooltips come back as plain text', async () => {
  const window = openWindow();
  const { graph } = window;
  const shape = graph.insertVertex(null, null, 'Shape', 0, 0, 80, 40);
  graph.setTooltipForCell(shape, 'if <b>a &lt; b</b><br>then');
  // Bold is dropped and the line break becomes a line feed, but the escaped sign stays escaped, so
  // that it can't be mistaken for the start of a tag.
  expect(find(await writeAndRead(window), 'Shape').getAttribute('tooltip')).toBe('if a &lt; b\nthen');
});

test('a folded class comes back with its rows, and unfolds', async () => {
  const window = openWindow();
  const { graph } = window;
  const style = 'swimlane;childLayout=stackLayout;startSize=26;collapsible=1;html=1;';
  const [person, student] = [0, 300].map(x => graph.insertVertex(null, null, `At ${x}`, x, 0, 160, 86, style));
  const row = graph.insertVertex(person, null, '+ name', 0, 26, 160, 60, 'text;html=1;');
  // The edge starts at the row, which is out of sight once the class is folded.
  graph.insertEdge(null, null, 'knows', row, student, 'html=1;');
  graph.foldCells(true, false, [person]);

  const model = await writeAndRead(window);
  const [read, knows] = ['At 0', 'knows'].map(label => find(model, label));
  expect(read.isCollapsed()).toBe(true);
  // The bounds for the other state: a folded class keeps here the size that it gets back when it
  // is unfolded, the 160 by 86 from above.
  expect(read.getGeometry()!.alternateBounds).toMatchObject({ width: 160, height: 86 });
  // The row is no shape of the drawing while the class is folded. Its plain value and its place at
  // 26, right below the title, show that it was kept as a cell.
  expect(read.children!.map(cell => [cell.getValue(), cell.getGeometry()!.y])).toEqual([['+ name', 26]]);
  // The drawing shows the line at the folded class, so that is where it starts now, not at the
  // row.
  expect(knows.source).toBe(read);
});

test('text keeps its distance from the sides when its markup says that', async () => {
  const window = openWindow();
  const { graph } = window;
  const label = '<div style="padding:6px 10px"><p align="center">Order</p><p align="left">total</p></div>';
  const style = 'html=1;whiteSpace=wrap;overflow=width;align=left;verticalAlign=top;';
  graph.insertVertex(graph.getDefaultParent(), null, label, 40, 60, 160, 90, style);
  const model = await writeAndRead(window);
  const [shape] = Object.values(model.cells!).filter(cell => cell.vertex);
  // Left and right must be exactly the 10px of the markup; above and below, any whole number will
  // do.
  expect(shape.getAttribute('label')).toMatch(/^<div style="padding:\d+px 10px \d+px 10px">/);
});

test('raised, lowered and struck letters come back as these, and as large as they were', async () => {
  const window = openWindow();
  const { graph } = window;
  const label = 'x<sup>2</sup> H<sub>2</sub> <s>old</s>';
  graph.insertVertex(graph.getDefaultParent(), null, label, 40, 60, 160, 90, 'html=1;whiteSpace=wrap;');
  const model = await writeAndRead(window);
  const [shape] = Object.values(model.cells!).filter(cell => cell.vertex);
  const text: string = shape.getAttribute('label');
  expect(text.match(/<(sup|sub|s)>\w+/g)).toEqual(['<sup>2', '<sub>2', '<s>old']);
  // One size for all letters: browsers already make raised and lowered ones smaller, so a smaller
  // size in the markup would shrink them twice. Without any size the set is empty, and the test
  // fails as well.
  expect(new Set(text.match(/font-size:[^;]+/g)).size).toBe(1);
});

test('a text that its style strikes and makes pale stays so', async () => {
  const window = openWindow();
  window.graph.insertVertex(null, null, 'Cancelled', 40, 60, 160, 90, 'html=1;fontStyle=8;textOpacity=40;');
  const model = await writeAndRead(window);
  const [shape] = Object.values(model.cells!).filter(cell => cell.vertex);
  // Both formats move from the style into the label: an opacity of 40 per cent is 0.4 there, and
  // the line through the text becomes an element.
  expect(shape.getAttribute('label')).toContain('opacity:0.4"><s>Cancelled</s>');
});

test('folded branches stay in a hidden layer', async () => {
  const window = openWindow();
  const { graph } = window;
  const [root, branch] = ['Root', 'Branch'].map((name, i) => graph.insertVertex(null, null, name, i * 200, 0, 80, 40));
  const edge = graph.insertEdge(null, null, 'leads to', root, branch);
  // Hides the branch together with its edge, as folding a tree does, while the root stays visible.
  for (const cell of [branch, edge]) graph.model.setVisible(cell, false);
  const model = await writeAndRead(window);
  const layer = find(model, 'Branch').getParent()!;
  // The hidden cells are gathered in one layer that is itself hidden, the edge in the same one as
  // the branch.
  expect([layer.isVisible(), model.isLayer(layer), find(model, 'leads to').getParent()]).toEqual([false, true, layer]);
  expect(find(model, 'Root').getParent()!.isVisible()).toBe(true);
});

test('outlines that are not painted stay unseen', async () => {
  const window = openWindow();
  // This path is followed by neither a fill nor a stroke, so it must not show. Only the line
  // below, from 0 to 100 at the bottom, is painted.
  const area = '<path><move x="0" y="0"/><line x="100" y="0"/><line x="100" y="100"/><line x="0" y="0"/></path>';
  const underline = '<path><move x="0" y="100"/><line x="100" y="100"/></path><stroke/>';
  const stencil = `<shape strokewidth="inherit"><foreground>${area}${underline}</foreground></shape>`;
  const style = `shape=stencil(${Graph.compress(stencil)});html=1;`;
  window.graph.insertVertex(null, null, 'Branch', 40, 60, 140, 28, style);
  const look = find(await writeAndRead(window), 'Branch').getStyle()!;
  // The style holds the stencil in packed form; it is unpacked so that the drawing commands
  // themselves are compared, including the path that paints nothing.
  expect(Graph.decompress(/stencil\(([^)]*)\)/.exec(look)![1])).toBe(stencil);
});

test('marks of lists stand before their lines', async () => {
  const window = openWindow();
  const label = '<ul><li>One</li><li>Two<ol><li>Inner</li></ol></li></ul>After';
  window.graph.insertVertex(null, null, label, 40, 60, 160, 90, 'html=1;whiteSpace=wrap;align=left;');
  const model = await writeAndRead(window);
  const [shape] = Object.values(model.cells!).filter(cell => cell.vertex);
  const template = document.createElement('template');
  template.innerHTML = shape.getAttribute('label');
  const lines = [...template.content.querySelectorAll('p')];
  // Lists come back as paragraphs with their marks as text. Each level adds 40px: the inner item
  // is on the second, so it has 80px, and the text after the list has none.
  expect(lines.map(line => [line.textContent, line.style.marginLeft])).toEqual([
    ['• One', '40px'],
    ['• Two', '40px'],
    ['1. Inner', '80px'],
    ['After', '0px'],
  ]);
  // A negative indent pulls the first line to the left, so that the mark stands in the margin and
  // further lines align with the text. The last paragraph has no mark and needs none.
  expect(lines.map(line => Number.parseFloat(line.style.textIndent) < 0)).toEqual([true, true, true, false]);
});

test('paragraphs keep their distance from each other', async () => {
  const window = openWindow();
  const label =
    '<h3 style="margin: 0">Title</h3><ul style="margin: 12px 0 0"><li>One</li><li>Two</li></ul>After<br>all';
  window.graph.insertVertex(null, null, label, 40, 60, 160, 90, 'html=1;whiteSpace=wrap;align=left;');
  const model = await writeAndRead(window);
  const [shape] = Object.values(model.cells!).filter(cell => cell.vertex);
  const template = document.createElement('template');
  template.innerHTML = shape.getAttribute('label');
  const lines = [...template.content.querySelectorAll('p')];
  // Four paragraphs, not five: the break in the last text starts a new line but no paragraph. The
  // 12px above the list go to its first item only.
  expect(lines.map(line => line.style.marginTop)).toEqual(['0px', '12px', '0px', '0px']);
});

test('formulas are pictures for other programs, and formulas again in this one', async () => {
  // Stands in for the typesetting: it puts a short text where the formula was, which can be told
  // from the source.
  const typeset = vi.fn((element: Element): void => {
    element.textContent = element.textContent!.replace(/\$\$.*\$\$/, 'x²');
  });
  drawingSettings.MathJaxRender = typeset;
  const window = openWindow();
  window.graph.mathEnabled = true;
  const style = 'html=1;whiteSpace=wrap;fillColor=#d5e8d4;';
  window.graph.insertVertex(null, null, 'Area: $$x^2$$', 40, 60, 160, 90, style);
  const model = await writeAndRead(window);
  const [shape] = Object.values(model.cells!).filter(cell => cell.vertex);
  // The label has to be the source again and not what the typesetting made of it, and the picture
  // must not turn up as a child.
  expect([shape.getAttribute('label'), shape.getStyle(), shape.children ?? []]).toEqual(['Area: $$x^2$$', style, []]);
  // Without this, the test would also pass if the formula had been written as ordinary text.
  expect(typeset).toHaveBeenCalled();
});

test('texts from right to left and the colour of the page stay', async () => {
  const window = openWindow();
  const { graph } = window;
  graph.background = '#1e293b';
  const label = '<ul dir="rtl" style="text-align:start"><li>אחד</li></ul>';
  graph.insertVertex(null, null, label, 40, 60, 160, 90, 'html=1;whiteSpace=wrap;');
  const model = await writeAndRead(window);
  const vertices = Object.values(model.cells!).filter(cell => cell.vertex);
  // Exactly one vertex: the shape that paints the paper must not come back as a cell. In a text
  // from right to left, the start is the right side, so the alignment and the 40px of the list are
  // both there.
  expect(vertices.map(cell => cell.getAttribute('label'))).toEqual([
    expect.stringMatching(/text-align:right;.*margin-right:40px;.*direction:rtl/),
  ]);
  expect(page.getAttribute('background')).toBe('#1e293b');
});
