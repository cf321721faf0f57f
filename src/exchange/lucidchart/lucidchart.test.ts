/*
 * Checks the importer on small documents built in memory. block, line and group make the objects,
 * convert puts them on a page of a new graph, and the tests look at the cells that come out; other
 * tests call single steps of the converter directly. All of them share the one LucidImporter, so
 * its state carries over between tests, and a flag has to be read right after the call that sets
 * it. Coordinates are multiplied by 0.75 on the way in, which explains many of the expected
 * numbers.
 */
import { describe, expect, test, vi } from 'vitest';
import { qzCodec } from '../../core/io/qzCodec';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { LucidImporter } from '.';
import type { LucidObject, Properties } from './lucidTypes';

/**
 * The id serves as the text too, so a cell can be found by it. The extra properties come last and
 * can replace the text, or remove it with undefined.
 */
const block = (id: string, [x, y, w, h]: number[], more: Properties = {}, name = 'ProcessBlock'): LucidObject => ({
  id,
  Class: name,
  Properties: { BoundingBox: { x, y, w, h }, Text: { t: id, m: [] }, ...more },
});
/**
 * An end with a Block is attached to that block; an end with x and y is free.
 */
const line = (id: string, start: Properties, end: Properties, more: Properties = {}): LucidObject => ({
  id,
  Class: 'Line',
  Properties: { Endpoint1: start, Endpoint2: end, ...more },
});
/**
 * Has no class: findObjects knows a group by its Members, whose keys are the ids.
 */
const group = (id: string, members: string[], more: Properties = {}): LucidObject => ({
  id,
  Properties: { Members: Object.fromEntries(members.map(member => [member, 1])), ...more },
});

/** Converts a page, and gives its cells by their labels or ids. */
const convert = (...objects: LucidObject[]): { graph: Graph; get(label: string): qzCell; edges: qzCell[] } => {
  const graph = LucidImporter.createGraph();
  LucidImporter.importLucidPage({ Objects: objects }, graph);
  const cells = Object.values(graph.model.cells!);
  // The assertion is for the compiler only. An unknown label gives undefined, which the tests with
  // toBeDefined rely on.
  const get = (label: string): qzCell => cells.find(cell => graph.getLabel(cell) === label)!;
  return { graph, get, edges: cells.filter(cell => cell.edge) };
};
/**
 * Places are relative to the parent cell, so those of grouped cells don't count from the page.
 */
const boxOf = ({ geometry }: qzCell): number[] => [geometry!.x, geometry!.y, geometry!.width, geometry!.height];

test('a document gives a page for each of its own, with links between them', () => {
  const link = [{ tp: 'pg', id: 'p2' }];
  // The pages are listed against their Order, so the result shows that they are sorted. The title
  // "A&"" has characters that must survive being written as an XML attribute.
  const state = {
    Pages: {
      p2: { Properties: { Title: 'B', Order: 2 }, Objects: {} },
      p1: { Properties: { Title: 'A&"', Order: 1 }, Objects: { a: block('a', [0, 0, 40, 40], { Link: link }) } },
    },
  };
  const xml = LucidImporter.importState({ state: JSON.stringify(state) });
  const [first, second] = new DOMParser().parseFromString(xml, 'text/xml').querySelectorAll('diagram');
  expect([first.getAttribute('name'), second.getAttribute('name')]).toEqual(['A&"', 'B']);
  const graph = new Graph();
  const node = Editor.parseDiagramNode(first)!;
  // The first page is read back into a graph, because the link has to be found on the cell and not
  // just in the text of the file.
  new qzCodec(node.ownerDocument).decode(node, graph.model);
  const cell = graph.getChildVertices(graph.getDefaultParent())[0];
  // Compared with the id that the second page really got in the output, since a link to any other
  // id would lead nowhere.
  expect(graph.getLinkForCell(cell)).toBe(`data:page/id,${second.getAttribute('id')}`);
});

test('blocks and lines keep their places and connections', () => {
  // The line comes before its block, so it can be connected only if blocks are handled first or
  // ends are looked up late.
  const { get, edges } = convert(
    line('l', { Block: 'a', LinkX: 0.33333, LinkY: 1, Style: 'None' }, { x: 200, y: 100, Style: 'Arrow' }),
    block('a', [0, 10, 100, 60]),
    block('icon', [0, 0, 100, 100], {}, 'AmazonX'),
  );
  // 10 × 0.75 = 7.5 is rounded up to 8.
  expect(boxOf(get('a'))).toEqual([0, 8, 75, 45]);
  // An icon of this class ends up 60 high, where 100 × 0.75 alone would give 75.
  expect(boxOf(get('icon'))).toEqual([0, 0, 75, 60]);
  const [edge] = edges;
  expect(edge.source).toBe(get('a'));
  expect(edge.geometry!.targetPoint).toMatchObject({ x: 150, y: 75 });
  expect(edge.style).toContain('endArrow=block;endFill=1;');
  // The share 0.33333 is written with three digits.
  expect(edge.style).toContain('exitX=0.333;exitY=1;exitPerimeter=0;');
});

