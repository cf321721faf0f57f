import { expect, test } from 'vitest';
import { painted, show } from '../core/shape/paintedShape.testing';
import { qzStencil } from '../core/shape/qzStencil';
import { qzStencilRegistry } from '../core/shape/qzStencilRegistry';
import type { StyleMap } from '../core/types';
import { qzCellRenderer } from '../core/view/qzCellRenderer';
import './archimate';
import './aws3d';
import './eip';
import './lean';
import './vendors';

/**
 * Either a box as left, top, width and height, or the points of an edge.
 */
type Place = Parameters<typeof show>[2];

/**
 * The style of a test is spread last, so it can replace both colours, as the icon without lines
 * does with a stroke of "none".
 */
const create = (name: string, style: StyleMap, place: Place) =>
  show(
    new qzCellRenderer.defaultShapes[`qzgraph.${name}`](),
    { fillColor: '#ffffff', strokeColor: '#111111', ...style },
    place,
  );
/**
 * Elements without a path, such as rectangles, are listed by their tag name, so indexes into the
 * result count them too.
 */
const paths = (name: string, style: StyleMap, place: Place): string[] =>
  painted(create(name, style, place)).map(element => element.getAttribute('d') ?? element.tagName);

/**
 * One rectangle fills the whole icon, so the painted rectangle shows directly where a shape has
 * put it and in which colour.
 */
const iconXml =
  '<shape w="10" h="10"><background><rect x="0" y="0" w="10" h="10"/></background><foreground><fillstroke/></foreground></shape>';
const icon = new qzStencil(new DOMParser().parseFromString(iconXml, 'text/xml').documentElement);
for (const name of ['aws4.server', 'ibm.zonetag', 'kubernetes.frame', 'kubernetes.pod']) {
  qzStencilRegistry.addStencil(`qzgraph.${name}`, icon);
}

// Boxes are written as left, top, width, height and fill, in the order of painting. The product
// icon at 60 × 70 has margins of 10 around a square of 40, which leaves 20 below it. The type
// "constructor" must give no icon although plain objects inherit a property of that name.
test.each<[shape: string, style: StyleMap, w: number, h: number, boxes: string[]]>([
  // A band below the square takes the label.
  ['aws4.productIcon', { prIcon: 'qzgraph.aws4.server' }, 60, 70, ['10 10 40 40 #111111']],
  ['aws4.resourceIcon', { resIcon: 'qzgraph.aws4.server' }, 80, 80, ['8 8 64 64 #111111']],
  ['aws4.groupCenter', { grIcon: 'qzgraph.aws4.server' }, 200, 100, ['87.5 0 25 25 #111111']],
  [
    'aws4.group2',
    { grIcon: 'qzgraph.aws4.server', grIconSize: 40 },
    200,
    100,
    ['0 0 25 25 #111111', '4 4 32 32 #ffffff'],
  ],
  ['ibm.box', { prType: 'zone' }, 200, 100, ['0 0 25 25 #111111']],
  ['ibm.box', { prType: 'constructor' }, 200, 100, []],
  // Imported icons have no lines.
  [
    'kubernetes.icon',
    { prIcon: 'pod', strokeColor: 'none', fillColor: '#2875e2' },
    50,
    50,
    ['1.5 1.5 47 47 #2875e2', '10 10 30 30 #ffffff'],
  ],
])('%s with %j puts its icon in its place', (shape, style, w, h, boxes) => {
  // Only filled rectangles count; outlines and paths of the shape around the icon are passed over.
  const drawn = painted(create(shape, style, [0, 0, w, h])).flatMap(element => {
    const get = (name: string) => element.getAttribute(name);
    return element.tagName === 'rect' && get('fill') !== 'none'
      ? [`${get('x')} ${get('y')} ${get('width')} ${get('height')} ${get('fill')}`]
      : [];
  });
  expect(drawn).toEqual(boxes);
});

