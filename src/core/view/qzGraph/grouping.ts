import { extend, feature } from '../../compose';
import { qzCell } from '../../model/qzCell';
import { qzGeometry } from '../../model/qzGeometry';
import { transaction } from '../../model/transaction';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { originOfChildren } from './canvasPlace';
import { qzGraph } from './qzGraph';

/** What the view shows of cells that have no place of their own, such as connected edges, in their parent's space. */
function shownBounds(graph: qzGraph, cells: qzCell[]): qzRectangle | null {
  const { scale, translate } = graph.getView();
  const bounds = graph.getView().getBounds(cells);
  if (!bounds) return null;
  const origin = originOfChildren(graph, graph.getModel().getParent(cells[0]));
  return new qzRectangle(
    bounds.x / scale - translate.x - origin.x,
    bounds.y / scale - translate.y - origin.y,
    bounds.width / scale,
    bounds.height / scale,
  );
}

/** True for a vertex that is placed at a share of its parent's size. */
const isFixedToParent = (graph: qzGraph, cell: qzCell): boolean =>
  graph.getModel().isVertex(cell) && graph.getCellGeometry(cell)?.relative === true;

/** Groups: cells that hold other cells. */
const grouping = feature<qzGraph>()({
  /** Puts cells into a group, by default the selected ones into a new group, and gives the group. */
  groupCells(group: qzCell | null = null, border = 0, cells: qzCell[] | null = null): qzCell {
    const model = this.getModel();
    const members = this.getCellsForGroup(qzUtils.sortCells([...(cells ?? this.getSelectionCells())], true));
    const outer = group ?? this.createGroupCell(members);
    const parent = model.getParent(members[0]);
    if (!parent) return outer;

    transaction(model, () => {
      if (!outer.getChildCount()) {
        const bounds = this.getBoundingBoxFromGeometry(members, true) ?? shownBounds(this, members);
        if (bounds) {
          const geometry = this.getCellGeometry(outer)?.clone() ?? new qzGeometry();
          const title = this.getActualStartSize(outer, true);
          geometry.setRect(
            bounds.x - border - title.x,
            bounds.y - border - title.y,
            bounds.width + 2 * border + title.x + title.width,
            bounds.height + 2 * border + title.y + title.height,
          );
          model.setGeometry(outer, geometry);
        }
      }
      // The group takes the place of its frontmost member.
      if (!model.contains(outer)) model.add(parent, outer, parent.getIndex(members[members.length - 1]) + 1);
      this.adoptCells(members, outer);
    });
    return outer;
  },

  /** A group has one parent: the cells that share the parent of the first one. */
  getCellsForGroup(cells: qzCell[]): qzCell[] {
    const model = this.getModel();
    const parent = model.getParent(cells[0]);
    return parent ? cells.filter(cell => model.getParent(cell) === parent) : [];
  },

  createGroupCell(_cells?: qzCell[]): qzCell {
    const group = new qzCell('');
    group.setVertex(true);
    group.setConnectable(false);
    return group;
  },

  /** Moves the children of groups out and removes the groups. Gives the children. */
  ungroupCells(cells: qzCell[] | null = null): qzCell[] {
    const groups = cells ?? this.getCellsForUngroup();
    if (groups.length === 0) return [];
    const model = this.getModel();
    const result: qzCell[] = [];
    transaction(model, () => {
      for (const group of groups) {
        const children = [...(model.getChildren(group) ?? [])];
        if (children.length === 0) continue;
        const parent = model.getParent(group);
        this.adoptCells(children, parent);
        for (const child of children) result.push(child);
      }
      this.removeCellsAfterUngroup(groups);
      this.fireEvent(new qzEventObject(qzEvent.UNGROUP_CELLS, 'cells', groups));
    });
    // Lines between a group and what is in it have gone with the group
    return result.filter(cell => model.contains(cell));
  },

  getEditableCells(cells: qzCell[]): qzCell[] {
    return cells.filter(cell => this.isCellEditable(cell));
  },

  getCellsForUngroup(): qzCell[] {
    const model = this.getModel();
    return this.getEditableCells(this.getSelectionCells()).filter(
      cell => model.isVertex(cell) && model.getChildCount(cell) > 0,
    );
  },

  removeCellsAfterUngroup(cells: qzCell[]): void {
    this.cellsRemoved(this.addAllEdges(cells));
  },

  /** Moves cells out of their parent, in front of it. Those directly in a layer stay. */
  removeCellsFromParent(cells: qzCell[] | null = null): qzCell[] {
    const model = this.getModel();
    const moved = model.getTopmostCells(cells ?? this.getSelectionCells());
    const byParent = new Map<qzCell, qzCell[]>();
    for (const cell of moved) {
      const parent = model.getParent(cell);
      if (!parent || model.isLayer(parent) || parent === model.getRoot()) continue;
      const siblings = byParent.get(parent);
      if (siblings) siblings.push(cell);
      else byParent.set(parent, [cell]);
    }
    transaction(model, () => {
      for (const [parent, children] of byParent) {
        let inner = parent;
        let outer = model.getParent(parent)!;
        while (!model.isLayer(outer) && !this.takesFromWithin(outer, children)) {
          inner = outer;
          outer = model.getParent(outer)!;
        }
        this.adoptCells(children, outer, outer.getIndex(inner) + 1);
      }
    });
    return moved;
  },

  /** Whether cells that leave something in a parent can lie in that. Otherwise they leave it, too. */
  takesFromWithin(_parent: qzCell, _cells: qzCell[]): boolean {
    return true;
  },

  /** Fits groups to their children. Pass parents before their children, since the last group is fitted first. */
  updateGroupBounds(
    cells: qzCell[] | null = null,
    border = 0,
    moveGroup = false,
    topBorder = 0,
    rightBorder = 0,
    bottomBorder = 0,
    leftBorder = 0,
  ): qzCell[] {
    const groups = cells ?? this.getSelectionCells();
    const model = this.getModel();
    transaction(model, () => {
      for (const group of [...groups].reverse()) {
        const geometry = this.getCellGeometry(group)?.clone();
        // What is fixed to the group's border follows that by itself, and hidden children move with the others
        const children = (model.getChildren(group) ?? []).filter(child => !isFixedToParent(this, child));
        const visible = children.filter(child => this.isCellVisible(child));
        const bounds = this.getBoundingBoxFromGeometry(visible, true);
        if (!geometry || !bounds || bounds.width <= 0 || bounds.height <= 0) continue;

        const title = this.getActualStartSize(group, true);
        const left = border + title.x + leftBorder;
        const top = border + title.y + topBorder;
        // A group that follows its children leaves them exactly where they are, also between whole units
        const round = (length: number): number => (moveGroup ? Math.round(length * 100) / 100 : Math.round(length));
        const { x, y } = geometry;
        if (moveGroup) {
          geometry.x = round(x + bounds.x - left);
          geometry.y = round(y + bounds.y - top);
        }
        geometry.width = round(bounds.width + left + border + rightBorder + title.width);
        geometry.height = round(bounds.height + top + border + bottomBorder + title.height);
        model.setGeometry(group, geometry);
        const [dx, dy] = moveGroup ? [x - geometry.x, y - geometry.y] : [left - bounds.x, top - bounds.y];
        this.moveCells(children, dx, dy);
      }
    });
    return groups;
  },

  /** The sum of the places of a cell's ancestors: where the space begins in which the cell is placed. */
  getOriginForCell(cell: qzCell): qzPoint {
    const model = this.getModel();
    const origin = new qzPoint();
    for (let parent = model.getParent(cell); parent; parent = model.getParent(parent)) {
      const geometry = this.getCellGeometry(parent);
      if (geometry && !geometry.relative) {
        origin.x += geometry.x;
        origin.y += geometry.y;
      }
    }
    return origin;
  },
});

type Grouping = typeof grouping;
declare module './qzGraph' {
  interface qzGraph extends Grouping {}
}
extend(qzGraph, grouping);
