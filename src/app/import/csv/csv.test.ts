/*
 * Runs whole CSV imports through an opened application and checks the shapes and edges that end up
 * in its diagram. A fresh application is opened for each test and destroyed after it. Most tests
 * pass settings and rows as separate lines to one helper, which waits for the import to finish and
 * returns shapes by label and edges as sorted text. The others also look at the dialog, at undo or
 * at the error handler, for what the diagram alone doesn't show.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../../../core/model/qzCell';
import { qzUtils } from '../../../core/util/qzUtils';
import type { App } from '../../App';
import { openApplication } from '../../menus/openApplication.testing';
import { toPropertyNames } from './columnNames';
import example from './example.en.csv?raw';
import { readRecords } from './records';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

/** The shapes by their shown labels, and the edges as "source>target:label". */
async function importTable(...lines: string[]): Promise<{ shapes: Map<string, qzCell>; edges: string[] }> {
  const { graph } = app.editor;
  app.importCsv(lines.join('\n'));
  // The check runs at once and is then repeated, so the spinner must already be active when
  // `importCsv` returns; otherwise the cells would be read too early.
  await vi.waitFor(() => expect(app.spinner.active).toBe(false));
  const cells = graph.getChildCells(graph.getDefaultParent());
  // Labels are the keys, so tables need a different label for each shape: of two equal ones only
  // the later shape would be kept and the size would be too small.
  const shapes = new Map(cells.filter(cell => cell.vertex).map(cell => [graph.getLabel(cell), cell]));
  const edges = cells
    .filter(cell => cell.edge)
    .map(edge => `${graph.getLabel(edge.source)}>${graph.getLabel(edge.target)}:${edge.getValue()}`);
  // Sorted, so that expected edges don't depend on the order in which they were inserted.
  return { shapes, edges: edges.sort() };
}

test('rows are connected with those that they name, with labels from both ends', async () => {
  const { shapes, edges } = await importTable(
    '# label: %Full name%',
    '# style: fillColor=%colour%;',
    '# unknownstyle: ellipse;',
    '# connect: {"from": "boss", "to": "Full name", "invert": true, "fromlabel": "colour", "label": "-", "tolabel": "colour"}',
    'Full name,boss,colour',
    '"Ann, ""A""",,red',
    'Bob,Zoe,green',
    'Cid,Zoe,blue',
    'Dan,"Bob,Cid",grey',
  );
  // Zoe is in no row. Her shape is made while edges are drawn, after those of all rows, and
  // therefore comes last; Bob and Cid share it.
  expect([...shapes.keys()]).toEqual(['Ann, "A"', 'Bob', 'Cid', 'Dan', 'Zoe']);
  // `invert` makes the named shape the source. For Dan and Bob the label is Dan's grey, the dash
  // and Bob's green. Zoe has no colour, so nothing follows the dash.
  expect(edges).toEqual(['Bob>Dan:grey-green', 'Cid>Dan:grey-blue', 'Zoe>Bob:green-', 'Zoe>Cid:blue-']);
  expect(app.editor.graph.getCellStyle(shapes.get('Bob'))['fillColor']).toBe('green');
  expect(shapes.get('Zoe')!.getId()).toBe('Zoe');
  const places = [...shapes.values()].map(({ geometry }) => geometry!);
  const overlap = places.some((a, i) => places.slice(i + 1).some(b => qzUtils.intersects(a, b)));
  expect(overlap).toBe(false);
});

test.each([
  [';', []],
  ['\t', []],
  ['|', ['sep=|']],
])('tables of spreadsheets are read, also with %j between their values', async (separator, start) => {
  // The last value holds a semicolon and a tab, which must not split it when they are the
  // separator, as it is quoted. `unit` is no column but a variable, and is written into the label
  // during the import.
  const { shapes } = await importTable(
    ...start,
    '# label: %b% %unit%',
    '# vars: {"unit": "kg"}',
    ...['a|"b, c"|b', '1|2|"x;\ty"'].map(line => line.replaceAll('|', separator)),
  );
  expect([...shapes.keys()]).toEqual(['x;\ty kg']);
});

