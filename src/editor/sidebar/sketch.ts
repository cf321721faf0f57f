/*
 * Replaces the full drawing of very large sets of cells by a few SVG paths. `sketchCells` first
 * counts the cells, then walks the tree level by level to place the boxes, and draws edges last,
 * when the boxes of their ends are known. `Outlines` gathers the pieces by layer and colours, so
 * thousands of cells end up in few elements.
 */
import type { qzCell } from '../../core/model/qzCell';
import type { StyleMap } from '../../core/types';
import { qzConstants } from '../../core/util/qzConstants';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { Graph } from '../graph';

/** With more cells, a small picture would take seconds, and hold more elements than the rest of the window. */
const MOST_DRAWN = 3000;

/**
 * Counts descendants as well and stops at the first cell too many: with a limit of 3000 it ends at
 * 3001, however large the tree is. Exactly 3000 gives false.
 */
const hasMoreThan = (count: number, cells: readonly qzCell[]): boolean => {
  // `pop` empties the list, so it works on a copy.
  const rest = [...cells];
  let found = 0;
  for (let cell = rest.pop(); cell && found <= count; cell = rest.pop()) {
    found++;
    for (const child of cell.children ?? []) rest.push(child);
  }
  return found > count;
};

/** Outlines by their colours, in layers that lie above each other. */
class Outlines {
  private readonly paths = new Map<string, { layer: number; style: StyleMap; parts: string[] }>();

  add(layer: number, style: StyleMap, part: string): void {
    // `draw` reads just these two colours of a style, so keeping the first style for a key loses
    // nothing.
    const key = [layer, style.fillColor, style.strokeColor].join();
    const path = this.paths.get(key);
    if (path) path.parts.push(part);
    else this.paths.set(key, { layer, style, parts: [part] });
  }

  draw(): SVGSVGElement {
    const picture = document.createElementNS(qzConstants.NS_SVG, 'svg') as SVGSVGElement;
    // Later SVG elements cover earlier ones, so the lowest layer goes first.
    for (const { style, parts } of [...this.paths.values()].sort((a, b) => a.layer - b.layer)) {
      const path = document.createElementNS(qzConstants.NS_SVG, 'path');
      path.setAttribute('d', parts.join(''));
      path.setAttribute('fill', String(style.fillColor ?? qzConstants.NONE));
      path.setAttribute('stroke', String(style.strokeColor ?? qzConstants.NONE));
      picture.append(path);
    }
    return picture;
  }
}

/**
 * Very many cells as boxes and straight lines: in a small picture, nobody can tell them from their shapes. Null for fewer
 * ones, which are to be drawn.
 */
export function sketchCells(graph: Graph, cells: qzCell[]): { picture: SVGSVGElement; bounds: qzRectangle } | null {
  if (!hasMoreThan(MOST_DRAWN, cells)) return null;
  const outlines = new Outlines();
  const boxes = new Map<qzCell, qzRectangle>();
  const edges: { edge: qzCell; origin: qzPoint; depth: number }[] = [];
  // Origins are absolute: a child at (20, 10) in a parent at (100, 50) gets its corner at (120,
  // 60).
  let level = cells.map(cell => ({ cell, origin: new qzPoint() }));
  for (let depth = 0; level.length > 0; depth++) {
    const next: typeof level = [];
    for (const { cell, origin } of level) {
      const { geometry } = cell;
      // A skipped cell takes its descendants with it, as they are queued further down.
      if (!cell.visible || !geometry) continue;
      if (cell.edge) edges.push({ edge: cell, origin, depth });
      if (!cell.vertex || geometry.relative) continue;
      const { width, height } = geometry;
      const corner = new qzPoint(origin.x + geometry.x, origin.y + geometry.y);
      boxes.set(cell, new qzRectangle(corner.x, corner.y, width, height));
      // Half a step puts boxes above the edges of their own level: edges at depth 1 have layer 1,
      // between the parent's box at 0.5 and their siblings at 1.5.
      outlines.add(depth + 0.5, graph.getCellStyle(cell), `M${corner.x} ${corner.y}h${width}v${height}h${-width}z`);
      if (!cell.collapsed) for (const child of cell.children ?? []) next.push({ cell: child, origin: corner });
    }
    level = next;
  }
  for (const { edge, origin, depth } of edges) {
    const { geometry, source, target } = edge;
    const place = (point: qzPoint | null): qzPoint | null =>
      point && new qzPoint(origin.x + point.x, origin.y + point.y);
    const getEnd = (terminal: qzCell | null, isSource: boolean): qzPoint | null => {
      const box = terminal && boxes.get(terminal);
      // An end without a box, such as one inside a collapsed group, falls back to the edge's own
      // terminal point, which may be null.
      return box ? new qzPoint(box.getCenterX(), box.getCenterY()) : place(geometry!.getTerminalPoint(isSource));
    };
    const points = [getEnd(source, true), ...(geometry!.points ?? []).map(place), getEnd(target, false)].filter(
      Boolean,
    );
    // Without a fill colour the path gets none; otherwise the area between bends would be filled.
    const { strokeColor } = graph.getCellStyle(edge);
    // A single point makes no line. Centres (10, 10) and (50, 10) give "M10 10L50 10".
    if (points.length > 1)
      outlines.add(depth, { strokeColor }, `M${points.map(point => `${point!.x} ${point!.y}`).join('L')}`);
  }
  // Starts from a copy of the first box, as `add` changes the rectangle. Edges don't count towards
  // the bounds.
  const bounds = qzRectangle.fromRectangle(boxes.values().next().value ?? new qzRectangle());
  for (const box of boxes.values()) bounds.add(box);
  return { picture: outlines.draw(), bounds };
}