describe('groups', () => {
  // The order values oppose the order in the list: b at -1 has to end up below a at 2.
  const members = [block('a', [100, 100, 40, 40], { ZOrder: 2 }), block('b', [140, 180, 60, 20], { ZOrder: -1 })];
  const free = line('l', { x: 120, y: 120 }, { x: 160, y: 160 });

  test('hold their members where these were', () => {
    const { get, edges } = convert(group('g', ['a', 'b', 'l']), ...members, free);
    const parent = get('a').parent!;
    // The members reach from 100 to 200 both ways, so the group starts at 100 × 0.75 = 75 and is
    // 75 wide and high.
    expect(boxOf(parent)).toEqual([75, 75, 75, 75]);
    // Measured from the corner of the group: (140 - 100) × 0.75 = 30 and (180 - 100) × 0.75 = 60.
    expect(boxOf(get('b'))).toEqual([30, 60, 45, 15]);
    expect(parent.children!.map(child => child.value)).toEqual(['b', 'a', '']);
    expect(edges[0].parent).toBe(parent);
    // Free ends move into the group as well: (120 - 100) × 0.75 = 15.
    expect(edges[0].geometry!.sourcePoint).toMatchObject({ x: 15, y: 15 });
  });

  test('become the shape that fills them', () => {
    const cover = block('cover', [100, 100, 100, 100], { Link: [{ tp: 'ext', url: 'https://a.example' }] });
    // The block "cover" has the same box as all members together, so it serves as the container
    // and no extra cell is needed. The outer group checks that this works one level down.
    const { graph, get } = convert(group('outer', ['g']), group('g', ['cover', 'a', 'b']), cover, ...members);
    expect(get('a').parent).toBe(get('cover'));
    expect(get('cover').style).toContain('container=1;collapsible=0;');
    expect(graph.getLinkForCell(get('cover'))).toBe('https://a.example');
  });

  test('that are states become layers', () => {
    const { graph, get } = convert(group('g', ['a'], { IsState: true, Name: 'Later', Hidden: true }), members[0]);
    const layer = get('a').parent!;
    expect([layer.value, layer.visible, layer.parent]).toEqual(['Later', false, graph.model.getRoot()]);
    // A layer has no offset, so the block keeps its place on the page: 100 × 0.75 = 75.
    expect(boxOf(get('a'))).toEqual([75, 75, 30, 30]);
  });

  test('that hold each other end somewhere', () => {
    // Each group is a member of the other, so following members without a stop would never end.
    // Where the blocks land is left open; they only have to arrive.
    const { get } = convert(group('g', ['h', 'a']), group('h', ['g', 'b']), ...members);
    expect(get('a')).toBeDefined();
    expect(get('b')).toBeDefined();
  });
});

describe('texts', () => {
  const run = (n: string, v: unknown, s?: number, e?: number): Properties => ({ n, v, s, e });

  // In the first case the run covers all three characters, so the text stays plain and is only
  // escaped. The others need markup, by a run over a part or by its name. The link with a script
  // address loses its anchor but keeps its text, and the font name loses the quotes and brackets
  // that would close the attribute.
  test.each([
    ['plain text', { t: 'a<b', m: [run('s', 15, 0, 3)] }, 'a&lt;b', false],
    [
      'a bold beginning',
      { t: 'ab', m: [run('b', true, 0, 1)] },
      '<div><span style="font-size:13px;font-weight: bold;">a</span><span style="font-size:13px;">b</span></div>',
      true,
    ],
    [
      'a list',
      { t: 'a\nb', m: [run('t', 'ul', 0)] },
      '<ul style="margin:0;padding-left:20px;"><li><span style="font-size:13px;">a</span></li>' +
        '<li><span style="font-size:13px;">b</span></li></ul>',
      true,
    ],
    [
      'a link that would run',
      { t: 'a', m: [run('lk', [{ tp: 'ext', url: 'javascript:x()' }], 0)] },
      '<div><span style="font-size:13px;">a</span></div>',
      true,
    ],
    [
      'a font that would leave its attribute',
      { t: 'a', m: [run('f', 'X"><img src=x>', 0), run('ac', true, 0)] },
      '<div><span style="font-size:13px;text-transform: uppercase;font-family: Ximg src=x;">a</span></div>',
      true,
    ],
  ])('%s', (_name, Text, label, isHtml) => {
    expect(LucidImporter.convertText({ Text })).toBe(label);
    // The flag belongs to the last converted label, so it is checked before anything else is
    // converted.
    expect(LucidImporter.isLastLblHTML).toBe(isHtml);
  });

  test('turned text gets a cell that shares the middle of its shape', () => {
    const vertex = new qzCell('a', new qzGeometry(0, 0, 100, 40), 'fillColor=red;x=1');
    // A quarter turn to the left, given in radians.
    LucidImporter.handleTextRotation(vertex, { Text_TRotation: -Math.PI / 2 });
    const [label] = vertex.children!;
    expect([vertex.value, label.value]).toEqual(['', 'a']);
    // The place is a share of the shape and the size is swapped. Across, 0.3 × 100 + 40 / 2 = 50,
    // and down, -0.75 × 40 + 100 / 2 = 20: the middle of a shape of 100 by 40.
    expect(boxOf(label)).toEqual([0.3, -0.75, 40, 100]);
    // The label mustn't paint over the shape, so its fill is replaced by none, while the unrelated
    // token stays.
    expect(label.style).toBe('x=1;fillColor=none;strokeColor=none;rotation=-90;');
  });
});

