import type { qzCell } from '../../model/qzCell';
import type { qzHierarchicalLayout } from '../qzHierarchicalLayout';
import { alignSlots, type Distance, type Slot } from './alignSlots';
import { EdgeLines } from './EdgeLines';
import { placeByPriority, type Wish } from './placeByPriority';
import type { qzGraphAbstractHierarchyCell } from './qzGraphAbstractHierarchyCell';
import type { qzGraphHierarchyModel } from './qzGraphHierarchyModel';
import type { qzGraphHierarchyNode } from './qzGraphHierarchyNode';
import { qzHierarchicalLayoutStage } from './qzHierarchicalLayoutStage';

/**
 * Gives the cells their places: `x` across the ranks and `y` along them, from the roots downwards. The layout turns
 * that into the direction that is wanted.
 */
export class qzCoordinateAssignment extends qzHierarchicalLayoutStage {
  layout: qzHierarchicalLayout;
  /** Where the cells begin. */
  initialX: number;
  /** Where they end. */
  limitX: number;
  /** How far the last rank reaches. */
  limitY = 0;
  private rows: Slot[][] = [];
  private lines: EdgeLines | null = null;

  constructor(layout: qzHierarchicalLayout, initialX = 0) {
    super();
    this.layout = layout;
    this.initialX = initialX;
    this.limitX = initialX;
  }

  override execute(_parent: qzCell | null): void {
    const model = this.layout.getModel()!;
    this.rows = this.createRows(model);
    const distance: Distance = (a, b) => (a.width + b.width + this.getSpacing(a) + this.getSpacing(b)) / 2;
    alignSlots(this.rows, distance);
    for (const row of this.rows.toReversed()) this.centre(row, 'below', distance);
    for (const row of this.rows) this.centre(row, 'above', distance);
    this.localEdgeProcessing(model);
    this.placeRanks(model);
  }

  /** The priority of a cell when places are given out: long edges come first, so that they run straight. */
  calculatedWeightedValue(
    currentCell: qzGraphAbstractHierarchyCell,
    collection: qzGraphAbstractHierarchyCell[],
  ): number {
    return collection.reduce((sum, cell) => {
      if (currentCell.isVertex() && cell.isVertex()) return sum + 1;
      return sum + (currentCell.isEdge() && cell.isEdge() ? 8 : 2);
    }, 0);
  }

  /** Spreads the edges where they meet a vertex. */
  localEdgeProcessing(model: qzGraphHierarchyModel): void {
    this.lines = new EdgeLines(this.layout, model, this.rows);
  }

  /** For layouts that treat edges against the direction of the others in a way of their own. */
  processReversedEdge(_edge: qzCell): void {}

  private getSpacing(slot: Slot): number {
    return slot.cell.isEdge() ? this.layout.parallelEdgeSpacing : this.layout.intraCellSpacing;
  }

  /**
   * Moves vertices to the middle of what they are connected to on one side. Several with a single connection to the
   * same vertex move there together. What a long edge runs straight to keeps its place.
   */
  private centre(row: Slot[], side: 'above' | 'below', distance: Distance): void {
    const other = side === 'above' ? 'below' : 'above';
    const wishes = row.map((slot): Wish => {
      const mates = slot[side];
      const isFixed =
        slot.cell.isEdge() || [...slot.above, ...slot.below].some(mate => mate.cell.isEdge() && mate.x === slot.x);
      if (isFixed) return { slot, x: slot.x, priority: Number.POSITIVE_INFINITY };
      if (mates.length === 0) return { slot, x: slot.x, priority: 0 };
      const x = mates.length > 1 ? getMiddle(mates) : slot.x + mates[0].x - getMiddle(mates[0][other]);
      const priority = this.calculatedWeightedValue(
        slot.cell,
        mates.map(mate => mate.cell),
      );
      return { slot, x, priority };
    });
    placeByPriority(wishes, distance);
  }

  private createRows(model: qzGraphHierarchyModel): Slot[][] {
    const rows: Slot[][] = [];
    let count = 0;
    for (let layer = model.maxRank; layer >= 0; layer--) {
      rows.push(model.ranks.get(layer)!.map((cell, index) => this.createSlot(cell, layer, index, count++)));
    }
    rows.slice(1).forEach((below, i) => {
      for (const slot of rows[i]) {
        for (const cell of getColumnMates(slot.cell, slot.layer, false)) {
          // Both have to agree.
          if (!getColumnMates(cell, slot.layer - 1, true).includes(slot.cell)) continue;
          const other = below[cell.getGeneralPurposeVariable(slot.layer - 1)];
          slot.below.push(other);
          other.above.push(slot);
        }
        if (slot.below.length > 1) slot.below.sort((a, b) => a.index - b.index);
      }
    });
    return rows;
  }

  private createSlot(cell: qzGraphAbstractHierarchyCell, layer: number, index: number, id: number): Slot {
    const core = cell.isVertex() ? cell.getCoreCell()! : null;
    const ownWidth = core
      ? this.layout.getExtent(core).width
      : ((cell as any).edges.length - 1) * this.layout.parallelEdgeSpacing;
    const width = core
      ? Math.max(ownWidth + 2 * this.layout.getSideRoom(core), this.layout.getNameExtent(core).width)
      : ownWidth;
    return { id, cell, layer, index, x: 0, width, ownWidth, above: [], below: [] };
  }

  private placeRanks(model: qzGraphHierarchyModel): void {
    const lines = this.lines!;
    const bands = lines.getBands();
    const { top, height, below } = bands.at(-1)!;
    this.limitY = top + height + below;
    const left = this.rows.flat().reduce((x, slot) => Math.min(x, slot.x - slot.width / 2), Number.POSITIVE_INFINITY);
    const shift = this.initialX - left;
    for (const row of this.rows) {
      for (const slot of row) {
        this.limitX = Math.max(this.limitX, slot.x + slot.width / 2 + shift);
        if (!slot.cell.isVertex()) continue;
        const cell = slot.cell.getCoreCell()!;
        const { width, height } = this.layout.getExtent(cell);
        const band = bands[model.maxRank - slot.layer];
        this.layout.placeVertex(cell, slot.x + shift - width / 2, band.top + (band.height - height) / 2);
      }
    }
    for (const { edge, isReversed, points } of lines.getRoutes(bands)) {
      if (isReversed) this.processReversedEdge(edge);
      this.layout.placeEdge(
        edge,
        points.map(({ x, y }) => ({ x: x + shift, y })),
      );
    }
  }
}

const getMiddle = (slots: Slot[]): number => {
  const middle = slots.length >> 1;
  return slots.length % 2 === 1 ? slots[middle].x : (slots[middle - 1].x + slots[middle].x) / 2;
};

/**
 * What a cell should stand in line with: vertices next to it if there are any, otherwise long edges, and edges that
 * lead back only if there is nothing else. So loops and short cuts don't bend the main way.
 */
function getColumnMates(
  cell: qzGraphAbstractHierarchyCell,
  layer: number,
  above: boolean,
): qzGraphAbstractHierarchyCell[] {
  const mates = cell.getConnectedCells(layer, above);
  if (!cell.isVertex() || mates.length < 2) return mates;
  const node = cell as qzGraphHierarchyNode;
  const edges = above ? node.connectsAsTarget : node.connectsAsSource;
  const ranking = mates.map((mate, i) => (edges[i].isReversed ? 2 : mate.isEdge() ? 1 : 0));
  const best = Math.min(...ranking);
  return mates.filter((_, i) => ranking[i] === best);
}
