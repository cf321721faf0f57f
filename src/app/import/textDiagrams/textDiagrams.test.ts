/*
 * Turns small texts in Mermaid, SQL, PlantUML and a class notation into cells or codes and
 * compares the result with what the text says. Each test works on an application of its own,
 * opened before it and destroyed after it. Converted flowcharts come back as loose cells; tests
 * that look at lines or titles add them to the graph first, since their points and boxes are read
 * from the states of its view. Tables and classes are drawn through `drawAside`, which hands a
 * graph to a function and gives back the cells.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../../../core/model/qzCell';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import type { App } from '../../App';
import { openApplication } from '../../menus/openApplication.testing';
import { drawAside } from '../drawings';
import { drawClasses } from './classList';
import { drawDatabase } from './databaseTables';
import { encodePlantUml } from './plantUml';
import { readSqlTables } from './sqlTables';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

test('finds Mermaid texts in answers', () => {
  const declaration = 'flowchart TD\nA-->B';
  // The third text has a stray line before the declaration and no code fence, so the start must be
  // found inside the text. The last has a line that begins with "flow" but declares nothing, hence
  // null.
  const cases: [text: string, expected: string | null][] = [
    [declaration, declaration],
    [`Here it is:\n\`\`\`mermaid\n${declaration}\n\`\`\`\nEnjoy!`, declaration],
    [`o\n\n${declaration}`, declaration],
    ['stateDiagram-v2\na --> b', 'stateDiagram-v2\na --> b'],
    ['Dear all\nflowers', null],
  ];
  for (const [text, expected] of cases) expect(app.extractMermaidDeclaration(text)).toBe(expected);
});

test('Hebrew and Arabic steps of a flowchart end at the left, as if they were typed', async () => {
  // The promise's resolve and reject are spread into the last two arguments, for success and
  // failure, so a failed conversion fails the test instead of leaving it to wait.
  const cells = await new Promise<qzCell[]>((...ends) =>
    app.convertFlowchart('flowchart LR\nA["שלום!"] --> B[Hi!]', ...ends),
  );
  // Edges give an empty array, which `flatMap` drops. The steps A and B remain in this order, one
  // flag for each.
  const directions = cells.flatMap(({ vertex, style }) => (vertex ? [style!.includes('textDirection=auto')] : []));
  expect(directions).toEqual([true, false]);
});

test('colours of flowcharts count for steps and groups, and own ones more than those of all', async () => {
  // A has only the default fill, #f4f4f4. B and H get #ffeecc from `warm`, which must win over the
  // default, and G keeps the #eeeeff of its own `style` line.
  const styles = 'style G fill:#eeeeff,stroke-dasharray:5 5\nclassDef warm fill:#ffeecc\nclassDef default fill:#f4f4f4';
  const text = `flowchart LR\nsubgraph G\nA[fa:fa-user A]\nend\nsubgraph H\nB\nend\n${styles}\nclass B,H warm`;
  const cells = await new Promise<qzCell[]>((...ends) => app.convertFlowchart(text, ...ends));
  // The chart has no lines, so both cells at the top are groups with children. The list holds each
  // group followed by its member.
  const looks = cells
    .flatMap(group => [group, ...group.children!])
    .map(cell => {
      const { fillColor, dashed } = app.editor.graph.getCellStyle(cell);
      return [cell.getValue(), fillColor, !!dashed];
    });
  expect(looks).toEqual([
    ['G', '#eeeeff', true],
    ['A', '#f4f4f4', false],
    ['H', '#ffeecc', false],
    ['B', '#ffeecc', false],
  ]);
});

test('flowcharts become shapes in groups, and errors tell where they are', async () => {
  const convert = (text: string): Promise<qzCell[]> => new Promise((...ends) => app.convertFlowchart(text, ...ends));
  const text = 'flowchart LR\nA{"1 < 2"} -->|yes| B\nsubgraph G\nB --> C[(Data)]\nend';
  const cells = await convert(text);
  // One level of children is enough here, as G holds no other group.
  const all = cells.flatMap(cell => [cell, ...(cell.children ?? [])]);
  const labels = (list: qzCell[]): string[] => list.map(cell => cell.getValue()).sort();
  // Labels are HTML, so the "<" of the text must arrive escaped. Sorting keeps the order of the
  // cells out of the comparison.
  expect(labels(all.filter(cell => cell.vertex))).toEqual(['1 &lt; 2', 'B', 'Data', 'G']);
  const group = cells.find(cell => cell.getValue() === 'G')!;
  expect(labels(group.children!.filter(cell => cell.vertex))).toEqual(['B', 'Data']);
  expect(all.filter(cell => cell.edge).map(edge => [edge.source!.getValue(), edge.target!.getValue()])).toEqual(
    expect.arrayContaining([
      ['1 &lt; 2', 'B'],
      ['B', 'Data'],
    ]),
  );

  const nested = await convert('flowchart TB\nsubgraph A\na\nend\nsubgraph B\nsubgraph C\nc\nend\nend\na --> c');
  // Only cells at the top are listed, so C must be missing: it belongs to the children of B.
  expect(nested.filter(cell => cell.vertex).map(cell => cell.getValue())).toEqual(['A', 'B']);

  const row = await convert(
    'flowchart LR\nA{"In stock?"} --> B(Basket) --> C[(Data)] --> D((Ready)) --> E{Paid in time}',
  );
  // The shapes may differ in height, so middles are compared, not tops. A set knows no tolerance:
  // a difference of a fraction of a pixel would already make its size 2.
  const middles = row.flatMap(({ vertex, geometry }) => (vertex ? [geometry!.getCenterY()] : []));
  expect(new Set(middles).size, 'no line in a row is askew').toBe(1);

  const fork = await convert('flowchart LR\nA{"Is it so?"} --> B((Round))\nA --> C{{Hex}}');
  const { graph } = app.editor;
  graph.addCells(fork);
  const starts = fork.flatMap(cell => (cell.edge ? [graph.view.getState(cell)!.absolutePoints!] : []));
  // The first piece of both lines must run level to the right, away from A, although their targets
  // can't both be level with it.
  expect(starts.map(([from, next]) => next.x > from.x && next.y === from.y)).toEqual([true, true]);

  const stores = await convert('flowchart LR\nA ==> C[(Data)]\nB -- writes --> C\nB --> D[(More)]');
  graph.addCells(stores);
  const ways = stores.flatMap(cell => (cell.edge ? [graph.view.getState(cell)!.absolutePoints!] : []));
  // Point i of the sliced list is point i + 1 of the way, so each distance is that of one piece. A
  // way through (0,0), (30,0) and (30,40) gives 30 and 40.
  const lengths = ways.flatMap(way => way.slice(1).map(({ x, y }, i) => Math.hypot(x - way[i].x, y - way[i].y)));
  expect(Math.min(...lengths), 'lines to a cylinder have no step before it').toBeGreaterThan(10);

  const circle = 'n0{{Data}}\nn1{{Prepare}}\nn2{{A}}\nn0 --> n1 --> n2 --> n0';
  const forks = 'n0(ok)\nn1{{Go}}\nn2{{A}}\nn0 --> n1\nn0 -->|text| n2\nn2 --> n0';
  for (const chart of [circle, forks]) {
    const hexagons = await convert(`flowchart LR\n${chart}`);
    // Cells of earlier charts are still in the graph and must go, so that each chart is judged
    // alone.
    graph.removeCells(graph.getChildCells());
    graph.addCells(hexagons);
    for (const edge of hexagons.filter(cell => cell.edge)) {
      const way = graph.view.getState(edge)!.absolutePoints!;
      const pieces = way.slice(1).map(({ x, y }, i) => [Math.abs(x - way[i].x), Math.abs(y - way[i].y)]);
      // Lists pieces that are slanted or too short. A piece of 40 by 0 passes, 40 by 3 fails
      // because neither side is within 0.01 of zero, and 6 by 0 fails because it is shorter than
      // 10.
      expect(pieces.filter(([dx, dy]) => Math.min(dx, dy) > 0.01 || Math.max(dx, dy) < 10)).toEqual([]);
    }
  }

  // A line back keeps this one from the middle of the shape
  const back = await convert('flowchart TB\nsubgraph G\nA --> B\nK[Get the goods] --> L([End])\nend\nB --> C --> K');
  graph.addCells(back);
  const steps = back.find(cell => cell.getValue() === 'G')!.children!;
  // Two of the points are the ends of a line, and the rest are its bends. Only A to B and K to L
  // lie in G, and both have to be straight.
  const corners = steps.filter(cell => cell.edge).map(edge => graph.view.getState(edge)!.absolutePoints!.length - 2);
  expect(corners).toEqual([0, 0]);

  const checks = await convert('flowchart TD\nA --> B\nsubgraph G\nB --> C\nC --> D\nD --> B\nend\nC --> A');
  graph.removeCells(graph.getChildCells());
  graph.addCells(checks);
  const frame = checks.find(cell => cell.getValue() === 'G')!;
  // Finds the line from A to B, the only one at the top that ends at a member of the frame.
  const way = graph.view.getState(checks.find(cell => cell.edge && cell.target!.parent === frame)!)!.absolutePoints!;
  const border = graph.view.getState(frame)!.y;
  // A point 5 above or below the upper border would count as running along it; crossing it between
  // two distant points is fine.
  expect(way.filter(({ y }) => Math.abs(y - border) < 8)).toEqual([]);

  const titled = await convert('flowchart TB\nsubgraph G[Delivery and invoicing department]\nA --> B\nend\nC --> A');
  graph.removeCells(graph.getChildCells());
  graph.addCells(titled);
  // The line from A to B is inside the group, so the first edge at the top is the one from C to A,
  // which has to get past the title.
  const [department, entry] = [true, false].map(isGroup => titled.find(cell => (isGroup ? cell.children : cell.edge))!);
  const title = graph.view.getState(department)!.text!.boundingBox!;
  expect(qzUtils.intersectsPoints(title, graph.view.getState(entry)!.absolutePoints!), 'line on a title').toBe(false);

  const look = 'linkStyle default stroke:green\nlinkStyle 1 stroke:#f00,stroke-width:4px\nclick A "https://a.example/"';
  const styled = await convert(`flowchart LR\nA --> B --> C\n${look}`);
  // A style may name the colour more than once, and the last entry is taken. `linkStyle` counts
  // from 0, so number 1 is the line from B to C, while the first keeps the default green.
  const colors = styled.filter(cell => cell.edge).map(edge => edge.style!.match(/strokeColor=[^;]*/g)!.at(-1));
  expect(colors).toEqual(['strokeColor=green', 'strokeColor=#f00']);
  expect(app.editor.graph.getLinkForCell(styled[0])).toBe('https://a.example/');
  // Mermaid writes characters as `#name;` or `#number;`, where 9829 is the heart, and backticks
  // within quotes mark Markdown.
  const texts = 'A["#quot;x#quot; #9829;"] --> B["`**bold** *it*`"]';
  const linked = await convert(`flowchart LR\n${texts}\nclick A "https://a.example/" "Tip"`);
  const shown = linked.filter(cell => cell.vertex).map(cell => app.editor.graph.getLabel(cell));
  expect(shown).toEqual(['&quot;x&quot; ♥', '<b>bold</b> <i>it</i>']);
  await expect(convert('flowchart LR\nA -->')).rejects.toThrow('line 2');
  await expect(convert('sequenceDiagram\nA->>B: hi')).rejects.toThrow('Only flowcharts');
});

