/*
 * Exercises the graph's settings through their results: rewritten image addresses, permissions,
 * locks, style updates, page sizes, zoom and fit. Each test starts with a fresh graph, so flags
 * and styles set in one don't reach the next. Only the zoom test attaches a container; the others
 * run without one.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { qzImageBundle } from '../../util/qzImageBundle';
import { qzRectangle } from '../../util/qzRectangle';
import { qzGraph } from '.';

let graph: qzGraph;
beforeEach(() => {
  graph = new qzGraph();
});

const vertex = (style = ''): qzCell => graph.insertVertex(graph.getDefaultParent(), null, '', 10, 20, 100, 50, style);

test.each([
  ['data:image/svg+xml,<svg a="1"/>', 'data:image/svg+xml,%3Csvg%20a%3D%221%22%2F%3E'],
  ['data:image/svg+xml,%3Csvg/%3E', 'data:image/svg+xml,%3Csvg/%3E'],
  ['data:image/svg+xml,%3csvg/%3e', 'data:image/svg+xml,%3csvg/%3e'],
  ['data:image/svg+xml,PHN2Zy8+', 'data:image/svg+xml;base64,PHN2Zy8+'],
  ['data:image/png,AAAA', 'data:image/png;base64,AAAA'],
  ['data:image/png;base64,AA,A', 'data:image/png;base64,AA,A'],
  ['key', 'data:image/png;base64,BBBB'],
  ['img/box.png', 'img/box.png'],
  [5, '5'],
])('the image %s shows as %s', (image, expected) => {
  const bundle = new qzImageBundle();
  // The stored address has no base64 marker, so the "key" row passes only if the bundle lookup
  // comes before the rewriting.
  bundle.putImage('key', 'data:image/png,BBBB', '');
  graph.addImageBundle(bundle);
  expect(graph.postProcessCellStyle(null, { image }).image).toBe(expected);
});

test('a resolved style is a copy, and its keys decide what the user may do', () => {
  const plain = vertex();
  graph.getCellStyle(plain)['fillColor'] = 'changed';
  expect(graph.getCellStyle(plain)['fillColor']).not.toBe('changed');

  const fixed = vertex('deletable=0;rotatable=0;movable=0;editable=0');
  expect(graph.getDeletableCells([plain, fixed])).toEqual([plain]);
  expect(graph.getRotatableCells([plain, fixed])).toEqual([plain]);
  expect([graph.isCellMovable(fixed), graph.isCellEditable(fixed)]).toEqual([false, false]);
  // The graph-wide flag overrides the cell: `plain` has no deletable key, yet it drops out.
  graph.setCellsDeletable(false);
  expect(graph.getDeletableCells([plain])).toEqual([]);
});

test('a locked layer locks what it holds', () => {
  const cell = vertex();
  // Only the layer gets the key; the cell's own style stays unlocked, so the answer must come from
  // walking up its parents.
  graph.setCellStyles('locked', 1, [graph.getDefaultParent()]);
  expect([graph.isCellLocked(cell), graph.isCellMovable(cell)]).toEqual([true, false]);
});

test('style keys are set, toggled and removed in one update each', () => {
  const cells = [vertex('fontStyle=1'), vertex('flipH=1')];
  // The first cell decides for all: it lacks `flipH`, so the new value is 1, and the second cell
  // keeps its 1 instead of flipping to 0.
  graph.toggleCellStyles('flipH', false, cells);
  // Flag 2 joins the existing bits: 1 becomes 3, and a missing value becomes 2.
  graph.toggleCellStyleFlags('fontStyle', 2, cells);
  expect(cells.map(cell => graph.getCellStyle(cell))).toMatchObject([
    { flipH: 1, fontStyle: 3 },
    { flipH: 1, fontStyle: 2 },
  ]);
  graph.setCellStyles('flipH', null, cells);
  expect(graph.getCellStyle(cells[0])).not.toHaveProperty('flipH');
});

test('the drawing takes whole pages, and one page while page breaks are hidden', () => {
  graph.pageFormat = new qzRectangle(0, 0, 100, 200);
  graph.view.setTranslate(5, 0);
  expect(graph.getPreferredPageSize(new qzRectangle(), 201, 10)).toMatchObject({ width: 107, height: 202 });
  graph.pageBreaksVisible = true;
  // A width of 201 needs three pages of 100; the translation adds 5 and the expected size 2 more,
  // giving 307.
  expect(graph.getPreferredPageSize(new qzRectangle(), 201, 10)).toMatchObject({ width: 307, height: 202 });
});

test('zooming keeps the middle in place, and fitting shows the whole diagram', () => {
  const container = document.createElement('div');
  container.style.cssText = 'width:400px;height:300px';
  // Only an element in the document has a layout size to centre and fit in.
  document.body.append(container);
  graph.init(container);
  const cell = vertex();
  graph.zoomIn();
  // The middle is at 200, so the left edge at 10 moves away from it by the zoom factor.
  expect(graph.view.getState(cell)!.x).toBeCloseTo(200 + (10 - 200) * graph.zoomFactor);
  graph.zoomOut();
  expect(graph.view.scale).toBeCloseTo(1);

  graph.maxFitScale = null;
  graph.fit(10);
  const { x, y, width, height } = graph.getGraphBounds();
  expect(x).toBeCloseTo(10, 0);
  expect(y).toBeCloseTo(10, 0);
  // 400 less a border of 10 on both sides; precision -1 tolerates a difference below 5.
  expect(width).toBeCloseTo(380, -1);
  expect(height).toBeLessThanOrEqual(280);
  graph.fit(10, null, null, false, false, null, 60);
  // The height limit of 60 less both borders leaves 40.
  expect(graph.getGraphBounds().height).toBeCloseTo(40, -1);
  container.remove();
});
