import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzObjectIdentity } from '../../../core/util/qzObjectIdentity';
import { qzResources } from '../../../core/util/qzResources';
import type { Graph } from '../../graph';

/** What the layers window does with layers: each is one step of the history. Some give the layer to go on with. */

export const getLayers = ({ model }: Graph): qzCell[] => model.getChildren(model.getRoot()) ?? [];

export const getLayerName = (graph: Graph, layer: qzCell): string =>
  graph.convertValueToString(layer) || qzResources.get('background');

/** The layer on which the user works. */
export const getCurrentLayer = (graph: Graph): qzCell | null => graph.getLayerForCell(graph.getDefaultParent());

/** New shapes go into this layer from now on, not into a group that is entered. */
export function selectLayer(graph: Graph, layer: qzCell): void {
  if (graph.view.currentRoot) graph.view.setCurrentRoot(null);
  graph.setDefaultParent(layer);
}

/** Who locks the layer on which he works goes on with another one, mostly above it. */
export function toggleLocked(graph: Graph, layer: qzCell): void {
  graph.setCellStyles('locked', graph.isCellLocked(layer) ? null : '1', [layer]);
  if (!graph.isCellLocked(layer)) return;
  graph.removeSelectionCells(graph.model.getDescendants(layer));
  if (layer !== getCurrentLayer(graph)) return;
  const layers = getLayers(graph);
  const index = layers.indexOf(layer);
  const others = [...layers.slice(index + 1), ...layers.slice(0, index).reverse()];
  const next = others.find(other => graph.model.isVisible(other) && !graph.isCellLocked(other));
  if (next) selectLayer(graph, next);
}

export function addLayer(graph: Graph, layer: qzCell): void {
  graph.model.add(graph.model.getRoot(), layer);
  selectLayer(graph, layer);
}

/** Puts a copy above the layer. Lines to shapes on other layers stay connected. */
export function duplicateLayer(graph: Graph, layer: qzCell): qzCell {
  const { model } = graph;
  const root = model.getRoot();
  return transaction(model, () => {
    const copies: Record<string, qzCell> = {};
    const [copy] = graph.cloneCells([layer], true, copies, true);
    const copyOf = (cell: qzCell): qzCell | undefined => copies[qzObjectIdentity.get(cell)];
    copy.setValue(layer.cloneValue());
    model.add(root, copy, root.getIndex(layer) + 1);
    graph.cellLabelChanged(copy, qzResources.get('copyOf', [getLayerName(graph, layer)]));
    for (const edge of model.getDescendants(layer).filter(cell => model.isEdge(cell))) {
      for (const isSource of [true, false]) {
        const terminal = model.getTerminal(edge, isSource);
        if (terminal && !copyOf(terminal)) model.setTerminal(copyOf(edge)!, terminal, isSource);
      }
    }
    graph.updateLinksOfCopies([layer], copies, [copy]);
    return copy;
  });
}

/** Moves everything to the layer below, in front of what is there. */
export function mergeDown(graph: Graph, layer: qzCell): qzCell {
  const { model } = graph;
  const below = getLayers(graph)[model.getRoot().getIndex(layer) - 1];
  transaction(model, () => {
    for (const cell of [...(layer.children ?? [])]) model.add(below, cell);
    model.remove(layer);
  });
  return below;
}

export function removeLayer(graph: Graph, layer: qzCell): qzCell {
  const layers = getLayers(graph);
  const index = layers.indexOf(layer);
  const next = layers[index - 1] ?? layers[index + 1];
  graph.removeCells([layer], false);
  return next;
}

/** Puts a layer at another place among the others, counted from the bottom. */
export function moveLayer(graph: Graph, layer: qzCell, index: number): void {
  const { model } = graph;
  const root = model.getRoot();
  if (index >= 0 && index < root.getChildCount() && index !== root.getIndex(layer)) model.add(root, layer, index);
}
