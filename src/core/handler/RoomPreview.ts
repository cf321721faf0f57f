import { qzGeometryChange } from '../model/changes';
import type { qzCell } from '../model/qzCell';
import type { qzGeometry } from '../model/qzGeometry';
import { isNearPath } from '../util/isNearPath';
import type { qzPoint } from '../util/qzPoint';
import type { qzGraph } from '../view/qzGraph';
import { ChangePreview, tryChanges } from './ChangePreview';

/** Shows how containers make room for new cells that a release would put into them. The new cells themselves don't show. */
export class RoomPreview {
  private graph: qzGraph;
  private preview: ChangePreview;
  /** The ways that edges have in the model, as far as what is shown leads them elsewhere. */
  private readonly ways = new Map<qzCell, (qzPoint | null)[]>();

  constructor(graph: qzGraph) {
    this.graph = graph;
    this.preview = new ChangePreview(graph);
  }

  /** Shows what the insertion would change, instead of what was shown before. */
  show(target: qzCell | null, insert: () => void): void {
    const { graph, preview } = this;
    const model = graph.getModel();
    // Trees and the like are only arranged anew once the cells are there
    const hasPlaces = model.isVertex(target) && !graph.graphHandler.isInFreeLayout(target);
    const places = new Map<qzCell, qzGeometry>();
    if (hasPlaces) {
      tryChanges(graph, insert, changes => {
        for (const change of changes) {
          if (change instanceof qzGeometryChange) places.set(change.cell, change.cell.geometry!.clone());
        }
      });
    }
    if (places.size === 0 && !preview.isActive()) return;
    this.rememberWays([...places.keys()]);
    const makeRoom = (): void => {
      for (const [cell, geometry] of places) if (model.contains(cell)) model.setGeometry(cell, geometry);
    };
    preview.show(makeRoom, true, cell => !cell.edge);
  }

  private rememberWays(moved: qzCell[]): void {
    for (const edge of this.graph.getAllEdges(moved)) {
      const points = this.ways.has(edge) ? null : this.graph.view.getState(edge)?.absolutePoints;
      if (points) this.ways.set(edge, [...points]);
    }
  }

  isActive(): boolean {
    return this.preview.isActive();
  }

  /** True where an edge lies that is shown elsewhere. */
  hidesEdgeAt(x: number, y: number): boolean {
    return this.isActive() && [...this.ways.values()].some(points => isNearPath(points, x, y, this.graph.tolerance));
  }

  /** Brings back the places that the model has. */
  end(): void {
    if (!this.isActive()) return;
    this.preview.end();
    this.ways.clear();
    this.graph.view.validate();
  }
}
