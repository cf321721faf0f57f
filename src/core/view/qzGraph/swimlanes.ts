import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { StyleMap } from '../../types';
import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { readNumber } from '../../util/readNumber';
import { qzGraph } from './qzGraph';

/** The sides of a cell in clockwise order. */
const SIDES = [
  qzConstants.DIRECTION_NORTH,
  qzConstants.DIRECTION_EAST,
  qzConstants.DIRECTION_SOUTH,
  qzConstants.DIRECTION_WEST,
];

/** Quarter turns that a direction adds to the side of the title. */
const TURNS: Record<string, number> = { east: 0, south: 1, west: 2, north: -1 };

/** Containers with a title along one side. */
const swimlanes = feature<qzGraph>()({
  isSwimlane(cell: qzCell | null, ignoreState?: boolean): boolean {
    const model = this.getModel();
    if (!cell || !model.isVertex(cell) || model.getParent(cell) === model.getRoot()) return false;
    return this.getCurrentCellStyle(cell, ignoreState).shape === qzConstants.SHAPE_SWIMLANE;
  },

  /** The size of the title before direction and flips turn it: the height when it runs across, else the width. */
  getStartSize(swimlane: qzCell, ignoreState?: boolean): qzRectangle {
    const style = this.getCurrentCellStyle(swimlane, ignoreState);
    const size = readNumber(style, qzConstants.STYLE_STARTSIZE, qzConstants.DEFAULT_STARTSIZE);
    return Number(style.horizontal ?? 1) ? new qzRectangle(0, 0, 0, size) : new qzRectangle(0, 0, size, 0);
  },

  /** The side on which the title lies. */
  getSwimlaneDirection(style: StyleMap): string {
    const flipH = Number(style.flipH) === 1;
    const flipV = Number(style.flipV) === 1;
    const direction = style.direction ?? qzConstants.DIRECTION_EAST;
    let side = Number(style.horizontal ?? 1) ? 0 : 3;
    if (Object.hasOwn(TURNS, direction)) side += TURNS[direction];
    const acrossWidth = qzUtils.mod(side, 2) === 1;
    if (acrossWidth ? flipH : flipV) side += 2;
    return SIDES[qzUtils.mod(side, 4)];
  },

  /** The title as the space that it takes on the left (x), top (y), right (width) and bottom (height). */
  getActualStartSize(swimlane: qzCell, ignoreState?: boolean): qzRectangle {
    const title = new qzRectangle();
    if (!this.isSwimlane(swimlane, ignoreState)) return title;
    const style = this.getCurrentCellStyle(swimlane, ignoreState);
    const size = Math.trunc(readNumber(style, qzConstants.STYLE_STARTSIZE, qzConstants.DEFAULT_STARTSIZE));
    const side = this.getSwimlaneDirection(style);
    if (side === qzConstants.DIRECTION_NORTH) title.y = size;
    else if (side === qzConstants.DIRECTION_WEST) title.x = size;
    else if (side === qzConstants.DIRECTION_SOUTH) title.height = size;
    else title.width = size;
    return title;
  },

  /** The innermost visible swimlane at a point of the view. */
  getSwimlaneAt(x: number, y: number, parent?: qzCell | null): qzCell | null {
    const model = this.getModel();
    for (const child of model.getChildren(parent ?? this.getCurrentRoot() ?? model.getRoot()) ?? []) {
      const inner = this.getSwimlaneAt(x, y, child);
      if (inner) return inner;
      const state = this.isCellVisible(child) && this.isSwimlane(child) ? this.getView().getState(child) : null;
      if (state && this.intersects(state, x, y)) return child;
    }
    return null;
  },

  /** The cell itself or its nearest ancestor that is a swimlane. */
  getSwimlane(cell: qzCell | null): qzCell | null {
    let candidate = cell;
    while (candidate && !this.isSwimlane(candidate)) candidate = this.getModel().getParent(candidate);
    return candidate;
  },
});

type Swimlanes = typeof swimlanes;
declare module './qzGraph' {
  interface qzGraph extends Swimlanes {}
}
extend(qzGraph, swimlanes);