describe('styles', () => {
  const vertex = (style = ''): qzCell => {
    const cell = new qzCell('', new qzGeometry(0, 0, 100, 40), style);
    cell.setVertex(true);
    return cell;
  };

  // The last two digits of a colour are its opacity: 80 in hexadecimal is 128, and 128 of 255 is
  // about 50 percent. The colour with a semicolon shows that a value can't start a token of its
  // own; six characters are left of it. The two rotation rows depend on the class: a pool turns
  // its title instead of itself, and the other class is turned even at 0.
  test.each([
    ['opacity', { LineColor: '#ff000080' }, {}, 'strokeOpacity=50;'],
    ['fillColor', { FillColor: 'rgb(0,128,255)' }, {}, 'fillColor=#0080ff;'],
    ['fillColor', { FillColor: '#fff;image=x' }, {}, 'fillColor=#fffima;'],
    ['dashed', { StrokeStyle: 'dashed15' }, {}, 'dashed=1;fixDash=1;'],
    ['rotation', { Rotation: -Math.PI / 2 }, { Class: 'BPMNPoolRotated' }, 'horizontal=0;'],
    ['rotation', { Rotation: 0 }, { Class: 'AEUSBBlock' }, 'rotation=-90;'],
    ['fontColor', { Text: { m: [{ n: 'c', v: '#000000' }] } }, {}, 'fontColor=default;'],
    ['fontSize', { Text: { m: [{ n: 's', v: 15 }] } }, {}, 'fontSize=11.3;'],
  ] as const)('%s of %j', (key, properties, action, tokens) => {
    // The step gets a copy of the properties, so setting or removing one doesn't reach the table.
    expect(LucidImporter.addStyle(key, '', { ...properties }, action, vertex())).toBe(tokens);
  });

  test('a colour replaces "none" where that is allowed', () => {
    const style = LucidImporter.addAllStyles('strokeColor=none;', { LineColor: '#ff0000' }, {}, vertex(), false, true);
    expect(style).toContain('strokeColor=#ff0000;');
    // No fill is given, and the style says so explicitly.
    expect(style).toContain('fillColor=none;');
  });

  test('the last value of a key stays', () => {
    const graph = new Graph();
    // The first a goes and the last keeps its place after b=2. The bare b is a name without a
    // value, so it doesn't replace b=2, and the empty token disappears.
    const cell = graph.insertVertex(null, null, '', 0, 0, 1, 1, 'a=1;b=2;a=3;;b');
    LucidImporter.normalizeStyle(graph, cell);
    expect(cell.style).toBe('b=2;a=3;b;');
  });
});

test('data of shapes never hides their labels or ids', () => {
  // Each value is the index of its entry, so the expected numbers tell which entry an attribute
  // came from. The names have to become valid attribute names without clashing: the second "Cost"
  // gets a suffix, "cost!" differs by case alone, and "label" and "id" give way to the cell's own
  // attributes.
  const data = ['2nd Owner (primary)', 'Cost', 'cost!', 'Cost', 'label', 'id', 'Владелец', '№ 1'].map((Label, i) => [
    `ShapeData_${i}`,
    { Label, Value: i },
  ]);
  // The id is also the label here, so this checks that a page placeholder is translated and that
  // placeholders are switched on.
  const { graph } = convert(block('{{pageName}}', [0, 0, 9, 9], Object.fromEntries(data)));
  const [cell] = graph.getChildVertices(graph.getDefaultParent());
  const read = (name: string): string | null => graph.getAttributeForCell(cell, name);
  const names = ['nd_Owner_primary', 'Cost', 'cost', 'Cost_1', 'label_1', 'id_1', 'Владелец', '_1'];
  expect(['label', 'placeholders', ...names].map(read)).toEqual([
    '%page%',
    '1',
    '0',
    '1',
    '2',
    '3',
    '4',
    '5',
    '6',
    '7',
  ]);
});

