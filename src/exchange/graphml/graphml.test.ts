/*
 * Runs small GraphML documents through the codec and checks the cells that come out. The helpers
 * at the top build the documents: node and edge write single elements, graphOf and documentOf wrap
 * them with the shared keys. Most checks on cells go through read, which converts a document,
 * parses its first page and decodes that into a new graph. Cells are then found by their labels,
 * which is why node uses the id as label.
 */
import { expect, test, vi } from 'vitest';
import { qzCodec } from '../../core/io/qzCodec';
import type { qzCell } from '../../core/model/qzCell';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { qzGraphMlCodec } from './qzGraphMlCodec';
import { setDashes } from './tables/dashes';
import { addFontStyle } from './tables/fontStyles';

/**
 * Data elements in the tests refer to these ids, so an id changed here has to change in them too.
 */
const keys =
  '<key id="d0" for="node" yfiles.type="nodegraphics"/><key id="d1" for="edge" yfiles.type="edgegraphics"/>' +
  '<key id="d2" for="port" attr.name="PortLocationParameter"/><key id="d3" for="node" attr.name="NodeGeometry"/>' +
  '<key id="d4" for="node" attr.name="NodeStyle"/><key id="d5" for="node" attr.name="UserTags"/>' +
  '<key id="d6" for="edge" attr.name="EdgeGeometry"/><key id="d9" attr.name="SharedData"/>';
/**
 * The prefixes y, x and s have to be declared, or the XML parser would refuse the elements that
 * use them.
 */
const documentOf = (content: string): string =>
  `<graphml xmlns:y="y" xmlns:x="x" xmlns:s="s">${keys}${content}</graphml>`;
const graphOf = (content: string): string => documentOf(`<graph>${content}</graph>`);

/**
 * The result is read right after decode returns, so this only works while decode calls done before
 * that. Failures are thrown on from the callback.
 */
const convert = (xml: string): string => {
  const done = vi.fn();
  new qzGraphMlCodec().decode(xml, done, error => {
    throw error;
  });
  return done.mock.calls[0][0];
};
/** The cells of the first page, by their labels. */
const read = (xml: string): Record<string, qzCell> => {
  const diagram = new DOMParser().parseFromString(convert(xml), 'text/xml').querySelector('diagram')!;
  const graph = new Graph();
  const node = Editor.parseDiagramNode(diagram)!;
  new qzCodec(node.ownerDocument).decode(node, graph.model);
  // Cells without a label go by their style, then by their id. When two share a key, the later one
  // replaces the earlier.
  return Object.fromEntries(Object.values(graph.model.cells!).map(cell => [cell.value || cell.style || cell.id, cell]));
};

/**
 * Further graphics go into the shape through "more"; ports and nested graphs stand beside the data
 * through "inner".
 */
const node = (id: string, x: number, y: number, w = 30, h = 20, more = '', inner = ''): string =>
  `<node id="${id}"><data key="d0"><y:ShapeNode><y:Geometry x="${x}" y="${y}" width="${w}" height="${h}"/>` +
  `<y:NodeLabel>${id}</y:NodeLabel>${more}</y:ShapeNode></data>${inner}</node>`;
/**
 * The ends are fixed, so a document with this edge needs nodes "a" and "b".
 */
const edge = (more: string, attributes = ''): string =>
  `<edge id="e" source="a" target="b" ${attributes}><data key="d1"><y:PolyLineEdge>${more}</y:PolyLineEdge></data></edge>`;
const findEdge = (cells: Record<string, qzCell>): qzCell => Object.values(cells).find(cell => cell.edge)!;

// The graph inside node "a" belongs to the first page and makes none of its own, while the empty
// second graph still does.
test('each graph below the root is a page', () => {
  const nested = node('a', 0, 0, 9, 9, '', `<graph>${node('b', 0, 0)}</graph>`);
  const names = [...convert(documentOf(`<graph>${nested}</graph><graph/>`)).matchAll(/name="([^"]*)"/g)];
  expect(names.map(([, name]) => name)).toEqual(['Page 1', 'Page 2']);
  expect(convert('<graphml/>')).toBe('<?xml version="1.0" encoding="UTF-8"?><qzfile></qzfile>');
});

