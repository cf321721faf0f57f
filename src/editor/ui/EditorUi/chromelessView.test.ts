/*
 * Loads a single shape into a window that only shows diagrams, then compares the graph's bounds
 * with its container's scroll position and inner size to tell what a reader would see.
 */
import { expect, test } from 'vitest';
import { qzUtils } from '../../../core/util/qzUtils';
import { Editor } from '../Editor';
import { EditorUi } from '.';

/** A window of 900 by 700 that only shows a diagram of one shape. */
function show(geometry: string, isLightbox: boolean): EditorUi {
  const container = document.createElement('div');
  Object.assign(container.style, { position: 'relative', width: '900px', height: '700px' });
  document.body.replaceChildren(container);
  const ui = new EditorUi(new Editor(true), container, isLightbox);
  // The page's styles would see to it that the canvas doesn't grow with the diagram.
  ui.diagramContainer.style.position = 'absolute';
  ui.refresh();
  const cell = `<qzCell id="2" vertex="1" parent="1"><qzGeometry ${geometry} as="geometry"/></qzCell>`;
  const xml = `<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>${cell}</root></qzGraphModel>`;
  ui.editor.setGraphXml(qzUtils.parseXml(xml).documentElement);
  return ui;
}

test.each([
  [100, 3000],
  [3000, 100],
  [200, 100],
])('a window that only shows a diagram of %d by %d shows all of it, in its middle', (width, height) => {
  const { graph } = show(`width="${width}" height="${height}"`, true).editor;
  const { clientWidth, clientHeight, scrollLeft, scrollTop } = graph.container!;
  const bounds = graph.getGraphBounds();
  const [left, top] = [bounds.x - scrollLeft, bounds.y - scrollTop];
  // Centring leaves out 14 pixels of the width for a scrollbar, which moves the diagram about 7
  // pixels to the left, and its position is rounded down to a whole unit; the limit of 10 allows
  // for both.
  expect(Math.abs(left + bounds.width / 2 - clientWidth / 2)).toBeLessThan(10);
  // Only a quarter of the free height goes above the diagram, so no vertical centre is checked.
  expect(top).toBeGreaterThan(0);
  expect(top + bounds.height).toBeLessThan(clientHeight);
});

test('a window that only shows a page leads to the diagram that stands at the end of it', () => {
  const { graph } = show('x="100" y="1000" width="120" height="60"', false).editor;
  const { y } = graph.getGraphBounds();
  const { scrollTop, clientHeight } = graph.container!;
  // Without a maximum the scale stays at 1 or less, so the shape's 60 units take up no more than
  // 60 pixels.
  expect([graph.pageVisible, scrollTop < y, y + 60 < scrollTop + clientHeight]).toEqual([true, true, true]);
});
