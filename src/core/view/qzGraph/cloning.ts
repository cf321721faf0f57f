import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzObjectIdentity } from '../../util/qzObjectIdentity';
import { looseEnd, originOfChildren, placeOnCanvas } from './canvasPlace';
import { qzGraph } from './qzGraph';

/** Copies of cells that belong to no diagram yet. */
const cloning = feature<qzGraph>()({
  cloneCell(
    cell: qzCell,
    allowInvalidEdges?: boolean | null,
    mapping: Record<string, qzCell> | null = null,
    keepPosition = false,
  ): qzCell {
    allowInvalidEdges ??= true;
    return this.cloneCells([cell], allowInvalidEdges, mapping, keepPosition)[0];
  },

  /**
   * Copies cells with everything inside them. Edges between copied cells connect the copies; other ends become loose
   * where they are shown. The copies are placed on the canvas instead of in the parent of their originals, unless
   * `keepPosition`. `mapping` takes each copy under the identity of its original.
   *
   * An edge that may not exist by itself has null in its place when invalid edges aren't allowed.
   */
  cloneCells(
    cells: qzCell[],
    allowInvalidEdges?: boolean | null,
    mapping: Record<string, qzCell> | null = null,
    keepPosition = false,
  ): qzCell[] {
    allowInvalidEdges ??= true;
    const model = this.getModel();
    const copies = mapping ?? {};
    const clones = model.cloneCells(cells, true, copies);

    cells.forEach((cell, i) => {
      const clone = clones[i];
      if (!clone) return;
      for (const original of model.getDescendants(cell)) {
        const geometry = model.isEdge(original) ? copies[qzObjectIdentity.get(original)]?.getGeometry() : null;
        if (!geometry) continue;
        for (const isSource of [true, false]) {
          const terminal = model.getTerminal(original, isSource);
          if (!terminal || copies[qzObjectIdentity.get(terminal)]) continue;
          const point = looseEnd(this, original, isSource);
          if (point) geometry.setTerminalPoint(point, isSource);
        }
      }

      const geometry = keepPosition ? null : clone.getGeometry();
      if (!geometry) return;
      if (geometry.relative && !model.isEdge(cell)) {
        const place = placeOnCanvas(this, cell, geometry);
        geometry.relative = false;
        geometry.offset = null;
        geometry.x = place.x;
        geometry.y = place.y;
      } else {
        const origin = originOfChildren(this, model.getParent(cell));
        geometry.translate(origin.x, origin.y);
      }
    });

    if (allowInvalidEdges) return clones;
    return clones.map(clone => {
      if (!clone || !model.isEdge(clone)) return clone;
      const error = this.getEdgeValidationError(clone, clone.getTerminal(true), clone.getTerminal(false));
      if (error === null) return clone;
      // The copies of its terminals must not keep an edge that no diagram will hold.
      for (const isSource of [true, false]) clone.removeFromTerminal(isSource);
      return null as unknown as qzCell;
    });
  },
});

type Cloning = typeof cloning;
declare module './qzGraph' {
  interface qzGraph extends Cloning {}
}
extend(qzGraph, cloning);
