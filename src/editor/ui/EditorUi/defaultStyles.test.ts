/*
 * Checks how styles reach new cells and what the toolbar shows of them, in a window that is opened
 * before each test and destroyed after it, since the current styles and the flags that hold them
 * live on the graph and the window. The tests change or choose styles through the same calls as
 * the program, then read the graph's current styles, the elements of the toolbar or the resulting
 * cells.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { openWindow, type TestWindow } from '../openWindow.testing';
import { changeStyles } from '../styleChanges';

let opened: TestWindow;
beforeEach(() => {
  opened = openWindow();
});
afterEach(() => opened.ui.destroy());

test('new cells can look like the last ones that were changed, until one of them is made the default', () => {
  const { ui, graph, addVertex, addEdge } = opened;
  ui.updateDefaultStyle = true;
  const edge = addEdge(addVertex(), addVertex('', 200), 'strokeColor=#ff0000;');
  const other = addEdge(addVertex(), addVertex('', 200), 'strokeColor=#00ff00;');
  changeStyles(ui, { strokeWidth: '3' }, [edge]);
  expect(graph.currentEdgeStyle.strokeWidth).toBe('3');
  ui.setDefaultStyle(edge);
  changeStyles(ui, { strokeColor: '#0000ff' }, [edge]);
  // Choosing the edge has fixed the style for edges, so the blue doesn't get through although
  // every change is to be followed.
  expect([graph.currentEdgeStyle.strokeColor, graph.pasteEdgeStyle]).toEqual(['#ff0000', true]);
  // A new choice lifts the fixed state before it copies, or the first edge would stay the model.
  ui.setDefaultStyle(other);
  expect(graph.currentEdgeStyle.strokeColor).toBe('#00ff00');
  ui.clearDefaultStyle();
  expect(graph.currentEdgeStyle).toEqual(graph.defaultEdgeStyle);
});

test('diagrams from templates tell what new cells look like', () => {
  const { ui, graph } = opened;
  const root = graph.model.root!;
  graph.model.setStyle(root, 'newVertexStyle={"fillColor":"#d9e7fb"};newEdgeStyle={"endArrow":"none"};');
  ui.clearDefaultStyle();
  expect(graph.currentVertexStyle).toEqual({ ...graph.defaultVertexStyle, fillColor: '#d9e7fb' });
  expect(graph.currentEdgeStyle).toEqual({ ...graph.defaultEdgeStyle, endArrow: 'none' });
  // JSON that breaks off and a value that is no object both leave the plain defaults, without an
  // error.
  graph.model.setStyle(root, 'newVertexStyle={"fillColor;newEdgeStyle=1;');
  ui.clearDefaultStyle();
  expect([graph.currentVertexStyle, graph.currentEdgeStyle]).toEqual([
    graph.defaultVertexStyle,
    graph.defaultEdgeStyle,
  ]);
});

test('a line that is made the default is the model for those from the arrows of shapes, but not for texts in these', () => {
  const { ui, graph, addVertex, addEdge } = opened;
  const shape = addVertex('fontSize=14;');
  ui.setDefaultStyle(shape);
  // Copying from an edge also touches the style of vertices, which is put back afterwards: the
  // size of 14 from the shape has to survive this.
  ui.setDefaultStyle(addEdge(shape, addVertex('', 200), 'strokeColor=#ff0000;strokeWidth=2;'));
  expect(graph.currentVertexStyle.fontSize).toBe(14);
  const [edge] = graph.connectVertex(shape, 'south', 80);
  expect(graph.getCellStyle(edge)).toMatchObject({ strokeColor: '#ff0000', strokeWidth: 2 });
});

test.each([
  [{ edgeStyle: 'orthogonalEdgeStyle', curved: '0' }, 'orthogonal'],
  [{ edgeStyle: 'orthogonalEdgeStyle', curved: '1' }, 'curved'],
  [{ edgeStyle: null }, 'straight'],
  [{ edgeStyle: 'elbowEdgeStyle', elbow: 'vertical' }, 'verticalelbow'],
  [{ edgeStyle: 'isometricEdgeStyle' }, 'horizontalisometric'],
])('the toolbar shows the route of new edges: %o', (style, sprite) => {
  const { ui, graph } = opened;
  graph.currentEdgeStyle = style;
  // Nothing is changed here; the call makes the toolbar read the style that was assigned directly
  // above.
  changeStyles(ui, {}, []);
  expect(ui.toolbar!.edgeStyleMenu!.firstElementChild!.className).toBe(`geSprite geSprite-${sprite}`);
});

test('pictures of line ends', () => {
  const { ui } = opened;
  const element = document.createElement('div');
  const show = (...args: [string, string | null, string | null, string?]): string => {
    ui.updateCssForMarker(element, ...args);
    // Sprites are told by their class, pictures by the transform of their image. The element is
    // reused, so a class left over from the call before would show up in place of the transform.
    return element.className || element.querySelector('img')!.style.transform;
  };
  expect(show('end', 'flexArrow', 'none')).toBe('geSprite geSprite-noarrow');
  expect(show('end', 'flexArrow', 'block')).toBe('geSprite geSprite-endblocktrans');
  expect(show('end', null, 'classic', '1')).toBe('scaleX(-1)');
  expect(show('start', null, 'unknown')).toBe('geSprite geSprite-noarrow');
  expect(element.textContent).toBe('none');
  expect(ui.getImageForMarker('classicThin', '1')).toBe(ui.getImageForMarker('openThin', '0'));
});

// Each row holds a style, the expected left and right spacing, the side that the title takes up
// and its size. A spacing that the style brings along is kept, and then the right side gets none.
test.each([
  ['swimlane;startSize=23;whiteSpace=wrap;', [15, 15], 'height', 23],
  ['swimlane;horizontal=0;startSize=26;whiteSpace=wrap;', [15, 15], 'width', 26],
  ['swimlane;startSize=23;whiteSpace=wrap;spacingLeft=4;', [4, undefined], 'height', 23],
] as const)(
  'titles of new containers leave room for their icon and remain when folded: %s',
  (style, room, side, size) => {
    const { graph, addVertex } = opened;
    const cell = addVertex(style);
    // The listener for this event is what makes room for the icons.
    graph.fireEvent(new qzEventObject('cellsInserted', 'cells', [cell]));
    const { spacingLeft, spacingRight } = graph.getCellStyle(cell);
    expect([spacingLeft, spacingRight]).toEqual(room);
    graph.foldCells(true, false, [cell]);
    // Folding leaves just the title: 23 high when it lies on top, 26 wide when it stands at the
    // side.
    expect(cell.geometry![side]).toBe(size);
  },
);
