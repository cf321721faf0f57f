/*
 * Checks single shapes, markers and handles of the stencil families against exact results. The
 * imports at the end of the list register the shapes, which create then looks up by name, paints
 * at a given size and hands back. Tests read the painted elements through look or their path data,
 * or ask the shape itself for its connection points and label bounds. Most expected numbers can be
 * worked out from the size and style in the same row.
 */
import { expect, test } from 'vitest';
import { painted, show } from '../core/shape/paintedShape.testing';
import { qzMarker } from '../core/shape/qzMarker';
import type { StyleMap } from '../core/types';
import { qzPoint } from '../core/util/qzPoint';
import { qzRectangle } from '../core/util/qzRectangle';
import { qzCellRenderer } from '../core/view/qzCellRenderer';
import { Graph } from '../editor/graph';
import '../editor/shapes';
import '.';

const colors = { fillColor: '#ffffff', strokeColor: '#000000' };

/**
 * The given style comes last, so a test can replace the two colours or take one away with null.
 */
const create = (name: string, style: StyleMap, w: number, h: number) =>
  show(new qzCellRenderer.defaultShapes[`qzgraph.${name}`](), { ...colors, ...style }, [0, 0, w, h]);

/** Tag, fill and stroke of each painted element. */
const look = (name: string, style: StyleMap, w = 100, h = 100): string[] =>
  painted(create(name, style, w, h)).map(element =>
    ['fill', 'stroke'].reduce((text, key) => `${text} ${element.getAttribute(key)}`, element.tagName),
  );

test.each<[string, [number, number], string]>([
  ['dfd.check2', [100, 40], 'M 0 20 L 20 0 L 80 0 L 100 20 L 80 40 L 20 40 Z'],
  ['dfd.externalEntity', [100, 60], 'M 0 0 L 90 0 L 100 10 L 100 60 L 10 60 L 0 50 Z'],
  ['bpmn.conversation', [80, 40], 'M 0 20 L 20 0 L 60 0 L 80 20 L 60 40 L 20 40 Z'],
  ['arrows2.bendArrow', [100, 60], 'M 72 0 L 100 20 L 72 40 L 72 30 L 20 30 L 20 60 L 10 60 L 0 60 L 0 10 L 72 10 Z'],
  // Smaller than its parts: it stands out to the lower right
  ['er.note', [10, 10], 'M 0 0 L 20 0 L 40 20 L 40 40 L 0 40 Z'],
])('the outline of %s at %j', (name, [w, h], expected) => {
  expect(painted(create(name, {}, w, h))[0].getAttribute('d')).toBe(expected);
});

// Neighbouring rows often differ in one measure only, to pin down where the number changes. It
// need not grow with the size: sysml.cont has 12 points at a height of 49 and 8 at 50.
test.each([
  ['dfd.start', 100, 20, 12],
  ['dfd.start', 100, 26, 8],
  ['dfd.check2', 40, 40, 8],
  ['dfd.check2', 100, 40, 16],
  ['dfd.externalEntity', 100, 100, 18],
  ['sysml.cont', 100, 50, 8],
  ['sysml.cont', 100, 49, 12],
  ['sysml.compState', 160, 100, 16],
  ['sysml.compState', 168, 100, 17],
  ['sysml.compState', 501, 100, 19],
])('%s offers at %d × %d as many connection points as it has room for', (name, w, h, count) => {
  expect(create(name, {}, w, h).getConstraints({}, w, h)).toHaveLength(count);
});

// The slanted side takes 10 of the 110 units, which leaves a face of 100 with points at its
// quarters.
test('the first connection points of a block lie along its upper face', () => {
  const points = create('dfd.externalEntity', {}, 110, 100).getConstraints({}, 110, 100)!;
  expect(points.slice(0, 5).map(({ dx }) => dx)).toEqual([0, 25, 50, 75, 100]);
});

