import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { releaseEnds, useEdgeStyles } from './edgeStyles';
import { findLinks, getArrangedVertices } from './links';
import type { Body } from './organic/Body';
import { haveOverlaps, removeOverlaps } from './organic/overlaps';
import { Stress } from './organic/Stress';
import { type Place, placeCells } from './placeCells';
import { qzGraphLayout } from './qzGraphLayout';

/** Space between parts of the graph that aren't connected. */
const PART_SPACING = 60;
/** A part is left alone unless its stress can sink at least to this share. */
const IMPROVEMENT = 0.9;
/** So is one that hardly moves: where the stress is next to nothing, rounded places make it sink by a lot. */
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

    const parts = findParts([...bodies.values()]);
    // A picture that is at rest stays as it is.
    const hasChanged = parts.map(arrangePart).some(Boolean) || haveOverlaps([...bodies.values()]);
    transaction(model, () => {
      if (hasChanged) {
        packParts(parts);
        const places = new Map<qzCell, Place>();
        for (const [cell, { x, y, width, height }] of bodies) places.set(cell, { x: x - width / 2, y: y - height / 2 });
        placeCells(this, parent, { places });
      }
      const edges = new Set([...links.values()].flat().map(link => link.edge));
      for (const edge of edges) this.setEdgePoints(edge, null);
      useEdgeStyles(this, edges, false);
      releaseEnds(this, edges, links);
    });
  }
}

function findParts(bodies: Body[]): Body[][] {
  const parts: Body[][] = [];
  const seen = new Set<Body>();
  for (const first of bodies) {
    if (seen.has(first)) continue;
    seen.add(first);
    const part = [first];
    for (const body of part) {
      for (const other of body.near) {
        if (seen.has(other)) continue;
        seen.add(other);
        part.push(other);
      }
    }
    part.forEach((body, i) => {
      body.index = i;
    });
    parts.push(part);
  }
  return parts;
}

/** Finds new places for a part, if there are notably better ones. */
function arrangePart(bodies: Body[]): boolean {
  const stress = new Stress(bodies);
  const old = bodies.map(({ x, y }) => ({ x, y }));
  const isUsable = !haveOverlaps(bodies);
  const before = stress.getValue();
  if (!isUsable) stress.spreadOut();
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
  const boxes = parts.map(bodies => {
    const left = Math.min(...bodies.map(({ x, width }) => x - width / 2));
    const top = Math.min(...bodies.map(({ y, height }) => y - height / 2));
    const right = Math.max(...bodies.map(({ x, width }) => x + width / 2));
    const bottom = Math.max(...bodies.map(({ y, height }) => y + height / 2));
    return { bodies, left, top, width: right - left + PART_SPACING, height: bottom - top + PART_SPACING };
  });
  const area = boxes.reduce((sum, { width, height }) => sum + width * height, 0);
  const limit = Math.max(1.3 * Math.sqrt(area), ...boxes.map(({ width }) => width));
  let x = 0;
  let y = 0;
  let rowHeight = 0;
  for (const { bodies, left, top, width, height } of boxes) {
    if (x + width > limit) {
      x = 0;
      y += rowHeight;
      rowHeight = 0;
    }
    for (const body of bodies) {
      body.x += x - left;
      body.y += y - top;
    }
    x += width;
    rowHeight = Math.max(rowHeight, height);
  }
}
