/*
 * Edits a graph in a real DOM and then looks at what its renderer has made of the edit: shape
 * classes, colours, label boxes, overlays, folding icons and the pointer events on them. A test
 * usually adds a cell to the model with `insert`, which brings the view up to date at once, so
 * that `stateOf` can read the painted result straight away. The `graph` variable is shared and
 * replaced before each test. Registered shape classes and the flags of `qzClient` are static, so
 * they outlive that graph and changes to them carry over to later tests.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { qzAbstractCanvas2D } from '../../canvas/qzAbstractCanvas2D';
import { qzCell } from '../../model/qzCell';
import { qzGeometry } from '../../model/qzGeometry';
import { qzConnector } from '../../shape/qzConnector';
import { qzEllipse } from '../../shape/qzEllipse';
import { qzRectangleShape } from '../../shape/qzRectangleShape';
import { qzStencilRegistry } from '../../shape/qzStencilRegistry';
import { qzClient } from '../../util/qzClient';
import { qzEvent } from '../../util/qzEvent';
import { qzImage } from '../../util/qzImage';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzCellOverlay } from '../qzCellOverlay';
import type { qzCellState } from '../qzCellState';
import { qzGraph } from '../qzGraph';
import { qzCellRenderer } from './qzCellRenderer';

let graph: qzGraph;

// Replacing the content of the body also takes the elements of the former graph out of the
// document, so that nothing of one test lies under the next.
beforeEach(() => {
  document.body.innerHTML = '<div style="width: 600px; height: 400px"></div>';
  graph = new qzGraph(document.body.firstElementChild as HTMLElement);
});

/**
 * Vertices cover x 20 to 120 and y 30 to 70 of their parent, the numbers on which the expected
 * positions below rest. An edge has no size and no terminals, so it gets fixed end points instead.
 * Without an index the cell goes after its siblings, and so is painted above them.
 */
const insert = (style: string, value: any = '', parent: qzCell | null = null, edge = false): qzCell => {
  const cell = new qzCell(value, new qzGeometry(20, 30, edge ? 0 : 100, edge ? 0 : 40), style);
  cell.vertex = !edge;
  cell.edge = edge;
  if (edge) {
    cell.geometry!.setTerminalPoint(new qzPoint(0, 0), true);
    cell.geometry!.setTerminalPoint(new qzPoint(200, 100), false);
    cell.geometry!.relative = true;
  }
  return graph.model.add(parent ?? graph.getDefaultParent(), cell)!;
};

/**
 * Look the state up again after an edit where its shape or text may have been replaced; both can
 * also be null.
 */
const stateOf = (cell: qzCell): qzCellState => graph.view.getState(cell)!;

// The order of the cases matters: `createShape` asks for a stencil only if no class is registered,
// so the spy must be checked before the two unregistered names are used. The name `constructor`
// would find an inherited member if the table of classes had a prototype. The default parent is
// neither vertex nor edge and gets no shape at all.
test('shape names lead to registered classes, then to stencils, then to the default of the cell', () => {
  const getStencil = vi.spyOn(qzStencilRegistry, 'getStencil');
  expect(stateOf(insert('shape=ellipse')).shape).toBeInstanceOf(qzEllipse);
  expect(getStencil).not.toHaveBeenCalled();
  expect(stateOf(insert('shape=constructor')).shape).toBeInstanceOf(qzRectangleShape);
  expect(stateOf(insert('shape=unknown', '', null, true)).shape).toBeInstanceOf(qzConnector);
  expect(stateOf(graph.getDefaultParent()).shape).toBeNull();
  getStencil.mockRestore();
});

// The shape is kept in a variable because identity is the point: a colour must leave the same
// object in place, while a new name has `redrawShape` destroy it, which clears its node.
test('a new colour restyles the shape, a new shape name replaces it', () => {
  const cell = insert('fillColor=#ff0000');
  const { shape } = stateOf(cell);
  graph.model.setStyle(cell, 'fillColor=#00ff00');
  expect(stateOf(cell).shape).toBe(shape);
  expect(shape!.node.querySelector('[fill="#00ff00"]')).not.toBeNull();
  graph.model.setStyle(cell, 'shape=ellipse');
  expect(stateOf(cell).shape).toBeInstanceOf(qzEllipse);
  expect(shape!.node).toBeNull();
});

