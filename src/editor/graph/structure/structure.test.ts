/*
 * Runs the graph through whole operations on pools, lanes, tables, edges, copies and arranged
 * shapes. A test draws a small diagram with the helpers `vertex` and `edge`, changes it by calls
 * on the graph or by simulated presses and moves of the pointer, and compares places with numbers
 * that follow from the drawn sizes. `boxOf` reads the model, while tests about previews and turned
 * shapes read the states of the view. `graph` and `history` are shared by the helpers and are
 * replaced before each test.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { drag, moveTo, press, release } from '../../../core/handler/handlerGraph.testing';
import type { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUndoManager } from '../../../core/util/qzUndoManager';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '..';
import { dragBorder } from '../arranging/poolBorders';
import { openGraph } from '../openGraph.testing';

/**
 * The helpers read this variable when they are called. The tables of `test.each` are evaluated
 * earlier, while tests are collected, so they may hold boxes and styles but no cells made with
 * `vertex` or `edge`.
 */
let graph: Graph;
let history: qzUndoManager;

beforeEach(() => {
  graph = openGraph();
  history = new qzUndoManager();
  // Edits reach the history as the model reports them. A test that calls `history.undo()` once
  // therefore also checks that the whole operation was a single edit.
  graph.model.addListener('undo', (_sender, event) => history.undoableEditHappened(event.getProperty('edit')));
});

type Box = readonly [x: number, y: number, width: number, height: number];
/**
 * Coordinates count from the parent's corner, and from the page when no parent is given. The cell
 * is inserted at once, so a pool may lay it out right away: lanes given at y 0 still end up below
 * the title.
 */
const vertex = ([x, y, width, height]: Box, style = '', parent?: qzCell, value: any = ''): qzCell =>
  graph.insertVertex(parent, null, value, x, y, width, height, style);
/**
 * Geometry of the model: relative to the parent, without the scale of the view and before any
 * rotation. What a turned shape covers on the page has to be read from its state instead.
 */
const boxOf = (cell: qzCell): Box => {
  const { x, y, width, height } = cell.geometry!;
  return [x, y, width, height];
};
/**
 * Each edge made here has the value "e", by which tests about splitting can tell the half that
 * keeps the name. The bends are in the coordinates of the edge's parent, so for an edge in a pool
 * they count from the pool's corner.
 */
const edge = (source: qzCell | null, target: qzCell | null, points: number[][] = [], parent?: qzCell): qzCell => {
  const added = graph.insertEdge(parent, null, 'e', source, target, '');
  // Cloned, so that the geometry that the model holds stays as it was and `setGeometry` has a real
  // change to record for undo.
  const geometry = added.geometry!.clone();
  geometry.points = points.map(([x, y]) => new qzPoint(x, y));
  graph.model.setGeometry(added, geometry);
  return added;
};
const parse = (xml: string): Element => qzUtils.parseXml(xml).documentElement;

