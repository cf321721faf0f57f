/*
 * Prints a graph into the window of a frame and counts the scripts there. The import of
 * printedFormulas is needed for its effect alone.
 */
import './pageGlobals';
import { expect, test } from 'vitest';
import { qzPrintPreview } from '../../core/view/qzPrintPreview';
import { Graph } from '../../editor/graph';
import '../../editor/ui/EditorUi';
import '../formats/printedFormulas';

// A single dollar sign is no formula, and without formulas switched on even a complete one brings
// no script.
test.each([
  [true, '$$x^2$$', 1],
  [true, 'costs 5$', 0],
  [false, '$$x^2$$', 0],
])('a printed document typesets its formulas where the page has them: %s %s', (mathEnabled, label, scripts) => {
  const graph = new Graph(document.body.appendChild(document.createElement('div')));
  const { contentWindow } = document.body.appendChild(document.createElement('iframe'));
  graph.mathEnabled = mathEnabled;
  graph.insertVertex(null, null, label, 0, 0, 100, 40);
  new qzPrintPreview(graph).open(null, contentWindow);
  expect(contentWindow!.document.querySelectorAll('script')).toHaveLength(scripts);
  graph.destroy();
  document.body.replaceChildren();
});
