import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import type { qzUndoManager } from '../../../core/util/qzUndoManager';
import type { Graph } from '../../graph';

/**
 * Who adds, deletes or locks a layer mostly goes on with another one. Undo and redo lead back to the layer on which the user
 * worked then, or new shapes would go into one where nobody expects them.
 */
export function restoreLayers(graph: Graph, manager: qzUndoManager): void {
  const layers = new WeakMap<qzUndoableEdit, { before: qzCell | null; after: qzCell | null }>();
  const getLayer = (): qzCell | null => graph.getLayerForCell(graph.getDefaultParent());
  const choose = (layer: qzCell | null | undefined): void => {
    if (layer && layer !== getLayer() && graph.model.contains(layer)) graph.setDefaultParent(layer);
  };
  let current: qzCell | null = null;
  graph.model.addListener(qzEvent.BEFORE_EDIT, () => {
    current = getLayer();
  });
  manager.addListener(qzEvent.ADD, (_sender, event: qzEventObject) => {
    // Entering a group is an edit of the view, which the model doesn't announce
    const before = current ?? getLayer();
    current = null;
    // Some choose the other layer right after the edit
    queueMicrotask(() => {
      const after = getLayer();
      if (after !== before) layers.set(event.getProperty('edit'), { before, after });
    });
  });
  manager.addListener(qzEvent.UNDO, (_sender, event) => choose(layers.get(event.getProperty('edit'))?.before));
  manager.addListener(qzEvent.REDO, (_sender, event) => choose(layers.get(event.getProperty('edit'))?.after));
}
