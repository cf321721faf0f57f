/*
 * Walks the cell tree from the root, children before parents, turns negative sizes into positive
 * ones with a flip, and removes vertices that have neither paint, content nor children. Each call
 * of sanitiseCell only reports whether its own cell can go; the caller removes it, so the root
 * itself stays.
 */
import { extend, feature } from '../../../../../core/compose';
import type { qzCell } from '../../../../../core/model/qzCell';
import type { Graph } from '../../../../../editor/graph';
import { qzVsdxCodec } from './qzVsdxCodec';

/**
 * Cells from addCellData have both attributes even when there is nothing to say, so their presence
 * proves nothing. A label counts by its text instead.
 */
const withoutContent = new Set(['label', 'tags']);

/** A label or data of its own. */
const hasContent = (cell: qzCell): boolean => {
  const value: string | Element | null = cell.getValue();
  if (typeof value !== 'object') return value !== '';
  return (
    !!value && (!!value.getAttribute('label') || value.getAttributeNames().some(name => !withoutContent.has(name)))
  );
};

/** Removes what would show nothing and gives all cells sizes above zero. */
const emptyCells = feature<qzVsdxCodec>()({
  sanitiseGraph(graph: Graph): void {
    const root = graph.model.getRoot();
    if (root) this.sanitiseCell(graph, root);
  },

  /** True for a cell that its parent is to remove. */
  sanitiseCell(graph: Graph, cell: qzCell): boolean {
    const children: qzCell[] = [...(cell.children ?? [])];
    // Children go first, so that a group left without any can be removed as well.
    for (const child of children.filter(child => this.sanitiseCell(graph, child))) graph.model.remove(child);

    const geometry = cell.getGeometry();
    if (geometry && geometry.height < 0) {
      // A cell at y 50 with height -20 gets height 20 and y 30: the same area, mirrored.
      geometry.height = -geometry.height;
      geometry.y -= geometry.height;
      cell.setStyle(`${cell.getStyle()};flipV=1;`);
    }
    if (geometry && geometry.width < 0) {
      geometry.width = -geometry.width;
      geometry.x -= geometry.width;
      cell.setStyle(`${cell.getStyle()};flipH=1;`);
    }

    const style = cell.getStyle() ?? '';
    const isUnpainted =
      style.includes('fillColor=none') && style.includes('strokeColor=none') && !style.includes('image=');
    return cell.isVertex() && cell.getChildCount() === 0 && isUnpainted && !hasContent(cell);
  },
});

type EmptyCells = typeof emptyCells;
declare module './qzVsdxCodec' {
  interface qzVsdxCodec extends EmptyCells {}
}
extend(qzVsdxCodec, emptyCells);