test('rows of classes are as high as their text', () => {
  const texts = { Title: { t: 'Order' }, Text1: { t: 'id\ntotal\ndate' }, Text2: { t: 'pay()' } };
  // The default text of the helper is removed, so that only the title and the two numbered texts
  // are left.
  const { graph } = convert(block('', [0, 0, 200, 168], { ...texts, Text: undefined }, 'UMLClassBlock'));
  const [cell] = graph.getChildVertices(graph.getDefaultParent());
  const [attributes, operations] = graph.getChildVertices(cell).map(row => row.geometry!.height);
  // Three lines of text against one. The comparison allows for rounding in the division of the
  // height.
  expect(attributes).toBeCloseTo(3 * operations);
});

test('drawn shapes keep their outlines', () => {
  const points = [
    [0, 0],
    [200, 0],
    [200, 100],
    [0, 100],
  ].map(([x, y]) => ({ x, y }));
  // The remainder leads the last line back to point 0, which closes the outline.
  const lines = [0, 1, 2, 3].map(i => ({ p1: i, p2: (i + 1) % 4 }));
  // Starts at point 0, where the last line ended, so the expected path goes on without another
  // move.
  const curve = { p1: 0, p2: 2, n1: { x: 50, y: 0 }, n2: { x: 200, y: 50 } };
  const record = {
    BoundingBox: { x: 0, y: 0, w: 200, h: 100 },
    Shapes: [{ Points: points, Lines: [...lines, curve] }],
  };
  LucidImporter.addStencil('s', record);
  const { shapeStencil } = LucidImporter.stencilsMap.get('s')!.stencils[0];
  // Outlines are written in percent of the box: x = 50 of 200 is 25, and y = 50 of 100 is 50. The
  // slice takes off "stencil(" and the closing bracket.
  expect(Graph.decompress(shapeStencil.slice('stencil('.length, -1))).toContain(
    '<path><move x="0" y="0"/><line x="100" y="0"/><line x="100" y="100"/><line x="0" y="100"/><line x="0" y="0"/>' +
      '<curve x1="25" y1="0" x2="100" y2="50" x3="100" y3="100"/></path>',
  );
});

test('what is damaged is left out', () => {
  // Keeps expected warnings out of the test output.
  vi.spyOn(console, 'warn').mockReturnValue();
  const { get } = convert(
    block('a', [0, 0, 9, 9]),
    { id: 'bad', Class: 'ERDEntityBlock', Properties: { BoundingBox: {}, Text1: { t: 1, m: 5 } } },
    line('l', { Block: '__proto__' }, {}),
  );
  expect(get('a')).toBeDefined();
});

// The last class has no icon of its own and falls back to a rounded box.
test.each([
  ['GCPIconBigQueryBlock', 'shape=qzgraph.gcp2.bigquery;'],
  ['KubernetesStatefulSetBlock', 'shape=qzgraph.kubernetes.icon;prIcon=stateful_set;'],
  ['NET_WirelessRouter2', 'shape=qzgraph.networks.wireless_router;'],
  ['AzureKeyVaultsBlock', 'shape=qzgraph.azure.key_vaults;'],
  ['AmazonDynamoDBBlock', 'shape=qzgraph.aws3.dynamodb;'],
  ['GCPIconNothingBlock', 'rounded=1;absoluteArcSize=1;'],
])('the class %s has its icon', (name, style) => {
  const { get } = convert(block('icon', [0, 0, 60, 60], {}, name));
  expect(get('icon').style).toContain(style);
});

test('the icon of a card is seen on it', () => {
  const { get } = convert(
    block('white', [0, 0, 100, 120], { FillColor: '#ffffffff' }, 'GCPInputDatabase'),
    block('red', [0, 200, 100, 120], { FillColor: '#ff0000ff' }, 'GCPInputDatabase'),
  );
  // The greedy start of the pattern finds the last fillColor in the style, which is the one that
  // counts when a key is repeated.
  const colours = ['white', 'red'].map(label => /.*fillColor=([^;]+)/.exec(get(label).children![0].style!)?.[1]);
  // On the white card the icon gets a colour of its own, as white wouldn't be seen; the red one
  // passes its colour on to the icon.
  expect(colours).toEqual(['#5184F3', '#ff0000']);
});
