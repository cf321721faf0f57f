import { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import { type ExportCanvas, qzImageExport } from '../../../core/canvas/qzImageExport';
import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import type { Graph } from '../Graph';

/** Learns whether a drawing has areas. */
class AreaFinder extends qzAbstractCanvas2D implements ExportCanvas {
  readonly root = document.createElementNS(qzConstants.NS_SVG, 'g');
  hasArea = false;

  override fill(): void {
    this.hasArea = true;
  }

  override fillAndStroke(): void {
    this.hasArea = true;
  }
}

/** True for a shape that has nothing to fill, such as a resistor or a bracket: without its line it would be gone. */
export function isLineDrawing(graph: Graph, cell: qzCell): boolean {
  const canvas = new AreaFinder();
  new qzImageExport().doDrawShape(graph.view.getState(cell)?.shape ?? null, canvas);
  return !canvas.hasArea;
}
