import { qzGeometryChange } from '../model/changes';
import type { qzCell } from '../model/qzCell';
import type { qzGeometry } from '../model/qzGeometry';
import type { qzGraph } from '../view/qzGraph';
import { ChangePreview, tryChanges } from './ChangePreview';

/** Shows how containers make room for new cells that a release would put into them. The new cells themselves don't show. */
export class RoomPreview {
  private graph: qzGraph;
  private preview: ChangePreview;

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
    const makeRoom = (): void => {
      for (const [cell, geometry] of places) if (model.contains(cell)) model.setGeometry(cell, geometry);
    };
    preview.show(makeRoom, true, cell => !cell.edge);
  }

  isActive(): boolean {
    return this.preview.isActive();
  }

  /** Brings back the places that the model has. */
  end(): void {
    if (!this.isActive()) return;
    this.preview.end();
    this.graph.view.validate();
  }
}