// The document gives places on the page, cells have them relative to their parent: 100 - 10 = 90
// and 50 - 20 = 30 for the group, 150 - 100 = 50 and 90 - 50 = 40 for the leaf.
test('cells in groups keep their places on the page', () => {
  const inner = node('inner', 100, 50, 99, 99, '', `<graph>${node('leaf', 150, 90)}</graph>`);
  const { inner: group, leaf } = read(graphOf(node('outer', 10, 20, 300, 300, '', `<graph>${inner}</graph>`)));
  expect([group.geometry!.x, group.geometry!.y]).toEqual([90, 30]);
  expect([leaf.geometry!.x, leaf.geometry!.y]).toEqual([50, 40]);
});

// The leaf is 30 by 20 at (120, 50). In the open box at (80, 0) that is (40, 50). The box of 5 by
// 5 is replaced by one around the leaf, 15 + 30 + 15 = 60 wide and 35 + 20 + 15 = 70 high. With
// the content on view, the active box at (100, 0) counts, which gives (20, 50).
test.each([
  ['keeps its open box and its places there', [80, 0, 200, 100], false, true, [200, 100], [40, 50]],
  ['gets an open box around its content when it has no true one', [0, 0, 5, 5], false, true, [60, 70], [15, 35]],
  ['is open when its content is on view', [0, 0, 5, 5], true, false, null, [20, 50]],
])('a closed group %s', (_name, [x, y, w, h], isShown, isClosed, size, place) => {
  const state = (isActive: boolean, box: string): string =>
    `<y:GroupNode><y:Geometry ${box}/><y:NodeLabel>group</y:NodeLabel>` +
    `<y:State closed="${isActive}" innerGraphDisplayEnabled="${isActive && isShown}"/></y:GroupNode>`;
  // The active state is number 1, counted from 0, so the second one is in force.
  const states = `${state(false, `x="${x}" y="${y}" width="${w}" height="${h}"`)}${state(true, 'x="100" y="0" width="90" height="80"')}`;
  const data = `<data key="d0"><y:ProxyAutoBoundsNode><y:Realizers active="1">${states}</y:Realizers></y:ProxyAutoBoundsNode></data>`;
  const cells = read(graphOf(`<node id="g">${data}<graph>${node('leaf', 120, 50)}</graph></node>`));
  const { group, leaf } = cells;
  expect(group.collapsed).toBe(isClosed);
  const bounds = group.geometry!.alternateBounds;
  expect(bounds ? [bounds.width, bounds.height] : null).toEqual(size);
  expect([leaf.geometry!.x, leaf.geometry!.y]).toEqual(place);
});

// A circle takes the shorter side. In 100 by 60 it moves right by (100 - 60) / 2 = 20, but in 60
// by 100 it stays at the top.
test.each([
  ['circle', [0, 0, 100, 60], [20, 0, 60, 60]],
  ['circle', [0, 0, 60, 100], [0, 0, 60, 60]],
  ['ellipse', [0, 0, 100, 60], [0, 0, 100, 60]],
])('the box of the shape "%s"', (shape, [x, y, w, h], box) => {
  const { a } = read(graphOf(node('a', x, y, w, h, `<y:Shape type="${shape}"/>`)));
  const { geometry } = a;
  expect([geometry!.x, geometry!.y, geometry!.width, geometry!.height]).toEqual(box);
});

// Paths count from the middle of a node: 15 to the right of the middle of "a", which is 30 wide,
// is its right border, so exitX=1. The port "p" replaces the entry of the path, and offsets of 0
// leave no keys at all.
test('an edge starts where its path says, unless a port says otherwise', () => {
  const port = '<port name="p"><data key="d2"><y:FreeNodePortLocationModelParameter Ratio="0.5,1"/></data></port>';
  const nodes = node('a', 0, 0) + node('b', 100, 0, 30, 20, '', port);
  const path = '<y:Path sx="15" sy="0" tx="-15" ty="0"/>';
  expect(findEdge(read(graphOf(nodes + edge(path)))).style).toMatch(
    /graphMlID=e;.*exitX=1;exitY=0.5;entryX=0;entryY=0.5/,
  );
  const cells = read(graphOf(nodes + edge(path, 'targetport="p"')));
  expect(findEdge(cells).style).toMatch(/entryX=0.5;entryY=1$/);
  const loose = findEdge(read(graphOf(nodes + edge('<y:Path sx="0" sy="0" tx="0" ty="0"/>'))));
  expect(loose.style).not.toMatch(/exit|entry/);
});