// The label loses the head at the top and still reaches the lower edge: 40 + 260 = 300 and 36 +
// 164 = 200.
test('the label of a person stands below the head', () => {
  const bounds = (name: string, w: number, h: number) =>
    create(name, {}, w, h).getLabelBounds(new qzRectangle(0, 0, w, h));
  expect(bounds('c4.person', 100, 300)).toMatchObject({ y: 40, height: 260 });
  expect(bounds('c4.person2', 100, 200)).toMatchObject({ y: 36, height: 164 });
});

// One unit of width decides whether the parts appear. The frame is filled with the strokeColor of
// the style, the parts with its fillColor.
test('a browser shows its parts where it has room, in the colours of its style', () => {
  const style = { fillColor: '#111111', strokeColor: '#222222' };
  expect(look('c4.webBrowserContainer2', style, 61, 100)).toEqual(['path #222222 #0e7dad']);
  expect(look('c4.webBrowserContainer2', style, 62, 40)).toEqual(['path #222222 #0e7dad', 'path #111111 none']);
});

test('corners of actions follow their size, up to half of it', () => {
  const radius = (style: StyleMap) =>
    Number(/^M 0 ([\d.]+)/.exec(painted(create('uml25.action', style, 110, 40))[0].getAttribute('d')!)![1]);
  // With a height of 40, 0.25 gives 0.25 × 40 = 10. A share of 10 would give 400 and is held at
  // half the height, 20, whereas the same 10 as an absolute size is taken as it is.
  expect([{ arcSize: 0.25 }, { arcSize: 10 }, { arcSize: 10, absoluteArcSize: 1 }].map(radius)).toEqual([10, 20, 10]);
});

test('an entity grows with its attributes', () => {
  const texts = (style: StyleMap) => painted(create('er.entityExt', style, 20, 20)).filter(e => e.tagName === 'g');
  // The tag in 'b<i>' has to come out as plain characters, not as markup.
  expect(texts({ subText: 'a,b<i>,c' }).map(e => e.textContent)).toEqual(['Entity', 'a', 'b<i>', 'c']);
  const outline = painted(create('er.entityExt', { buttonStyle: 'rect' }, 20, 20))[0].getAttribute('d')!;
  // Four rows of 1.25 × 17, for the title and the three default attributes, make 85 although the
  // cell is only 20 high.
  expect(outline).toMatch(/ 85 L 0 85 Z$/);
});

// A sign without an outline keeps the normal colours; with the outline 'end' its fill is the line
// colour. The names 'constructor' and 'toString' exist on plain objects, so a careless lookup
// would find something to draw.
test('events that are thrown show their sign in the colour of the lines', () => {
  const lines = ['ellipse #ffffff #000000'];
  expect(look('bpmn.event', { symbol: 'signal' })).toEqual(['path #ffffff #000000']);
  expect(look('bpmn.event', { outline: 'standard' })).toEqual(lines);
  expect(look('bpmn.event', { outline: 'end', symbol: 'signal' })).toEqual([...lines, 'path #000000 #ffffff']);
  expect(look('bpmn.event', { outline: 'end', symbol: 'star' })).toEqual([...lines, 'path #000000 #000000']);
  expect(look('bpmn.event', { outline: 'constructor', symbol: 'toString' })).toEqual([]);
  const hollow = { outline: 'end', symbol: 'message', fillColor: null };
  expect(look('bpmn.event', hollow).at(-1)).toBe('path none #ffffff');
});

test.each([
  ['ERone', true, 0],
  ['ERzeroToMany', true, 0],
  ['ERzeroToMany', false, 23.5],
])('the line runs up to the marker %s (filled: %s)', (type, filled, expected) => {
  const end = new qzPoint(100, 0);
  // An empty object is enough, because createMarker only prepares the marker here; the function it
  // returns, which would draw, is not called.
  const canvas = {} as Parameters<typeof qzMarker.createMarker>[0];
  qzMarker.createMarker(canvas, create('dfd.start', {}, 1, 1), type, end, 1, 0, 10, false, 1, filled);
  // The marker moves the end point itself. For the open circle n = 10 + 1 + 1 = 12, so the line
  // stops 2 × 12 − 0.5 = 23.5 early; a filled one covers the line, which may run on.
  expect(100 - end.x).toBe(expected);
});

