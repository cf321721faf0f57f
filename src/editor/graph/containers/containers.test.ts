/*
 * Edits a small diagram through the graph's own calls, such as pasting, duplicating, moving,
 * resizing and relabelling, and then checks parents, order and geometry. The places of cells in a
 * container count from its corner, those of the others from the page, so a move into a container
 * changes the numbers even where nothing seems to shift. Several tests make one edit after
 * another, and the later numbers start from what the earlier edit has left. Expected values follow
 * from the margins, unit sizes and gaps in the styles and boxes, so whoever changes one of these
 * has to work out the others again.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { qzClipboard } from '../../../core/util/qzClipboard';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { Graph } from '..';
import { openGraph } from '../openGraph.testing';

let graph: Graph;

beforeEach(() => {
  // A new graph for each test keeps the selection, the ids and the growth of containers in one
  // test from reaching the next.
  graph = openGraph();
});

/**
 * The id is the label as well, which lets a test look up the expected place of a cell by its id.
 */
const insert = (id: string, parent: qzCell | null, box: [number, number, number, number], style = ''): qzCell =>
  graph.insertVertex(parent, id, id, ...box, style);

test.each([
  ['the next free unit', [0, 1, 3], 2],
  ['a free unit above, where none is below', [1, 2, 3, 4], 0],
])('a copied device of a rack takes %s and leaves the others where they are', (_name, places, free) => {
  // Units of 14.8 have multiples that floating point can't hold exactly, so the test compares
  // rounded unit numbers instead of raw places.
  const size = 14.8;
  const style = `container=1;childLayout=rack;allowGaps=1;rackUnitSize=${size};marginLeft=20;`;
  const rack = insert('rack', null, [100, 100, 200, 5 * size], style);
  // Units count from 0 at the top here, as the rack has no top margin: unit 3 starts at 3 * 14.8 =
  // 44.4.
  const devices = places.map(unit => insert(`at ${unit}`, rack, [0, unit * size, 200, size]));
  const getUnits = (cells: qzCell[]): number[] => cells.map(({ geometry }) => Math.round(geometry!.y / size));
  qzClipboard.copy(graph, [devices[0]]);
  const [pasted] = graph.settlePasted(qzClipboard.paste(graph)!, [devices[0]]);
  expect([pasted.parent, getUnits([pasted, ...devices])]).toEqual([rack, [free, ...places]]);
  // The pasted device has to go first, or its unit would be taken and the duplicate would land in
  // another one than the paste did.
  graph.removeCells([pasted]);
  const [copy] = graph.duplicateCells([devices[0]]);
  expect([copy.parent, getUnits([copy, ...devices])]).toEqual([rack, [free, ...places]]);
});

test('a copied device goes into the rack that is selected, or that the selected device is in', () => {
  const style = 'container=1;childLayout=rack;allowGaps=1;rackUnitSize=10;marginLeft=20;';
  const [from, to] = [0, 300].map(x => insert(`rack at ${x}`, null, [x, 0, 200, 100], style));
  const device = insert('copied', from, [0, 40, 200, 10]);
  const other = insert('other', to, [0, 70, 200, 10]);
  const paste = (selected: qzCell): unknown[] => {
    const [pasted] = graph.settlePasted(qzClipboard.paste(graph)!, [selected]);
    return [pasted.parent?.id, pasted.geometry!.x, pasted.geometry!.y];
  };
  // The copied device lies at 40, and its copy at 50, the unit after it, although 40 is free in
  // the other rack too. With the device at 70 selected, the copy goes to 80 instead. The x of 20
  // is the left margin of the rack.
  qzClipboard.copy(graph, [device]);
  expect([paste(to), paste(other)]).toEqual([
    [to.id, 20, 50],
    [to.id, 20, 80],
  ]);
  // A cable that is copied with its device has to hang on the copy: the parent of its source would
  // be the first rack if it still led to the original.
  qzClipboard.copy(graph, [device, graph.insertEdge(from, null, 'cable', device, device)]);
  const cable = graph.settlePasted(qzClipboard.paste(graph)!, [to]).find(cell => cell.edge)!;
  expect(cable.source!.parent).toBe(to);
});