describe('pools and stacks', () => {
  // Lanes lie below each other under a title of 20. That is where the first lane's y of 20 comes
  // from, and why a pool with two lanes of 50 is 120 high.
  const stackStyle = 'swimlane;childLayout=stackLayout;horizontalStack=0;startSize=20;resizeParentMax=0;';

  test('lanes come beside others without their contents, and a pool goes after its last lane', () => {
    // The pool starts with room for its title alone and grows with what it gets. The lanes in the
    // tests below are mostly given a pool that already fits them.
    const pool = vertex([0, 0, 200, 20], stackStyle);
    const lane = vertex([0, 0, 200, 50], 'swimlane;', pool, 'First');
    vertex([10, 20, 10, 10], '', lane);
    // With `true` the new lane comes before the existing one, with `false` after it. The counts
    // show that the task in "First" isn't copied along.
    graph.insertLane(pool, true);
    graph.insertLane(lane, false);
    expect(pool.children!.map(({ value, children }) => [value, children?.length ?? 0])).toEqual([
      ['', 0],
      ['First', 1],
      ['', 0],
    ]);
    // The title and three lanes as high as the first: 20 + 3 * 50.
    expect(pool.geometry!.height).toBe(170);
    graph.deleteLane(lane);
    // Given the pool instead of a lane, `deleteLane` takes one of its lanes. Two calls use up the
    // two empty ones, and the pool itself stays until a further call finds none left in it.
    for (let i = 0; i < 2; i++) graph.deleteLane(pool);
    expect([graph.model.contains(pool), pool.children]).toEqual([true, []]);
    graph.deleteLane(pool);
    expect(graph.model.contains(pool)).toBe(false);
  });

  // The table gives the pool's new box, the heights of both lanes and the place of the first task.
  // From [100, 100, 200, 120], a box that starts at y 60 has 40 more at the top, so the first lane
  // goes from 50 to 90. The task moves from [50, 10] to [110, 50] in its lane, by just as much as
  // the pool's corner went the other way.
  test.each<[string, Box, number[], Box]>([
    ['bottom right', [100, 100, 260, 160], [50, 90], [50, 10, 40, 30]],
    ['top left', [40, 60, 260, 160], [90, 50], [110, 50, 40, 30]],
    ['bottom, inwards', [100, 100, 200, 110], [50, 40], [50, 10, 40, 30]],
    ['top left, inwards', [110, 105, 190, 115], [45, 50], [40, 5, 40, 30]],
  ])('a pool gives the room at its %s to the lanes there, and what is in them stays', (_side, box, heights, place) => {
    const pool = vertex([100, 100, 200, 120], stackStyle);
    const lanes = [20, 70].map(y => vertex([0, y, 200, 50], 'swimlane;horizontal=0;', pool));
    const tasks = lanes.map(lane => vertex([50, 10, 40, 30], '', lane));
    const bends = [50, 90].map(y => [80, y]);
    // The edge belongs to the pool, not to a lane, so its bends have to be corrected when the
    // pool's corner moves, even though no lane carries them.
    const flow = edge(tasks[0], tasks[1], bends, pool);
    const before = [pool, flow].map(boxOf);
    graph.resizeCell(pool, new qzRectangle(...box));
    const { x, y } = pool.geometry!;
    expect(boxOf(pool)).toEqual(box);
    expect([lanes.map(cell => cell.geometry!.height), boxOf(tasks[0])]).toEqual([heights, place]);
    // Adding the way of the pool's corner turns the bends back into their first coordinates. With
    // the corner at [40, 60], a bend kept on the page at [80, 50] is stored as [140, 90], and 140
    // + 40 - 100 is 80 again.
    expect(flow.geometry!.points!.map(point => [point.x + x - 100, point.y + y - 100])).toEqual(bends);
    history.undo();
    expect([pool, flow].map(boxOf)).toEqual(before);
    // As the panel does it
    graph.model.setGeometry(pool, new qzGeometry(...box));
    // The same result without `resizeCell`: the lanes must also follow when just the geometry of
    // the pool is set in the model.
    expect([boxOf(pool), boxOf(tasks[0])]).toEqual([box, place]);
  });

  // The last column holds the y of the first task and of both bends. In the second row the lower
  // lane's top goes from 70 to 40. The upper lane gives nothing away: the lower one becomes 80
  // high, the pool 150, and the bend in the lower lane goes from 110 to 140.
  test.each<[string, number, Box, Box, number[], number[]]>([
    ['the side of its pool, outwards', 1, [-30, 70, 230, 50], [-30, 0, 230, 120], [50, 50], [10, 60, 110]],
    ['its inner border, outwards', 1, [0, 40, 200, 80], [0, 0, 200, 150], [50, 80], [10, 60, 140]],
    ['its inner border, too far inwards', 0, [0, 20, 200, 10], [0, 0, 200, 110], [40, 50], [10, 60, 100]],
  ])('a lane is resized by %s', (_border, index, box, outer, heights, places) => {
    const pool = vertex([0, 0, 200, 120], stackStyle);
    const lanes = [20, 70].map(y => vertex([0, y, 200, 50], 'swimlane;horizontal=0;', pool));
    const tasks = lanes.map(lane => vertex([50, 10, 40, 30], '', lane));
    const flow = edge(
      tasks[0],
      tasks[1],
      [
        [80, 60],
        [80, 110],
      ],
      pool,
    );
    // In the third row the upper lane is asked to be 10 high, but its task ends at 10 + 30, so it
    // stops at 40. The pool loses 10 and the bend in the lane below comes up from 110 to 100.
    graph.resizeCell(lanes[index], new qzRectangle(...box));
    expect([boxOf(pool), lanes.map(lane => lane.geometry!.height)]).toEqual([outer, heights]);
    expect([tasks[0].geometry!.y, ...flow.geometry!.points!.map(({ y }) => y)]).toEqual(places);
  });

  test('tasks of several lanes stop together where the first of them reaches its title', () => {
    const pool = vertex([0, 0, 400, 120], stackStyle);
    const lanes = [20, 70].map(y => vertex([0, y, 400, 50], 'swimlane;horizontal=0;startSize=20;', pool));
    const tasks = lanes.map((lane, i) => vertex([60 + 80 * i, 10, 40, 30], '', lane));
    // Moved by -200, both middles would lie left of the pool, at -120 and -40. There
    // `findCompartments` finds no lane and keeps the parent that each task has, although the first
    // lane is the target for both.
    graph.moveCells(tasks, -200, 0, false, lanes[0]);
    // The first task can go 40 to the left, from 60 to the title's edge at 20. The second one goes
    // the same 40, from 140 to 100, so the distance between them stays.
    expect(tasks.map(({ parent, geometry }) => [lanes.indexOf(parent!), geometry!.x])).toEqual([
      [0, 20],
      [1, 100],
    ]);
  });

  test('lanes of a pool that is a lane itself give each other room, as far as they have some', () => {
    // The inner pool is a lane of the outer one and lays its own lanes side by side. Its width is
    // bound to the outer pool, so a lane in it can become wider at first just by what its
    // neighbour can spare.
    const pool = vertex([0, 0, 200, 140], stackStyle);
    const inner = vertex([0, 20, 200, 120], `${stackStyle}horizontalStack=1;`, pool);
    const lanes = transaction(graph.model, () =>
      [0, 100].map(x => vertex([x, 20, 100, 100], 'swimlane;startSize=20;', inner)),
    );
    const task = vertex([30, 40, 40, 30], '', lanes[1]);
    // Asked for 150, the lane gets 130: the neighbour's task lies 30 from its left border, and
    // that is all the neighbour can give. The task ends up at 0 and the inner pool keeps its 200.
    graph.resizeCell(lanes[0], new qzRectangle(0, 20, 150, 100));
    expect([...lanes, inner].map(cell => cell.geometry!.width)).toEqual([130, 70, 200]);
    expect(task.geometry!.x).toBe(0);

    const widths = (): number[] => [pool, inner, lanes[1]].map(cell => cell.geometry!.width);
    // Folding and unfolding has to lead back to the same widths. The neighbour must not be left
    // with the room that the folded lane gave up.
    for (const isFolded of [true, false]) graph.foldCells(isFolded, false, [lanes[0]]);
    expect(widths()).toEqual([200, 200, 70]);
    // The copy is as wide as its original, so both pools grow from 200 to 200 + 130.
    graph.duplicateCells([lanes[0]]);
    expect(widths()).toEqual([330, 330, 70]);
    // The pools keep their 330 this time. The 130 of the removed lane goes to the lane that had
    // given room before, which gets 70 + 130.
    graph.removeCells([lanes[0]]);
    expect(widths()).toEqual([330, 330, 200]);
  });

  // After a quarter turn the lower border of the pool is the one on the left of the screen.
  // Dragging it changes the height of the geometry, while the place is seen in the view.
  test('what is in a turned pool stays on the page too when a border is dragged', () => {
    const pool = vertex([100, 100, 200, 120], stackStyle);
    const lanes = [20, 70].map(y => vertex([0, y, 200, 50], 'swimlane;horizontal=0;', pool));
    const task = vertex([50, 10, 40, 30], '', lanes[1]);
    graph.turnShapes([pool]);
    // Read from the view, since the numbers of the geometry change with the lane and the pool even
    // when the task stands still on the page.
    const placeOfTask = (): number[] => {
      const { x, y } = graph.view.getState(task)!;
      return [x, y].map(Math.round);
    };
    const before = placeOfTask();
    // The border on the left of the screen, once 30 outwards and then too far inwards
    for (const [distance, height] of [
      [30, 80],
      [-80, 40],
    ]) {
      const { x, y, width, height: former } = pool.geometry!;
      // A turned shape keeps its centre when it is turned, so a longer height has to be split.
      // Half of the distance comes off x and y each, which leaves the border on the right of the
      // screen where it is and moves the left one by the full distance.
      graph.resizeCell(pool, new qzRectangle(x - distance / 2, y - distance / 2, width, former + distance));
      // The pool is its title, the first lane and this lane: 20 + 50 + height. The second drag
      // asks for 80 - 80, but the task reaches down to 10 + 30, so the lane stops at 40.
      expect([lanes[1].geometry!.height, pool.geometry!.height]).toEqual([height, 70 + height]);
      expect(placeOfTask()).toEqual(before);
    }
  });

  test.each([
    ['the lane there', 100, 1],
    ['the page beside the pool', 500, -1],
  ])('a task that is put into the flow between two lanes belongs to %s', (_place, x, index) => {
    const pool = vertex([0, 0, 400, 220], stackStyle);
    const lanes = [20, 120].map(y => vertex([0, y, 400, 100], 'swimlane;horizontal=0;', pool));
    const [first, last] = lanes.map(lane => vertex([80, 10, 40, 30], '', lane));
    const flow = edge(first, last, [[x, 140]], pool);
    const task = vertex([0, 0, 40, 30]);
    // The task comes from [0, 0], so its middle lands at [x, 140], right on the bend. At x 100
    // that is in the second lane, which covers 120 to 220; at x 500 it is right of the pool, which
    // ends at 400.
    graph.splitEdge(flow, [task], null, x - 20, 125, x, 140);
    // The edge belongs to the pool, but the task must not become a child of the pool itself, which
    // would make a lane of it. The old edge is the half behind the task, so the task is now its
    // source.
    expect([lanes.indexOf(task.parent!), pool.children!.includes(task), flow.source]).toEqual([index, false, task]);
  });

  test('a turned lane holds its tasks back at the borders that are seen, and grows for larger ones', () => {
    const pool = vertex([200, 100, 300, 220], stackStyle);
    const lanes = [20, 120].map(y => vertex([0, y, 300, 100], 'swimlane;horizontal=0;startSize=20;', pool));
    const task = vertex([60, 10, 40, 30], '', lanes[0]);
    // The pool turns around its centre at [350, 210], so its 300 by 220 are seen as 220 by 300.
    graph.turnShapes([pool]);
    const boxOnPage = (cell: qzCell): number[] => {
      const { x, y, width, height } = qzUtils.getBoundingBox(graph.view.getState(cell)!, 90)!;
      return [x, y, width, height].map(Math.round);
    };
    // The pool covers 240 to 460 from left to right, with its title on the right, and 60 to 360 downwards
    expect(boxOnPage(lanes[0])).toEqual([340, 60, 100, 300]);
    // Distances are those on the page. The task is seen at [400, 120] first: its 30 + 30 below the
    // pool's top count leftwards from 460, and its 60 from the left count downwards from 60.
    graph.moveCells([task], -20, 50);
    expect(boxOnPage(task)).toEqual([380, 170, 30, 40]);
    // Much too far on purpose. The task stops at the left border of the lane, 340, and at its end,
    // 360 less the task's own 40.
    graph.moveCells([task], -100, 500);
    expect(boxOnPage(task)).toEqual([340, 320, 30, 40]);
    // Turned by 90 around [375, 135], this shape is seen from 310 to 440, while the lane begins at
    // 340. The lane needs 30 more, and so does the pool.
    const large = vertex([300, 70, 150, 130], 'rotation=90;');
    graph.moveCells([large], 0, 0, false, lanes[0]);
    expect([lanes[0].geometry!.height, pool.geometry!.height]).toEqual([130, 250]);
  });

  // Both drags name one lane as the target for both tasks. Where each goes is decided by its own
  // middle, so the pair keeps its shape, for copies as well.
  test.each([false, true])('cells from several lanes that are dragged together stay apart, copies: %s', isCopy => {
    const pool = vertex([0, 0, 400, 320], stackStyle);
    const lanes = [20, 120, 220].map(y => vertex([0, y, 400, 100], 'swimlane;horizontal=0;', pool));
    const tasks = lanes.slice(0, 2).map(lane => vertex([50, 30, 40, 30], '', lane));
    edge(tasks[0], tasks[1], [[150, 100]], pool);
    const place = (cells: qzCell[]): unknown[] => cells.map(cell => [lanes.indexOf(cell.parent!), ...boxOf(cell)]);
    const aside = graph.moveCells(tasks, 60, 0, isCopy, lanes[1]);
    expect(place(aside)).toEqual([
      [0, 110, 30, 40, 30],
      [1, 110, 30, 40, 30],
    ]);
    // The middles go from 65 to 165 and from 165 to 265, into the lanes that start at 120 and 220.
    // Since these lanes are as high as the ones left, the y of 30 stays the same in each.
    const below = graph.moveCells(aside, 0, 100, isCopy, lanes[2]);
    expect(place(below)).toEqual([
      [1, 110, 30, 40, 30],
      [2, 110, 30, 40, 30],
    ]);
  });

  // Three tasks lie in the pool and a fourth on the page. The one that is pressed gives the
  // pointer's target, and the result must not depend on it.
  test.each([0, 1, 2])(
    'tasks that are dragged together come into the lanes below them, whichever is pressed: %s',
    pressed => {
      const pool = vertex([0, 0, 400, 420], stackStyle);
      const lanes = [20, 220, 320].map((y, i) =>
        vertex([0, y, 400, i === 0 ? 200 : 100], 'swimlane;horizontal=0;startSize=20;', pool),
      );
      const task = (x: number, y: number, lane?: qzCell): qzCell => vertex([x, y, 40, 30], '', lane);
      // Moved by 80, the tasks come to y 130, 250, 330 and 80 on the page. Less the starts of the
      // lanes, 20, 220 and 320, this gives the expected 110, 30 and 10, and the last task stays
      // outside with 80.
      const tasks = [task(100, 30, lanes[0]), task(200, 150, lanes[0]), task(300, 30, lanes[1]), task(600, 0)];
      graph.setSelectionCells(tasks);
      const getShown = (): number[] => tasks.map(cell => graph.view.getState(cell)!.y);
      const state = graph.view.getState(tasks[pressed])!;
      const [x, y] = [state.getCenterX(), state.getCenterY()];
      press(x, y);
      for (const dy of [60, 80]) moveTo(x, y + dy);
      // Taken before the release, to be compared with the places after it: nothing may jump when
      // the button is let go.
      const preview = getShown();
      release(x, y + 80);
      expect(getShown()).toEqual(preview);
      expect(tasks.map(({ parent, geometry }) => [lanes.indexOf(parent!), geometry!.y])).toEqual([
        [0, 110],
        [1, 30],
        [2, 10],
        [-1, 80],
      ]);
    },
  );

  test.each([
    ['lane', [10, 70], [10, 190], {}],
    ['task', [120, 65], [220, 125], {}],
    ['copy of a task', [120, 65], [220, 205], { ctrlKey: true }],
  ])('what makes room for a dragged %s shows it before the release', (_name, from, to, keys) => {
    const pool = vertex([0, 0, 400, 220], stackStyle);
    const lanes = [20, 120].map(y => vertex([0, y, 400, 100], 'swimlane;horizontal=0;startSize=20;', pool));
    const tasks = lanes.map(lane => vertex([100, 20, 40, 60], '', lane));
    // The pool and the second lane come first, as the check below slices these two off to read
    // their geometry.
    const cells = [pool, lanes[1], tasks[1], tasks[0]];
    const getShown = (): number[][] =>
      cells.map(cell => graph.view.getState(cell)!).map(({ y, height }) => [y, height]);
    const before = getShown();
    press(from[0], from[1], keys);
    moveTo(to[0], to[1], keys);
    const preview = getShown();
    // During the drag the model still has the former places, so the room is made in the view
    // alone. The second part says that the preview doesn't hold all the former places any more: at
    // least one of the cells has changed.
    expect([cells.slice(0, 2).map(cell => cell.geometry!.y), preview]).toEqual([
      [0, 120],
      expect.not.arrayContaining(before),
    ]);
    release(to[0], to[1], keys);
    expect(getShown()).toEqual(preview);
  });

  test('a copy goes into the lane that it lies on, also when the key is pressed at the end of the drag', () => {
    const pool = vertex([0, 0, 400, 120], stackStyle);
    const lane = vertex([0, 20, 400, 100], 'swimlane;horizontal=0;startSize=20;', pool);
    const task = vertex([100, 20, 40, 60], '', lane);
    press(120, 65);
    moveTo(220, 65);
    // The key comes after the last move, so no pointer event tells the drag that it has become a
    // copy before the release.
    document.dispatchEvent(new KeyboardEvent('keydown', { ctrlKey: true, bubbles: true }));
    release(220, 65, { ctrlKey: true });
    // The copy lies 220 - 120 to the right of the original, which has gone back to 100.
    expect(lane.children!.map(({ geometry }) => geometry!.x)).toEqual([100, 200]);
    expect(lane.children).toContain(task);
  });

  test('a drag that is given up while the copy key is held leaves the frame on its lane', () => {
    const pool = vertex([0, 0, 400, 220], stackStyle);
    const lanes = [20, 120].map(y => vertex([0, y, 400, 100], 'swimlane;horizontal=0;startSize=20;', pool));
    press(10, 170);
    moveTo(10, 50);
    document.dispatchEvent(new KeyboardEvent('keydown', { ctrlKey: true, bubbles: true }));
    // The release after this belongs to a drag that is over, and must not move anything. The key
    // pressed before has turned the drag into a copy, so this is the state that has to be given up
    // as well.
    graph.escape();
    release(10, 50);
    const { selectionBorder } = graph.selectionCellsHandler.getHandler(lanes[1]) as qzVertexHandler;
    // The lane starts at 120. A frame left at the preview would be 120 higher, as the pointer went
    // from 170 to 50.
    expect(selectionBorder!.bounds!.y).toBe(120);
  });

  test('a pool that makes room for a lane during a drag is left where it ends by itself', () => {
    const pools = [0, 200].map(y => vertex([0, y, 300, 120], stackStyle));
    // Both pools get a lane; just the first one is needed by name.
    const [lane] = pools.map(pool => vertex([0, 20, 300, 100], 'swimlane;horizontal=0;startSize=20;', pool));
    const getHeight = (): number => graph.view.getState(pools[1])!.height;
    press(10, 70);
    // The pointer is over the second pool, from 200 to 320, which shows room for a second lane of
    // 100.
    moveTo(10, 270);
    expect(getHeight()).toBe(220);
    // At 340 the pointer is below the pool's own end of 320 but still within the 420 that it is
    // shown with. The own size has to count, or else the pool would hold on to the lane by the
    // room it has just made.
    moveTo(10, 340);
    expect(getHeight()).toBe(120);
    release(10, 340);
    expect(lane.parent).toBe(graph.getDefaultParent());
  });

  test('a pool closes up behind a lane that is dragged out, and opens again when it comes back', () => {
    const pool = vertex([0, 0, 300, 220], stackStyle);
    const lanes = [20, 120].map(y => vertex([0, y, 300, 100], 'swimlane;horizontal=0;startSize=20;', pool));
    // The edge ties a task of the dragged lane to one that stays, and is selected together with
    // the lane below.
    const flow = edge(...(lanes.map(lane => vertex([60, 10, 40, 30], '', lane)) as [qzCell, qzCell]));
    // As an undone step leaves them
    graph.setSelectionCells([lanes[0], flow]);
    const getHeight = (): number => graph.view.getState(pool)!.height;
    press(10, 70);
    // Without the lane the pool is shown with its title and one lane, 20 + 100. Nothing is removed
    // from it yet.
    moveTo(10, 400);
    expect(getHeight()).toBe(120);
    moveTo(10, 190);
    expect(getHeight()).toBe(220);
    release(10, 190);
    // The lane was let go over the second half of the pool, so the two have changed places and the
    // pool is as high as before.
    expect([...lanes.map(lane => lane.geometry!.y), getHeight()]).toEqual([120, 20, 220]);
  });

  test('a lane that is dragged out of a turned pool stays under the pointer while the pool closes up', () => {
    const pool = vertex([200, 200, 300, 220], stackStyle);
    const lanes = [20, 120].map(y => vertex([0, y, 300, 100], 'swimlane;horizontal=0;startSize=20;', pool));
    // The turned pool covers 240 to 460 and 160 to 460 on the page. The first lane lies from 340
    // to 440 with its title at the top, which is where the press goes.
    graph.turnShapes([pool]);
    graph.clearSelection();
    press(390, 170);
    moveTo(640, 300);
    const getShown = (): number[] =>
      lanes.flatMap(lane => [graph.view.getState(lane)!.x, graph.view.getState(lane)!.y]);
    // A turned pool that becomes shorter gets another centre, and its lanes are drawn around that.
    // The preview has to allow for it already, so that both lanes are where the release leaves
    // them.
    const preview = getShown();
    release(640, 300);
    expect([pool.children, getShown()]).toEqual([[lanes[1]], preview]);
  });

  test('lines take steps that are dragged onto them, but no lanes, pools or participants', () => {
    const pool = vertex([0, 0, 200, 100], stackStyle);
    const lane = vertex([0, 20, 200, 80], 'swimlane;', pool);
    const step = vertex([20, 30, 40, 20], '', lane);
    const [from, to] = [0, 300].map(x => vertex([x, 300, 40, 20]));
    const message = edge(from, to);
    const free = vertex([0, 400, 40, 20]);
    const participant = vertex([0, 500, 40, 90], 'shape=umlLifeline;');
    // The order matters for the expected lists: the three that are refused come first, then a step
    // in a lane and a free one.
    const all = [pool, lane, participant, step, free];
    const taken = (): boolean[] => all.map(cell => graph.isSplitTarget(message, [cell]));
    expect(taken()).toEqual([false, false, false, true, true]);
    // Once the two steps are connected they have a place in a flow of their own, and are no longer
    // taken into another line.
    edge(step, free);
    expect(taken()).toEqual([false, false, false, false, false]);
  });

  test('where lines cross, a step goes into the one that has to make room for it', () => {
    // These ends are 50 apart, less than the 80 of the step. The line that crosses here from top
    // to bottom is 380 long and would have room for it.
    const level = edge(vertex([0, 200, 100, 40]), vertex([150, 200, 100, 40]));
    edge(vertex([105, 0, 40, 20]), vertex([105, 400, 40, 20]));
    const step = vertex([400, 0, 80, 40]);
    press(440, 20);
    moveTo(300, 120);
    moveTo(125, 220);
    release(125, 220);
    // The old edge becomes the half behind the step, so the step is its source. An unchanged
    // source would mean that the other line was split.
    expect(level.getTerminal(true)).toBe(step);
  });

  test('tasks lie freely in a pool without lanes, and the first lane reaches across it', () => {
    // Here the title is on the left, so lanes start at x 20 instead of y 20.
    const pools = [0, 200].map(y => vertex([0, y, 300, 120], `${stackStyle}horizontal=0;`));
    const task = vertex([400, 50, 40, 30]);
    graph.moveCells([task], -300, 0, false, pools[0]);
    graph.insertLane(pools[1], true);
    const lane = pools[1].children![0];
    // The task keeps the place where it was dropped, and the pool its size. The new lane starts
    // beside the title of 20 and gets the rest of the width, 280.
    expect([pools[0], task, lane].map(boxOf)).toEqual([
      [0, 0, 300, 120],
      [100, 50, 40, 30],
      [20, 0, 280, 60],
    ]);
    expect(graph.isValidDropTarget(lane, [task])).toBe(true);
  });

  // The columns are the lane expected, the way down and the lanes folded before. The pointer goes
  // to x 10, on the title of the pool and outside all lanes, so its height has to decide.
  test.each([
    [0, 0, []],
    [1, 100, []],
    [0, 65, [1]],
  ])('a task that is dropped on the title of its pool goes into open lane %s beside it', (index, dy, folded) => {
    const pool = vertex(
      [0, 0, 300, 200],
      'swimlane;horizontal=0;horizontalStack=0;childLayout=stackLayout;startSize=20;resizeParentMax=0;',
    );
    const lanes = [0, 100].map(y => vertex([20, y, 280, 100], 'swimlane;horizontal=0;startSize=20;', pool));
    const task = vertex([100, 30, 40, 30], '', lanes[0]);
    for (const i of folded) graph.foldCells(true, false, [lanes[i]]);
    // In the last row the pointer comes to y 110, beside the folded second lane, which can't take
    // the task. It goes into the open one above and is held at 70, so that its 30 fit into the
    // 100. The x of 20 is the edge of the lane's title.
    drag({ x: 140, y: 45 }, -130, dy);
    expect([lanes.indexOf(task.parent!), boxOf(task)]).toEqual([index, [20, folded.length ? 70 : 30, 40, 30]]);
  });

  // Both shapes are dropped at x 10, on the title. What differs is their style: the list arranges
  // children itself and is treated as content, the plain swimlane as another lane.
  test('a list that is dropped on the title of a pool goes into a lane, a lane becomes one of its own', () => {
    const pool = vertex([0, 0, 300, 200], `${stackStyle}horizontal=0;`);
    const lane = vertex([20, 0, 280, 200], 'swimlane;horizontal=0;startSize=20;', pool);
    const list = vertex([400, 20, 80, 60], stackStyle);
    vertex([0, 20, 80, 40], '', list);
    const other = vertex([400, 200, 80, 60], 'swimlane;horizontal=0;startSize=20;');
    drag({ x: 440, y: 30 }, -430, 40);
    drag({ x: 410, y: 230 }, -400, -130);
    expect([list.parent, other.parent]).toEqual([lane, pool]);
  });

  test('a lane that was taken out of its pool comes back between the others, shorter containers go into one', () => {
    const pool = vertex([0, 0, 300, 220], `${stackStyle}horizontal=0;`);
    const laneStyle = 'swimlane;horizontal=0;startSize=20;';
    const lanes = [0, 100].map(y => vertex([20, y, 280, 100], laneStyle, pool));
    // The first is 280 wide, just like the lanes of the pool, the second 100. That is what tells a
    // returning lane from a container that belongs in one.
    const [lane, container] = [280, 100].map((width, i) => vertex([0, 400 + 200 * i, width, 60], laneStyle));
    drag({ x: 10, y: 430 }, 100, -300);
    // The pointer ends at [110, 30] in the first lane. The drag before ended at [110, 130], in the
    // second one, and put its lane in front of that.
    drag({ x: 10, y: 630 }, 100, -600);
    expect(pool.children).toEqual([lanes[0], lane, lanes[1]]);
    expect(container.parent).toBe(lanes[0]);
  });

  test('what arranges itself freely is left alone until the release', () => {
    const flow = vertex([0, 0, 400, 300], 'swimlane;childLayout=flowLayout;flowOrientation=west;');
    const last = vertex([60, 100, 60, 40], '', flow);
    const first = vertex([500, 100, 60, 40]);
    // The new edge makes `first` come before `last` in the flow, so `last` has to move on when the
    // layout runs.
    edge(first, last);
    const getPlace = (): number => graph.view.getState(last)!.x;
    const before = getPlace();
    const { height } = graph.view.getState(flow)!;
    press(510, 110);
    moveTo(5, height - 5);
    // Still the former place, though the pointer is over the container: a layout that may put its
    // children anywhere isn't shown in advance.
    expect(getPlace()).toBe(before);
    release(5, height - 5);
    expect([first.parent, getPlace() > before]).toEqual([flow, true]);
  });

  test('of tasks that are dragged out of a pool, those that still lie in it stay in a lane', () => {
    const pool = vertex([0, 0, 300, 220], stackStyle);
    const lanes = [20, 120].map(y => vertex([0, y, 300, 100], 'swimlane;horizontal=0;startSize=20;', pool));
    const tasks = [40, 240].map(x => vertex([x, 30, 40, 30], '', lanes[0]));
    graph.setSelectionCells(tasks);
    const state = graph.view.getState(tasks[1])!;
    // The middles go from 60 to 160 and from 260 to 360. The pool ends at 300, so the first one
    // still lies in it, at y 165 in the second lane, and the pressed one comes to the page.
    drag({ x: state.getCenterX(), y: state.getCenterY() }, 100, 100);
    expect(tasks.map(({ parent }) => parent)).toEqual([lanes[1], graph.getDefaultParent()]);
  });

  test('copies of fields from several lists go into the list that they are dropped on', () => {
    const lists = [0, 200, 400].map(x => vertex([x, 0, 140, 60], stackStyle));
    const fields = lists.slice(0, 2).map(list => vertex([0, 20, 140, 30], 'text;', list));
    // The middles come to 370 and 570, on either side of the list from 400 to 540. For copies from
    // other lists the target counts and not the place, and they keep their order in it.
    const copies = graph.moveCells(fields, 300, 0, true, lists[2]);
    expect(lists[2].children).toEqual(copies);
  });

  test('bends of edges between lanes stay beside what they belong to when another lane changes', () => {
    const pool = vertex([0, 0, 400, 320], stackStyle);
    const lanes = [20, 120, 220].map(y => vertex([0, y, 400, 100], 'swimlane;horizontal=0;', pool));
    const tasks = lanes.map(lane => vertex([50, 30, 40, 30], '', lane));
    const connect = (from: number, to: number, y: number): qzCell => edge(tasks[from], tasks[to], [[200, y]], pool);
    // The bends lie 10 above or below a border between two lanes, so that one which is counted to
    // the wrong lane shows at once.
    const edges = [connect(0, 1, 110), connect(0, 1, 130), connect(1, 2, 210), connect(0, 2, 230)];
    const bends = (): number[] => edges.map(({ geometry }) => geometry!.points![0].y);
    graph.resizeCell(lanes[0], new qzRectangle(0, 20, 400, 160));
    // The first lane becomes 60 higher. The bend in it stays at 110, and the three in the lanes
    // below it go down by 60.
    expect(bends()).toEqual([110, 190, 270, 290]);
    graph.resizeCell(lanes[0], new qzRectangle(0, 20, 400, 100));
    expect(bends()).toEqual([110, 130, 210, 230]);
    graph.insertLane(lanes[0], true);
    // The new lane comes before the first one, so all lanes and all bends go down by its 100.
    expect(bends()).toEqual([210, 230, 310, 330]);
    graph.duplicateCells([lanes[0], lanes[1]]);
    // Both copies come behind the last of their originals, not each behind its own, so two lanes
    // lie between these now.
    expect(pool.children!.indexOf(lanes[2])).toBe(pool.children!.indexOf(lanes[1]) + 3);
    // Just the last bend lies in the lane behind the copies, and goes down by 2 * 100.
    expect(bends()).toEqual([210, 230, 310, 530]);
  });

  test('bends stay in the middle of their lane when a turned pool gets another one, or is resized', () => {
    const pool = vertex([0, 0, 400, 320], stackStyle);
    const lanes = [20, 120, 220].map(y => vertex([0, y, 400, 100], 'swimlane;horizontal=0;', pool));
    const flow = edge(lanes[0], lanes[2], [[200, 170]], pool);
    const getDistance = (): number[] => {
      const [{ x, y }, middle] = [flow.geometry!.points![0], lanes[1].geometry!];
      // The geometry of the lane and the bends of the edge both count from the pool's corner, so
      // they can be subtracted without the view. The bend at [200, 170] starts in the exact middle
      // of the second lane.
      return [x - middle.getCenterX(), y - middle.getCenterY()];
    };
    graph.turnShapes([pool]);
    expect(getDistance()).toEqual([0, 0]);
    graph.insertLane(lanes[0], true);
    expect(getDistance()).toEqual([0, 0]);
    dragBorder(graph, lanes[0], 'bottom', 60);
    expect(getDistance()).toEqual([0, 0]);
  });

  test('bends of edges between lanes go along when a lane is dragged past another one', () => {
    const pool = vertex([0, 0, 400, 320], stackStyle);
    const lanes = [20, 120, 220].map(y => vertex([0, y, 400, 100], 'swimlane;horizontal=0;', pool));
    const tasks = lanes.map(lane => vertex([50, 30, 40, 30], '', lane));
    // One bend in the middle of each lane, including the third, which neither end of the edge is
    // in. That one must stay.
    const flow = edge(
      tasks[0],
      tasks[1],
      [70, 170, 270].map(y => [200, y]),
      pool,
    );
    const { left, top } = graph.container!.getBoundingClientRect();
    // The event counts from the corner of the window, so the container's corner is added to hit
    // [10, 190] in the diagram.
    const drop = new MouseEvent('mouseup', { clientX: left + 10, clientY: top + 190 });
    graph.moveCells([lanes[0]], 0, 130, false, null, drop);
    // The first two lanes are equally high and trade places. Their bends do the same, 70 for 170,
    // while the order of the bends in the edge stays.
    expect(lanes.map(({ geometry }) => geometry!.y)).toEqual([120, 20, 220]);
    expect(flow.geometry!.points!.map(({ y }) => y)).toEqual([170, 70, 270]);
  });

  test('shapes from the page go into the lanes that they come to lie in, those beside the pool into the one meant', () => {
    const pool = vertex([0, 0, 400, 220], stackStyle);
    const lanes = [20, 120].map(y => vertex([0, y, 400, 100], 'swimlane;horizontal=0;', pool));
    const tasks = [30, 130, 250].map(y => vertex([500, y, 40, 30]));
    graph.moveCells(tasks, -400, 0, false, lanes[1]);
    // The middles are at 45, 145 and 265. The first two lie in a lane; the third is below the
    // pool's end at 220 and goes into the target, as `findCompartments` does when all cells come
    // from elsewhere.
    expect(tasks.map(task => lanes.indexOf(task.parent!))).toEqual([0, 1, 1]);
    // The third shape reaches down to 280. Its lane grows beyond that by 10, and takes the pool
    // with it.
    expect(pool.geometry!.height).toBe(290);
  });

  test('a swimlane table stays large enough for its tasks', () => {
    const table = graph.addCell(graph.createCrossFunctionalSwimlane(2, 2, 100, 100, 'Pool'));
    const cell = table.children![1].children![1];
    vertex([20, 10, 60, 40], '', cell);
    // The left border is dragged inwards, far more than the content allows. The table was 40 + 2 *
    // 100 wide.
    graph.resizeCell(table, new qzRectangle(100, 0, 100, 100));
    const { x, width } = table.geometry!;
    // The right border stays at 240. The task needs 20 + 60 across and 10 + 40 down in its cell,
    // so the table stops shrinking before it reaches the 100 asked for, yet it has become
    // narrower.
    expect([x + width, cell.geometry!.width >= 80, cell.geometry!.height >= 50, width < 240]).toEqual([
      240,
      true,
      true,
      true,
    ]);
  });

  test('tasks that are moved from several cells of a swimlane table keep their columns', () => {
    const table = graph.createCrossFunctionalSwimlane(2, 2, 120, 120, 'Pool');
    graph.addCell(table);
    const cellAt = (row: number, column: number): qzCell => table.children![row].children![column];
    const tasks = [0, 1].map(column => vertex([30, 60, 40, 30], '', cellAt(0, column)));
    // The target is the first cell of the lower row for both tasks. The second one must go by its
    // own middle into the second column.
    graph.moveCells(tasks, 0, 120, false, cellAt(1, 0));
    expect(tasks.map((task, column) => task.parent === cellAt(1, column))).toEqual([true, true]);

    const flow = edge(vertex([30, 60, 40, 30], '', cellAt(0, 0)), tasks[1], [[220, 250]], table);
    // The row grows by 40, so the bend at 250 in the row below goes to 290. The new row, put in
    // front, adds another 120.
    graph.setTableRowHeight(table.children![0], 40);
    expect(flow.geometry!.points![0].y).toBe(290);
    graph.insertTableRow(cellAt(0, 0), true);
    expect(flow.geometry!.points![0].y).toBe(410);
  });

  test('the title of a folded lane turns when the lane leaves its pool', () => {
    const pool = vertex([0, 0, 200, 200], stackStyle);
    const lane = vertex([0, 20, 200, 60], 'swimlane;horizontal=0;startSize=20;', pool);
    // The style of the state is read, not that of the cell: the cell says horizontal=0 all the
    // time, and the view turns the title while the lane is folded in its pool.
    const isAcross = (): boolean => Number(graph.view.getState(lane)!.style['horizontal']) === 1;
    graph.foldCells(true, false, [lane]);
    expect(isAcross()).toBe(true);
    graph.removeCellsFromParent([lane]);
    expect(isAcross()).toBe(false);
  });

  test('a step that leaves its lane leaves the pool too, and keeps its place and size', () => {
    const pool = vertex([100, 100, 200, 200], stackStyle);
    const lane = vertex([0, 20, 200, 180], 'swimlane;horizontal=0;startSize=20;', pool);
    const task = vertex([50, 30, 40, 30], '', lane);
    graph.removeCellsFromParent([task]);
    // The places of pool, lane and task add up: 100 + 0 + 50 across and 100 + 20 + 30 down.
    expect([task.parent, boxOf(task)]).toEqual([pool.parent, [150, 150, 40, 30]]);
  });

  test('a locked lane keeps its turn when others change places', () => {
    const pool = vertex([0, 0, 200, 200], stackStyle);
    const lanes = [20, 80, 140].map(y => vertex([0, y, 200, 60], 'swimlane;startSize=20;', pool));
    // The lane is locked and also made immovable, and the layout must still count it among the
    // others. Passed over, it would stay at 80 under the lane that now ends at 120.
    for (const [key, value] of [['locked', 1] as const, ['movable', 0] as const])
      graph.setCellStyles(key, value, [lanes[1]]);
    graph.resizeCell(lanes[0], new qzRectangle(0, 20, 200, 100));
    expect(lanes.map(lane => boxOf(lane)[1])).toEqual([20, 120, 180]);
  });

  test('a region of a state makes room for what it holds, which keeps its size', () => {
    const state = vertex([0, 0, 140, 80], 'swimlane;startSize=30;childLayout=stackLayout;horizontalStack=0;');
    const region = vertex([0, 30, 140, 50], 'container=1;', state);
    const inner = vertex([30, 10, 80, 30], '', region);
    // Whether children are resized along is asked of the graph, as the answer for this state is
    // what the test is about. A fixed `false` would prove nothing about regions.
    graph.resizeCell(region, new qzRectangle(0, 30, 140, 300), graph.isRecursiveResize(graph.view.getState(region)));
    expect([region.geometry!.height, ...boxOf(inner)]).toEqual([300, 30, 10, 80, 30]);
  });

  test('a folded container makes the stacks around it smaller, in one step', () => {
    const outer = vertex([0, 0, 200, 20], `${stackStyle}resizeParentMax=1;`);
    const inner = vertex([0, 0, 200, 20], `${stackStyle}resizeParentMax=1;`, outer);
    const box = vertex([0, 0, 200, 100], 'swimlane;startSize=30;', inner);
    vertex([10, 40, 20, 20], '', box);
    // Each stack adds its own title to what it holds: 100 + 20, and 120 + 20.
    expect([inner, outer].map(cell => cell.geometry!.height)).toEqual([120, 140]);
    graph.foldCells(true, false, [box]);
    const folded = box.geometry!.height;
    expect(folded).toBeLessThan(100);
    // `resizeParentStacks` starts at the inner stack and goes on to the outer one, as both have
    // the same direction. Each changes by the same difference, so the titles of 20 and 40 remain
    // on top of the folded height.
    expect([inner, outer].map(cell => cell.geometry!.height)).toEqual([20 + folded, 40 + folded]);
    history.undo();
    expect([box, inner, outer].map(cell => cell.geometry!.height)).toEqual([100, 120, 140]);
  });

  test('folding with Shift moves what is around a container', () => {
    const box = vertex([100, 100, 100, 100], 'swimlane;startSize=30;');
    // The box covers 100 to 200 both ways. The first shape is level with its left border, the
    // second with its top, and the third starts left of it.
    const [below, right, left] = [
      [100, 220],
      [220, 100],
      [50, 220],
    ].map(([x, y]) => vertex([x, y, 20, 20]));
    const before = boxOf(box);
    graph.foldCells(true, false, [box], false, new MouseEvent('click', { shiftKey: true }));
    const [dx, dy] = [box.geometry!.width - before[2], box.geometry!.height - before[3]];
    // In `moveSiblings` a distance of 120 against a size of 100 is cut to a full share, and a
    // distance of 0 gives none. So `below` moves just by dy and `right` just by dx. The third one
    // isn't beyond the box's corner and stays.
    expect([below, right, left].map(cell => boxOf(cell).slice(0, 2))).toEqual([
      [100, 220 + dy],
      [220 + dx, 100],
      [50, 220],
    ]);
    // Nothing moves again for a container that is folded already
    graph.foldCells(true, false, [box], false, new MouseEvent('click', { shiftKey: true }));
    // `foldCells` leaves out what already has the wanted state when it collects the changing
    // cells, so `cellFolded` isn't called and the difference isn't applied twice.
    expect(below.geometry!.y).toBe(220 + dy);
  });

  test('a container that unfolds moves connected shapes out of its way, but no notes that lie on it', () => {
    const box = vertex([100, 100, 100, 100], 'swimlane;startSize=30;');
    // The note is 40 wide and so large enough to count as a step. It is left alone because
    // `isInNewWay` asks for an edge at the other shape.
    const note = vertex([150, 150, 40, 20]);
    const click = (isFolded: boolean): unknown =>
      graph.foldCells(isFolded, false, [box], false, new MouseEvent('click'));
    click(true);
    click(false);
    expect(note.geometry!.y).toBe(150);
    click(true);
    // Put below the box while that is folded, but within the 100 to 200 that it covers when open.
    const next = vertex([100, 160, 80, 20]);
    graph.insertEdge(null, null, '', box, next);
    click(false);
    expect(next.geometry!.y).toBeGreaterThanOrEqual(200);
    const { y } = next.geometry!;
    click(true);
    click(false);
    // The shape has found its place outside the open box. Folding and unfolding once more must not
    // push it further each time.
    expect(next.geometry!.y).toBe(y);
  });

  test('a class that unfolds leaves room for an edge to a row of the next one, which stays where that has it', () => {
    const classes = [0, 160].map(y => vertex([0, y, 160, 86], 'swimlane;startSize=26;childLayout=stackLayout;'));
    const [first, next] = classes.map(cell => vertex([0, 26, 160, 60], '', cell));
    // The edge connects two rows, not the classes. `isInNewWay` looks through all descendants of a
    // neighbour for edges, which is why the second class counts as connected.
    graph.insertEdge(null, null, '', first, next);
    // Set directly, without a change in the model, so that no layout or edit comes of it. This is
    // 10 below the first class, which ends at 86 when open.
    classes[1].geometry!.y = 96;
    graph.foldCells(true, false, [classes[0]]);
    graph.foldCells(false, false, [classes[0]]);
    expect(classes[1].geometry!.y).toBe(96);
    graph.foldCells(true, false, [classes[0]]);
    // As layouts put it below the title
    classes[1].geometry!.y = 86;
    graph.foldCells(false, false, [classes[0]]);
    // At 86 the second class would touch the open one. It has to go further than those 10 this
    // time, so that the edge can be seen.
    expect(classes[1].geometry!.y).toBeGreaterThan(100);
  });

  test('classes that unfold together stay as far apart as a layout has put them', () => {
    const places = [
      [120, 50],
      [50, 136],
      [190, 136],
      [120, 220],
    ];
    const classes = places.map(([x, y]) => vertex([x, y, 160, 86], 'swimlane;startSize=26;childLayout=stackLayout;'));
    for (const cell of classes) vertex([0, 26, 160, 60], '', cell);
    const [top, left, right, bottom] = classes;
    for (const cell of [left, right]) {
      graph.insertEdge(null, null, '', top, cell);
      graph.insertEdge(null, null, '', cell, bottom);
    }
    graph.foldCells(true, false, classes);
    // The sizes are made equal and fixed, so that the gaps are known: from 50 + 26 to 136 are 60,
    // and from 136 + 26 to 220 are 58.
    for (const cell of classes) Object.assign(cell.geometry!, { width: 110, height: 26 });
    // Reversed, as the result must not depend on the order of the selection. `foldCells` sorts by
    // place, so an upper class pushes first and those below it follow.
    graph.foldCells(false, false, [...classes].reverse());
    // The gaps stay with the open height of 86: 50 + 86 + 60 is 196, and 196 + 86 + 58 is 340.
    expect([top, left, right, bottom].map(cell => cell.geometry!.y)).toEqual([50, 196, 196, 340]);
    expect(right.geometry!.x).toBeGreaterThanOrEqual(left.geometry!.x + 160);
  });

  // The rows follow the checks of `isCellFoldable`. A style that forbids resizing wins over
  // everything, then treeFolding wins even over the lock, and `collapsible` decides for the rest,
  // with being a container as its default.
  test.each([
    ['swimlane;', true],
    ['container=1;', true],
    ['', false],
    ['collapsible=1;', true],
    ['swimlane;collapsible=0;', false],
    ['swimlane;resizable=0;', false],
    ['swimlane;locked=1;', false],
    ['locked=1;treeFolding=1;', true],
  ])('foldable: "%s"', (style, expected) => {
    expect(graph.isCellFoldable(vertex([0, 0, 50, 50], style))).toBe(expected);
  });

  test.each([
    ['part=1;', false],
    ['part=1;portConstraint=eastwest;', true],
    ['', true],
  ])('lines end at a row "%s" of a list: %s', (style, expected) => {
    // The cell under test is a row in a stack. Being a part takes lines away from it, and a
    // portConstraint gives them back.
    expect(graph.isCellConnectable(vertex([0, 0, 100, 50], style, vertex([0, 0, 100, 80], stackStyle)))).toBe(expected);
  });

  test('what a folded node hides comes into its group, which is no larger than what is seen', () => {
    const [node, other] = [0, 100].map(x => vertex([x, 0, 50, 50], 'treeFolding=1;'));
    const child = vertex([0, 300, 50, 50]);
    graph.insertEdge(null, null, '', node, child);
    graph.foldCells(true, false, [node]);
    // The child isn't among the cells passed, and is hidden by the folded node. It has to come
    // along, but its place at y 300 must not enlarge the group.
    const group = graph.groupCells(null, 0, [node, other]);
    expect([child.parent, boxOf(group)]).toEqual([group, [0, 0, 150, 50]]);
  });

  test('a cross-functional swimlane has a title, lanes and column titles', () => {
    const table = graph.createCrossFunctionalSwimlane(2, 3, 120, 120, 'Pool');
    // A title and lane names of 40 each: 40 + 3 * 120 across and 40 + 2 * 120 down.
    expect(boxOf(table)).toEqual([0, 0, 400, 280]);
    graph.addCell(table);
    expect(table.children!.map(row => [boxOf(row), ...row.children!.map(cell => cell.geometry!.width)])).toEqual([
      [[0, 40, 400, 120], 120, 120, 120],
      [[0, 160, 400, 120], 120, 120, 120],
    ]);
    // The column titles are part of the cells in the first row, so these have a title of 40 and
    // those in the second row none.
    expect(table.children!.map(row => graph.getActualStartSize(row.getChildAt(0)!).y)).toEqual([40, 0]);
  });
});

