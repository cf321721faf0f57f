import { extend, feature } from '../../compose';
import { qzCell } from '../../model/qzCell';
import { qzGeometry } from '../../model/qzGeometry';
import { transaction } from '../../model/transaction';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import type { qzPoint } from '../../util/qzPoint';
import { originOfChildren, placeOnCanvas } from './canvasPlace';
import { qzGraph } from './qzGraph';

/** Making cells and putting them into the diagram. */
const adding = feature<qzGraph>()({
  /** A new vertex that isn't part of the diagram yet. */
  createVertex(
    _parent?: qzCell | null,
    id?: string | null,
    value?: any,
    x?: number | null,
    y?: number | null,
    width?: number | null,
    height?: number | null,
    style?: string | null,
    relative = false,
  ): qzCell {
    const geometry = new qzGeometry(x, y, width, height);
    geometry.relative = relative;
    const vertex = new qzCell(value, geometry, style);
    vertex.setId(id ?? null);
    vertex.setVertex(true);
    return vertex;
  },

  insertVertex(
    parent?: qzCell | null,
    id?: string | null,
    value?: any,
    x?: number | null,
    y?: number | null,
    width?: number | null,
    height?: number | null,
    style?: string | null,
    relative = false,
  ): qzCell {
    return this.addCell(this.createVertex(parent, id, value, x, y, width, height, style, relative), parent);
  },

  /** A new edge that isn't part of the diagram yet. Its terminals are set when it is added. */
  createEdge(
    _parent?: qzCell | null,
    id?: string | null,
    value?: any,
    _source?: qzCell | null,
    _target?: qzCell | null,
    style?: string | null,
  ): qzCell {
    const geometry = new qzGeometry();
    geometry.relative = true;
    const edge = new qzCell(value, geometry, style);
    edge.setId(id ?? null);
    edge.edge = true;
    return edge;
  },

  insertEdge(
    parent?: qzCell | null,
    id?: string | null,
    value?: any,
    source?: qzCell | null,
    target?: qzCell | null,
    style?: string | null,
  ): qzCell {
    return this.addEdge(this.createEdge(parent, id, value, source, target, style), parent, source, target);
  },

  addEdge(
    edge: qzCell,
    parent?: qzCell | null,
    source?: qzCell | null,
    target?: qzCell | null,
    index?: number | null,
  ): qzCell {
    return this.addCell(edge, parent, index, source, target);
  },

  addCell(
    cell: qzCell,
    parent?: qzCell | null,
    index?: number | null,
    source?: qzCell | null,
    target?: qzCell | null,
  ): qzCell {
    return this.addCells([cell], parent, index, source, target)[0];
  },

  /** Adds cells to a parent, by default the current layer, and connects the edges among them to the terminals. */
  addCells(
    cells: qzCell[],
    parent?: qzCell | null,
    index?: number | null,
    source?: qzCell | null,
    target?: qzCell | null,
    absolute = false,
  ): qzCell[] {
    const outer = parent ?? this.getDefaultParent();
    this.cellsAdded(cells, outer, index ?? this.getModel().getChildCount(outer), source, target, absolute);
    return cells;
  },

  /** Adds cells to a parent where they stand on the canvas, by default behind its other children. */
  adoptCells(cells: qzCell[], parent?: qzCell | null, index?: number): qzCell[] {
    return this.addCells(cells, parent, index, null, null, true);
  },

  /**
   * Puts cells into a parent, one after the other from the index on. With `absolute` they keep their place on the
   * canvas, otherwise their place in the parent, which grows or holds them inside as the graph's options say.
   */
  cellsAdded(
    cells: qzCell[],
    parent: qzCell | null,
    index: number,
    source: qzCell | null = null,
    target: qzCell | null = null,
    absolute = false,
  ): void {
    const model = this.getModel();
    if (!parent || cells.length === 0) return;
    transaction(model, () => {
      const origin = absolute ? originOfChildren(this, parent) : null;
      let next = index;
      for (const cell of cells) {
        if (!cell || model.isAncestor(cell, parent)) continue;
        if (origin && model.getParent(cell) !== parent) this.rebase(cell, origin);
        // A cell that leaves a place further back lets the following ones move down.
        if (model.getParent(cell) === parent && parent.getIndex(cell) < next) next--;
        model.add(parent, cell, next++);
        if (model.isEdge(cell)) {
          if (source) model.setTerminal(cell, source, true);
          if (target) model.setTerminal(cell, target, false);
        } else if (!absolute) {
          if (this.isExtendParentsOnAdd(cell) && this.isExtendParent(cell)) this.extendParent(cell);
          this.constrainChild(cell, false);
        }
      }
      this.fireEvent(
        new qzEventObject(
          qzEvent.CELLS_ADDED,
          'cells',
          cells,
          'parent',
          parent,
          'index',
          index,
          'source',
          source,
          'target',
          target,
          'absolute',
          absolute,
        ),
      );
    });
  },

  /** Rewrites a cell's geometry for a space that begins elsewhere, so that the cell stays where it is shown. */
  rebase(cell: qzCell, origin: qzPoint): void {
    const model = this.getModel();
    const current = this.getCellGeometry(cell);
    if (!current) return;
    const isRelative = current.relative && !model.isEdge(cell);
    const previous = originOfChildren(this, model.getParent(cell));
    if (!isRelative && previous.x === origin.x && previous.y === origin.y) return;
    const geometry = current.clone();
    if (isRelative) {
      const place = placeOnCanvas(this, cell, geometry);
      geometry.relative = false;
      geometry.offset = null;
      geometry.x = place.x - origin.x;
      geometry.y = place.y - origin.y;
    } else {
      geometry.translate(previous.x - origin.x, previous.y - origin.y);
    }
    model.setGeometry(cell, geometry);
  },
});

type Adding = typeof adding;
declare module './qzGraph' {
  interface qzGraph extends Adding {}
}
extend(qzGraph, adding);