test('copied shapes go beside what is in the selected frame, again and again, but a copied frame stays beside it', () => {
  const [from, to] = [0, 400].map(y => insert(`frame at ${y}`, null, [0, y, 300, 200], 'swimlane;startSize=20;'));
  const shape = insert('copied', from, [40, 60, 100, 60]);
  const other = insert('other', to, [60, 60, 100, 60]);
  qzClipboard.copy(graph, [shape]);
  // Each paste selects its result for the next one, as in the editor, so the second paste starts
  // from a shape in the frame and not from the frame itself.
  let selected = [to];
  const places = [1, 2].map(() => {
    selected = graph.settlePasted(qzClipboard.paste(graph)!, selected);
    return [selected[0].parent, selected[0].geometry!.x];
  });
  // The shape that is there ends at 60 + 100 = 160, and the margin of 20 gives 180. The first copy
  // then ends at 280, which puts the second at 300.
  expect(places).toEqual([
    [to, 180],
    [to, 300],
  ]);
  // The second copy ends at 300 + 100 = 400, beyond the frame's width of 300. The frame grows past
  // 400 and not just up to it, since a distance from the border is kept.
  expect(to.geometry!.width).toBeGreaterThan(400);
  // A frame that went into the selected one would be nested by a plain copy and paste, so
  // containers among the pasted shapes rule this out.
  qzClipboard.copy(graph, [to]);
  expect(graph.settlePasted(qzClipboard.paste(graph)!, [from])[0].parent).not.toBe(from);
  expect(other.geometry!.x).toBe(60);
});

test('the next copy follows the last one that was moved out of the frame which had taken it', () => {
  const frame = insert('frame', null, [0, 400, 300, 200], 'swimlane;startSize=20;');
  qzClipboard.copy(graph, [insert('copied', null, [0, 0, 100, 60])]);
  const pasted = graph.settlePasted(qzClipboard.paste(graph)!, [frame]);
  expect(pasted[0].parent).toBe(frame);
  // The move names the default parent as its target, which takes the copy out of the frame. The
  // paste after it must go by where the copy is now, not by the frame that was selected first.
  graph.moveCells(pasted, 600, 0, false, graph.getDefaultParent());
  expect(graph.settlePasted(qzClipboard.paste(graph)!, pasted)[0].parent).toBe(graph.getDefaultParent());
});

test('a rack and its devices keep their units when these get another height', () => {
  const style = 'container=1;childLayout=rack;allowGaps=1;rackUnitSize=10;marginTop=20;marginBottom=20;';
  const rack = insert('rack', null, [0, 0, 200, 140], style);
  const device = insert('device', rack, [0, 40, 200, 30]);
  // Only the style changes in this edit. The height of 140 holds margins of 40 and ten units,
  // which makes 40 + 10 * 20 = 240. The device starts two units below the margin, at 20 + 2 * 20 =
  // 60, and its three units are 60 high.
  graph.setCellStyles('rackUnitSize', 20, [rack]);
  expect([rack.geometry!.height, device.geometry!.y, device.geometry!.height]).toEqual([240, 60, 60]);
});

test.each([
  ['the bottom', '', [74, 14]],
  ['the top', 'numDisp=descend;', [54, 34]],
])(
  'devices keep their units, which are numbered from %s, when the rack gets another height',
  (_from, style, places) => {
    const layout = 'container=1;childLayout=rack;allowGaps=1;rackUnitSize=10;marginTop=4;marginBottom=4;';
    const rack = insert('rack', null, [0, 0, 200, 88], `shape=qzgraph.rack.general.container;${layout}${style}`);
    // The rack has (88 - 8) / 10 = 8 units. The device starts at 4 + 5 * 10, so it is in the third
    // unit from the bottom and the sixth from the top.
    const device = insert('device', rack, [0, 54, 200, 10]);
    const resize = (height: number): number => {
      graph.resizeCell(rack, new qzRectangle(0, 0, 200, height));
      return device.geometry!.y;
    };
    // A height of 113 has room for ten whole units, and the third from the bottom starts at 4 + 7
    // * 10 = 74. A height of 48 has four, where it starts at 14. Counted from the top, the sixth
    // unit stays at 54, but four units have no sixth one, so the device ends up in the last, at
    // 34.
    expect([resize(113), resize(48)]).toEqual(places);
  },
);