// Compares markup after a change of style with markup painted from nothing. The strokes run from a
// colour in capitals through none and back to a colour, so both the spelling of a colour and parts
// that vanish or return are covered.
test.each([
  ['a figure', ''],
  ['one that had no fill', 'fillColor=none'],
  ['one with a gradient in the colour of its stroke', 'gradientColor=strokeColor'],
  ['one whose text has the colour of its fill', 'fontColor=fillColor'],
  ['a line with filled ends', 'endArrow=classic;startArrow=oval', true],
  ['a line whose head has its own colour', 'endArrow=block;endFillColor=#0000ff', true],
])('%s in other colours looks as if it had been painted with them', (_name, more, isEdge = false) => {
  const cell = insert(`fillColor=#ffffff;strokeColor=#0000ff;${more}`, 'a', null, isEdge);
  // References to elements by url are cut out, since their ids may differ between two paintings
  // that look the same.
  const show = (): string =>
    [stateOf(cell).shape!, stateOf(cell).text!].map(({ node }) => node.outerHTML.replace(/url.*?\)/g, '')).join('');
  for (const stroke of ['#FF0000', 'none', '#0000ff']) {
    graph.model.setStyle(cell, `fillColor=#00ff00;strokeColor=${stroke};${more}`);
    const restyled = show();
    // Clearing the view drops the painted shapes, so the refresh has to build them anew from the
    // same style.
    graph.view.clear(null, true, true);
    graph.refresh();
    expect(restyled).toBe(show());
  }
});

// `Sized` turns the font size into the height of its rectangle, so 20 shows up there only if the
// shape itself is painted again. Being derived from a plain rectangle must not exempt it.
test('another font is for the label and for shapes that paint texts, even if they derive from plain ones', () => {
  class Sized extends qzRectangleShape {
    override paintBackground(c: qzAbstractCanvas2D, x: number, y: number, w: number): void {
      c.rect(x, y, w, Number(this.style!['fontSize']));
      c.fillAndStroke();
    }
  }
  qzCellRenderer.registerShape('sized', Sized);
  const cell = insert('shape=sized;fontSize=12', 'a');
  const plain = insert('fontSize=12', 'b');
  for (const next of [cell, plain]) graph.model.setStyle(next, next.style!.replace('12', '20'));
  expect(stateOf(cell).shape!.node.querySelector('[height="20"]')).not.toBeNull();
  expect(stateOf(plain).text!.node.innerHTML).toContain('20');
  graph.model.setStyle(plain, 'fontSize=20;fillColor=#00ff00');
  expect(stateOf(plain).shape!.node.querySelector('[fill="#00ff00"]')).not.toBeNull();
});

// Red travels down the chain: the child inherits it as fill, its stroke names that fill, and the
// grandchild inherits both. When the parent turns green, the styles of the other two stay equal,
// so `isStyleChanged` alone would miss them; `restyleShape` therefore asks
// `checkPlaceholderStyles` first. With no swimlane around, the name falls back to white and black.
test('colours follow the parent, also through several levels and later changes', () => {
  const parent = insert('fillColor=#ff0000;strokeColor=#0000ff');
  const child = insert('fillColor=inherit;strokeColor=fillColor;fontColor=strokeColor', 'x', parent);
  const grandchild = insert('fillColor=inherit;strokeColor=inherit', '', child);
  expect(stateOf(grandchild).shape!.fill).toBe('#ff0000');
  expect(stateOf(grandchild).shape!.stroke).toBe('#ff0000');
  graph.model.setStyle(parent, 'fillColor=#00ff00');
  graph.view.invalidate(child);
  graph.view.validate();
  expect(stateOf(grandchild).shape!.fill).toBe('#00ff00');
  expect(stateOf(insert('strokeColor=swimlane;fillColor=swimlane')).shape).toMatchObject({
    fill: '#ffffff',
    stroke: '#000000',
  });
});

