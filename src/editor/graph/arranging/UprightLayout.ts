import { getRotation, turnShift } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import type { ContainerLayout } from '../../../core/view/qzLayoutManager';
import type { Graph } from '../Graph';

/**
 * Arranges what is in a container by something that knows nothing of turned ones: it is turned back for that. Its corner
 * stays where it is seen when it gets another size.
 */
export function arrangeUpright(graph: Graph, container: qzCell, arrange: () => void): void {
  const rotation = getRotation(graph, container);
  const before = graph.getCellGeometry(container);
  if (rotation === 0 || !before) {
    arrange();
    return;
  }
  const { width, height } = before;
  graph.turnCellsTo([container], 0);
  arrange();
  graph.turnCellsTo([container], rotation);

  const geometry = graph.getCellGeometry(container)!.clone();
  const [dx, dy] = [(geometry.width - width) / 2, (geometry.height - height) / 2];
  if (dx === 0 && dy === 0) return;
  const shift = turnShift(dx, dy, rotation);
  geometry.x += shift.x - dx;
  geometry.y += shift.y - dy;
  graph.model.setGeometry(container, geometry);
}

/** Lets a layout arrange a turned container. */
export class UprightLayout implements ContainerLayout {
  constructor(
    private readonly graph: Graph,
    private readonly layout: ContainerLayout,
  ) {}

  execute(parent: qzCell): void {
    arrangeUpright(this.graph, parent, () => this.layout.execute(parent));
  }

  moveCell(cell: qzCell, x: number, y: number): void {
    this.layout.moveCell(cell, x, y);
  }

  resizeCell(cell: qzCell, bounds: qzRectangle, previous: qzRectangle | null): void {
    this.layout.resizeCell(cell, bounds, previous);
  }
}
