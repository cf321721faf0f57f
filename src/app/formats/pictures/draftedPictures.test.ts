/*
 * Draws one diagram twice as text and demands that both texts are equal. The first drawing makes
 * fewer browser elements; then the graph gets a `getSvg` of its own, and the second makes more.
 * `draw` or a single vertex fills the window, and `write` gives the text with the element count.
 * The order matters, because the replaced `getSvg` stays on the graph.
 */
import { expect, test } from 'vitest';
import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import { qzRectangleShape } from '../../../core/shape/qzRectangleShape';
import { qzCellRenderer } from '../../../core/view/qzCellRenderer';
import { Graph } from '../../../editor/graph';
import { openWindow, type TestWindow } from '../../../editor/ui/openWindow.testing';
import '../index';
import { drawOutput } from './drawOutput';
import { getPictureXml } from './pictureXml';

/**
 * Semicolons separate the entries of a style, so this URI must hold none.
 */
const pixel = 'data:image/gif,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';

/** A shape of a plug-in, which writes on its element itself. */
class Scribble extends qzRectangleShape {
  override paintForeground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    super.paintForeground(c, x, y, w, h);
    this.node.id = 'scribble';
  }
}

const styles = [
  'html=1;whiteSpace=wrap;rounded=1;',
  'html=1;rotation=30;flipH=1;opacity=50;dashed=1;',
  'shape=ellipse;overflow=hidden;whiteSpace=wrap;',
  'html=1;gradientColor=#ff0000;',
  'html=1;fillStyle=hatch;sketch=1;',
  'html=1;shadow=1;textDirection=rtl;',
  `shape=image;html=1;image=${pixel};clipPath=inset(10% 10% 10% 10%)`,
  'shape=scribble;html=1;',
];
const labels = [
  'Plain',
  'a "<b>b</b>" &amp; c',
  'a\n\tb\r\u0001\u00a0\ud83d\ude00 > ]]> data:,picture <?draft -?>',
  '',
];

function draw({ graph, addVertex, addEdge }: TestWindow): void {
  qzCellRenderer.registerShape('scribble', Scribble);
  graph.model.beginUpdate();
  for (const [i, style] of styles.entries()) {
    // Each style is a column and each label a row. The last row starts at 300, so the group at 500
    // stays clear of them.
    for (const [j, label] of labels.entries()) addVertex(style, 150 * i, 100 * j, label);
  }
  const group = addVertex('html=1;swimlane;', 0, 500, 'Group');
  const ends = [200, 400].map(x => graph.insertVertex(group, null, 'End', x, 50, 60, 30, 'html=1;'));
  addEdge(ends[0], ends[1], 'html=1;flowAnimation=1;');
  graph.setLinkForCell(ends[0], 'https://example.com/');
  graph.setTooltipForCell(ends[1], 'Tip & "more"');
  graph.model.endUpdate();
}

/** The text of a picture, and how many elements of the browser it took. */
function write({ ui, graph }: TestWindow): { xml: string; count: number } {
  const root = drawOutput(ui.editor, graph, { isForText: true, linkTarget: '_blank' });
  // The names of flow animations may differ between two drawings, so they all become `flow`, which
  // the pattern of the first case also looks for.
  const xml = getPictureXml(root).replace(/ge-export-flow-[\w-]+/g, 'flow');
  return { xml, count: root.querySelectorAll('*').length };
}

// The number guards against comparing pictures that both lack the special parts. For the first
// case it is 10: four scribbles, four images, one link target and one animated edge.
test.each<[string, (window: TestWindow) => void, RegExp, number]>([
  ['all kinds of shapes', draw, /id="scribble"|target="_blank"|<image|animation: flow/g, 2 * labels.length + 2],
  ['a plain label', ({ addVertex }) => void addVertex('html=1;', 0, 0, 'a'), /simplifiedLabels/g, 1],
])('a picture with %s that is only written has the same text as one of the browser', (_, fill, special, count) => {
  const window = openWindow();
  fill(window);
  const drafted = write(window);
  expect(drafted.xml.match(special)).toHaveLength(count);
  // Plug-ins that take part in drawings look for elements
  window.graph.getSvg = (...args) => Graph.prototype.getSvg.apply(window.graph, args);
  const usual = write(window);
  // Without this difference both texts could come from the same way of drawing, and their equality
  // would prove nothing.
  expect(usual.count).toBeGreaterThan(drafted.count);
  expect(drafted.xml).toBe(usual.xml);
});
