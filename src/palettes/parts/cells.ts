import type { CellsEntry, CellTemplate, EdgeTemplate, Point, Size, VertexTemplate } from '../../editor/sidebar';

/** Cells of palettes whose entries consist of many. */

export type Box = readonly [x: number, y: number, width: number, height: number];

/** A vertex at a place in its parent. */
export const box = (
  value: string,
  [x, y, width, height]: Box,
  style: string,
  ...children: readonly CellTemplate[]
): VertexTemplate => ({ value, style, at: [x, y], size: [width, height], children });

/** A vertex that keeps its distance from a point of its parent while that grows: [1, 0] is the upper right corner. */
export const pinned = (
  value: string,
  anchor: Point,
  offset: Point,
  size: Size,
  style: string,
  ...children: readonly CellTemplate[]
): VertexTemplate => ({ value, style, anchor, offset, size, children });

/** An edge between vertices, by their names, or free points. */
export const link = (
  value: string,
  edge: string,
  from: string | Point,
  to: string | Point,
  ...children: readonly VertexTemplate[]
): EdgeTemplate => ({ value, edge, from, to, children });

/** A further label of an edge, from −1 at its source to 1 at its target. */
export const edgeLabel = (value: string, x: -1 | 0 | 1, style: string): VertexTemplate => ({
  value,
  style,
  anchor: [x, 0],
  size: [0, 0],
  connectable: false,
});

export const entry = (title: string, tags: string, size: Size, ...cells: readonly CellTemplate[]): CellsEntry => ({
  title,
  tags,
  size,
  cells,
});
