import type { qzCell } from '../model/qzCell';
import type { qzGeometry } from '../model/qzGeometry';
import { keepOffNames } from './edgeStyles';
import { getLabelRoom, type LabelRoom } from './labelSizes';
import { findLinks, getArrangedVertices } from './links';
import type { Place } from './placeCells';
import { qzCompositeLayout } from './qzCompositeLayout';
import { qzParallelEdgeLayout } from './qzParallelEdgeLayout';

/** Room between a name and what is beside it. */
const GAP = 4;

/**
 * Runs layouts that know nothing of the names above and below icons, nor of several edges between the same two shapes.
 * Meanwhile the icons take as much room as with their names, evenly on all sides, so that lines still meet their
 * middle. The edges are led side by side afterwards.
 */
export class qzNamedShapesLayout extends qzCompositeLayout {
  /** Makes room for names. What it gives takes that back, wherever the icons are by then, and leads the edges. */
  protected override prepare(parent: qzCell, selection: unknown): () => void {
    const model = this.graph.getModel();
    const vertices = getArrangedVertices(this, parent, selection);
    const rooms = new Map(vertices.map(vertex => [vertex, getLabelRoom(this, vertex)]));
    const named = vertices.filter(vertex => rooms.get(vertex)!.width > 0);
    const growths = named.map(vertex => this.getGrowth(model.getGeometry(vertex)!, rooms.get(vertex)!));
    named.forEach((vertex, i) => {
      this.grow(vertex, growths[i].x, growths[i].y);
    });
    return () => {
      named.forEach((vertex, i) => {
        this.grow(vertex, -growths[i].x, -growths[i].y);
      });
      const places = new Map<qzCell, Place>(vertices.map(vertex => [vertex, model.getGeometry(vertex)!]));
      const edges = new Set([...findLinks(this, vertices).values()].flat().map(link => link.edge));
      const routes = new Map([...edges].map(edge => [edge, model.getGeometry(edge)?.points ?? []]));
      if (named.length > 0) keepOffNames(this, routes, places, vertex => rooms.get(vertex));
      // The user has led the others, or an earlier layout.
      const direct = [...edges].filter(edge => routes.get(edge)!.length === 0);
      new qzParallelEdgeLayout(this.graph).execute(parent, direct);
    };
  }

  private getGrowth({ width }: qzGeometry, room: LabelRoom): Place {
    return {
      x: Math.max(0, Math.ceil((room.width - width) / 2) + GAP),
      y: Math.ceil(Math.max(room.above, room.below)) + GAP,
    };
  }

  private grow(vertex: qzCell, x: number, y: number): void {
    const changed = this.graph.getModel().getGeometry(vertex)!.clone();
    changed.x -= x;
    changed.y -= y;
    changed.width += 2 * x;
    changed.height += 2 * y;
    this.graph.getModel().setGeometry(vertex, changed);
  }
}