describe('dropping', () => {
  const box: Box = [0, 0, 50, 50];
  // The first style is that of the target, the second that of the dragged shape. The cloud refuses
  // drops by its own style, and is still taken because the dragged shape names it in its
  // `targetShapes`.
  test.each([
    ['container=1;', '', true],
    ['', '', false],
    ['container=1;dropTarget=0;', '', false],
    ['container=1;locked=1;', '', false],
    ['shape=cloud;dropTarget=0;', 'targetShapes=ellipse,cloud;', true],
    ['container=1;part=1;', '', true],
  ])('target "%s" for "%s"', (target, dragged, expected) => {
    expect(graph.isValidDropTarget(vertex(box, target), [vertex(box, dragged)], null)).toBe(expected);
  });

  test('a lane changes places with its neighbours, and goes into those only that have lanes, below their titles', () => {
    const poolStyle = 'swimlane;startSize=20;childLayout=stackLayout;';
    const pool = vertex([0, 0, 300, 200], poolStyle);
    const lanes = ['swimlane;startSize=20;', 'swimlane;startSize=20;', poolStyle].map(style =>
      vertex([0, 0, 100, 180], style, pool),
    );
    const dropAt = (lane: number, clientY: number): qzCell | null => {
      // The lanes lie side by side and are 100 wide, so this is the middle of the given one. At y
      // 30 the pointer is on the lane's title, at 100 in its body.
      const drop = new PointerEvent('pointermove', { clientX: lane * 100 + 50, clientY });
      return graph.getDropTarget([lanes[0]], drop, lanes[lane]);
    };
    expect([dropAt(1, 30), dropAt(1, 100), dropAt(2, 30), dropAt(2, 100)]).toEqual([null, null, null, lanes[2]]);
  });

  test('a lane that is dropped on the title of one in another pool becomes its neighbour, with room for its tasks', () => {
    const [pool, other] = [0, 300].map(x =>
      vertex([x, 0, 200, 120], 'swimlane;startSize=20;childLayout=stackLayout;resizeParentMax=0;'),
    );
    const [lane, neighbour] = [pool, other].map(parent => vertex([0, 0, 100, 100], 'swimlane;startSize=20;', parent));
    graph.resizeCell(pool, new qzRectangle(0, 0, 100, 220));
    vertex([10, 130, 40, 30], '', lane);
    const drop = new PointerEvent('pointermove', { clientX: 350, clientY: 30 });
    expect(graph.getDropTarget([lane], drop, neighbour)).toBe(other);
    graph.moveCells([lane], 300, 0, false, other);
    // The task reaches down to 130 + 30, so 160 is the least height for its lane. The neighbour
    // grows along with it, and the pool is that and its title of 20.
    expect([other, lane, neighbour].map(cell => boxOf(cell)[3])).toEqual([180, 160, 160]);
  });

  test('tables take tables and rows, but nothing else', () => {
    const [table, other] = [1, 2].map(() => graph.addCell(graph.createTable(1, 1)));
    const row = other.getChildAt(0)!;
    const canDrop = (cells: qzCell[]): boolean => graph.isValidDropTarget(table, cells, null);
    // The last case mixes a table with a plain shape: one cell that doesn't fit is enough to
    // refuse them all.
    expect([[other], [row], [vertex(box)], [other, vertex(box)]].map(canDrop)).toEqual([true, true, false, false]);
    // A child of an edge is a label. It has no other home than its edge, so even a container that
    // takes shapes isn't offered to it.
    const label = vertex([0, 0, 10, 10], '', edge(null, null));
    expect(graph.getDropTarget([label], null, vertex(box, 'container=1;'))).toBeNull();
  });
});

