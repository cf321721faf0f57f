import { expect, test } from 'vitest';
import { qzRectangleShape } from '../shape/qzRectangleShape';
import { qzRectangle } from '../util/qzRectangle';
import type { qzCellState } from '../view/qzCellState';
import { qzImageExport } from './qzImageExport';
import { qzSvgCanvas2D } from './qzSvgCanvas2D';
import { qzXmlCanvas2D } from './qzXmlCanvas2D';

/** A view with a cell in a cell, each with a rectangle on the screen. */
const createStates = (): { parent: qzCellState; child: qzCellState } => {
  const svg = document.body.appendChild(document.createElementNS('http://www.w3.org/2000/svg', 'svg'));
  const states = new Map<string, qzCellState>();
  const graph = {
    model: {
      // The parent has two children, but the first has no state in the view, so the exporter must
      // pass over it without failing.
      getChildCount: (cell: string) => (cell === 'parent' ? 2 : 0),
      getChildAt: (_cell: string, index: number) => ['hidden', 'child'][index],
    },
    view: { getState: (cell: string) => states.get(cell) },
  };
  for (const cell of ['parent', 'child']) {
    const shape = new qzRectangleShape(new qzRectangle(1, 2, 30, 40), '#ff0000', '#0000ff');
    shape.dialect = 'svg';
    shape.scale = 1;
    shape.init(svg);
    states.set(cell, { cell, shape, text: null, view: { graph } } as unknown as qzCellState);
  }
  return { parent: states.get('parent')!, child: states.get('child')! };
};

test('an export paints parents before their children and leaves the screen alone', () => {
  const { parent, child } = createStates();
  // Exporting draws with the very shapes that are on the screen, so their nodes are remembered to
  // prove that they are put back.
  const nodes = [parent.shape!.node, child.shape!.node];
  // A width of 10 instead of 30 tells the child's rectangle from its parent's in the output.
  child.shape!.bounds = new qzRectangle(1, 2, 10, 10);
  const root = document.implementation.createDocument('http://www.w3.org/2000/svg', 'svg', null).documentElement;
  const canvas = new qzSvgCanvas2D(root);
  const exporter = new qzImageExport();
  exporter.getLinkForCellState = state => (state === child ? 'https://example.com' : null);
  exporter.getTitleForCellState = () => 'Tip';
  exporter.drawState(parent, canvas);

  // SVG paints later siblings over earlier ones, so the parent's group has to come before the
  // child's link.
  const [, group, link] = root.children;
  expect(group.querySelector('rect')!.getAttribute('width')).toBe('30');
  expect(link.localName).toBe('a');
  expect(link.querySelector('g > rect')!.getAttribute('width')).toBe('10');
  expect(link.querySelector('title')!.textContent).toBe('Tip');
  expect([parent.shape!.node, child.shape!.node]).toEqual(nodes);
  // Drawing inside a link or a group moves the canvas root inwards; it must be back at the outer
  // element afterwards.
  expect(canvas.root).toBe(root);

  // A shape without bounds has nothing to paint, and must not leave an empty group either.
  parent.shape!.bounds = null;
  const { childElementCount } = root;
  exporter.drawCellState(parent, canvas);
  expect(root.childElementCount).toBe(childElementCount);
});

test('a recorded drawing holds each shape in a group, with balanced states', () => {
  const { parent } = createStates();
  const root = document.implementation.createDocument(null, 'output', null).documentElement;
  new qzImageExport().drawState(parent, new qzXmlCanvas2D(root));
  const names = Array.from(root.children[0].children, element => element.localName);
  // One group for the parent and one for the child; the child without a state adds none.
  expect(root.childElementCount).toBe(2);
  expect(names).toEqual(expect.arrayContaining(['fillcolor', 'strokecolor', 'rect', 'fillstroke']));
  expect(root.querySelectorAll('save').length).toBe(root.querySelectorAll('restore').length);
});

test('recording leaves out what changes nothing, and texts when they are off', () => {
  const root = document.implementation.createDocument(null, 'output', null).documentElement;
  const canvas = new qzXmlCanvas2D(root);
  canvas.setStrokeWidth(2);
  canvas.setStrokeWidth(2);
  canvas.save();
  canvas.setStrokeWidth(3);
  // Restoring brings the width back to 2, so setting 3 is a change again and is recorded a second
  // time. The repeated 2 above is not.
  canvas.restore();
  canvas.setStrokeWidth(3);
  canvas.textEnabled = false;
  // With texts off, neither the font size nor the label is recorded, while lines still are.
  canvas.setFontSize(30);
  canvas.text(0, 0, 0, 0, 'Label');
  canvas.lineTo(2.3456, 1.005);
  expect(root.innerHTML.replace(/ xmlns="[^"]*"/g, '')).toBe(
    '<strokewidth width="2"/><save/><strokewidth width="3"/><restore/><strokewidth width="3"/><line x="2.35" y="1"/>',
  );
});

// Halves go up, as 0.125 does to 0.13. The number 1.005 is stored slightly below its decimal
// value, so it becomes 1. A numeric text comes out as a number.
test.each([
  [2.3456, 2.35],
  [0.125, 0.13],
  [1.005, 1],
  ['2.5' as unknown as number, 2.5],
])('a recorded drawing rounds %s to %s', (value, rounded) => {
  expect(new qzXmlCanvas2D(document.createElement('output')).format(value)).toBe(rounded);
});
