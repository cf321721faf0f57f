import { extend, feature } from '../../compose';
import { turnShift } from '../../layout/turnedContent';
import type { qzCell } from '../../model/qzCell';
import type { qzGeometry } from '../../model/qzGeometry';
import { transaction } from '../../model/transaction';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import { qzGraph } from './qzGraph';

/** Moving cells, alone or into another parent, and copying them by moving. */
const moving = feature<qzGraph>()({
  getMovableCells(cells: qzCell[]): qzCell[] {
    return this.getModel().filterCells(cells, cell => this.isCellMovable(cell));
  },

  /**
   * Moves cells, or moved copies of them with `clone`, and gives these. With a target, they become its children and
   * keep their place on the canvas; copies without one go to the current layer. `mapping` takes the copies.
   */
  moveCells(
    cells: qzCell[],
    dx = 0,
    dy = 0,
    clone = false,
    target: qzCell | null = null,
    evt: Event | null = null,
    mapping: Record<string, qzCell> | null = null,
  ): qzCell[] {
    if (!cells || (!dx && !dy && !clone && !target)) return cells;
    const model = this.getModel();
    let moved = model.getTopmostCells(cells);

    transaction(model, () => {
      // Copies that stay beside their originals keep their place relative to the parent.
      const beside = clone && target !== null && moved.every(cell => model.getParent(cell) === target);
      if (clone) {
        moved = this.cloneCells(moved, this.isCloneInvalidEdges(), mapping, beside).filter(cell => cell !== null);
      }
      const parent = target ?? (clone ? this.getDefaultParent() : null);
      const entering = parent ? moved.filter(cell => model.getParent(cell) !== parent) : [];
      if (parent) this.cellsAdded(entering, parent, model.getChildCount(parent), null, null, !beside);

      const tornOff = !clone && this.isTearingOff(moved, evt);
      const extendParents =
        entering.length > 0 ? this.isExtendParentsOnAdd(entering[0]) : this.isExtendParentsOnMove(moved[0]);
      const way = this.limitMove(moved, dx, dy, entering, extendParents);
      this.cellsMoved(moved, way.x, way.y, tornOff, true, extendParents);
      this.fireEvent(
        new qzEventObject(
          qzEvent.MOVE_CELLS,
          'cells',
          moved,
          'dx',
          dx,
          'dy',
          dy,
          'clone',
          clone,
          'target',
          target,
          'event',
          evt,
        ),
      );
    });
    return moved;
  },

  /**
   * How far cells go that are moved together: where the first of them reaches the border of its parent, all stop, and keep
   * the places that they have to each other. Those that enter a parent come to lie in it. Parents may grow with `extend`.
   */
  limitMove(cells: qzCell[], dx: number, dy: number, entering: qzCell[] = [], extend = false): qzPoint {
    const way = new qzPoint(dx, dy);
    const rooms = cells.flatMap(cell => {
      const room = this.getCellGeometry(cell)?.relative ? null : this.findRoomInParent(cell);
      return room ? [{ ...room, cell }] : [];
    });
    const rotation = rooms[0]?.rotation;
    if (rooms.length === 0 || rooms.some(room => room.rotation !== rotation)) return way;

    const arriving = new Set(entering);
    const low = { x: Number.NEGATIVE_INFINITY, y: Number.NEGATIVE_INFINITY };
    const high = { x: Number.POSITIVE_INFINITY, y: Number.POSITIVE_INFINITY };
    for (const { cell, box, left, top, right, bottom } of rooms) {
      // What already sticks out there is brought back alone.
      const isHeld = (distance: number): boolean => arriving.has(cell) || distance > -1;
      const isGrowing = extend && this.isExtendParent(cell);
      const beyond = { x: right - box.x - box.width, y: bottom - box.y - box.height };
      if (isHeld(box.x - left)) low.x = Math.max(low.x, left - box.x);
      if (isHeld(box.y - top)) low.y = Math.max(low.y, top - box.y);
      if (!isGrowing && isHeld(beyond.x)) high.x = Math.min(high.x, beyond.x);
      if (!isGrowing && isHeld(beyond.y)) high.y = Math.min(high.y, beyond.y);
    }
    const wanted = turnShift(dx, dy, -rotation);
    const x = Math.max(low.x, Math.min(wanted.x, high.x));
    const y = Math.max(low.y, Math.min(wanted.y, high.y));
    return x === wanted.x && y === wanted.y ? way : turnShift(x, y, rotation);
  },

  /** Edges that the user drags by themselves come off their terminals. */
  isTearingOff(cells: qzCell[], evt: Event | null): boolean {
    return evt !== null && this.allowDanglingEdges && cells.every(cell => this.getModel().isEdge(cell));
  },

  /** Puts moved copies into the target, by default the current layer. Gives the copies. */
  importCells(
    cells: qzCell[],
    dx = 0,
    dy = 0,
    target: qzCell | null = null,
    evt: Event | null = null,
    mapping: Record<string, qzCell> | null = null,
  ): qzCell[] {
    return this.moveCells(cells, dx, dy, true, target, evt, mapping);
  },

  /**
   * Moves cells within their parents. `disconnect` takes edges off their terminals, `constrain` keeps the cells inside
   * their parents, and `extend` lets the parents grow first.
   */
  cellsMoved(
    cells: qzCell[] | null,
    dx: number,
    dy: number,
    disconnect = false,
    constrain = false,
    extend = false,
  ): void {
    if (!cells?.length) return;
    const model = this.getModel();
    transaction(model, () => {
      if (dx || dy) {
        for (const cell of cells) {
          if (disconnect && model.isEdge(cell)) {
            if (model.getTerminal(cell, true)) this.disconnectEnd(cell, true);
            if (model.getTerminal(cell, false)) this.disconnectEnd(cell, false);
          }
          this.translateCell(cell, dx, dy);
        }
        this.bendsMoved(cells, dx, dy);
      }
      if (extend) this.extendParentsOf(cells);
      if (constrain) for (const cell of cells) this.constrainChild(cell, false);
      this.fireEvent(
        new qzEventObject(qzEvent.CELLS_MOVED, 'cells', cells, 'dx', dx, 'dy', dy, 'disconnect', disconnect),
      );
    });
  },

  /** Moves a cell. A layer has no place of its own: what it holds moves. */
  translateCell(cell: qzCell, dx: number, dy: number): void {
    const model = this.getModel();
    const geometry = this.getCellGeometry(cell)?.clone();
    if (geometry) {
      const rotation = geometry.relative ? Number(this.getCurrentCellStyle(model.getParent(cell)).rotation ?? 0) : 0;
      if (rotation && model.isVertex(cell) && model.isVertex(model.getParent(cell))) {
        // The parent turns what is placed relative to it.
        const angle = -qzUtils.toRadians(rotation);
        const turned = qzUtils.getRotatedPoint(new qzPoint(dx, dy), Math.cos(angle), Math.sin(angle));
        this.shiftGeometry(geometry, turned.x, turned.y);
      } else if (model.isEdge(cell)) {
        geometry.translate(dx, dy);
      } else {
        this.shiftGeometry(geometry, dx, dy);
      }
      model.setGeometry(cell, geometry);
    } else if (!model.isVertex(cell) && !model.isEdge(cell)) {
      for (const child of model.getChildren(cell) ?? []) this.translateCell(child, dx, dy);
    }
  },

  /** Moves the geometry of a vertex. One placed relative to its parent keeps its share and moves by its offset. */
  shiftGeometry(geometry: qzGeometry, dx: number, dy: number): void {
    if (geometry.relative) {
      geometry.offset = new qzPoint((geometry.offset?.x ?? 0) + dx, (geometry.offset?.y ?? 0) + dy);
    } else {
      geometry.translate(dx, dy);
    }
  },

  /** An edge outside the moved cells whose two terminals both moved takes its control points along. */
  bendsMoved(cells: qzCell[], dx: number, dy: number): void {
    const model = this.getModel();
    const moved = new Set<qzCell>();
    for (const cell of cells) for (const inner of model.getDescendants(cell)) moved.add(inner);
    for (const edge of this.getAllEdges(cells)) {
      const geometry = moved.has(edge) ? null : this.getCellGeometry(edge);
      const source = model.getTerminal(edge, true);
      const target = model.getTerminal(edge, false);
      if (!geometry?.points?.length || !source || !target || !moved.has(source) || !moved.has(target)) continue;
      const shifted = geometry.clone();
      shifted.translate(dx, dy);
      model.setGeometry(edge, shifted);
    }
  },
});

type Moving = typeof moving;
declare module './qzGraph' {
  interface qzGraph extends Moving {}
}
extend(qzGraph, moving);