describe('copies', () => {
  // The link holds the id of the cell that it selects. The quotes are escaped since the link is
  // put into an attribute of the XML below.
  const link = (id: string): string =>
    `data:action/json,${JSON.stringify({ actions: [{ select: { cells: [id] } }] }).replace(/"/g, '&quot;')}`;
  const model = (layers: string): Element =>
    parse(`<qzGraphModel><root><qzCell id="r"/>${layers}</root></qzGraphModel>`);
  const cells = `
    <qzCell id="l" parent="r"/>
    <qzCell id="a" parent="l" vertex="1"><qzGeometry x="103" y="57" width="40" height="40" as="geometry"/></qzCell>
    <object label="b" link="${link('a')}" id="b"><qzCell parent="l" vertex="1">
      <qzGeometry x="203" y="57" width="40" height="40" as="geometry"/></qzCell></object>`;

  test('imported cells land in the layer or bring theirs, and their links lead to what was imported', () => {
    // This takes the id "a" before the import, so the imported cell must get another one and the
    // link to it has to be rewritten.
    vertex([0, 0, 10, 10]).setId('a');
    const layer = graph.getDefaultParent();
    const imported = graph.importGraphModel(model(cells), 12, 18, true);
    // Asked for [12, 18], the cells come to the grid at [10, 20]. They move as one, so the second
    // stays 100 to the right.
    expect(imported.map(cell => [cell.getParent(), ...boxOf(cell).slice(0, 2)])).toEqual([
      [layer, 10, 20],
      [layer, 110, 20],
    ]);
    expect(graph.getLinkForCell(imported[1])).toContain(`"cells":["${imported[0].getId()}"]`);
    // One edit for the shape at the start and one for the whole import.
    expect(history.history.length).toBe(2);

    // With two layers the import brings its own, even the empty one. With a single layer the cells
    // go into the current one, unless that is locked, as in the last import.
    graph.importGraphModel(model(`${cells}<qzCell id="m" parent="r"/>`));
    graph.setCellStyles('locked', 1, [layer]);
    graph.importGraphModel(model(cells));
    // The first layer has the shape from the start and two imported cells. Then come the two
    // layers of the second import, and the one that was brought because of the lock.
    expect(graph.model.getRoot().children!.map(({ children }) => children?.length ?? 0)).toEqual([3, 2, 0, 2]);
  });

  test('encoded cells stand alone, and leave no trace in the history', () => {
    const parent = vertex([100, 50, 80, 40]);
    // A relative child at the middle of its parent's right side. Encoded without the parent, it
    // needs a place on the page: 100 + 1 * 80 and 50 + 0.5 * 40.
    const part = graph.insertVertex(parent, null, '', 1, 0.5, 10, 10, '', true);
    const before = history.history.length;
    const geometry = graph.encodeCells([part])!.querySelector('qzGeometry')!;
    expect(['x', 'y', 'relative'].map(name => geometry.getAttribute(name))).toEqual(['180', '70', null]);
    expect(history.history.length).toBe(before);
  });

  test('duplicates lie beside their originals and hide no others', () => {
    const [a] = [vertex([0, 0, 20, 20], '', undefined, 'a'), vertex([50, 0, 20, 20], '', undefined, 'b')];
    const front = graph.duplicateCells([a]);
    const next = graph.duplicateCells([a], false);
    // The first copy already lies at [10, 10], so the second one goes another step further instead
    // of covering it.
    expect([...front, ...next].map(boxOf)).toEqual([
      [10, 10, 20, 20],
      [20, 20, 20, 20],
    ]);
    // By default the copy comes to the front of all. With `false` it comes right above its
    // original, and stays behind the shape that was above that.
    expect(a.getParent()!.children).toEqual([a, next[0], expect.anything(), front[0]]);
  });
});

