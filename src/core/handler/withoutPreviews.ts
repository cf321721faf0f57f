import type { qzGraph } from '../view/qzGraph';

/** True while a gesture shows what it would do. */
export const isPreviewing = ({ graphHandler, selectionCellsHandler }: qzGraph): boolean =>
  !!graphHandler?.moved || !!selectionCellsHandler?.preview.isActive();

/** Lets somebody draw or measure what the model holds, and goes on showing before the next frame. */
export function withoutPreviews<T>(graph: qzGraph, look: () => T): T {
  if (!isPreviewing(graph)) return look();
  const { graphHandler, selectionCellsHandler } = graph;
  const withoutResizing = (): T => selectionCellsHandler.preview.pause(look);
  return graphHandler.moved ? graphHandler.moved.pause(withoutResizing) : withoutResizing();
}
