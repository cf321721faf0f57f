import type { qzGeometry } from '../model/qzGeometry';
import { qzPoint } from '../util/qzPoint';
import type { qzCellState } from './qzCellState';
import type { qzGraph } from './qzGraph';

/** Shows cells away from where they are, with everything in them and the edges that end there. */
export class qzCellStatePreview {
  graph: qzGraph;
  /** On the screen, from the places that the geometries give. */
  private offsets = new Map<qzCellState, qzPoint>();

  constructor(graph: qzGraph) {
    this.graph = graph;
  }

  isEmpty(): boolean {
    return this.offsets.size === 0;
  }

  moveState(state: qzCellState, dx: number, dy: number): void {
    this.offsets.set(state, new qzPoint(dx, dy));
  }

  /**
   * The view works out the rest, such as routes and labels, from geometries that the cells have only meanwhile: the
   * model holds the real ones again when this returns.
   */
  show(): void {
    const { model, view } = this.graph;
    const moved = [...this.offsets].filter(([{ cell }]) => model.contains(cell) && cell.getGeometry() !== null);
    const geometries = moved.map(([{ cell }]) => cell.getGeometry() as qzGeometry);
    try {
      moved.forEach(([{ cell }, offset], index) => {
        const geometry = geometries[index].clone();
        geometry.translate(offset.x / view.scale, offset.y / view.scale);
        cell.setGeometry(geometry);
        view.invalidate(cell);
      });
      view.validate();
    } finally {
      moved.forEach(([{ cell }], index) => {
        cell.setGeometry(geometries[index]);
      });
    }
  }
}