test('an edge that is split keeps each label on its half', () => {
  const [a, b] = [vertex([0, 0, 20, 20]), vertex([300, 0, 20, 20])];
  const old = edge(a, b);
  // This belongs to the old start of the edge. The old edge becomes the second half and starts at
  // the inserted shape, where the value would be wrong, so it has to be gone at the end.
  graph.setCellStyles('exitX', 1, [old]);
  // Along an edge a relative x runs from -1 at the source to 1 at the target, so there is one
  // label in each half.
  for (const x of [-0.5, 0.5]) graph.insertVertex(old, null, String(x), x, 0, 0, 0, '', true);
  const inserted = vertex([140, 100, 20, 20], 'snapToPoint=1;');
  const first = graph.splitEdge(old, [inserted], null, 0, -100);
  expect(
    [first, old].map(({ value, source, target, children }) => [value, source, target, children![0].value]),
  ).toEqual([
    ['', a, inserted, '-0.5'],
    ['e', inserted, b, '0.5'],
  ]);
  expect([first.children!.length, old.children!.length, graph.getCellStyle(old)['exitX']]).toEqual([1, 1, undefined]);
});

test.each([
  ['behind them', 220, [70, 110], [null, null]],
  ['before them', 40, [null, null], [70, 110]],
])('labels stay where they are when a cell is put into the edge %s', (_place, x, onFirst, onSecond) => {
  const old = edge(vertex([0, 0, 20, 20]), vertex([300, 0, 20, 20]));
  const setPlace = (cell: qzCell, place: number): void => {
    const geometry = cell.geometry!.clone();
    // The edge runs from 20 to 300. This turns a place on the page into a share from -1 to 1 of
    // its length: 70 becomes about -0.64 and 110 about -0.36.
    geometry.x = ((place - 20) / 280) * 2 - 1;
    graph.model.setGeometry(cell, geometry);
  };
  setPlace(old, 70);
  setPlace(graph.insertVertex(old, null, 'label', 0, 0, 0, 0, '', true), 110);
  const first = graph.splitEdge(old, [vertex([x, 0, 20, 20])], null, 0, 0, x + 10, 10);
  // Read from the view, since the same place is another share on a shorter half. Null means that
  // the half has no such label.
  const getPlaces = (half: qzCell): (number | null)[] => [
    half.value ? Math.round(graph.view.getState(half)!.absoluteOffset.x) : null,
    half.children?.length ? Math.round(graph.view.getState(half.children[0])!.x) : null,
  ];
  expect([getPlaces(first), getPlaces(old)]).toEqual([onFirst, onSecond]);
});

