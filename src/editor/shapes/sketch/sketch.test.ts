/*
 * Paints sketched cells into a page and judges the SVG that results: which elements are filled or
 * stroked, their path data, and what lies under a point. Vertices mostly come from a helper that
 * inserts one into the test's own graph and returns its painted node. The page needs real layout,
 * because some tests ask for the element at a point or the box of a path.
 */
import '../index';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { qzStencil } from '../../../core/shape/qzStencil';
import { qzStencilRegistry } from '../../../core/shape/qzStencilRegistry';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../graph';
import { getSeed } from './sketchOptions';

let graph: Graph;
beforeEach(() => {
  const container = document.body.appendChild(document.createElement('div'));
  // Fixed to the corner of the window, so that at scale 1 the coordinates of a cell are also those
  // that elementFromPoint takes.
  container.style.cssText = 'position: fixed; left: 0; top: 0; width: 600px; height: 400px';
  graph = new Graph(container);
});
afterEach(() => {
  graph.destroy();
  document.body.replaceChildren();
});

/**
 * The given style comes last, so its fillColor replaces the light blue one.
 */
const draw = (style: string): Element =>
  graph.view.getState(graph.insertVertex(null, 'abc', '', 20, 20, 120, 80, `sketch=1;fillColor=#dae8fc;${style}`))!
    .shape!.node;
const countPainted = (node: Element, paint: 'fill' | 'stroke'): number =>
  node.querySelectorAll(`[${paint}]:not([${paint}="none"]):not([visibility="hidden"])`).length;

// The numbers fit a hash that starts at 1 and, for each character, multiplies by 31 and adds the
// character code: '2' gives 31 + 50 = 81.
test.each([
  ['abc', 126145],
  ['2', 81],
  ['', 1],
])('the seed follows from the id: %s', (id, seed) => {
  expect(getSeed(id)).toBe(seed);
});

test('a cell keeps its look when it is painted again, at another scale and in exports', () => {
  const outline = (root: Element): string => [...root.querySelectorAll('path')].at(-1)!.getAttribute('d')!;
  const before = outline(draw('shape=ellipse;strokeColor=#000000;'));
  graph.view.setScale(3);
  graph.view.setScale(1);
  expect(outline(graph.view.getState(graph.model.getCell('abc'))!.shape!.node)).toBe(before);
  // The picture begins at the corner of the diagram, so its numbers differ, not its lines.
  expect(outline(graph.getSvg()).split(' ')).toHaveLength(before.split(' ').length);
});

// The numbers are filled and stroked elements. Hachures are strokes in the fill colour, so with
// the outline they make 0 and 2; a plain filling makes 1 and 1.
test.each([
  ['a coloured filling', '', 0, 2],
  ['one in the colour of the page', 'fillColor=#ffffff;', 1, 1],
  ['a gradient', 'gradientColor=#7ea6e0;', 1, 1],
  ['a chosen plain filling', 'fillStyle=solid;', 1, 1],
  ['dots, which would take too long', 'fillStyle=dots;', 0, 2],
  ['a gap that is left to the library', 'fillStyle=dashed;hachureGap=auto;', 0, 2],
  ['no filling', 'fillColor=none;', 0, 1],
])('fillings are lines where they show: %s', (_name, style, fills, strokes) => {
  const node = draw(style);
  expect([countPainted(node, 'fill'), countPainted(node, 'stroke')]).toEqual([fills, strokes]);
});

test('on a dark page, a light filling is plain, so that the dark label on it can be read', () => {
  Object.assign(graph, { shapeForegroundColor: '#ffffff', shapeBackgroundColor: '#1b1d1e' });
  expect(countPainted(draw(''), 'fill')).toBe(1);
  expect(countPainted(draw('fillColor=#1a3c70;'), 'fill')).toBe(0);
});

test('on paper, a fill with a light label is plain, so that this can be read', () => {
  const style = 'fillColor=#1a3c70;fontColor=#ffffff;';
  expect(countPainted(draw(style), 'fill')).toBe(1);
  // On a dark page the white label can be read between the lines too, so the same style is now
  // sketched.
  graph.background = '#114b5f';
  expect(countPainted(draw(style), 'fill')).toBe(0);
});

test('icons keep their form, which lines would hide', () => {
  const figure = '<path><move x="0" y="0"/><line x="9" y="9"/><line x="0" y="9"/><close/></path><fillstroke/>';
  const description = `<shape w="9" h="9"><foreground>${figure}</foreground></shape>`;
  // The registry outlives the graph, so the stencil stays known under this name after the test.
  qzStencilRegistry.addStencil('test.icon', new qzStencil(qzUtils.parseXml(description).documentElement));
  expect(countPainted(draw('shape=test.icon;strokeColor=none;'), 'fill')).toBe(1);
  expect(countPainted(draw('shape=test.icon;strokeColor=#000000;'), 'fill')).toBe(0);
});

test('a cell is pressed anywhere inside, not only on its lines', () => {
  const node = draw('hachureGap=60;jiggle=0;');
  // The points are 20 apart but the hachures 60, so most points miss the lines and hit only the
  // invisible exact figure.
  const hits = [25, 45, 65, 85, 105, 125].map(x => node.contains(document.elementFromPoint(x, 60)));
  expect(hits).toEqual(Array(6).fill(true));
});

test('a curve of many short pieces stays a line', () => {
  const edge = graph.createEdge(null, 'abc', '', null, null, 'sketch=1;jiggle=2;curved=1;endArrow=none;');
  // Forty steps of 5 along a level line. Pieces of about that length keep some 5 / 30 of the
  // roughness.
  const points = Array.from({ length: 41 }, (_, i) => new qzPoint(20 + 5 * i, 100));
  Object.assign(edge.geometry!, { sourcePoint: points.shift(), targetPoint: points.pop(), points });
  graph.addCell(edge);
  const lines = [...graph.view.getState(edge)!.shape!.node.querySelectorAll('path')];
  expect(Math.max(...lines.map(line => line.getBBox().height))).toBeLessThan(2);
});

// A sketched shape is painted twice, but the first pass leaves out images, so exactly one is
// expected.
test('pictures and what is switched off stay exact', () => {
  const image = 'shape=image;image=data:image/gif,R0lGODlhAQABAAAAACw=;';
  expect(draw(image).querySelectorAll('image')).toHaveLength(1);
  const exact = graph.insertVertex(null, null, '', 200, 20, 120, 80, 'sketch=0;');
  expect(graph.view.getState(exact)!.shape!.node.querySelector('rect')).not.toBe(null);
});
