/*
 * Runs the importer on small boards and parses the XML it returns, so that the tests compare cells
 * instead of text. The helpers build records with sensible fields, which a test overrides where it
 * matters.
 */
import { expect, test, vi } from 'vitest';
import { Graph } from '../../editor/graph';
import type { BoardObject } from './boardTypes';
import { MiroImporter } from './MiroImporter';

const widget = (type: string, json: object): BoardObject => ({ type: 14, widgetData: { type, json: json as any } });
const box = (more: object = {}): object => ({
  text: 'a',
  position: { x: 300, y: 200 },
  size: { width: 100, height: 50 },
  scale: { scale: 2 },
  ...more,
});
const end = (widgetIndex: number, x: number, y: number): object => ({ widgetIndex, point: { x, y } });

const convert = (...objects: BoardObject[]): Element[] => {
  const xml = new MiroImporter().importMiroJson({ version: 2, data: { objects } })!;
  // Takes the direct children of the cell "1", in the order in which they are drawn.
  return [...new DOMParser().parseFromString(xml, 'text/xml').querySelectorAll('qzCell[parent="1"]')];
};
const styleOf = (cell: Element): string => cell.getAttribute('style')!;

test('frames lie behind what is on them', () => {
  const cells = convert(widget('shape', box()), widget('frame', box({ text: 'frame' })), widget('text', box()));
  expect(cells.map(cell => cell.getAttribute('value'))).toEqual(['frame', 'a', 'a']);
});

test('a board becomes vertices and connected edges', () => {
  const captions = [{ text: 'A', fontSize: 20, color: 255, position: { x: 1, y: 2 } }, { text: 'B' }];
  // The first line stands before both of its shapes, yet the shapes come out first, because lines
  // are imported after them. The shape called "constructor" must not find an inherited member of
  // the table.
  const [first, second, edge, loose] = convert(
    widget('line', { primary: end(1, 1, 0.5), secondary: end(2, 0, 0.5), line: { captions } }),
    widget('shape', box({ shape: 'circle', style: '{"bc":16711680,"fs":9}' })),
    widget('shape', box({ shape: 'constructor', text: '<b onclick="x()">b</b>' })),
    widget('line', { primary: end(-1, 10, 20), secondary: end(2, 0, 0.5) }),
  );
  const geometry = first.querySelector('qzGeometry')!;
  // The scale 2 makes 100 by 50 into 200 by 100, and the position is the centre: 300 - 100 = 200
  // and 200 - 50 = 150.
  expect(['x', 'y', 'width', 'height'].map(name => geometry.getAttribute(name))).toEqual(['200', '150', '200', '100']);
  expect(styleOf(first)).toMatch(/^ellipse;.*fillColor=#ff0000;fontSize=9;$/);
  expect(second.getAttribute('value')).toBe('<b>b</b>');
  expect(edge.getAttribute('value')).toBe('AB');
  expect(styleOf(edge)).toContain(
    'exitX=1;exitY=0.5;entryX=0;entryY=0.5;labelBackgroundColor=none;fontSize=20;fontColor=#0000ff;html=1;',
  );
  // Index -1 names no widget, so the point counts as a place on the page.
  expect(loose.querySelector('[as="sourcePoint"]')!.getAttribute('x')).toBe('10');
  expect(styleOf(loose)).not.toContain('exit');
});

test('strokes keep their form', () => {
  const points = [
    { x: 0, y: 0 },
    { x: 50, y: 25 },
  ];
  const [stroke] = convert(widget('paint', box({ points })));
  const stencil = Graph.decompress(/stencil\((.*)\)/.exec(styleOf(stroke))![1]);
  // Points become percentages of the size: 50 of 100 and 25 of 50 are both 50.
  expect(stencil).toContain('<move x="0.00" y="0.00"/><line x="50.00" y="50.00"/>');
});

test('what is damaged is left out, and other versions are refused', () => {
  const report = vi.spyOn(console, 'error').mockReturnValue();
  expect(convert(widget('shape', {}), widget('text', box()))).toHaveLength(1);
  expect(new MiroImporter().importMiroJson({ version: 1, data: { objects: [] } })).toBeUndefined();
  // Once for the shape without a scale, once for the refused version.
  expect(report).toHaveBeenCalledTimes(2);
});
