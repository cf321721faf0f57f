/*
 * Draws each given cell by itself as an SVG, by way of a temporary graph that takes over the
 * stylesheet and shape colours of the editor's graph. Copies of the cells go into that graph, and
 * it is removed from the page and destroyed even when drawing throws.
 */
import type { qzCell } from '../../core/model/qzCell';
import type { Graph } from '../graph';
import { drawPicture } from '../graph/svg/drawPicture';
import type { EditorUi } from './EditorUi';

/** Small pictures of cells that needn't be part of a diagram, as large as fits into a square of `size` pixels. */
export function createThumbnails(ui: EditorUi, cells: qzCell[], size: number): SVGSVGElement[] {
  const { graph } = ui.editor;
  const offscreen: Graph = ui.createTemporaryGraph(graph.getStylesheet());
  offscreen.shapeForegroundColor = graph.shapeForegroundColor;
  offscreen.shapeBackgroundColor = graph.shapeBackgroundColor;
  document.body.append(offscreen.container!);
  try {
    const copies = graph.cloneCells(cells, true, null, true);
    offscreen.addCells(copies);
    return copies.map(cell => {
      const bounds = offscreen.getBoundingBox([cell]);
      // This only shrinks: at size 40, a cell of 80 by 20 gets 40 / 80 = 0.5, while one of 20 by
      // 20 keeps 1. The 1 in the maximum prevents a division by zero for cells without extent.
      const scale = bounds ? Math.min(1, size / Math.max(bounds.width, bounds.height, 1)) : 1;
      const svg = drawPicture(offscreen, { scale, border: 1, isCrisp: false, cells: [cell], hasLinks: false });
      return document.importNode(svg, true);
    });
  } finally {
    offscreen.container!.remove();
    offscreen.destroy();
  }
}
