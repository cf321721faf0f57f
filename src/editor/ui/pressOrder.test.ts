/*
 * Checks that a press on the middle of an icon, handle, label or shape reaches that element and
 * not something else that lies there. Each case prepares a cell, finds the element to press and
 * tells from the model or a counter whether the press worked. One shared test runs the cases with
 * mouse and touch at several scales and angles. The cases work on variables of the module, so the
 * window has to be opened first, then the cell prepared, and only then anything looked up.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { moveTo, press, release } from '../../core/handler/handlerGraph.testing';
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import { qzPoint } from '../../core/util/qzPoint';
import type { Graph } from '../graph';
import { openWindow } from './openWindow.testing';
import '../trees';

/** Something above a cell, and what shows that a press on its middle did what it is for. */
interface Case {
  /**
   * Has to leave the cell to be tested in `cell`, which the helpers below read.
   */
  prepare(): void;
  /**
   * Called only after the pointer has approached, since some elements don't show before.
   */
  find(): Element;
  /** Without a drag, the press is a click. */
  drag?: [dx: number, dy: number];
  /**
   * Has to be false before the press and true after the release.
   */
  isDone(): boolean;
}

/** How far down the edge is bent. */
const WAYPOINT = 120;

let graph: Graph;
let rotation: number;
let cell: qzCell;

/**
 * Vertices made here are turned by the angle of the current run; tables come from createTable and
 * stay upright.
 */
const add = (style: string, x = 0, y = 0): qzCell =>
  graph.insertVertex(null, null, '', x, y, 100, 70, `html=1;rotation=${rotation};${style}`);
const addSelected = (style: string): void => {
  cell = add(style);
  graph.setSelectionCell(cell);
};
const addParentNode = (): void => {
  cell = add('treeFolding=1;treeMoving=1;');
  graph.insertEdge(null, null, '', cell, add('treeFolding=1;treeMoving=1;', 0, 150), '');
  graph.setSelectionCell(cell);
};
const addTable = (): void => {
  cell = graph.createTable(3, 2, 50, 30);
  graph.addCell(cell);
  graph.setSelectionCell(cell);
};
const addEdge = (): void => {
  cell = graph.insertEdge(null, null, 'label', add(''), add('', 240), '');
  cell.geometry!.points = [new qzPoint(110, WAYPOINT)];
  graph.refresh();
  graph.setSelectionCell(cell);
};

const getState = () => graph.view.getState(cell)!;
const getHandler = (): any => graph.selectionCellsHandler.getHandler(cell);
const isFolded = (): boolean => graph.isCellCollapsed(cell);
/**
 * Cells are added at x 0 and, for the child of a tree node, at y 150, so both heights count as
 * unmoved.
 */
const isMoved = ({ geometry }: qzCell): boolean => geometry!.x !== 0 || ![0, 150].includes(geometry!.y);

let clicks: number;
const addIcon = (): void => {
  graph.setCellWarning(cell, 'warning');
  graph.getCellOverlays(cell)![0].addListener(qzEvent.CLICK, () => clicks++);
};

const container = 'shape=folder;tabWidth=40;tabHeight=14;container=1;';
const cases: Record<string, Case> = {
  'the folding icon of a container without a title': {
    prepare: () => (cell = add(container)),
    find: () => getState().control!.node,
    isDone: isFolded,
  },
  'the folding icon of a selected tree node': {
    prepare: addParentNode,
    find: () => getState().control!.node,
    isDone: isFolded,
  },
  'the icon at the corner of a selected cell': {
    prepare: () => {
      addSelected('');
      addIcon();
    },
    find: () => [...getState().overlays!.values()][0].node,
    isDone: () => clicks === 1,
  },
  'the handle of a property': {
    prepare: () => addSelected(container),
    find: () => getHandler().customHandles[0].shape.node,
    drag: [45, 50],
    isDone: () => !cell.style!.includes('tabWidth=40;tabHeight=14;'),
  },
  'the handle at a corner': {
    prepare: () => addSelected(''),
    find: () => getHandler().sizers[7].node,
    drag: [45, 50],
    isDone: () => cell.geometry!.width !== 100,
  },
  'the handle that turns': {
    prepare: () => addSelected(''),
    find: () => getHandler().rotationShape.node,
    drag: [45, 50],
    isDone: () => Number(getState().style['rotation']) !== rotation,
  },
  'the handle of a table row': {
    prepare: addTable,
    find: () => getHandler().moveHandles[0].node,
    drag: [0, 50],
    // Compares ids: the drag worked when another row has come to the top.
    isDone: () => cell.children![0].id !== firstRow,
  },
  'the label of an edge': {
    prepare: addEdge,
    find: () => getState().text!.node,
    drag: [0, 50],
    isDone: () => cell.geometry!.y !== 0,
  },
  'a waypoint': {
    prepare: addEdge,
    find: () => getHandler().bends[1].node,
    drag: [45, 50],
    isDone: () => cell.geometry!.points![0].y !== WAYPOINT,
  },
  'the end of an edge': {
    prepare: addEdge,
    find: () => getHandler().bends.at(-1).node,
    drag: [-45, -50],
    isDone: () => cell.target === null,
  },
  'a connection point': {
    prepare: () => (cell = add('')),
    find: () => graph.connectionHandler.constraintHandler.focusIcons!.at(-1)!.node,
    drag: [45, 50],
    // Had the shape below taken the press, the cell would have moved and no edge would have been
    // drawn.
    isDone: () => cell.edges?.length === 1 && !isMoved(cell),
  },
  'the handle of a branch': {
    prepare: addParentNode,
    find: () => getHandler().moveHandle,
    drag: [45, 50],
    // The child has to come along: dragging the node alone isn't enough.
    isDone: () => isMoved(cell) && isMoved(cell.edges![0].target!),
  },
  'an arrow': {
    prepare: () => (cell = add('')),
    find: () => graph.hoverIcons!.arrowDown,
    isDone: () => cell.edges?.length === 1,
  },
  'the cell itself': {
    prepare: () => (cell = add('')),
    find: () => getState().shape!.node,
    drag: [45, 50],
    isDone: () => isMoved(cell),
  },
};
/**
 * Id of the top row before the press; null when the cell has no children. The case above reads it
 * only when its isDone runs, after it has been set.
 */