test('a cabinet is as high as its units, which are drawn whole', () => {
  const style = 'childLayout=rack;allowGaps=1;rackUnitSize=10;marginTop=4;marginBottom=4;';
  const cabinet = insert('cabinet', null, [0, 0, 200, 88], `shape=qzgraph.rack.general.rackCabinet3;${style}`);
  const device = insert('device', cabinet, [0, 74, 200, 10]);
  // The height of 116 leaves 108 for units, which becomes eleven whole ones: 8 + 110 = 118. The
  // device was in the lowest unit and is there again, at 4 + 10 * 10 = 104.
  graph.resizeCell(cabinet, new qzRectangle(0, 0, 200, 116));
  expect([cabinet.geometry!.height, device.geometry!.y]).toEqual([118, 104]);
});

test('a rack takes devices, but no rack: this one would push all devices out', () => {
  const style = 'container=1;childLayout=rack;rackUnitSize=14.8;';
  // Both have the same style and differ only in their number of units, so the larger one is turned
  // away for being a rack.
  const [small, large] = [10, 42].map(units => insert(`${units}`, null, [0, 0, 200, units * 14.8], style));
  const device = insert('device', null, [300, 0, 160, 14.8]);
  expect([[device], [large]].map(cells => graph.isValidDropTarget(small, cells))).toEqual([true, false]);
});

test('rows, lanes and cells of tables keep their places when the selection goes to the front', () => {
  const table = graph.addCell(graph.createTable(2, 2));
  const [back, front] = ['back', 'front'].map(id => insert(id, null, [0, 200, 50, 50]));
  // Both are the first of two children, so an index of 1 would show that they had been moved to
  // the front.
  const [row, cell] = [table.getChildAt(0)!, table.getChildAt(1)!.getChildAt(0)!];
  graph.setSelectionCells([back, row, cell]);
  // The call gets no cells and so takes the selection, from which the row and the cell are left
  // out. What it returns is what it has really ordered.
  expect(graph.orderCells(false)).toEqual([back]);
  expect([row.parent!.getIndex(row), cell.parent!.getIndex(cell)]).toEqual([0, 0]);
  expect(front.parent!.getIndex(front)).toBeLessThan(back.parent!.getIndex(back));
});

test.each([
  ['#ffffff', true],
  ['none', false],
])('a line is seen up to a shape that comes into a container with the fill %s', (fill, isBefore) => {
  const [first, second] = [0, 100].map(y => insert(`${y}`, null, [0, y, 50, 50]));
  // The line is inserted before the frame and therefore starts behind it. A filled frame would
  // hide the end of the line at the moved shape, while one without a fill lets it show through and
  // needs no new order.
  const edge = graph.insertEdge(null, null, '', first, second);
  const frame = insert('frame', null, [100, 0, 200, 200], `container=1;fillColor=${fill};`);
  graph.moveCells([second], 150, 0, false, frame);
  expect(edge.parent).toBe(frame.parent);
  expect(frame.parent!.getIndex(edge) > frame.parent!.getIndex(frame)).toBe(isBefore);
});