// A coordinate that is not a number, or a list that cannot be parsed, gives neither a figure nor
// handles instead of an error.
test.each<[StyleMap, number, string | undefined]>([
  [{ polyCoords: '[[0,0],[1,0],[1,1]]' }, 3, 'M 0 0 L 100 0 L 100 100 Z'],
  [{ polyCoords: '[[0,0],[1,0],[1,1]]', polyline: 1 }, 3, 'M 0 0 L 100 0 L 100 100'],
  [{ polyCoords: '[[0,0],[1,"0"]]' }, 0, undefined],
  [{ polyCoords: '[[0,0' }, 0, undefined],
])('a polygon with %j has %i corners to drag', (style, count, expected) => {
  const name = 'qzgraph.basic.polygon';
  const shape = create('basic.polygon', style, 100, 100);
  expect(painted(shape)[0]?.getAttribute('d')).toBe(expected);
  const graph = new Graph(document.createElement('div'));
  const cell = graph.insertVertex(null, null, '', 0, 0, 100, 100, `shape=${name};polyCoords=${style['polyCoords']};`);
  const handles = Graph.handleFactory[name](graph.view.getState(cell)!);
  expect(handles).toHaveLength(count);
});

// At 100 × 40 the head takes dx = 20 of the length and the shaft dy = half of the height, so the
// label is 80 × 20 at y = 10. Two turns cancel out, as for west with flipH. Pointing north, the
// shaft is half of 100 wide and 40 − 20 = 20 long.
test.each([
  ['arrows2.arrow', {}, [0, 10, 80, 20]],
  ['arrows2.arrow', { flipH: 1 }, [20, 10, 80, 20]],
  ['arrows2.arrow', { direction: 'west', flipH: 1 }, [0, 10, 80, 20]],
  ['arrows2.arrow', { direction: 'north', flipV: 1 }, [25, 0, 50, 20]],
  ['arrows2.twoWayArrow', {}, [20, 10, 60, 20]],
])('the label of %s with %j stands on the shaft', (name, style, [x, y, width, height]) => {
  const shape = create(name, { boundedLbl: 1, dx: 20, dy: 0.5, ...style }, 100, 40);
  expect(shape.getLabelBounds(new qzRectangle(0, 0, 100, 40))).toMatchObject({ x, y, width, height });
});

// The tone follows the person directly, ahead of the joiner and the sign after it. An unknown name
// gives null even with a valid tone, and so does one that plain objects inherit.
test.each([
  ['', ''],
  ['grinning_face', '😀'],
  ['waving_hand_medium_light_skin_tone', '👋🏼'],
  ['victory_hand_dark_skin_tone', '✌🏿'],
  ['woman_running_light_skin_tone', '🏃🏻\u200d♀️'],
  ['nothing_light_skin_tone', null],
  ['toString', null],
])('the name "%s" stands for the emoji %s', (name, expected) => {
  expect((create('emoji.emoji', {}, 10, 10) as any).getUnicodeText(name)).toBe(expected);
});

// A step of 0 must not loop forever: 95 units then get 96 strokes, one more than there are units.
// A line without length gets none.
test.each([
  [95, {}, 10],
  [95, { stepSize: 0 }, 96],
  [5, {}, 2],
  [0, {}, 0],
])('a wedge over %i units with %j has %i strokes', (length, style, count) => {
  const wedge = new qzCellRenderer.defaultShapes['qzgraph.arrows2.wedgeArrowDashed2']();
  show(wedge, { ...colors, ...style }, [
    [0, 0],
    [length, 0],
  ]);
  // Each stroke begins with its own M, so counting these counts the strokes; if nothing is painted
  // the count is 0.
  expect(painted(wedge)[0]?.getAttribute('d')?.match(/M/g)?.length ?? 0).toBe(count);
});

// Painting a part that is the shape itself would otherwise never come to an end.
test('a shape that names itself as its own part is drawn without that part', () => {
  const name = 'qzgraph.sysml.composite';
  expect(painted(create('sysml.composite', { symbol0: name, symbol1: name }, 10, 10))).toEqual([]);
});
