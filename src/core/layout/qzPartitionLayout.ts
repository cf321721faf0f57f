/*
 * Gives the children of a cell equal shares of its area, in a row or in a column. `execute` and
 * `moveCell` both take the children from `getPartedCells` and the shares from `getParts`, where
 * the part at an index belongs to the cell at that index. `moveCell` only works out which parts
 * the pointer has passed and leaves the reordering to `moveInOrder`.
 */
import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzRectangle } from '../util/qzRectangle';
import type { qzGraph } from '../view/qzGraph';
import { moveInOrder, toChildSpace } from './dropOrder';
import { qzGraphLayout } from './qzGraphLayout';

/** Divides the area of a cell into equal parts, one for each child. */
export class qzPartitionLayout extends qzGraphLayout {
  /** The parts lie side by side instead of one below the other. */
  horizontal = true;
  spacing = 0;
  /** Free space along the edge of the parent. */
  border = 0;
  /** The children fill their parts. */
  resizeVertices = true;

  constructor(graph: qzGraph, horizontal?: boolean | null, spacing = 0, border = 0) {
    // Null counts as not given, which a default value of the parameter would not cover.
    horizontal ??= true;
    super(graph);
    this.horizontal = horizontal;
    this.spacing = spacing;
    this.border = border;
  }

  isHorizontal(): boolean {
    return this.horizontal;
  }

  override execute(parent: qzCell): void {
    const cells = this.getPartedCells(parent);
    transaction(this.graph.getModel(), () => {
      this.getParts(parent, cells).forEach(({ x, y, width, height }, i) => {
        this.setVertexBounds(cells[i], this.resizeVertices ? { x, y, width, height } : { x, y });
      });
    });
  }

  override moveCell(cell: qzCell, x: number, y: number): void {
    const parent = this.graph.getModel().getParent(cell);
    if (!parent) return;
    const cells = this.getPartedCells(parent);
    const parts = this.getParts(parent, cells);
    const pointer = toChildSpace(this.graph, parent, x, y);
    // The sum is NaN as soon as one coordinate is. Without a position the order stays as it is.
    if (Number.isNaN(pointer.x + pointer.y)) return;
    // A part counts as passed from its centre on. With parts from 0 to 50 and 50 to 100, a pointer
    // at 74 has passed the first, and at 75 both.
    const isPassed = (part: qzRectangle): boolean =>
      this.isHorizontal() ? part.getCenterX() <= pointer.x : part.getCenterY() <= pointer.y;
    const passed = new Set(cells.filter((_, i) => isPassed(parts[i])));
    moveInOrder(this.graph, cell, cells, this.isHorizontal() ? 'x' : 'y', sibling => passed.has(sibling));
  }

  /**
   * Children without a geometry or with a relative one get no part and leave no gap.
   */
  private getPartedCells(parent: qzCell): qzCell[] {
    return (this.graph.getModel().getChildren(parent) ?? []).filter(
      child =>
        !this.isVertexIgnored(child) &&
        this.isVertexMovable(child) &&
        this.graph.getCellGeometry(child)?.relative === false,
    );
  }

  private getParts(parent: qzCell, cells: qzCell[]): qzRectangle[] {
    const area = this.getArea(parent, cells);
    if (!area) return [];
    const { spacing } = this;
    const gaps = (cells.length - 1) * spacing;
    if (this.isHorizontal()) {
      // An area 100 wide with three cells and a spacing of 5 gives parts of 30 at 0, 35 and 70. If
      // the gaps alone exceed the area, the parts have no width. Without cells the division is
      // meaningless, but nothing uses its result.
      const width = Math.max(0, (area.width - gaps) / cells.length);
      return cells.map((_, i) => new qzRectangle(area.x + i * (width + spacing), area.y, width, area.height));
    }
    const height = Math.max(0, (area.height - gaps) / cells.length);
    return cells.map((_, i) => new qzRectangle(area.x, area.y + i * (height + spacing), area.width, height));
  }

  /** A layer has no size of its own: there the children share the area that they take already. */
  private getArea(parent: qzCell, cells: qzCell[]): qzRectangle | null {
    // `title` holds insets: x and y at the left and top, width and height at the right and bottom.
    // A parent of 200 by 100 with 30 at the top and a border of 10 leaves 180 by 50, starting at
    // 10, 40. Border and insets do not apply to a layer.
    const geometry = this.graph.getCellGeometry(parent);
    if (!geometry) return this.graph.getBoundingBoxFromGeometry(cells);
    const title = this.graph.getActualStartSize(parent, true);
    return new qzRectangle(
      title.x + this.border,
      title.y + this.border,
      Math.max(0, geometry.width - title.x - title.width - 2 * this.border),
      Math.max(0, geometry.height - title.y - title.height - 2 * this.border),
    );
  }
}
