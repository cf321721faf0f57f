import { extend, feature } from '../../../core/compose';
import { qzCodec } from '../../../core/io/qzCodec';
import type { qzCell } from '../../../core/model/qzCell';
import { qzGraphModel } from '../../../core/model/qzGraphModel';
import { transaction } from '../../../core/model/transaction';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

/** Cells as XML: what other diagrams give to this one, and what this one gives away. */
const modelTransfer = feature<Graph>()({
  /**
   * Adds the cells of a model, moved by (dx, dy), or with `crop` so that their corner lies there. A single layer is
   * merged into the current one unless that is locked; several become layers of their own.
   */
  importGraphModel(node: Element, dx = 0, dy = 0, crop = false): qzCell[] {
    const { model } = this;
    const source = new qzGraphModel();
    new qzCodec(node.ownerDocument).decode(node, source);
    const layers = [...(source.getRoot().children ?? [])];
    // Nobody else has these cells, so they come over themselves, not as copies. Here they get other ids.
    const formerIds = new Map(source.getDescendants(source.getRoot()).map(cell => [cell, cell.getId()]));
    for (const cell of formerIds.keys()) cell.setId(null);
    for (const layer of layers) for (const cell of layer.children ?? []) this.placeNewCell(cell, dx, dy);

    return transaction(model, () => {
      const current = this.getDefaultParent();
      const isMerged = layers.length === 1 && !this.isCellLocked(current);
      let imported: qzCell[];
      if (isMerged) {
        const cells = layers[0].children ?? [];
        // With each cell that leaves, all others would move up
        layers[0].children = null;
        imported = this.moveCells(cells, 0, 0, false, current);
      } else {
        this.moveCells(layers, 0, 0, false, model.getRoot());
        imported = layers.flatMap(layer => layer.children ?? []);
      }
      const newIds: Record<string, string> = Object.create(null);
      for (const [cell, id] of formerIds) {
        const counterpart = isMerged && cell === layers[0] ? current : cell;
        if (id !== null) newIds[id] = counterpart.getId() ?? '';
      }
      this.updateCustomLinks(newIds, imported);

      const bounds = crop ? this.getBoundingBoxFromGeometry(imported, true) : null;
      if (bounds) this.moveCells(imported, this.snap(dx) - bounds.x, this.snap(dy) - bounds.y);
      return imported;
    });
  },

  /** Moves a cell before it becomes part of the diagram, so that this is no change to undo. */
  placeNewCell(cell: qzCell, dx: number, dy: number): void {
    const geometry = cell.getGeometry();
    if (cell.edge) geometry?.translate(dx, dy);
    else if (geometry) this.shiftGeometry(geometry, dx, dy);
  },

  /**
   * Copies of the cells in a model of their own, placed as they are on the canvas. Links among them are kept, and nodes of
   * trees bring the edges between them, and what they hide.
   */
  copyToModel(cells: qzCell[]): qzGraphModel {
    const copies: Record<string, qzCell> = {};
    const copied = this.addFoldedBranches(this.addTreeLinks(cells));
    const clones = this.cloneCells(qzUtils.sortCells(copied), true, copies);
    const model = new qzGraphModel();
    const layer = model.getChildAt(model.getRoot(), 0);
    transaction(model, () => {
      for (const clone of clones) model.add(layer, clone);
    });
    // Changes of the copies must not become steps in the history of this diagram.
    const other: Graph = Object.create(this, { model: { value: model } });
    other.updateLinksOfCopies(cells, copies, clones);
    return model;
  },

  /** The same as XML. */
  encodeCells(cells: qzCell[]): Element | null {
    return new qzCodec().encode(this.copyToModel(cells));
  },
});

type ModelTransfer = typeof modelTransfer;
declare module '../Graph' {
  interface Graph extends ModelTransfer {}
}
extend(Graph, modelTransfer);
