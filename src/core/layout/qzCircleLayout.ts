import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import type { qzGraph } from '../view/qzGraph';
import { releaseEnds, useEdgeStyles } from './edgeStyles';
import { findLinks, getArrangedVertices, type Link } from './links';
import { placeCells } from './placeCells';
import { qzGraphLayout } from './qzGraphLayout';

const SPACING = 20;

/** All vertices on one circle. */
export class qzCircleLayout extends qzGraphLayout {
  /** The circle is larger when its vertices need the room. */
  radius = 100;
  /** The circle begins at `x0` and `y0`, instead of where the vertices are. */
  moveCircle = false;
  x0 = 0;
  y0 = 0;
  /** Edges lose their points. */
  resetEdges = true;
  /** Edges run straight. */
  disableEdgeStyle = true;

  constructor(graph: qzGraph, radius = 100) {
    super(graph);
    this.radius = radius;
  }

  override execute(parent: qzCell, selection?: unknown): void {
    const model = this.graph.getModel();
    const vertices = getArrangedVertices(this, parent, selection);
    if (vertices.length === 0) return;
    const links = findLinks(this, vertices);
    const step = (2 * Math.PI) / vertices.length;
    const sizes = orderByLinks(vertices, links).map(cell => {
      const { width, height } = model.getGeometry(cell)!;
      return { cell, width, height, reach: Math.hypot(width, height) / 2 };
    });
    const radius = sizes.reduce((min, { reach }, i) => {
      const next = sizes[(i + 1) % sizes.length];
      return sizes.length > 1 ? Math.max(min, (reach + next.reach + SPACING) / (2 * Math.sin(step / 2))) : min;
    }, this.radius);
    const places = new Map(
      sizes.map(({ cell, width, height }, i) => {
        // Clockwise, beginning at the top
        const x = radius * Math.sin(i * step) - width / 2;
        const y = -radius * Math.cos(i * step) - height / 2;
        return [cell, { x, y }];
      }),
    );

    transaction(model, () => {
      placeCells(this, parent, { places }, this.moveCircle ? { x: this.x0, y: this.y0 } : null);
      const edges = new Set([...links.values()].flat().map(link => link.edge));
      if (this.resetEdges)
        for (const edge of edges) if (model.getGeometry(edge)?.points) this.setEdgePoints(edge, null);
      if (this.disableEdgeStyle) useEdgeStyles(this, edges, false);
      releaseEnds(this, edges, links);
    });
  }
}

/** Depth first along the edges, so that most of what is connected stands side by side. */
function orderByLinks(vertices: qzCell[], links: Map<qzCell, Link[]>): qzCell[] {
  const order = new Set<qzCell>();
  for (const first of vertices) {
    const pending = [first];
    while (pending.length > 0) {
      const vertex = pending.pop()!;
      if (order.has(vertex)) continue;
      order.add(vertex);
      for (const { source, target } of [...links.get(vertex)!].reverse()) {
        pending.push(source === vertex ? target : source);
      }
    }
  }
  return [...order];
}
