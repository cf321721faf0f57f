import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzConnectionConstraint } from '../../../core/shape/qzConnectionConstraint';
import { qzRectangleShape } from '../../../core/shape/qzRectangleShape';
import { qzPoint } from '../../../core/util/qzPoint';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzCellState } from '../../../core/view/qzCellState';
import { getStackLayout } from '../arranging/layouts';
import { Graph } from '../Graph';

/**
 * The connection points of a style: a list of [x, y, perimeter, dx, dy], of which the last three can be left out.
 * What comes after an entry that can't be read is ignored.
 */
const parseConnectionPoints = (text: string): qzConnectionConstraint[] => {
  const constraints: qzConnectionConstraint[] = [];
  try {
    for (const [x, y, perimeter = 1, dx = 0, dy = 0] of JSON.parse(text)) {
      if (![x, y].every(Number.isFinite)) break;
      const offsets = [dx, dy].map(offset => Number(offset) || 0);
      const isOnPerimeter = String(perimeter) !== '0';
      constraints.push(new qzConnectionConstraint(new qzPoint(x, y), isOnPerimeter, null, offsets[0], offsets[1]));
    }
  } catch {
    // Diagrams come from everywhere: a faulty list leaves the points before the fault.
  }
  return constraints;
};

/** What cells allow because of their style and of where they are: in tables, in stacks, in groups. */
const structureRules = feature<Graph>()({
  getCellsForGroup(cells: qzCell[]): qzCell[] {
    return super.getCellsForGroup(cells).filter((cell: qzCell) => !this.isTablePart(cell));
  },

  getCellsForUngroup(): qzCell[] {
    return super.getCellsForUngroup().filter((cell: qzCell) => this.canUngroup(cell));
  },

  /** Tables stay whole, and so do lanes with steps: in the pool itself, these would become lanes of their own. */
  canUngroup(cell: qzCell): boolean {
    const isDivided = cell.children?.some(child => this.isSwimlane(child)) ?? false;
    return !this.getTableOf(cell) && (isDivided || !this.isSwimlane(cell) || !this.isStackChild(cell));
  },

  /** Steps that leave their lane or their cell of a table are no lanes or cells themselves. */
  takesFromWithin(parent: qzCell, cells: qzCell[]): boolean {
    const areLanes = this.isStack(parent) && cells.every(cell => cell.edge || this.isSwimlane(cell));
    return areLanes || !this.asContainer(parent).isDivided;
  },

  /** Containers can say whether they grow with what is in them. Tables never do, since their layout sizes the rows. */
  isExtendParent(cell: qzCell): boolean {
    const { expand } = this.getCurrentCellStyle(this.model.getParent(cell));
    return expand == null ? super.isExtendParent(cell) && !this.isTableRow(cell) : Number(expand) !== 0;
  },

  /** A stack finds its size by itself, once it has put the new cell into its place. */
  isExtendParentsOnAdd(cell?: qzCell | null): boolean {
    const parent = this.model.getParent(cell);
    const hasLayout = parent && this.getCurrentCellStyle(parent)['childLayout'] != null;
    return super.isExtendParentsOnAdd(cell) && !(hasLayout && getStackLayout(this, parent));
  },

  /** A little more than the label needs. */
  getPreferredSizeForCell(
    cell: qzCell | null,
    textWidth: number | null = null,
    gridEnabled?: boolean,
  ): qzRectangle | null {
    const isSnapped = gridEnabled ?? this.gridEnabled;
    const size = super.getPreferredSizeForCell(cell, textWidth, isSnapped);
    if (!size) return null;
    size.width += 10;
    size.height += 4;
    if (isSnapped) {
      size.width = this.snap(size.width);
      size.height = this.snap(size.height);
    }
    return size;
  },

  isCellResizable(cell: qzCell): boolean {
    if (this.isTablePart(cell)) return false;
    const style = this.getCurrentCellStyle(cell);
    return super.isCellResizable(cell) || (Number(style['resizable'] ?? 1) !== 0 && style['whiteSpace'] === 'wrap');
  },

  isCellConnectable(cell: qzCell | null | undefined): boolean {
    if (!super.isCellConnectable(cell)) return false;
    const { connectable, portConstraint, points } = this.getCurrentCellStyle(cell!);
    if (Number(connectable ?? 1) === 0) return false;
    // Lines to the text of an entity would run through its title
    return portConstraint != null || points != null || !this.isPart(cell) || !this.isStackChild(cell);
  },

  /** The points of the cell's style, else those of its shape. */
  getAllConnectionConstraints(terminal: qzCellState | null, _source: boolean): qzConnectionConstraint[] | null {
    if (!terminal) return null;
    const { points } = terminal.style;
    if (points != null) return parseConnectionPoints(String(points));
    const { shape } = terminal;
    if (!shape?.bounds) return null;
    const size = [shape.bounds.width / shape.scale, shape.bounds.height / shape.scale];
    if (shape.direction === 'north' || shape.direction === 'south') size.reverse();
    const own = shape.getConstraints(terminal.style, size[0], size[1]);
    if (own || !shape.stencil) return own ?? shape.constraints ?? null;
    // Many icons bring no points: their lines would all meet in the middle. Drawings of the user's own have none.
    const isIcon = !String(terminal.style.shape).startsWith('stencil(');
    return shape.stencil.constraints ?? (isIcon ? qzRectangleShape.prototype.constraints : null) ?? null;
  },
});

type StructureRules = typeof structureRules;
declare module '../Graph' {
  interface Graph extends StructureRules {
    getCellsForGroup: StructureRules['getCellsForGroup'];
    getCellsForUngroup: StructureRules['getCellsForUngroup'];
    takesFromWithin: StructureRules['takesFromWithin'];
    isExtendParent: StructureRules['isExtendParent'];
    isExtendParentsOnAdd: StructureRules['isExtendParentsOnAdd'];
    getPreferredSizeForCell: StructureRules['getPreferredSizeForCell'];
    isCellResizable: StructureRules['isCellResizable'];
    isCellConnectable: StructureRules['isCellConnectable'];
    getAllConnectionConstraints: StructureRules['getAllConnectionConstraints'];
  }
}
extend(Graph, structureRules);