// The part lies across the line with its points at the left and the right end. The expected
// numbers are the x of the point where the first half enters and of the one where the second half
// leaves.
test.each([
  ['down', 0, 300, '[[0,0.5,0],[1,0.5,0]]', [0, 1]],
  ['up', 300, 0, '[[0,0.5,0],[1,0.5,0]]', [1, 0]],
  ['down, also by their distances', 0, 300, '[[0,0,0,0,10],[0,0,0,100,10]]', [0, 0]],
])(
  'an edge that leads %s is connected to the points of a part that lies across it',
  (_name, from, to, points, expected) => {
    const old = edge(vertex([0, from, 40, 40]), vertex([0, to, 40, 40]));
    const part = vertex([-30, 160, 100, 20], `points=${points};`);
    const first = graph.splitEdge(old, [part], null, 0, 0, 20, 170);
    expect([graph.getCellStyle(first).entryX, graph.getCellStyle(old).exitX]).toEqual(expected);
    // A quarter turn brings the left point to the top and the right one to the bottom. If the pins
    // were chosen the right way round, both halves are then straight, with two points each.
    graph.turnShapes([part]);
    expect([first, old].map(half => graph.view.getState(half)!.absolutePoints!.length)).toEqual([2, 2]);
  },
);

test('new edges end at the nearest pins of a part, at free ones first, and copies as before', () => {
  const style = 'shape=qzgraph.electrical.x;points=[[0,0.25,0],[0,0.75,0],[1,0.5,0]];';
  // The two pins on the left are at y 105 and 135, equally far from the box's middle at 120. The
  // second edge must take the one that the first has left free.
  const [box, gate] = [vertex([0, 100, 40, 40]), vertex([200, 90, 100, 60], style)];
  const ends = [edge(box, gate), edge(box, gate), edge(gate, vertex([400, 0, 40, 40]))].map(wire => {
    const { exitX, exitY, entryX, entryY } = graph.getCellStyle(wire);
    return [exitX, exitY, entryX, entryY];
  });
  expect(ends).toEqual([
    [undefined, undefined, 0, 0.25],
    [undefined, undefined, 0, 0.75],
    [1, 0.5, undefined, undefined],
  ]);
  const wire = graph.getEdges(gate)[0];
  // An edge whose pin was taken away is meant to float there. Its copy must not be given a pin as
  // a new edge would be.
  graph.setCellStyles('entryX', null, [wire]);
  const copy = graph.duplicateCells([box, gate, wire]).find(cell => cell.edge)!;
  expect(graph.getCellStyle(copy)['entryX']).toBeUndefined();
});

// With a gap of 40 the step keeps 40 on both sides and the others move by 100 + 40. With 300 it is
// shifted to 120, off the end at 100, and nothing else moves. With 130 it stands at 115, with 15
// on each side.
test.each([
  ['makes room with what lies behind it where the ends are near', 40, 120, [140, 280, 420]],
  ['stays beside the end that it would cover where there is room', 300, 130, [120, 400, 540]],
  ['stands in the middle where there is just enough room', 130, 170, [115, 230, 370]],
])('a step that is put into a flow %s', (_name, gap, x, expected) => {
  const places = [0, 100 + gap, 200 + gap + 40];
  const [a, b, c] = places.map(left => vertex([left, 0, 100, 60]));
  const flow = edge(a, b);
  edge(b, c);
  const step = vertex([0, 200, 100, 60]);
  graph.splitEdge(flow, [step], null, x - 50, -200, x, 30);
  expect([step, b, c].map(({ geometry }) => geometry!.x)).toEqual(expected);
});

// The next step must stay put in each case. The frame in the last row comes to lie from -50 to 290
// and so encloses both steps instead of standing between them.
test.each<[string, number, number, string, string, Box?]>([
  ['a locked step', 140, 0, 'movable=0;', ''],
  ['a step that a bend leads to', 180, 200, '', ''],
  ['a step behind an edge that is long enough', 230, 0, '', ''],
  ['a step behind a remark', 140, 0, '', 'text;'],
  ['a step that a frame is laid around', 140, 0, '', '', [-120, 400, 340, 100]],
])('%s stays where it is when something is put into the flow before it', (_name, x, y, style, inserted, box?) => {
  const [a, b] = [vertex([0, 0, 100, 60]), vertex([x, y, 100, 60], style)];
  const step = vertex(box ?? [0, 400, 100, 60], inserted);
  graph.splitEdge(edge(a, b), [step], null, 70, -400, 120, 30);
  expect(boxOf(b)).toEqual([x, y, 100, 60]);
  // Guards against the simplest wrong result, in which nothing has moved because the new shape was
  // put right on top of the old one.
  expect(boxOf(step)).not.toEqual(boxOf(b));
});

test('the backgrounds of phases grow with the steps that make room on them, and stay beside each other', () => {
  const phases = [0, 300].map(x => vertex([x, 0, 300, 100]));
  const steps = [20, 180, 320].map(x => vertex([x, 20, 100, 60]));
  // Without the first step, the index of each remaining one is also that of the step before it.
  const flow = steps.slice(1).map((step, i) => edge(steps[i], step));
  const insert = (i: number, x: number): Box[] => {
    graph.splitEdge(flow[i], [vertex([0, 200, 100, 60])], null, x - 50, -180, x, 50);
    return phases.map(boxOf);
  };
  // The first gap is 60, so the steps behind it move by 100 + 60 and the first phase becomes 460
  // wide. The second gap is 40, which adds 140. The second phase is pushed along and keeps its
  // 300.
  expect([insert(0, 150), insert(1, 460)]).toEqual([
    [
      [0, 0, 460, 100],
      [460, 0, 300, 100],
    ],
    [
      [0, 0, 600, 100],
      [600, 0, 300, 100],
    ],
  ]);
});