test('reads keys and references of SQL tables', () => {
  // Commas in the comment and in DECIMAL(10, 2) must not split columns, names come in quotes and
  // brackets, and the INSERT between the tables has to be passed over.
  const sql = `CREATE TABLE IF NOT EXISTS "shop"."orders" (
      id INT PRIMARY KEY, -- a comment, with a comma
      total DECIMAL(10, 2) DEFAULT 0,
      [customer id] int REFERENCES customers(no)
    );
    INSERT INTO orders VALUES (1);
    create table items (a int, b int, primary key (a, b), constraint fk foreign key (a) references shop.orders);`;
  const tables = readSqlTables(sql);
  const columns = tables.map(table => table.columns.map(({ name, type }) => `${name} ${type}`));
  expect(columns).toEqual([
    ['id INT', 'total DECIMAL(10,2)', 'customer id int'],
    ['a int', 'b int'],
  ]);
  expect(tables.map(table => [table.name, table.columns.filter(column => column.isPrimary).length])).toEqual([
    ['orders', 1],
    ['items', 2],
  ]);
  // An absent schema is an empty string, but a reference that names no column has null as its
  // target.
  expect(tables.flatMap(table => table.references)).toEqual([
    { column: 'customer id', table: { schema: '', name: 'customers' }, target: 'no' },
    { column: 'a', table: { schema: 'shop', name: 'orders' }, target: null },
  ]);
});

