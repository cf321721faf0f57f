import type { Steps } from '../../../core/util/steps';
import type { Graph } from '../Graph';
import { typesetFormulas } from '../labels/formulas';

/** Formulas take another room than the texts that they come from. */
function measureFormulas({ view }: Graph): void {
  const typeset = view.getCellStates(null).filter(({ text }) => text?.node?.querySelector('mjx-container'));
  if (typeset.length > 0) view.measureLate(new Set(typeset));
}

/** Brings the extent of a graph up to date, but paints no more of a large diagram than it has to. */
export function measureExtent(graph: Graph): void {
  if (graph.mathEnabled) measureDrawing(graph);
  else graph.view.measureExtent();
}

/** So many cells are painted at a time. */
const PORTION = 200;

/** Does most of what takes long before that, for a graph that nobody sees. */
export function* paintInSteps({ view }: Graph): Steps<void> {
  const states = view.getCellStates(null);
  for (let i = 0; i < states.length; i += PORTION) {
    view.paintStates(states.slice(i, i + PORTION));
    yield i / states.length;
  }
}

/**
 * Brings the extent of a graph up to date with all that it shows. Before, parts of a large diagram may still wait to be
 * painted, and labels are only measured when they are.
 */
export function measureDrawing(graph: Graph): void {
  graph.view.paintAll();
  if (!graph.mathEnabled || !graph.container) return;
  typesetFormulas(graph.container);
  measureFormulas(graph);
}
