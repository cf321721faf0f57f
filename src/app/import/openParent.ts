import { qzCell } from '../../core/model/qzCell';
import { qzResources } from '../../core/util/qzResources';
import { addLayer } from '../../editor/dialogs/LayersWindow/layerCommands';
import type { Graph } from '../../editor/graph';

/**
 * Where text and pictures from outside go. On a locked layer nobody could take hold of them again, so they get a new
 * one, as diagrams do.
 */
export function getOpenParent(graph: Graph): qzCell {
  const current = graph.getDefaultParent();
  if (!graph.isCellLocked(current)) return current;
  const layer = new qzCell(qzResources.get('untitledLayer'));
  addLayer(graph, layer);
  return layer;
}
