import type { qzGraph } from '../view/qzGraph';

/** Lets somebody draw or measure what the model holds. A gesture goes on showing what it would do before the next frame. */
export function withoutPreviews<T>({ graphHandler, selectionCellsHandler }: qzGraph, look: () => T): T {
  const withoutResizing = (): T => (selectionCellsHandler ? selectionCellsHandler.preview.pause(look) : look());
  return graphHandler?.moved ? graphHandler.moved.pause(withoutResizing) : withoutResizing();
}
