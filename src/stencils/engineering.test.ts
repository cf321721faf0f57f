import { expect, test } from 'vitest';
import { painted, show } from '../core/shape/paintedShape.testing';
import type { StyleMap } from '../core/types';
import { qzCellRenderer } from '../core/view/qzCellRenderer';
import './cabinets';
import './electrical';
import './floorplan';
import './pid';
import './rack';

const create = (name: string, style: StyleMap, w: number, h: number) =>
  show(
    new qzCellRenderer.defaultShapes[`qzgraph.${name}`](),
    { fillColor: '#ffffff', strokeColor: '#111111', ...style },
    [0, 0, w, h],
  );
const paths = (name: string, style: StyleMap, w = 100, h = 100): string[] =>
  painted(create(name, style, w, h)).map(element => element.getAttribute('d') ?? element.tagName);
/** From top to bottom. */
const texts = (name: string, style: StyleMap, w: number, h: number): string[] =>
  painted(create(name, style, w, h))
    .flatMap(element => [...element.querySelectorAll('text')])
    .sort((a, b) => Number(a.getAttribute('y')) - Number(b.getAttribute('y')))
    .map(({ textContent }) => textContent ?? '');

const switches = 'electrical.electro-mechanical.';

test.each<[shape: string, unset: string, unknown: string]>([
  ['singleSwitch', 'on', 'on'],
  ['twoWayContact2', 'neutral', 'neutral'],
  ['selectorSwitch3Position2', '1', '3'],
  ['dpdt3', '2', '2'],
  ['isolatorSwitch2', 'off', 'on'],
  ['reedSwitch2', 'off', 'off'],
])('%s shows the state %s when it has none and %s for one that it does not know', (shape, unset, unknown) => {
  const picture = (style: StyleMap) => paths(switches + shape, style).join();
  expect(picture({})).toBe(picture({ elSwitchState: unset }));
  expect(picture({ elSwitchState: 'half' })).toBe(picture({ elSwitchState: unknown }));
});

test.each<[shape: string, style: StyleMap, w: number, h: number, count: number]>([
  ['logic_gates.dual_inline_ic', {}, 60, 80, 8],
  ['logic_gates.dual_inline_ic', {}, 60, 79, 6],
  ['logic_gates.dual_inline_ic', { pinSpacing: 0 }, 60, 80, 0],
  ['logic_gates.qfp_ic', {}, 50, 100, 6],
  ['logic_gates.logic_gate', { numInputs: 'many' }, 100, 60, 1],
  ['abstract.mux2', { selectorPins: 3 }, 100, 100, 12],
  ['abstract.mux2', { selectorPins: 99, operation: 'demux' }, 100, 100, 1 + 256 + 8],
])('%s with %j at %d × %d has as many pins as it has room for', (shape, style, w, h, count) => {
  expect(create(`electrical.${shape}`, style, w, h).getConstraints(style, w, h) ?? []).toHaveLength(count);
});

test.each<[shape: string, style: StyleMap, w: number, h: number, numbers: string[]]>([
  ['container', {}, 200, 90, ['3', '2', '1']],
  ['container', { numDisp: 'descend' }, 200, 90, ['1', '2', '3']],
  ['container', { numDisp: 'off' }, 200, 90, []],
  ['container', {}, 60, 90, []],
  ['rackCabinet3', { startUnit: 5 }, 200, 72, ['6', '5']],
  ['rackCabinet3', {}, 200, 30, []],
  ['rackNumbering', { unitNum: 2.5 }, 36, 37, ['3', '2', '1']],
])('the rack %s with %j at %d × %d numbers its units', (shape, style, w, h, numbers) => {
  expect(texts(`rack.general.${shape}`, style, w, h)).toEqual(numbers);
});

test.each<[shape: string, style: StyleMap, files: string[]]>([
  ['big_ip_1600', {}, ['5x00_ear', '5x00_ear', '1600_front']],
  ['big_ip_1600', { isFront: 0, hasEars: 0 }, ['1600_back', '4x00_dc', '4x00_dc']],
  ['big_ip_1600', { isFront: 0, hasEars: '', isDC: 0 }, ['1600_back', '4x00_ac']],
  ['big_ip_1600', { isFront: 0, hasEars: 0, isDC: 0, psNum: 1 }, ['1600_back']],
  ['viprion_4400', { hasEars: 0, hasMask: 0, bladeNum: 1, bladeType: 2 }, ['4400_front_chassis', '4400_b4300_blade']],
])('the appliance %s with %j is put together from pictures', (shape, style, files) => {
  const images = painted(create(`rackF5Shapes.${shape}`, style, 160, 15)).map(
    image =>
      /f5\/(?:big_ip|viprion)_(.*)\.png$/.exec(
        image.getAttribute('xlink:href') ?? image.getAttribute('href') ?? '',
      )?.[1],
  );
  expect(images).toEqual(files);
});

test('the stem of an actuator ends where the ways of the valve meet', () => {
  const stem = (style: StyleMap) =>
    paths('pid2valves.valve', { actuator: 'man', ...style }).find(d => d.includes('M 50 '));
  expect(stem({})).toMatch(/L 50 70$/);
  expect(stem({ valveType: 'threeWay' })).toMatch(/L 50 58\.3/);
});

test.each<[shape: string, style: StyleMap]>([
  ['pid2valves.valve', { actuator: 'key' }],
  ['rack.general.container', {}],
  ['electrical.abstract.mux2', {}],
])('the texts of %s can be read when it is flipped', (shape, style) => {
  const text = create(shape, { ...style, flipH: 1 }, 100, 80).node.querySelector('text')!;
  expect(text.getCTM()!.a).toBeGreaterThan(0);
});
