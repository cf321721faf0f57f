import { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import { type ExportCanvas, qzImageExport } from '../../../core/canvas/qzImageExport';
import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import type { Graph } from '../Graph';

/** Learns whether a drawing has areas with a colour of their own: some icons fill theirs with that of the line. */
class AreaFinder extends qzAbstractCanvas2D implements ExportCanvas {
  readonly root = document.createElementNS(qzConstants.NS_SVG, 'g');
  hasArea = false;

  override fill(): void {
    const { fillColor, strokeColor } = this.state;
    if (fillColor === null || fillColor !== strokeColor) this.hasArea = true;
  }

  override fillAndStroke(): void {
    this.fill();
  }
}

/** True for a shape that has nothing to fill, such as a resistor or a bracket: without a colour for its line it would be gone. */
export function isLineDrawing(graph: Graph, cell: qzCell): boolean {
  const canvas = new AreaFinder();
  new qzImageExport().doDrawShape(graph.view.getState(cell)?.shape ?? null, canvas);
  return !canvas.hasArea;
}