test.each<[what: string, lines: string[], labels: string[]]>([
  ['inches in values', ['id,size', '1,5" pipe', '2,6" pipe'], ['1 5" pipe', '2 6" pipe']],
  ['names in quotes', ['id;firm', '1;OOO "Rose, Ltd"', '2;"OOO ""Lily"""'], ['1 OOO "Rose, Ltd"', '2 OOO "Lily"']],
  ['commas in columns and numbers', ['Price, net;Town', '12,5;Rome', '7,0;Oslo'], ['12,5 Rome', '7,0 Oslo']],
  ['quoted lines among columns', ['id|"two', 'lines"', '1|"a', '#1 b, c"', '2|d, e'], ['1 a\n#1 b, c', '2 d, e']],
  ['a quote that nobody closes', ['id,size', '1,5 m', '2,"long', '3,6 m'], ['1 5 m', '2 "long', '3 6 m']],
  ['a column with numbers', ['#,name', '#1,Ann', '#2,Bob'], ['#1 Ann', '#2 Bob']],
])('no value or row is lost through %s', async (_what, lines, labels) => {
  // Labels need the names of properties, not the titles: `Price, net` becomes `Price_net`, and `#`
  // becomes `_`.
  const [first, second] = toPropertyNames(readRecords(lines)[0]);
  const { shapes } = await importTable(`# label: %${first}% %${second}%`, ...lines);
  expect([...shapes.keys()]).toEqual(labels);
});

test('a row without a colour looks as if its style named none', async () => {
  const { shapes } = await importTable(
    '# style: ellipse;fillColor=%colour%;image=data:image/gif,AA==;',
    'name,colour',
    'a,red',
    'b,',
  );
  // For b the entry is filled to `fillColor=` and dropped. The image ends with an equals sign too,
  // but has a value after its first one, so it stays.
  expect([...shapes.values()].map(cell => cell.getStyle())).toEqual([
    'ellipse;fillColor=red;image=data:image/gif,AA==;',
    'ellipse;image=data:image/gif,AA==;',
  ]);
});

test('columns are found in any capitals, and without a column for colours there are none', async () => {
  const { shapes, edges } = await importTable(
    '# label: %name%',
    '# style: ellipse;fillColor=%the colour%;',
    '# connect: {"from": "boss", "to": "name"}',
    'Name,Boss',
    'Ann,',
    'Bob,Ann',
  );
  // No column matches `the colour`, so its whole entry leaves the style, while `name` and `boss`
  // find their columns despite the capitals.
  expect([...shapes].map(([label, { style }]) => [label, style])).toEqual([
    ['Ann', 'ellipse;'],
    ['Bob', 'ellipse;'],
  ]);
  expect(edges).toEqual(['Bob>Ann:']);
});

test.each<[what: string, lines: string[], labels: string[], edges: string[]]>([
  [
    'a staff list',
    ['No;Name;Post;Boss', '1;Ann;CEO;', '2;Bob;Sales;1', '3;Cid;IT;1'],
    ['Ann', 'Bob', 'Cid'],
    ['Ann>Bob:', 'Ann>Cid:'],
  ],
  [
    'a process',
    ['id,step,next', '1,Ask,"2,3"', '2,Buy,3', '3,Pay,'],
    ['Ask', 'Buy', 'Pay'],
    ['Ask>Buy:', 'Ask>Pay:', 'Buy>Pay:'],
  ],
  ['a table with grades', ['id,who,grade', '1,Ann,2', '2,Bob,1', '3,Cid,2'], ['Ann', 'Bob', 'Cid'], []],
])(
  '%s without settings shows the names of its rows, and which rows belong together',
  async (_what, lines, labels, expected) => {
    // In the staff list boss 1 occurs twice and no value has a comma, so edges start at the boss.
    // The process has `2,3`, so edges start at the row itself. Grades are filled in for every row,
    // which rules them out as connections.
    const { shapes, edges } = await importTable(...lines);
    expect([[...shapes.keys()], edges]).toEqual([labels, expected]);
  },
);

