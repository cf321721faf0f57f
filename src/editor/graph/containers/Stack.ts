import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import { qzUtils } from '../../../core/util/qzUtils';
import { getFreeRoom } from '../arranging/freeRoom';
import { axes, getAxisOf, getLanes, isAttached, isEmptyPool, isOpenLane, type Side } from '../arranging/lanes';
import { getStackLayout } from '../arranging/layouts';
import { moveBorder } from '../arranging/poolBorders';
import type { Graph } from '../Graph';
import { Arranged } from './Arranged';
import type { Step } from './Container';
import { setDepth, type TitleSide } from './titles';
import { countBefore, putBehind } from './turns';

/** What rows that lie side by side, or below each other, have in common with their list. */
const acrossRow = { place: 'y', size: 'height', margins: ['marginTop', 'marginBottom'] } as const;
const acrossColumn = { place: 'x', size: 'width', margins: ['marginLeft', 'marginRight'] } as const;

/** Tables and lists have a title like lanes, but only a pool holds what has titles of its own. */
const canBeLane = (graph: Graph, cell: qzCell): boolean => {
  if (!graph.isSwimlane(cell) || graph.isTable(cell)) return false;
  const contents = cell.children ?? [];
  return !graph.isStack(cell) || contents.length === 0 || contents.some(child => graph.isSwimlane(child));
};

/** How much wider a pool has to become for what is in these lanes, which will lie among its own. */
function getMissingRoom(graph: Graph, pool: qzCell, side: Side, lanes: qzCell[]): number {
  const { place, size } = getAxisOf(side);
  const title = graph.getActualStartSize(pool, true);
  const room = pool.geometry![size] - title[place] - title[size];
  const needed = lanes.map(lane => lane.geometry![size] - getFreeRoom(graph, lane, side));
  return Math.max(0, ...needed) - room;
}

/** Lists, such as classes, with their rows, and pools with their lanes. */
export class Stack extends Arranged {
  override get isDivided(): boolean {
    return true;
  }

  override receive(cells: qzCell[]): qzCell[] {
    const { graph, cell: stack } = this;
    // Tasks aren't lanes: they would be as long as the pool
    const isUndivided = isEmptyPool(graph, stack) && !cells.some(cell => graph.isSwimlane(cell));
    if (isUndivided) graph.setCellStyles('childLayout', null, [stack]);
    return cells;
  }

  /** True for a free lane or row that fits among those that are here, such as a copy of one of them. */
  override takesBeside(cell: qzCell, piece: qzCell): boolean {
    const { graph } = this;
    if (!graph.model.isVertex(piece) || graph.isCellLocked(piece)) return false;
    const [own, other] = [graph.getCellGeometry(cell), graph.getCellGeometry(piece)];
    if (!own || !other || graph.asContainer(cell).isArranged) return false;
    const areLanes = graph.isSwimlane(cell) && graph.isSwimlane(piece);
    if (!areLanes && graph.model.getStyle(cell) !== graph.model.getStyle(piece)) return false;
    return own.width === other.width || own.height === other.height;
  }

  /** Lanes that are dropped on another lane go beside it. Only one that is a pool itself takes them, below its title. */
  override passOnFrom(lane: qzCell, cells: qzCell[], x: number, y: number): qzCell | null {
    const { graph } = this;
    const isLane = (cell: qzCell): boolean =>
      graph.isSwimlane(cell) && (graph.isStackChild(cell) || this.isAsLongAsLanes(cell));
    if (!graph.isSwimlane(lane) || !cells.every(isLane)) return null;
    return graph.isStack(lane) && graph.hitsSwimlaneContent(lane, x, y) ? null : this.cell;
  }

  /** True for a free lane that was one of this pool, or could be: there is no room for it within another one. */
  private isAsLongAsLanes(cell: qzCell): boolean {
    const { graph } = this;
    const lanes = getLanes(graph, this.cell);
    if (!lanes || !cell.geometry || !canBeLane(graph, cell)) return false;
    const { size } = axes.find(other => other !== lanes.axis)!;
    return cell.geometry[size] >= lanes.cells[0].geometry![size];
  }