test('branches follow a decision that makes way, and so does what they lead to', () => {
  const places = [
    [0, 100],
    [140, 100],
    [280, 0],
    [280, 200],
    [420, 100],
  ];
  const [start, decision, yes, no, end] = places.map(([x, y]) => vertex([x, y, 100, 60]));
  const flow = edge(start, decision);
  for (const branch of [yes, no]) {
    edge(decision, branch);
    edge(branch, end);
  }
  const remark = vertex([280, 300, 100, 60]);
  graph.splitEdge(flow, [vertex([0, 400, 100, 60])], null, 70, -300, 120, 130);
  // The gap before the decision is 40, so all that the flow leads to moves by 140. The end is
  // reached over both branches and must move once. The remark has no edge and stays.
  expect([decision, yes, no, end, remark].map(cell => boxOf(cell)[0])).toEqual([280, 420, 420, 560, 280]);
});

test('an icon that is put between others covers no name, and leaves room for its own', () => {
  const style = 'verticalLabelPosition=bottom;verticalAlign=top;';
  const [router, switch_] = [0, 160].map(y => vertex([0, y, 60, 50], style));
  graph.labelChanged(router, 'Router\nBranch');
  const firewall = vertex([200, 0, 60, 60], style);
  graph.splitEdge(edge(router, switch_), [firewall], null, -200, 75, 30, 105);
  graph.labelChanged(firewall, 'Firewall');
  // The names hang below the icons, outside their geometry, so the lower end is taken from the
  // drawn text.
  const ends = [router, firewall].map(cell => {
    const { y, height } = graph.view.getState(cell)!.text!.boundingBox!;
    return y + height;
  });
  expect(firewall.geometry!.y).toBeGreaterThan(ends[0] + 10);
  expect(switch_.geometry!.y).toBeGreaterThan(ends[1] + 10);
});

test('what leans over the border of a frame makes way for it, too', () => {
  const frame = vertex([0, 0, 200, 100], 'swimlane;');
  const beside = vertex([190, 0, 200, 100]);
  // The shape comes to [150, 50] and reaches to 250, so the frame has to grow past that. The
  // neighbour overlapped it by 10 before.
  graph.moveCells([vertex([0, 300, 100, 40])], 150, -250, false, frame);
  expect(frame.geometry!.width).toBeGreaterThan(250);
  // No more than the former overlap of 10 may be left.
  expect(beside.geometry!.x).toBeGreaterThanOrEqual(frame.geometry!.width - 10);
});

test('a step gets room in a flow that lies on a locked background', () => {
  const phases = [0, 200].map(x => vertex([x, 0, 200, 100], 'locked=1;'));
  const [a, b] = [20, 220].map(x => vertex([x, 20, 100, 60]));
  graph.splitEdge(edge(a, b), [vertex([0, 200, 100, 60])], null, 120, -180, 170, 50);
  // The step behind moves by 160, but the locked phases keep place and width, even though it now
  // lies on the other part of them.
  expect([...phases, b].map(cell => boxOf(cell)[0])).toEqual([0, 200, 380]);
  expect(boxOf(phases[0])[2]).toBe(200);
});

test.each([
  ['its middle', 150],
  ['the part right behind its name', 205],
])('the name of a branch stays at the decision when a step is put into %s', (_place, x) => {
  const [decision, yes, no] = [0, 300, 600].map(left => vertex([left, 0, 100, 60]));
  const branch = edge(decision, yes);
  // The second way out makes a decision of the first shape, whose names tell the ways apart.
  edge(decision, no);
  const first = graph.splitEdge(branch, [vertex([x, 0, 80, 60])], null, 0, 0, x + 40, 30);
  // The name goes to the half at the decision and sits in its middle, at 0. The old edge, now
  // behind the step, loses it.
  expect([first.value, first.geometry!.x, branch.value]).toEqual(['e', 0, '']);
});

// The step is 100 wide and is fitted to the loose point: it starts at 140 when that is the end,
// and ends at 400 when that is the beginning.
test.each([
  ['end', false, [140, 0, 100, 60]],
  ['beginning', true, [300, 0, 100, 60]],
])('a step that covers the loose %s of an edge takes its place', (_name, isSource, expected) => {
  const flow = edge(vertex([0, 0, 100, 60]), vertex([440, 0, 100, 60]));
  const geometry = flow.geometry!.clone();
  geometry.setTerminalPoint(new qzPoint(isSource ? 400 : 140, 30), isSource);
  graph.model.setGeometry(flow, geometry);
  graph.model.setTerminal(flow, null, isSource);
  const step = vertex([0, 300, 100, 60]);
  const x = isSource ? 420 : 120;
  graph.splitEdge(flow, [step], null, x - 50, -300, x, 30);
  expect([boxOf(step), flow.getTerminal(isSource), flow.value]).toEqual([expected, step, 'e']);
  // The edge is not split here. It gets the step as its missing terminal and stays the one edge
  // there.
  expect(graph.getEdges(step)).toEqual([flow]);
});

test('a step belongs to the frame in which it is put into an edge', () => {
  const frame = vertex([0, 0, 400, 200], 'swimlane;');
  const flow = edge(vertex([20, 80, 60, 40], '', frame), vertex([600, 80, 60, 40]));
  const step = vertex([150, 300, 60, 40]);
  // The middle of the step comes to [180, 100] in the frame. The edge leads out of it, so the
  // place decides and not the parents of its ends.
  graph.splitEdge(flow, [step], null, 0, -220, 180, 100);
  expect(step.parent).toBe(frame);
});

test('a step that is put into the flow right before the next lane gets room in its own one', () => {
  const pool = vertex([0, 0, 400, 220], 'swimlane;childLayout=stackLayout;horizontalStack=0;startSize=20;');
  const lanes = [20, 120].map(y => vertex([0, y, 400, 100], 'swimlane;horizontal=0;', pool));
  const [first, last] = lanes.map(lane => vertex([80, 20, 100, 60], '', lane));
  // It is dropped with its middle at y 110, just above the border at 120, so most of what it needs
  // lies in the next lane.
  const step = vertex([0, 300, 100, 60]);
  graph.splitEdge(edge(first, last, [], pool), [step], null, 80, -220, 130, 110);
  expect([step.parent, boxOf(last)]).toEqual([lanes[0], [80, 20, 100, 60]]);
  // The first task ends at 80 in the lane, which leaves at least 20 between them, and the lane has
  // to grow around the new step.
  expect(step.geometry!.y).toBeGreaterThanOrEqual(100);
  expect(lanes[0].geometry!.height).toBeGreaterThan(step.geometry!.y + 60);
});

test('a part comes into an edge with its pins on the line', () => {
  const old = edge(vertex([0, 0, 40, 40]), vertex([300, 0, 40, 40]));
  const part = vertex([120, 0, 100, 60], 'shape=qzgraph.electrical.x;points=[[0,0.75,0],[1,0.75,0]];');
  const first = graph.splitEdge(old, [part], null, 0, 0, 170, 20);
  // The pins are at 0.75 * 60 = 45 from the top and the line runs at y 20, so the part goes up to
  // 20 - 45.
  expect(boxOf(part)).toEqual([120, -25, 100, 60]);
  expect([graph.getCellStyle(first).entryY, graph.getCellStyle(old).exitY]).toEqual([0.75, 0.75]);
  expect([first, old].map(half => graph.view.getState(half)!.absolutePoints!.length)).toEqual([2, 2]);
});

// The line passes from top to bottom. The first shape has no point at the bottom, and those of the
// second aren't on its border, so a fixed pin would be worse than none at either end.
test.each([
  ['a document, whose wavy side has no points', '[[0.5,0],[0,0.5],[1,0.5]]'],
  ['a tape, whose points lie within its box', '[[0.5,0.1],[0,0.5],[1,0.5],[0.5,0.9]]'],
])('an edge floats at %s', (_name, points) => {
  const old = edge(vertex([0, 0, 40, 40]), vertex([0, 300, 40, 40]));
  const first = graph.splitEdge(old, [vertex([-30, 140, 100, 60], `points=${points};`)], null, 0, 0, 20, 170);
  expect([graph.getCellStyle(first).entryX, graph.getCellStyle(old).exitX]).toEqual([undefined, undefined]);
});

test('an edge keeps its way through a dot that is put on it', () => {
  const [a, b] = [vertex([0, 0, 100, 60]), vertex([200, 80, 100, 60])];
  const pins = 'exitX=1;exitY=0.5;entryX=0;entryY=0.25;';
  const old = graph.insertEdge(null, null, '', a, b, `edgeStyle=orthogonalEdgeStyle;${pins}`);
  const getWay = (half: qzCell): number[][] => graph.view.getState(half)!.absolutePoints!.map(p => [p!.x, p!.y]);
  const [start, corner, next, end] = getWay(old);
  const dot = vertex([corner[0] - 5, 55, 10, 10]);
  const first = graph.splitEdge(old, [dot], null, 0, 0, corner[0], 60);
  // The dot is 10 high around y 60. Put together, both halves have the former corners, with a gap
  // from 55 to 65 for the dot.
  expect([getWay(first), getWay(old)]).toEqual([
    [start, corner, [corner[0], 55]],
    [[corner[0], 65], next, end],
  ]);
});

test.each([
  ['from the top of its source', 'exitX=0.5;exitY=0;', undefined],
  ['from the side', 'exitX=1;exitY=0.5;', 1],
  ['from the upper half of the side', 'exitX=1;exitY=0.25;exitPerimeter=0;', 1],
])('an edge that comes %s leaves a shape that is put into it on the way to its target', (_name, pins, exitX) => {
  const [a, b] = [vertex([0, 200, 40, 40]), vertex([300, 0, 40, 40])];
  const old = graph.insertEdge(null, null, '', a, b, `edgeStyle=orthogonalEdgeStyle;entryX=0;entryY=0.5;${pins}`);
  const points = graph.view.getState(old)!.absolutePoints!;
  // The end of the first level stretch of the line. The shape is put on this stretch, so it should
  // be entered on the left and left on the right.
  const level = points.findIndex((point, i) => i > 0 && point!.y === points[i - 1]!.y);
  const { x, y } = points[level]!;
  const inserted = vertex([140, 0, 40, 40]);
  const first = graph.splitEdge(old, [inserted], null, 0, y - 20, x - 10, y);
  expect([graph.getCellStyle(old).exitX, graph.getCellStyle(first).entryX]).toEqual([exitX, 0]);
  const { x: startX, y: startY } = graph.view.getState(old)!.absolutePoints![0]!;
  // The second half starts at the right side of the shape, 140 + 40, on the height of the line.
  // The exitPerimeter of the old source must not be carried over to the new one.
  expect([startX, startY, graph.getCellStyle(old).exitPerimeter]).toEqual([180, y, undefined]);
});

// An entry is x, y, then whether the point is moved to the perimeter, which is the default, and
// two distances. A null ends the list, so the point behind it is lost, and a text that can't be
// parsed gives no points.
test.each([
  ['[[0,0.5],[1,0.25,0,5,-5]]', ['0,0.5 true 0,0', '1,0.25 false 5,-5']],
  ['[]', []],
  ['[[0,0.5],null,[1,1]]', ['0,0.5 true 0,0']],
  ['[[0,0.5', []],
])('connection points of a style: %s', (points, expected) => {
  const state = graph.view.getState(vertex([0, 0, 20, 20], `points=${points};`));
  const found = graph.getAllConnectionConstraints(state, true)!;
  expect(found.map(({ point, perimeter, dx, dy }) => `${point!.x},${point!.y} ${perimeter} ${dx},${dy}`)).toEqual(
    expected,
  );
});