test('references run from column to column without a step aside', async () => {
  const key = 'id INT PRIMARY KEY';
  const sql = `CREATE TABLE customers (${key}, name TEXT, email TEXT);
    CREATE TABLE orders (${key}, customer INT REFERENCES customers(id), total INT, created DATE);
    CREATE TABLE items (orderid INT REFERENCES orders(id), product INT REFERENCES products(id), quantity INT);
    CREATE TABLE products (${key}, title TEXT, price INT);`;
  const { graph } = app.editor;
  const cells = await drawAside(app, aside => drawDatabase(aside, sql));
  graph.addCells(cells);
  const bends = cells.flatMap(cell => (cell.edge ? [graph.view.getState(cell)!.absolutePoints!.length - 2] : []));
  // Two bends mean three pieces: out of one column, across, and into the other. The reference to
  // products counts too, though that table is created after items.
  expect(bends).toEqual([2, 2, 2]);
});

test.each([
  ['a class', (graph: Graph, name: string) => drawClasses(graph, `${name}\n+id`)],
  ['a table', (graph: Graph, name: string) => drawDatabase(graph, `CREATE TABLE ${name} (id INT)`)],
])('%s is as wide as its name', async (_kind, draw) => {
  const cells = await drawAside(app, graph => draw(graph, 'ReservationsOfSeatsInTrains'));
  expect(cells[0].geometry!.width).toBeGreaterThan(210);
});