  /** What is dropped on the title of a pool goes into the lane beside the pointer, unless it can be a lane itself. */
  override passOn(cells: qzCell[], x: number, y: number): qzCell | null {
    const { graph } = this;
    const lanes = getLanes(graph, this.cell)?.cells ?? [];
    if (cells.some(cell => canBeLane(graph, cell)) || !lanes.every(lane => graph.isContainer(lane))) return null;
    const getDistance = (lane: qzCell): number => {
      const state = graph.view.getState(lane);
      const box = state && qzUtils.getBoundingBox(state, graph.getCellRotation(lane));
      if (!box) return Number.POSITIVE_INFINITY;
      return Math.hypot(Math.max(box.x - x, 0, x - box.x - box.width), Math.max(box.y - y, 0, y - box.y - box.height));
    };
    const open = lanes.filter(lane => isOpenLane(graph, lane));
    return (open.length > 0 ? open : lanes).toSorted((a, b) => getDistance(a) - getDistance(b))[0] ?? null;
  }

  override getNextPiece(lane: qzCell, step: Step): qzCell | null {
    const lanes = getLanes(this.graph, this.cell);
    const distance = lanes && step[lanes.axis.place];
    return distance && lanes.cells.includes(lane) ? (lanes.cells[lanes.cells.indexOf(lane) + distance] ?? null) : null;
  }

  override shiftPieces(moved: ReadonlySet<qzCell>, step: Step): boolean {
    const { graph, cell } = this;
    const layout = getStackLayout(graph, cell);
    if (!layout || layout.allowGaps) return false;
    const distance = step[layout.horizontal ? 'x' : 'y'];
    const pieces = layout.getLayoutCells(cell).filter(piece => !isAttached(piece));
    if (distance === 0 || ![...moved].every(piece => pieces.includes(piece))) return distance === 0;
    const others = pieces.filter(piece => !moved.has(piece));
    const inOrder = pieces.filter(piece => moved.has(piece));
    putBehind(graph.model, inOrder, others, countBefore(pieces, moved, distance));
    return true;
  }

  /** Only rows that look like those of the list go into it, below the selected one. */
  override takePasted(cells: qzCell[], selected: qzCell): qzCell[] | null {
    const { graph, cell: list } = this;
    if (graph.isCellLocked(list) || graph.isCellCollapsed(list)) return null;
    const styles = new Set(graph.model.getChildCells(list, true).map(row => row.style));
    if (!cells.every(cell => styles.has(cell.style))) return null;
    graph.cellsAdded(cells, list, list === selected ? list.getChildCount() : list.getIndex(selected) + 1);
    return cells;
  }

  /** Copied rows and lanes follow the last one of their originals, since their order is where they stand. */
  protected override findPlaceOfCopies(originals: Iterable<qzCell>): number | null {
    return Math.max(...Array.from(originals, cell => this.cell.getIndex(cell))) + 1;
  }

  /** Lanes that come into a pool bring the room along that their contents need. */
  override entered(cells: qzCell[]): void {
    const { graph, cell: pool } = this;
    const lanes = cells.filter(cell => !isAttached(cell) && isOpenLane(graph, cell));
    const axis = lanes.length > 0 && getLanes(graph, pool)?.axis;
    if (!axis) return;
    const side = axes.find(other => other !== axis)!.end;
    const missing = getMissingRoom(graph, pool, side, lanes);
    if (missing > 0) moveBorder(graph, pool, side, missing);
  }

  /** A list becomes as wide, or as high, as a row that gets another size. The borders of pools move by their own rule. */
  override pieceResized(row: qzCell, former: FormerCells): void {
    const { graph, cell: list } = this;
    const layout = isAttached(row) ? null : getStackLayout(graph, list);
    if (!layout || getLanes(graph, list) || graph.getCellStyle(row)['childLayout'] != null) return;
    const { place, size, margins } = layout.horizontal ? acrossRow : acrossColumn;
    const getScale = (cell: qzCell): number => cell.geometry![size] / former.getGeometry(cell)![size];
    // Lists in a group are scaled as a whole
    if (getScale(row) === 1 || Math.abs(getScale(row) - getScale(list)) < 0.001) return;
    const title = graph.getActualStartSize(list, true);
    const around = title[place] + title[size] + 2 * layout.border + layout[margins[0]] + layout[margins[1]];
    graph.model.setGeometry(list, Object.assign(list.geometry!.clone(), { [size]: row.geometry![size] + around }));
  }

  /** True for classes and other lists, whose rows stand below the title. */
  override isBesideTitle(side: TitleSide): boolean {
    return getStackLayout(this.graph, this.cell)?.horizontal === (side === 'left');
  }

  override deepenTitle(side: TitleSide, depth: number, growth: number): void {
    if (!this.isBesideTitle(side)) {
      super.deepenTitle(side, depth, growth);
      return;
    }
    setDepth(this.graph, [this.cell], depth);
    const bounds = this.cell.geometry!.clone();
    bounds[getAxisOf(side).size] += growth;
    this.graph.model.setGeometry(this.cell, bounds);
  }
}
