import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzRectangle } from '../util/qzRectangle';
import { releaseEnds, useEdgeStyles } from './edgeStyles';
import { findLinks, getArrangedVertices } from './links';
import type { Body } from './organic/Body';
import { haveOverlaps, removeOverlaps } from './organic/overlaps';
import { Stress } from './organic/Stress';
import { findParts, joinBoxes, packBoxes } from './parts';
import { type Place, placeCells } from './placeCells';
import { qzGraphLayout } from './qzGraphLayout';
import { uncover } from './uncover';

/** A part is left alone unless its stress can sink at least to this share. */
const IMPROVEMENT = 0.9;
/**
 * A part is also left alone when it would hardly move: where the stress is next to nothing, rounded places make it sink
 * by a lot.
 */
const LEAST_MOVE = 3;

/** Connected vertices are near each other, and others far. Vertices without connections stay where they are. */
export class qzFastOrganicLayout extends qzGraphLayout {
  override execute(parent: qzCell, selection?: unknown): void {
    const model = this.graph.getModel();
    const links = findLinks(this, getArrangedVertices(this, parent, selection));
    const bodies = new Map<qzCell, Body>();
    for (const [cell, own] of links) {
      const geometry = model.getGeometry(cell)!;
      const { width, height } = geometry;
      const middle = { x: geometry.getCenterX(), y: geometry.getCenterY() };
      if (own.length > 0) bodies.set(cell, { ...middle, width, height, near: [], index: 0 });
    }
    for (const [cell, body] of bodies) {
      const near = links.get(cell)!.map(({ source, target }) => bodies.get(source === cell ? target : source)!);
      body.near = [...new Set(near)];
    }

    const parts = findParts(bodies.values(), body => body.near);
    for (const part of parts) for (const [i, body] of part.entries()) body.index = i;
    // A picture that is at rest stays as it is.
    const hasChanged = parts.map(arrangePart).some(Boolean) || haveOverlaps([...bodies.values()]);
    transaction(model, () => {
      if (hasChanged) {
        packParts(parts);
        const places = new Map<qzCell, Place>();
        const before = new Map<qzCell, qzRectangle>();
        for (const [cell, { x, y, width, height }] of bodies) {
          places.set(cell, { x: x - width / 2, y: y - height / 2 });
          before.set(cell, model.getGeometry(cell)!);
        }
        placeCells(this, parent, { places });
        const cells = new Map([...bodies].map(([cell, body]) => [body, cell]));
        const areas = parts.map(part => joinBoxes(part.map(body => model.getGeometry(cells.get(body)!)!)));
        uncover(this, parent, selection, before, areas);
      }
      const edges = new Set([...links.values()].flat().map(link => link.edge));
      for (const edge of edges) this.setEdgePoints(edge, null);
      useEdgeStyles(this, edges, false);
      releaseEnds(this, edges, links);
    });
  }
}

/** Finds new places for a part, if there are notably better ones. */
function arrangePart(bodies: Body[]): boolean {
  const stress = new Stress(bodies);
  const old = bodies.map(({ x, y }) => ({ x, y }));
  const isUsable = !haveOverlaps(bodies);
  const before = stress.getValue();
  if (isUsable) stress.leaveLine();
  else stress.spreadOut();
  stress.relax();
  removeOverlaps(bodies);
  const hasMoved = bodies.some(({ x, y }, i) => Math.hypot(x - old[i].x, y - old[i].y) >= LEAST_MOVE);
  if (!isUsable || (hasMoved && stress.getValue() < before * IMPROVEMENT)) return true;
  bodies.forEach((body, i) => {
    Object.assign(body, old[i]);
  });
  return false;
}

/** Puts the parts side by side, in rows. */
function packParts(parts: Body[][]): void {
  const boxes = parts.map(getBounds);
  packBoxes(boxes).forEach(({ x, y }, i) => {
    for (const body of parts[i]) {
      body.x += x - boxes[i].x;
      body.y += y - boxes[i].y;
    }
  });
}

const getBounds = (bodies: Body[]): qzRectangle =>
  joinBoxes(bodies.map(({ x, y, width, height }) => new qzRectangle(x - width / 2, y - height / 2, width, height)));