// Moving x from 20 to 70 makes the bounds differ from the state. The first call copies them
// without painting, after which the shape counts as unchanged; only its entry in `unpainted` makes
// the second call paint. The third finds nothing left to do.
test('without rendering the shape is brought up to date, and painted once the view renders again', () => {
  const cell = insert('');
  const state = stateOf(cell);
  const redraw = vi.spyOn(state.shape!, 'redraw');
  state.x += 50;
  expect(graph.cellRenderer.redrawShape(state, false, false)).toBe(true);
  expect(state.shape!.bounds!.x).toBe(state.x);
  expect(redraw).not.toHaveBeenCalled();
  expect(graph.cellRenderer.redrawShape(state, false, true)).toBe(true);
  expect(redraw).toHaveBeenCalledOnce();
  expect(graph.cellRenderer.redrawShape(state, false, true)).toBe(false);
});

// Compares the element itself, not its markup, because a label that was rebuilt with equal content
// would look the same.
test('moving a cell keeps the elements of its label, and an empty label has none', () => {
  const cell = insert('html=1', '<b>a</b>');
  const content = stateOf(cell).text!.getContentNode()!.firstChild;
  const geometry = cell.geometry!.clone();
  geometry.x += 40;
  graph.model.setGeometry(cell, geometry);
  expect(stateOf(cell).text!.getContentNode()!.firstChild).toBe(content);
  graph.model.setValue(cell, '');
  expect(stateOf(cell).text).toBeNull();
  expect(content!.isConnected).toBe(false);
});

test.each([false, true])('a press on a label is a press on its cell; labels outside of the drawing: %s', outside => {
  // The flag has to be set only while the label is created, and is put back before the checks so
  // that later tests don't inherit it.
  qzClient.NO_FO = outside;
  const cell = insert('html=1;labelPosition=right', 'Label');
  qzClient.NO_FO = false;
  const { text } = stateOf(cell);
  // A label directly in the container gets a listener of its own, while one in the draw pane
  // shares that of the pane. The two cases thus take both branches of `routePointerEvents`.
  expect(text!.node.parentNode).toBe(outside ? graph.container : graph.view.getDrawPane());
  const pressed = vi.fn();
  graph.addMouseListener({ mouseDown: (_sender, event) => pressed(event.getCell()), mouseMove() {}, mouseUp() {} });
  text!.getContentNode()!.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, pointerType: 'mouse' }));
  expect(pressed).toHaveBeenCalledExactlyOnceWith(cell);
});

// A spacing of 2 on each side leaves 96 by 36 of the cell's 100 by 40, and x and y are the anchor
// that the alignment picks, here the centre at 70, 50. A left spacing of 10 moves x from 22 to 32
// and narrows the box to 86. Rotation by 90 turns the left anchor, 48 left of the centre, to 48
// above it: y is 2. Vertical text starts at the bottom instead, at 70 - 2 = 68, with width and
// height swapped.
test.each([
  ['', { x: 70, y: 50, width: 96, height: 36 }],
  ['align=left;verticalAlign=top;spacingLeft=10', { x: 32, y: 32, width: 86, height: 36 }],
  ['align=right;labelPosition=left', { x: 18, y: 50, width: 100, height: 36 }],
  ['overflow=fill;align=left', { x: 20, y: 50, width: 100, height: 40 }],
  ['labelWidth=80', { x: 70, y: 50, width: 80, height: 36 }],
  ['rotation=90;align=left', { x: 70, y: 2, width: 96, height: 36 }],
  ['horizontal=0;align=left', { x: 70, y: 68, width: 36, height: 96 }],
])('label box of a cell with "%s"', (style, expected) => {
  const { x, y, width, height } = stateOf(insert(style, 'a')).text!.bounds!;
  expect({ x: Math.round(x), y: Math.round(y), width, height }).toEqual(expected);
});

