import { extend, feature } from '../../../../../core/compose';
import { qzCell } from '../../../../../core/model/qzCell';
import type { Graph } from '../../../../../editor/graph';
import type { qzVsdxPage } from '../../model/qzVsdxPage';
import { qzVsdxCodec } from './qzVsdxCodec';

/** What lies under the drawing of a page, or is hidden in it, comes in layers of its own. */
const pageLayers = feature<qzVsdxCodec>()({
  /** The pages that show through a page, the lowest first. */
  getBackgrounds(page: qzVsdxPage): qzVsdxPage[] {
    const found: qzVsdxPage[] = [];
    for (let next = page.getBackPage(); next && next !== page && !found.includes(next); next = next.getBackPage()) {
      found.unshift(next);
    }
    return found;
  },

  /** Takes a page over in the size of the paper, which what is there already has. */
  async importScaled(page: qzVsdxPage, graph: Graph, parent: qzCell): Promise<void> {
    this.scaleGraph(graph, 1 / page.getScale());
    await this.importPage(page, graph, parent, true);
    this.scaleGraph(graph, page.getScale());
    this.restoreCells(page, graph);
    this.fillContainers(page, graph, parent);
  },

  /** Others can't move it by accident. */
  async importBackground(background: qzVsdxPage, page: qzVsdxPage, graph: Graph): Promise<void> {
    const { model } = graph;
    const layer = new qzCell(background.getPageName(), null, 'locked=1;');
    model.add(model.getRoot(), layer, model.getRoot()!.getIndex(graph.getDefaultParent()));
    await this.importScaled(background, graph, layer);
    // Pages of different sizes share their lower left corner.
    const shift = page.getPaperSize().y - background.getPaperSize().y;
    for (const cell of layer.children ?? []) cell.getGeometry()?.translate(0, shift);
  },

  /** Keeps the cells of hidden layers, for whoever wants to see them. */
  hideLayers(page: qzVsdxPage, graph: Graph, parent: qzCell): void {
    const layers = new Map<number, qzCell>();
    for (const [cell, index] of this.hiddenCells) {
      if (cell.getParent() !== parent) {
        cell.setVisible(false);
        continue;
      }
      const layer = layers.get(index) ?? new qzCell(page.layers.get(index) ?? '');
      if (!layers.has(index)) {
        layer.setVisible(false);
        layers.set(index, graph.model.add(graph.model.getRoot(), layer)!);
      }
      graph.model.add(layer, cell);
    }
    this.hiddenCells = [];
  },
});

type PageLayers = typeof pageLayers;
declare module './qzVsdxCodec' {
  interface qzVsdxCodec extends PageLayers {}
}
extend(qzVsdxCodec, pageLayers);