test('a cell of a swimlane table makes room for what comes in together, which stays as it is', () => {
  const table = graph.addCell(graph.createCrossFunctionalSwimlane(2, 2, 120, 100, 'Pool'));
  const cell = table.getChildAt(1)!.getChildAt(1)!;
  const tasks = [0, 90, 180].map(y => insert(`${y}`, null, [500, 400 + y, 80, 50]));
  // The three tasks move in one call, 90 apart and each 50 high. Their distances must survive, so
  // the cell has to reach from the first one down to 180 + 50 = 230 below its top, and the row
  // must be as high as the cell.
  graph.moveCells(tasks, -320, -230, false, cell);
  const [first, ...others] = tasks.map(task => [task.parent, task.geometry!.y] as const);
  expect(others).toEqual([90, 180].map(distance => [cell, first[1] + distance]));
  expect(cell.geometry!.height).toBeGreaterThanOrEqual(first[1] + 230);
  expect(cell.parent!.geometry!.height).toBe(cell.geometry!.height);
});

test('a task as wide as its column leaves the borders of this to be seen', () => {
  const table = graph.addCell(graph.createCrossFunctionalSwimlane(2, 2, 120, 100, 'Pool'));
  const cell = table.getChildAt(1)!.getChildAt(1)!;
  // The origin is the cell's place on the page. Taking the task's own 500 and 400 off gives a move
  // that puts it at 10 and 20 in the cell.
  const { x, y } = graph.view.getState(cell)!.origin;
  const task = insert('task', null, [500, 400, 120, 60]);
  graph.moveCells([task], x + 10 - 500, y + 20 - 400, false, cell);
  expect([task.parent, task.geometry!.x > 0]).toEqual([cell, true]);
  expect(cell.geometry!.width).toBeGreaterThan(task.geometry!.x + 120);
});

test('a task that is dropped beside another one in a swimlane table stays there, and the column gets wider', () => {
  const table = graph.addCell(graph.createCrossFunctionalSwimlane(2, 2, 160, 100, 'Pool'));
  const cell = table.getChildAt(1)!.getChildAt(1)!;
  const { x, y } = graph.view.getState(cell)!.origin;
  const [first, second] = ['first', 'second'].map(id => insert(id, null, [0, 0, 100, 60]));
  graph.moveCells([first], x + 10, y + 20, false, cell);
  // The second task ends at 130 + 100 = 230, beyond the column's 160. The column must get wider by
  // this and one grid step, rather than push the task back over the first one, which ends at 110.
  graph.moveCells([second], x + 130, y + 20, false, cell);
  expect([first, second].map(task => task.geometry!.x)).toEqual([10, 130]);
  expect(cell.geometry!.width).toBe(230 + graph.gridSize);
});

test('pools make way for a lane that is copied above them, with the lines between them', () => {
  const style = 'swimlane;horizontal=0;startSize=20;';
  const layout = `${style}childLayout=stackLayout;horizontalStack=0;resizeParent=1;resizeParentMax=0;`;
  const pools = [0, 140, 280].map(y => insert(`pool at ${y}`, null, [0, y, 400, 100], layout));
  const [lane, ...others] = pools.map(pool => insert(`lane of ${pool.id}`, pool, [20, 0, 380, 100], style));
  const message = graph.insertEdge(null, null, '', others[0], others[1]);
  // The bend at 260 lies in the gap between the second pool, which ends at 240, and the third,
  // which starts at 280. The geometry is cloned and set through the model, so that the change is
  // part of an edit.
  graph.model.setGeometry(message, Object.assign(message.geometry!.clone(), { points: [new qzPoint(300, 260)] }));
  graph.duplicateCells([lane]);
  // The second lane makes the first pool 200 high, and the others move down by the 100 that it has
  // grown. Both ends of the message move, so its bend goes along, from 260 to 360.
  expect(pools.map(({ geometry }) => [geometry!.y, geometry!.height])).toEqual([
    [0, 200],
    [240, 100],
    [380, 100],
  ]);
  expect(message.geometry!.points).toEqual([new qzPoint(300, 360)]);
});

