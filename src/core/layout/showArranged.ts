import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';

/** For how long the view goes on at a time, in milliseconds. */
const PORTION = 50;

function markArranged({ view }: qzGraph, vertices: qzCell[], links: Iterable<{ edge: qzCell }>): void {
  view.markChanges([], () => {
    for (const vertex of vertices) view.invalidate(vertex, true, true);
    for (const { edge } of links) view.invalidate(edge, true, false);
  });
  for (const { edge } of links) {
    const state = view.getState(edge);
    if (state) state.invalidStyle = true;
  }
}

/** Brings the view up to date with cells that were changed in the running step: it would show them only afterwards. */
export function showArranged(graph: qzGraph, vertices: qzCell[], links: Iterable<{ edge: qzCell }>): void {
  markArranged(graph, vertices, links);
  graph.view.validate();
}

/** The same in steps, unless these would be for nobody. */
export function* showArrangedInSteps(
  graph: qzGraph,
  vertices: qzCell[],
  links: Iterable<{ edge: qzCell }>,
  hasSteps: boolean,
): Generator<number, void> {
  markArranged(graph, vertices, links);
  if (hasSteps) yield* graph.view.validateAhead(PORTION);
  graph.view.validate();
}
