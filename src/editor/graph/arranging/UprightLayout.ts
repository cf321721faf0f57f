import { getRotation, turnShift } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import type { ContainerLayout } from '../../../core/view/qzLayoutManager';
import type { Graph } from '../Graph';

/**
 * Lets a layout that knows nothing of turned containers arrange one: it is turned back for that. Its corner stays
 * where it is seen when the layout changes the size.
 */
export class UprightLayout implements ContainerLayout {
  constructor(
    private readonly graph: Graph,
    private readonly layout: ContainerLayout,
  ) {}

  execute(parent: qzCell): void {
    const { graph } = this;
    const rotation = getRotation(graph, parent);
    const { width, height } = graph.getCellGeometry(parent)!;
    graph.turnCellsTo([parent], 0);
    this.layout.execute(parent);
    graph.turnCellsTo([parent], rotation);

    const geometry = graph.getCellGeometry(parent)!.clone();
    const [dx, dy] = [(geometry.width - width) / 2, (geometry.height - height) / 2];
    if (dx === 0 && dy === 0) return;
    const shift = turnShift(dx, dy, rotation);
    geometry.x += shift.x - dx;
    geometry.y += shift.y - dy;
    graph.model.setGeometry(parent, geometry);
  }

  moveCell(cell: qzCell, x: number, y: number): void {
    this.layout.moveCell(cell, x, y);
  }

  resizeCell(cell: qzCell, bounds: qzRectangle, previous: qzRectangle | null): void {
    this.layout.resizeCell(cell, bounds, previous);
  }
}