describe('arranging', () => {
  test('flipping mirrors what is inside', () => {
    const box = vertex([200, 0, 100, 50]);
    const child = vertex([10, 5, 20, 10], '', box);
    const part = graph.insertVertex(box, null, '', 1, 0, 10, 10, '', true);
    const inner = edge(null, null, [[30, 10]], box);
    // The child is passed together with its box and must be mirrored once, not twice: 100 - 10 -
    // 20 is 70. The bend goes from 30 to 100 - 30.
    graph.flipCells([box, child], true);
    expect([boxOf(child)[0], inner.geometry!.points![0].x, graph.getCellStyle(box)['flipH']]).toEqual([70, 70, 1]);
    // A relative child at the right side, from 100 to 110, is mirrored to -10 to 0. Its place is
    // the share of the width and the offset together.
    expect(part.geometry!.x * 100 + part.geometry!.offset!.x).toBe(-10);
    const outside = edge(child, vertex([100, 200, 20, 20]), [
      [200, 100],
      [240, 110],
    ]);
    graph.flipCells([outside], true);
    const [a, b] = outside.geometry!.points!;
    // Mirrored by itself, the edge has its bends in reverse order across, 40 apart as before, and
    // at the same heights.
    expect([a.x - b.x, a.y, b.y]).toEqual([40, 100, 110]);
  });

  test('a turned group is mirrored as one picture, with the lines that are pinned in it', () => {
    const group = vertex([0, 0, 200, 100], 'container=1;rotation=30;');
    const door = vertex([10, 10, 40, 20], 'rotation=30;', group);
    const inner = vertex([100, 25, 50, 50], 'container=1;rotation=30;', group);
    const sign = vertex([20, 15, 20, 20], 'rotation=120;direction=south;', inner);
    const line = graph.insertEdge(group, null, '', door, sign, 'exitX=1;exitY=0.5;entryX=1;entryY=0.5;');
    Object.assign(line.geometry!, { y: 10 });
    graph.flipCells([group], true);
    // Each child is mirrored in its own parent: 200 - 10 - 40, 200 - 100 - 50 and 50 - 20 - 20.
    // The angles become 360 less the former ones.
    expect([door, inner, sign].map(cell => [boxOf(cell)[0], graph.getCellRotation(cell)])).toEqual([
      [150, 330],
      [50, 330],
      [10, 240],
    ]);
    const { flipH } = graph.getCellStyle(door);
    const { exitX, entryX } = graph.getCellStyle(line);
    // The line leaves the door on the other side, and the y of its label changes its sign to stay
    // on the mirrored side. At the sign, with its own direction, the pin keeps its x.
    expect([flipH, exitX, entryX, line.geometry!.y]).toEqual([1, 0, 1, -10]);
  });

  test('turned and mirrored shapes are mirrored as they are seen, each for itself', () => {
    const looks = ['', 'flipH=1;', 'rotation=90;', 'rotation=30;'].map(style => vertex([0, 0, 20, 20], style));
    graph.flipCells(looks, true);
    const styles = looks.map(cell => graph.getCellStyle(cell));
    // A second flip takes the first one back. At 90 degrees the shape's own vertical axis lies
    // across the page, so flipV mirrors it and the angle stays; at 30 the angle has to be reversed
    // as well.
    expect(styles.map(({ flipH = 0, flipV = 0, rotation = 0 }) => [flipH, flipV, rotation])).toEqual([
      [1, 0, 0],
      [0, 0, 0],
      [0, 1, 90],
      [1, 0, 330],
    ]);
  });

  test('a line that only ends at a shape goes to its other side', () => {
    const box = vertex([100, 0, 20, 50]);
    const line = graph.insertEdge(null, null, '', null, box, 'entryX=0;entryY=0.5;');
    const geometry = line.geometry!.clone();
    geometry.setTerminalPoint(new qzPoint(30, 25), true);
    graph.model.setGeometry(line, geometry);
    graph.flipCells([box, line], true);
    // The axis is the middle of the box, 110, so the start goes from 30 to 190. Flipped alone, the
    // line comes back although the box stays.
    expect([line.geometry!.sourcePoint!.x, graph.getCellStyle(line)['entryX']]).toEqual([190, 1]);
    graph.flipCells([line], true);
    expect([line.geometry!.sourcePoint!.x, graph.getCellStyle(line)['entryX']]).toEqual([30, 0]);
  });

  test('turning takes children around the centre', () => {
    const box = vertex([0, 0, 100, 100], 'rotation=300;');
    const child = vertex([40, 0, 20, 10], '', box);
    graph.turnShapes([box]);
    expect([box, child].map(cell => graph.getCellRotation(cell))).toEqual([30, 90]);
    // The child's centre is 45 above that of the box. A quarter turn takes it 45 to the right, to
    // [95, 50], from where half of its unturned size comes off.
    expect(boxOf(child).map(Math.round)).toEqual([85, 45, 20, 10]);
  });

  test('what is selected together with its group stays in its place there', () => {
    const groups = [0, 50, 200].map(x => vertex([x, 0, 40, 40]));
    const parts = groups.map(group => vertex([10, 0, 20, 10], '', group));
    graph.distributeCells(true, [...groups, ...parts]);
    // The groups are spread evenly. Their parts are selected too, but move with them, so the 10 in
    // each stays.
    expect([...groups, ...parts].map(cell => boxOf(cell)[0])).toEqual([0, 100, 200, 10, 10, 10]);
    graph.turnShapes([groups[0], parts[0]]);
    // Turned with its group, the part goes around the group's centre once and by 90, not once more
    // for being selected itself.
    expect([boxOf(parts[0]), graph.getCellRotation(parts[0])]).toEqual([[25, 15, 20, 10], 90]);
  });

  test('a list turns as a whole, also with rows that come later', () => {
    const list = vertex([0, 0, 100, 90], 'childLayout=stackLayout;horizontalStack=0;resizeParent=1;');
    const rows = [0, 1].map(() => vertex([0, 0, 100, 30], '', list));
    graph.turnShapes([list]);
    // Added to the turned list: the layout must place and turn this row like the two before it.
    rows.push(vertex([0, 0, 100, 30], '', list));
    // The rows follow each other from right to left now. Their boxes are those before turning,
    // which explains why one starts at -30.
    expect(rows.map(row => [...boxOf(row).slice(0, 2), graph.getCellRotation(row)])).toEqual([
      [30, 30, 90],
      [0, 30, 90],
      [-30, 30, 90],
    ]);
    graph.turnShapes([list], true);
    expect(rows.map(row => [...boxOf(row).slice(0, 2), graph.getCellRotation(row)])).toEqual([
      [0, 0, 0],
      [0, 30, 0],
      [0, 60, 0],
    ]);
  });

  test.each<[string, number[][], boolean, number]>([
    [
      'centres',
      [
        [0, 20],
        [10, 20],
        [100, 20],
      ],
      false,
      50,
    ],
    [
      'gaps',
      [
        [0, 20],
        [30, 20],
        [100, 20],
      ],
      true,
      50,
    ],
    [
      'centres of other sizes',
      [
        [0, 100],
        [60, 20],
        [190, 20],
      ],
      false,
      115,
    ],
    [
      'gaps of other sizes',
      [
        [0, 100],
        [60, 20],
        [190, 20],
      ],
      true,
      135,
    ],
  ])('distributing evens out %s', (_name, places, spacing, expected) => {
    // Another scale and translation, to show that the spacing is worked out in the diagram's units
    // and not in those of the screen.
    graph.view.scaleAndTranslate(2, 7, 7);
    const cells = places.map(([x, width]) => vertex([x, 0, width, 20]));
    // With sizes 100, 20 and 20 the centres are at 50 and 200, so the middle one goes to 125 and
    // starts at 115. For gaps, the 210 covered less the 140 of the shapes leave 35 twice, and it
    // starts at 135.
    graph.distributeCells(true, cells, spacing);
    expect(cells.map(cell => boxOf(cell)[0])).toEqual([places[0][0], expected, places[2][0]]);
  });

  test('gaps between turned shapes are those that are seen', () => {
    const cells = [0, 30, 200].map(x => vertex([x, 0, 20, 60], 'rotation=90;'));
    const upright = vertex([100, 0, 20, 60]);
    // Seen from -20 to 240, the shapes take 3 * 60 + 20 of the 260, which leaves three gaps of 20.
    graph.distributeCells(true, [...cells, upright], true);
    // They reach from -20 to 40, 60 to 120, 140 to 160 and 180 to 240
    expect([...cells, upright].map(cell => boxOf(cell)[0])).toEqual([0, 80, 200, 140]);
  });

  test('shapes of different parents change places by their centres', () => {
    const group = vertex([100, 100, 200, 200]);
    const [a, b] = [vertex([0, 0, 20, 20]), vertex([10, 10, 40, 40], '', group)];
    graph.swapShapes(a, b);
    // The centres are at 10 and 130 on the page. Each shape keeps its parent, so the second one's
    // place counts from the group at 100: 10 - 20 - 100.
    expect([a, b].map(boxOf)).toEqual([
      [120, 120, 20, 20],
      [-110, -110, 40, 40],
    ]);
  });

  test('snapping keeps small and attached cells', () => {
    const cells = [vertex([12, 18, 33, 47]), vertex([0, 0, 4, 0])];
    const label = graph.insertVertex(cells[0], null, '', 0.4, 0.4, 10, 10, '', true);
    graph.snapCellsToGrid([...cells, label], 10);
    // A width of 4 would be rounded to 0 and the shape would be gone, so it becomes one step of
    // the grid. A height that is 0 stays so, and the relative label isn't on the grid at all.
    expect([...cells, label].map(boxOf)).toEqual([
      [10, 20, 30, 50],
      [0, 0, 10, 0],
      [0.4, 0.4, 10, 10],
    ]);
  });

  test('a turned wall is snapped to the lines that it is seen at', () => {
    // Seen from 96 to 106 across and from 3 to 101 down, around the centre at [101, 52]. Rounding
    // the geometry itself would put the visible sides between the lines.
    const wall = vertex([52, 47, 98, 10], 'rotation=90;');
    graph.snapCellsToGrid([wall], 10);
    // From 100 to 110 and from 0 to 100
    expect(boxOf(wall)).toEqual([55, 45, 100, 10]);
  });

  test('the selection steps through everything that is shown', () => {
    const [a, b] = [vertex([0, 0, 50, 50]), vertex([100, 0, 50, 50])];
    const inner = vertex([0, 0, 10, 10], '', a);
    const step = (isNext: boolean): qzCell | null => {
      graph.selectCell(isNext);
      return graph.getSelectionCell();
    };
    // With nothing selected, either direction starts at the first cell. Children come right after
    // their parent, and the steps go around at the end in both directions.
    expect([step(false), step(true), step(true), step(true), step(false), step(false)]).toEqual([
      a,
      inner,
      b,
      a,
      b,
      inner,
    ]);
  });
});
