import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';

/** Brings the view up to date with cells that were changed in the running step: it would show them only afterwards. */
export function showArranged({ view }: qzGraph, vertices: qzCell[], links: Iterable<{ edge: qzCell }>): void {
  view.markChanges(() => {
    for (const vertex of vertices) view.invalidate(vertex, true, true);
    for (const { edge } of links) view.invalidate(edge, true, false);
  });
  for (const { edge } of links) {
    const state = view.getState(edge);
    if (state) state.invalidStyle = true;
  }
  view.validate();
}