test.each([
  [
    'a step that is dropped into its last lane',
    (step: qzCell, lane: qzCell) => graph.moveCells([step], 0, -390, false, lane),
  ],
  [
    'a step in it that is resized',
    (_step: qzCell, lane: qzCell) => graph.resizeCell(lane.children![0], new qzRectangle(50, 10, 60, 150)),
  ],
])('pools make way for one that grows with %s, once', (_name, change) => {
  const style = 'swimlane;horizontal=0;startSize=20;';
  const layout = `${style}childLayout=stackLayout;horizontalStack=0;resizeParent=1;resizeParentMax=0;`;
  const pools = [0, 105].map(y => insert(`pool at ${y}`, null, [0, y, 400, 100], layout));
  const [lane, other] = pools.map(pool => insert(`lane of ${pool.id}`, pool, [20, 0, 380, 100], style));
  const task = insert('task', lane, [50, 10, 60, 40]);
  // The line ties the task to the lane in the pool below, which gives that pool a second reason to
  // move.
  graph.insertEdge(null, null, '', task, other);
  change(insert('step', null, [200, 400, 60, 150]), lane);
  const [grown, below] = pools.map(({ geometry }) => geometry!);
  expect(grown.height).toBeGreaterThan(150);
  // The lane and the pool around it both grow in the same edit. The gap of 5 shows that the pool
  // below has moved by the growth of the pool alone: counting the lane too would leave a wider
  // gap.
  expect(below.y).toBe(grown.height + 5);
});

test('classes make way for one above or beside them that gets more or longer fields', () => {
  const style = 'swimlane;childLayout=stackLayout;horizontalStack=0;resizeParent=1;resizeParentMax=0;startSize=26;';
  const places = { first: [0, 0], below: [0, 90], beside: [200, 0], 'far below': [0, 300] };
  const classes = Object.entries(places).map(([name, [x, y]]) => insert(name, null, [x, y, 160, 52], style));
  const fields = classes.map(cell =>
    insert(`of ${cell.id}`, cell, [0, 26, 160, 26], 'whiteSpace=wrap;overflow=hidden;'),
  );
  const getPlaces = (): number[][] => classes.map(({ geometry }) => [geometry!.x, geometry!.y]);
  graph.duplicateCells([fields[0]]);
  // One more field makes the class 78 high, which still ends above the next one at 90, so nothing
  // has to move.
  expect(getPlaces()).toEqual(Object.values(places));
  graph.duplicateCells([fields[0]]);
  // The third field makes it 104 high, past 90. The class below moves by the 26 of that field to
  // 116, while the one at 300 is still clear of it.
  expect(getPlaces()).toEqual([
    [0, 0],
    [0, 116],
    [200, 0],
    [0, 300],
  ]);
  graph.labelChanged(fields[0], 'findCustomerByEmailAddress(email: String)');
  expect(classes[2].geometry!.x).toBeGreaterThan(classes[0].geometry!.width);
  graph.labelChanged(classes[0], 'CustomerIdentificationNumberFactoryProvider');
  expect(classes[2].geometry!.x).toBeGreaterThan(classes[0].geometry!.width);
});

test('only what a growing table would cover makes way, with what lies on that or is joined to it by a straight line', () => {
  const table = graph.addCell(graph.createTable(2, 3, 60, 30));
  // The table grows from 60 to 90 and would cover the shape at 80. Once this has moved by 30 it
  // ends at 150 and reaches the one at 140. The joined shape has its middle at 100, level with the
  // first, so it must move too for the line to stay straight.
  const places: Record<string, [number, number, number, number]> = {
    covered: [0, 80, 100, 40],
    'on that': [90, 110, 20, 20],
    'covered in turn': [0, 140, 100, 40],
    joined: [300, 90, 100, 20],
    elsewhere: [500, 80, 100, 40],
    below: [0, 400, 100, 40],
  };
  const shapes = Object.entries(places).map(([name, place]) => insert(name, null, place));
  const locked = insert('locked', null, [120, 70, 50, 40], 'locked=1;');
  graph.insertEdge(null, null, '', shapes[0], shapes[3]);
  graph.duplicateCells([table.children![0]]);
  const moved = shapes.filter(({ id, geometry }) => geometry!.y !== places[id!][1]);
  expect(moved.map(({ id }) => id)).toEqual(['covered', 'on that', 'covered in turn', 'joined']);
  // The locked shape starts at 70 and is covered by the table, but it keeps its place.
  expect(locked.geometry!.y).toBe(70);
});