test('an information flow is a bolt between its ends, whatever its waypoints', () => {
  const flow = (points: [number, number][]) => paths('lean_mapping.electronic_info_flow_edge', {}, points);
  expect(
    flow([
      [0, 0],
      [100, 0],
    ])[0],
  ).toBe('M 5 0 L 59 -3 L 41 3 L 95 0');
  // The waypoint at (50, 80) must leave no trace in the path.
  expect(
    flow([
      [0, 0],
      [50, 80],
      [100, 0],
    ]),
  ).toEqual(
    flow([
      [0, 0],
      [100, 0],
    ]),
  );
  // Ends that coincide give the bolt no direction, and nothing may be painted.
  expect(
    flow([
      [10, 10],
      [10, 10],
    ]),
  ).toEqual([]);
});

// Numbers and texts alternate. In "20,A,30,B" the sum is 50, so 20 takes 40 of the width of 100
// and 30 the other 60. In "20,A,50" the first part takes 20/70, or 28.57, and the line ends there.
// A text without numbers leaves a flat line.
test.each<[times: string, path: string]>([
  ['20,A,30,B', 'M 0 60 L 40 60 L 40 18 L 100 18 L 100 60'],
  ['20,A,50', 'M 0 60 L 28.57 60 L 28.57 18'],
  ['none', 'M 0 60 L 100 60'],
])('a timeline of "%s" shares out its width', (mainText, path) => {
  const [line] = paths('lean_mapping.timeline', { mainText, fontSize: 12 }, [0, 0, 100, 60]);
  expect(line).toBe(path);
});

test('the hatching of a shared process stays below its title', () => {
  const [, , hatching] = paths('lean_mapping.manufacturing_process_shared', { fontSize: 12 }, [0, 0, 100, 70]);
  const points = [...hatching.matchAll(/[ML] (\S+) (\S+)/g)].map(([, x, y]) => [Number(x), Number(y)]);
  // The count comes first because `every` is also true for an empty list. Each of the 15 lines has
  // two points.
  expect(points).toHaveLength(2 * 15);
  expect(points.every(([x, y]) => x >= 0 && x <= 100 && y >= 18 && y <= 70)).toBe(true);
});

test.each<[shape: string, style: StyleMap, w: number, h: number, count: number]>([
  ['eip.messageChannel', {}, 35, 20, 8],
  ['eip.messageChannel', {}, 30, 20, 6],
  ['eip.messageChannel', {}, 10, 20, 2],
  ['archimate3.tech', {}, 100, 50, 18],
])('%s with %j at %d × %d has its connection points', (shape, style, w, h, count) => {
  expect(create(shape, style, [0, 0, w, h]).getConstraints(style, w, h)).toHaveLength(count);
});

// The shorter side decides for "oct": 19 × 100 has no cut corner, despite its height.
test.each<[form: string | undefined, w: number, h: number, corner: number]>([
  ['oct', 20, 20, 5],
  ['oct', 19, 100, 0],
  ['rounded', 300, 100, 2.9],
  [undefined, 100, 50, 0],
])('an element with the form %s at %d × %d is connected at its corner', (archiType, w, h, distance) => {
  const points = create('archimate3.application', { archiType }, [0, 0, w, h]).getConstraints({ archiType }, w, h)!;
  expect(points).toHaveLength(16);
  // The point at index 12 is the one that moves inwards with the corner, equally far in both
  // directions.
  expect(points[12]).toMatchObject({ dx: distance, dy: distance });
});

// Flipping swaps the two shades, a list that can't be read falls back to 0.1 and 0.3, and the
// slave ignores both keys. An opacity of 50 leaves the given shades as they are.
test.each<[shape: string, style: StyleMap, shades: string[]]>([
  ['rds_master', {}, ['0.1', '0.3']],
  ['rds_master', { flipH: 1 }, ['0.3', '0.1']],
  ['rds_master', { shadingCols: '0.2,0.6', opacity: 50 }, ['0.2', '0.6']],
  ['rds_master', { shadingCols: 'dark' }, ['0.1', '0.3']],
  ['rds_slave', { flipH: 1, shadingCols: '0.5,0.5' }, ['0.1', '0.3']],
])('the sides of %s with %j are shaded', (shape, style, shades) => {
  // Black picks out the sides, since `create` uses #ffffff and #111111.
  const sides = painted(create(`aws3d.${shape}`, style, [0, 0, 123, 133])).filter(
    element => element.getAttribute('fill') === '#000000',
  );
  expect(sides.map(side => side.getAttribute('fill-opacity') ?? side.getAttribute('opacity'))).toEqual(shades);
});