let firstRow: string | null;

const middleOf = (element: Element): [x: number, y: number] => {
  const { left, top, width, height } = element.getBoundingClientRect();
  return [left + width / 2, top + height / 2];
};

// Half of the combinations are enough: each scale runs with both kinds of pointer and both angles,
// such as 0.5 by mouse at 0 degrees and by touch at 30.
describe.each([
  ['mouse', 0.5, 0],
  ['mouse', 0.8, 30],
  ['mouse', 1, 0],
  ['mouse', 2, 30],
  ['touch', 0.5, 30],
  ['touch', 0.8, 0],
  ['touch', 1, 30],
  ['touch', 2, 0],
])('by %s, at scale %d, turned by %d degrees', (pointerType, scale, degrees) => {
  beforeEach(() => {
    // Before the window is opened, so that timers it starts are also under control of the test.
    vi.useFakeTimers();
    const { ui } = openWindow();
    graph = ui.editor.graph;
    // All shapes lie beside the panels, which show when other tests have loaded them.
    ui.container.style.width = '1280px';
    ui.refresh();
    rotation = degrees;
    clicks = 0;
    // The shift is scaled along with the diagram: 200 × 0.5 and 50 × 2 both leave 100 pixels
    // beside it.
    graph.view.scaleAndTranslate(scale, 100 / scale, 100 / scale);
  });
  afterEach(() => void vi.useRealTimers());

  /** Brings up what shows only for the cell under the pointer, or for the one that was tapped. */
  const approach = (): void => {
    const place = middleOf(getState().shape!.node);
    if (pointerType === 'mouse') {
      moveTo(...place, { buttons: 0 });
    } else if (!graph.isCellSelected(cell)) {
      press(...place, { pointerType });
      release(...place, { pointerType });
    }
    // Lets pass whatever waits before it shows, and keeps the tap apart from the press that
    // follows.
    vi.advanceTimersByTime(1000);
  };

  test.each(Object.entries(cases))('%s does what it is for', (_name, { prepare, find, drag, isDone }) => {
    prepare();
    // Has to be read between preparing and pressing, as the drag changes the order of the rows.
    firstRow = cell.children?.[0]?.id ?? null;
    approach();
    // Approaching alone must not do it, or the check after the release would prove nothing.
    expect(isDone()).toBe(false);
    const [x, y] = middleOf(find());
    if (pointerType === 'mouse') moveTo(x, y, { buttons: 0 });
    press(x, y, { pointerType });
    const [dx, dy] = drag ?? [0, 0];
    // The way down grows with the scale, so it is the same length in the diagram: 50 becomes 25
    // pixels at 0.5 and 100 at 2. The way across stays in pixels of the screen.
    if (drag) moveTo(x + dx, y + dy * scale, { pointerType });
    release(x + dx, y + dy * scale, { pointerType });
    expect(isDone()).toBe(true);
  });
});

// The edge joins the two upper shapes, whose lower sides are at 160, and the tapped one starts at
// 300. Nothing of the edge lies under the finger, so its being selected must not matter.
test('a finger takes a shape and not the edge that is selected elsewhere', () => {
  const { graph, addVertex } = openWindow();
  const shapes = [100, 300].map(x => addVertex('', x, 100));
  const edge = graph.insertEdge(null, null, '', ...(shapes as [qzCell, qzCell]), '');
  const other = addVertex('', 100, 300);
  graph.setSelectionCell(edge);
  const { left, top, width, height } = graph.view.getState(other)!.shape!.node.getBoundingClientRect();
  const [x, y] = [left + width / 2, top + height / 2];
  press(x, y, { pointerType: 'touch' });
  release(x, y, { pointerType: 'touch' });
  expect(graph.getSelectionCells()).toEqual([other]);
});