// A row adds 30 to the height and a column 60 to the width. The shape below goes from 80 to 110 or
// the one beside from 200 to 260, and the other one stays in either case.
test.each([
  ['row', (table: qzCell) => graph.duplicateCells([table.children![0]]), [0, 110, 200, 0]],
  ['column', (table: qzCell) => graph.insertTableColumn(table.children![0].children![0], true), [0, 80, 260, 0]],
])('shapes make way for a table that gets another %s', (_name, change, expected) => {
  const table = graph.addCell(graph.createTable(2, 3, 60, 30));
  const [below, beside] = [insert('below', null, [0, 80, 100, 40]), insert('beside', null, [200, 0, 100, 40])];
  change(table);
  expect([below, beside].flatMap(({ geometry }) => [geometry!.x, geometry!.y])).toEqual(expected);
});

const getBox = ({ geometry }: qzCell): number[] => [geometry!.x, geometry!.y, geometry!.width, geometry!.height];

test('a frame that becomes smaller stops at its contents, but not at what is as long as itself', () => {
  const frame = insert('frame', null, [100, 100, 300, 200], 'swimlane;startSize=20;');
  const steps = [20, 160].map(x => insert(`at ${x}`, frame, [x, 40, 80, 40]));
  const divider = insert('divider', frame, [0, 90, 300, 10]);
  const folded = insert('folded', frame, [240, 150, 40, 40]);
  graph.model.setVisible(folded, false);
  graph.resizeCell(frame, new qzRectangle(100, 100, 150, 60));
  // The second step ends at 160 + 80 = 240, which limits the width. The divider, as wide as the
  // frame, doesn't hold it at 300, but its lower end at 100 does limit the height. The hidden
  // shape would need 280 by 190 and doesn't count.
  expect([frame, ...steps, divider].map(getBox)).toEqual([
    [100, 100, 240, 100],
    [20, 40, 80, 40],
    [160, 40, 80, 40],
    [0, 90, 300, 10],
  ]);
});

test('a border that is dragged across the opposite one takes no container to another place', () => {
  const pool = insert('pool', null, [100, 100, 300, 100], 'swimlane;childLayout=stackLayout;resizeParent=1;');
  // The limit applies only to a cell with children, so the pool needs this lane.
  insert('lane', pool, [0, 23, 300, 77], 'swimlane;');
  graph.setSelectionCell(pool);
  const handler = graph.selectionCellsHandler.getHandler(pool) as qzVertexHandler;
  const [left, right] = [3, 4].map(handle => {
    const bounds = new qzRectangle(100, 100, 300, 100);
    // Handle 3 is the left border and 4 the right one. Both are dragged 400 across a width of 300,
    // and the border that isn't dragged has to stay at 400 or 100.
    return handler.union(bounds, handle === 3 ? 400 : -400, 0, handle, true, 1, new qzPoint());
  });
  expect([left.x + left.width, right.x]).toEqual([400, 100]);
});

test('a step that gets larger than its frame keeps a distance from the border, unless it was as long as the frame', () => {
  const frame = insert('frame', null, [0, 0, 200, 200], 'swimlane;startSize=20;');
  const step = insert('step', frame, [100, 40, 80, 40]);
  const header = insert('header', frame, [0, 20, 200, 20]);
  graph.resizeCell(step, new qzRectangle(100, 40, 150, 40));
  expect(frame.geometry!.width).toBe(250 + graph.gridSize);
  // The frame has grown with the step, so the header must first fill it again. Only then does the
  // next resize start with no room behind it, and the frame follows to exactly 300 without a
  // margin.
  graph.resizeCell(header, new qzRectangle(0, 20, frame.geometry!.width, 20));
  graph.resizeCell(header, new qzRectangle(0, 20, 300, 20));
  expect(frame.geometry!.width).toBe(300);
});