test('PlantUML texts are encoded in whole groups of four digits', () => {
  // The pattern fails for a last group of fewer than four, and for characters other than letters,
  // digits, "_" and "-".
  for (const text of ['a', 'ab', 'Alice -> Bob: Привет']) expect(encodePlantUml(text)).toMatch(/^([\w-]{4})+$/);
});

test('what is drawn aside keeps its cells and leaves nothing in the page', async () => {
  const before = document.body.childElementCount;
  const cells = await drawAside(app, graph => {
    const [a, b] = [0, 100].map(x => graph.insertVertex(null, null, '', x, 0, 50, 50));
    graph.insertEdge(null, null, '', a, b);
  });
  // Cell 2 is the edge, inserted after both vertices. It must refer to the very object in the
  // list, not to an equal copy.
  expect(cells[2].source).toBe(cells[0]);
  expect(document.body.childElementCount).toBe(before);
});

test('a service is asked again until its answer can be drawn', async () => {
  const answers = ['Sorry', '```mermaid\nflowchart LR\nA-->B\n```'];
  // A body can be read only once, so each call makes a new response. After both answers are used
  // up, the service only says "Sorry".
  const ask = vi.spyOn(window, 'fetch').mockImplementation(async () => new Response(answers.shift() ?? 'Sorry'));
  const generate = (): Promise<string> =>
    new Promise((resolve, reject) => app.generateOpenAiMermaidDiagram('a to b', resolve, reject));
  expect(await generate()).toBe('flowchart LR\nA-->B');
  await expect(generate()).rejects.toThrow();
  // The first run takes two calls, "Sorry" and then the chart. The second gets nothing it can draw
  // and gives up after four, which makes six.
  expect(ask).toHaveBeenCalledTimes(6);
  ask.mockRestore();
});