test('a file that is dropped on the dialog is shown there, also from an old spreadsheet', async () => {
  app.showImportCsvDialog();
  const { textarea } = app.importCsvDialog!;
  const dataTransfer = new DataTransfer();
  dataTransfer.items.add(new File(['name\nJ', new Uint8Array([0xf6]), 'rg'], 'people.csv'));
  textarea.dispatchEvent(new DragEvent('drop', { dataTransfer, bubbles: true, cancelable: true }));
  // The byte 0xf6 alone is not valid UTF-8. Old Cyrillic and Western encodings read it as
  // different letters, and either is accepted.
  await vi.waitFor(() => expect(textarea.value).toMatch(/^name\nJ[цö]rg$/));
  expect(textarea.isConnected).toBe(true);
  app.hideDialog();
});

test('what is there already stays in its place, and one undo takes the import back', async () => {
  const { graph, undoManager } = app.editor;
  const present = graph.insertVertex(null, null, 'here', 40, 40, 100, 50);
  // A copy, so that a change made to the geometry in place would still be noticed.
  const geometry = present.geometry!.clone();
  await importTable('name', 'a', 'b');
  expect(graph.model.getChildCount(graph.getDefaultParent())).toBe(3);
  expect(present.geometry!.equals(geometry)).toBe(true);
  undoManager.undo();
  expect(graph.model.getChildCount(graph.getDefaultParent())).toBe(1);
});

test.each([
  [
    'horizontalFlow',
    'y',
    ['shop,"api,login"', 'api,"orders,cache,events"', 'login,orders', 'orders,', 'cache,', 'events,'],
  ],
  [
    'verticalTree',
    'x',
    ['top,"a,b,c,d,e"', 'a,"f,g"', 'b,h', 'c,i', 'd,"j,k"', 'e,l', ...[...'fghijkl'].map(name => `${name},`)],
  ],
] as const)(
  'lines that begin at the middle of a shape still do when it has come onto the grid: %s',
  async (layout, axis, rows) => {
    const { shapes } = await importTable(
      '# connect: {"from": "uses", "to": "name", "style": "edgeStyle=orthogonalEdgeStyle;"}',
      '# width: 200',
      '# height: 70',
      `# layout: ${layout}`,
      'name,uses',
      ...rows,
    );
    // Straight edges have no bends to compare. An edge is listed at both of its ends and so comes
    // twice, which the set below evens out.
    const bent = [...shapes.values()].flatMap(({ edges }) => edges ?? []).filter(edge => edge.geometry!.points);
    const middle = axis === 'x' ? 'getCenterX' : 'getCenterY';
    const starts = bent.map(({ source, geometry }) => geometry!.points![0][axis] - source!.geometry![middle]());
    // Expecting exactly one zero also fails when no edge is bent, as the set would then be empty.
    expect(new Set(starts)).toEqual(new Set([0]));
  },
);

test('all lines leave a shape of an organisation chart at one point, also once it has come onto the grid', async () => {
  const { shapes } = await importTable(example.replace('layout: verticalFlow', 'layout: orgChart'));
  const { view } = app.editor.graph;
  const top = [...shapes.values()].find(({ edges }) => edges?.every(({ source }) => source === edges[0].source));
  // The first absolute point is where the drawn line leaves its source.
  const [first, second] = top!.edges!.map(edge => view.getState(edge)!.absolutePoints![0]);
  expect(first).toEqual(second);
});

test('a wrong setting is told with its line, and nothing is inserted', async () => {
  const show = vi.spyOn(app, 'handleError').mockImplementation(() => {});
  const ofOtherTables = ['# label: %title%', '# connect: {"from": "boss", "to": "name"}'];
  // Each wrong setting is the second line of its table. The last two are well formed but name
  // columns that this table lacks.
  for (const line of ['# colour: red', '# width: wide', '# connect: {"from": "a"', ...ofOtherTables]) {
    expect((await importTable('name', line, 'a')).shapes.size).toBe(0);
    expect(show.mock.lastCall?.[0].message).toContain('ine 2');
  }
});

test('a table without connections becomes a block, with columns that are not only placeholders', async () => {
  const { shapes } = await importTable(
    '# label: %name% %date%',
    'name',
    ...Array.from({ length: 16 }, (_, i) => `row ${i}`),
  );
  const columns = new Set([...shapes.values()].map(({ geometry }) => geometry!.x));
  // Sixteen shapes make a block of four by four, hence four different x values.
  expect([shapes.size, columns.size]).toEqual([16, 4]);
});
