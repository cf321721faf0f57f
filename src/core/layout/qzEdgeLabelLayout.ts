import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzRectangle } from '../util/qzRectangle';
import type { qzGraph } from '../view/qzGraph';
import { qzGraphLayout } from './qzGraphLayout';

/** Places along an edge, from -1 at the source to 1 at the target. The nearest free one is taken. */
const PLACES = Array.from({ length: 17 }, (_, i) => (i - 8) / 10);

const getOverlap = (a: qzRectangle, b: qzRectangle): number => {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
  return width > 0 && height > 0 ? width * height : 0;
};

/** Moves the labels of edges along them to where they cover neither vertices nor each other. */
export class qzEdgeLabelLayout extends qzGraphLayout {
  constructor(graph: qzGraph, _radius?: number) {
    super(graph);
  }

  /** Works on what the view shows. */
  override execute(parent: qzCell): void {
    const children = this.graph.getModel().getChildren(parent) ?? [];
    this.uncoverLabels(
      children.filter(cell => cell.edge && !this.isEdgeIgnored(cell)),
      children.filter(cell => !this.isVertexIgnored(cell)),
    );
  }

  protected uncoverLabels(edges: qzCell[], vertices: qzCell[]): void {
    const { view } = this.graph;
    const model = this.graph.getModel();
    view.paintStates(view.getCellStates(edges));
    const taken = vertices.flatMap(cell => view.getState(cell) ?? []).map(state => qzRectangle.fromRectangle(state));
    transaction(model, () => {
      for (const edge of edges) {
        const state = view.getState(edge);
        const label = state?.labelBox;
        const geometry = model.getGeometry(edge);
        if (!state || !label || !geometry || label.width === 0) continue;
        const boundsAt = (x: number): qzRectangle => {
          const changed = geometry.clone();
          changed.x = x;
          const [to, from] = [view.getPoint(state, changed)!, view.getPoint(state, geometry)!];
          return new qzRectangle(label.x + to.x - from.x, label.y + to.y - from.y, label.width, label.height);
        };
        const covered = [...taken, ...this.getOtherLines(edge)];
        const places = [geometry.x, ...PLACES].sort((a, b) => Math.abs(a - geometry.x) - Math.abs(b - geometry.x));
        let best = { x: geometry.x, bounds: boundsAt(geometry.x), overlap: Number.POSITIVE_INFINITY };
        for (const x of places) {
          const bounds = boundsAt(x);
          const overlap = covered.reduce((sum, other) => sum + getOverlap(bounds, other), 0);
          if (overlap < best.overlap) best = { x, bounds, overlap };
          if (overlap === 0) break;
        }
        taken.push(best.bounds);
        if (best.x === geometry.x || !this.graph.isCellMovable(edge)) continue;
        const changed = geometry.clone();
        changed.x = best.x;
        model.setGeometry(edge, changed);
      }
    });
  }

  /** The lines that the label of an edge may not cover either, as boxes on the screen. */
  protected getOtherLines(_edge: qzCell): qzRectangle[] {
    return [];
  }
}
