import type { qzCell } from '../../../../../core/model/qzCell';
import { qzRectangle } from '../../../../../core/util/qzRectangle';
import { qzUtils } from '../../../../../core/util/qzUtils';
import type { Graph } from '../../../../../editor/graph';

/** A cell that takes in what stands in it. */
export interface Holder {
  cell: qzCell;
  /** Its place in the layer. */
  box: qzRectangle;
}

/** Where a cell of the layer is: null for an edge that holds on to shapes at both ends, since it goes with these. */
export function getBoxInLayer(cell: qzCell): qzRectangle | null {
  const geometry = cell.getGeometry();
  if (!geometry || (cell.source && cell.target)) return null;
  if (cell.vertex) return qzRectangle.fromRectangle(geometry);
  const { sourcePoint, targetPoint, points } = geometry;
  const ends = [!cell.source && sourcePoint, !cell.target && targetPoint, ...(points ?? [])].filter(point => !!point);
  const [xs, ys] = [ends.map(({ x }) => x), ends.map(({ y }) => y)];
  const [x, y] = [Math.min(...xs), Math.min(...ys)];
  return ends.length ? new qzRectangle(x, y, Math.max(...xs) - x, Math.max(...ys) - y) : null;
}

export const isInside = (box: qzRectangle, outer: qzRectangle): boolean =>
  box.width * box.height < outer.width * outer.height && qzUtils.contains(outer, box.getCenterX(), box.getCenterY());

/** Moves a cell of the layer into the smallest holder around it. */
export function putIntoHolder(graph: Graph, cell: qzCell, holders: Holder[]): void {
  const box = getBoxInLayer(cell);
  if (!box) return;
  const around = holders.filter(holder => holder.cell !== cell && isInside(box, holder.box));
  if (!around.length) return;
  const getArea = ({ width, height }: qzRectangle): number => width * height;
  const [home] = around.toSorted((a, b) => getArea(a.box) - getArea(b.box));
  cell.getGeometry()!.translate(-home.box.x, -home.box.y);
  graph.model.add(home.cell, cell);
}
