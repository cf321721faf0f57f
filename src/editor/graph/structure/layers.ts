import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzResources } from '../../../core/util/qzResources';
import { Graph } from '../Graph';
import { createVisibilityRow } from './visibilityRow';

/** The children of the root: sheets on top of each other that hold all other cells. */
const layers = feature<Graph>()({
  getLayerForCell(cell: qzCell | null | undefined): qzCell | null {
    let layer = cell ?? null;
    while (layer && !this.model.isLayer(layer)) layer = this.model.getParent(layer);
    return layer;
  },

  /** The layer that all the cells are in; null when they are in several. */
  getLayerForCells(cells: qzCell[]): qzCell | null {
    const found = new Set(cells.map(cell => this.getLayerForCell(cell)));
    return found.size === 1 ? [...found][0] : null;
  },

  /** New cells go into the first layer that takes them, unless another was chosen. */
  selectUnlockedLayer(): void {
    if (this.defaultParent) return;
    const { model } = this;
    const isUnlocked = (layer: qzCell): boolean => String(this.getCellStyle(layer)['locked'] ?? 0) !== '1';
    this.setDefaultParent(model.getChildren(model.getRoot())?.find(isUnlocked) ?? null);
  },

  /** Drops a chosen layer that is no longer part of the diagram. */
  checkDefaultParent(): void {
    if (this.defaultParent && !this.model.contains(this.defaultParent)) this.setDefaultParent(null);
  },

  /** A list in which readers show and hide layers. `inverted` is for dark backgrounds. */
  createLayersDialog(onChange?: ((layer: qzCell) => void) | null, inverted = false): HTMLElement {
    const { model } = this;
    const list = document.createElement('div');
    for (const layer of model.getChildren(model.getRoot()) ?? []) {
      const title = this.convertValueToString(layer) || qzResources.get('background', null, 'Background');
      const isVisible = (): boolean => model.isVisible(layer);
      const row = createVisibilityRow(title, isVisible, inverted, () => {
        model.setVisible(layer, !isVisible());
        onChange?.(layer);
      });
      row.title = qzResources.get(isVisible() ? 'hideIt' : 'show', [title]);
      list.append(row);
    }
    return list;
  },
});

type Layers = typeof layers;
declare module '../Graph' {
  interface Graph extends Layers {}
}
extend(Graph, layers);