// Along the edge, 0 is its middle, which matches the ratio of 0.5. The distance of 10 stands
// across it, and the test accepts either side.
test('labels of edges keep their distance', () => {
  const label =
    '<y:EdgeLabel>mid<y:ModelParameter><y:SmartEdgeLabelModelParameter ratio="0.5" distance="10" position="right"/>' +
    '</y:ModelParameter></y:EdgeLabel>';
  const { mid } = read(graphOf(node('a', 0, 0) + node('b', 130, 0) + edge(`<y:Path/>${label}`)));
  expect(mid.geometry!.x).toBeCloseTo(0);
  expect(Math.abs(mid.geometry!.y)).toBeCloseTo(10);
});

// The name holds "<" and "é" to show that bound values are escaped and that the image is encoded
// as UTF-8. A binding that finds nothing stays as it was written.
test('templates show the data of their node, as text', () => {
  const shared =
    '<data key="d9"><y:SharedData><s:TemplateNodeStyle x:Key="1"><![CDATA[<text data-content="{Binding name}"></text>' +
    '<a w="{TemplateBinding width}" b="{Binding none}"/>]]></s:TemplateNodeStyle></y:SharedData></data>';
  const data =
    '<data key="d3"><y:RectD X="0" Y="0" Width="70" Height="20"/></data>' +
    '<data key="d4"><y:GraphMLReference ResourceKey="1"/></data><data key="d5"><y:Json>{"name":"A&lt;é"}</y:Json></data>';
  const cells = read(documentOf(`${shared}<graph><node id="a">${data}</node></graph>`));
  // The image is read from the keys, as a cell without a label goes by its style.
  const image = /image=data:image\/svg\+xml,([^;]+)/.exec(Object.keys(cells).join())![1];
  const svg = new TextDecoder().decode(Uint8Array.from(atob(image), byte => byte.charCodeAt(0)));
  expect(svg).toContain('<text data-content="A&lt;é">A&lt;é</text><a w="70" b="{Binding none}"/>');
});

// No node has a geometry here, so the places come from a layout: the target lies below its source,
// and the first node starts at (40, 40).
test('documents without places are laid out', () => {
  const { First: a, b } = read(
    '<graphml><key id="k" for="node" attr.name="label"/><graph edgedefault="directed">' +
      '<node id="a"><data key="k">First</data></node><node id="b"/><edge source="a" target="b"/></graph></graphml>',
  );
  expect(b.geometry!.y).toBeGreaterThan(a.geometry!.y + a.geometry!.height);
  expect([a.geometry!.x, a.geometry!.y]).toEqual([40, 40]);
});

// Each failure has to reach the error callback exactly once, and done must not be called as well.
test.each([
  ['edges to nowhere', graphOf(`${node('a', 0, 0)}<edge source="a" target="b"/>`)],
  ['references to nothing', graphOf('<node id="a"><data key="d4"><y:GraphMLReference ResourceKey="9"/></data></node>')],
  ['damaged files', '<graphml '],
])('%s are reported', (_name, xml) => {
  vi.spyOn(console, 'error').mockReturnValue();
  const [done, fail] = [vi.fn(), vi.fn()];
  new qzGraphMlCodec().decode(xml, done, fail);
  expect([done.mock.calls.length, fail.mock.calls.length]).toEqual([0, 1]);
});

// The handler and the html element are gone from the label, the bold text stays.
test('markup in labels is made safe', () => {
  const label = '<y:NodeLabel>&lt;html&gt;&lt;b onclick="x()"&gt;hi&lt;/b&gt;</y:NodeLabel>';
  const xml = graphOf(`<node id="a"><data key="d0"><y:ShapeNode>${label}</y:ShapeNode></data></node>`);
  expect(Object.keys(read(xml))).toContain('<b>hi</b>');
});

// Bold is 1 and italic 2, which add up to 3; an unknown name adds nothing. A single dash length
// also serves as the gap.
test('names of fonts and dashes', () => {
  const style: Record<string, any> = {};
  for (const name of ['bold', 'italic', 'other']) addFontStyle(name, style);
  setDashes('10 0', style);
  expect(style).toEqual({ fontStyle: 3, dashed: 1, dashPattern: '11 1' });
  setDashes('4', style);
  expect(style['dashPattern']).toBe('4 4');
});