test('an overlay sits on the corner of its cell and announces clicks without selecting the cell', () => {
  const cell = insert('');
  const overlay = new qzCellOverlay(new qzImage('data:,', 16, 16), null, null, null, new qzPoint(4, -2));
  graph.view.setScale(2);
  graph.addCellOverlay(cell, overlay);
  const icon = stateOf(cell).overlays!.get(overlay)!;
  // At scale 2 the lower right corner of the cell is at 240, 140. The icon grows to 32 and is
  // centred there, hence minus 16, and its offset of 4, -2 is doubled as well.
  expect(icon.bounds).toMatchObject({ x: 240 - 16 + 8, y: 140 - 16 - 4, width: 32, height: 32 });

  const clicked = vi.fn();
  overlay.addListener(qzEvent.CLICK, (_sender, event) => clicked(event.getProperty('cell')));
  for (const type of ['pointerdown', 'pointerup', 'click']) {
    icon.node.dispatchEvent(new PointerEvent(type, { bubbles: true, cancelable: true, pointerType: 'mouse' }));
  }
  expect(clicked).toHaveBeenCalledExactlyOnceWith(cell);
  expect(graph.isSelectionEmpty()).toBe(true);
  graph.removeCellOverlay(cell);
  expect(stateOf(cell).overlays).toBeNull();
});

// Only a cell with children gets the icon here, hence the inner cell. Both presses end with a
// click on the icon itself, so just the way from x 25 to 80 tells the drag from the click.
test('a click on the folding icon folds the cell, the end of a drag does not', () => {
  const parent = insert('', 'group');
  insert('', '', parent);
  const icon = (): Element => stateOf(parent).control!.node;
  const press = (x: number): void => {
    const init = { bubbles: true, pointerType: 'mouse', clientY: 35 };
    icon().dispatchEvent(new PointerEvent('pointerdown', { ...init, clientX: 25 }));
    icon().dispatchEvent(new PointerEvent('pointerup', { ...init, clientX: x }));
    icon().dispatchEvent(new PointerEvent('click', { ...init, clientX: x }));
  };
  press(80);
  expect(parent.collapsed).toBe(false);
  press(25);
  expect(parent.collapsed).toBe(true);
});

// Returning to scale 1 checks that hiding is undone and the icon isn't lost for good.
test('a folding icon that is too small to be seen takes no presses from its cell', () => {
  const parent = insert('', 'group');
  insert('', '', parent);
  const isShown = [1, 0.05, 1].map(scale => {
    graph.view.setScale(scale);
    return (stateOf(parent).control!.node as SVGElement).style.display !== 'none';
  });
  expect(isShown).toEqual([true, false, true]);
});

test('a folding icon hides behind what covers it, but not behind what the cell holds', () => {
  const parent = insert('', 'group');
  const child = insert('', '', parent);
  const [outer, inner] = [parent, child].map(cell => cell.geometry!);
  const isShown = (): boolean => (stateOf(parent).control!.node as SVGElement).style.display !== 'none';
  const place = (cell: qzCell, x: number, y: number): void => {
    graph.resizeCell(cell, new qzRectangle(x, y, inner.width, inner.height));
  };
  // The child now covers its parent exactly, icon included, yet is part of what the parent holds.
  place(child, 0, 0);
  expect(isShown()).toBe(true);
  const other = insert('');
  // At 15, 25 the other cell lies over the upper left corner of the parent, where the icon is. It
  // hides the icon only while it has a fill and comes later in the order, which the next steps
  // take away in turn.
  place(other, outer.x - 5, outer.y - 5);
  expect(isShown()).toBe(false);
  graph.setCellStyles('fillColor', 'none', [other]);
  expect(isShown()).toBe(true);
  graph.setCellStyles('fillColor', 'white', [other]);
  expect(isShown()).toBe(false);
  graph.orderCells(true, [other]);
  expect(isShown()).toBe(true);
});
