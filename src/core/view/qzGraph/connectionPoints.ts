import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { qzConnectionConstraint } from '../../shape/qzConnectionConstraint';
import type { StyleMap } from '../../types';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import { qzGraph } from './qzGraph';

/** The style keys that pin an end of an edge. */
const KEYS = {
  source: {
    x: qzConstants.STYLE_EXIT_X,
    y: qzConstants.STYLE_EXIT_Y,
    dx: qzConstants.STYLE_EXIT_DX,
    dy: qzConstants.STYLE_EXIT_DY,
    perimeter: qzConstants.STYLE_EXIT_PERIMETER,
  },
  target: {
    x: qzConstants.STYLE_ENTRY_X,
    y: qzConstants.STYLE_ENTRY_Y,
    dx: qzConstants.STYLE_ENTRY_DX,
    dy: qzConstants.STYLE_ENTRY_DY,
    perimeter: qzConstants.STYLE_ENTRY_PERIMETER,
  },
};

/** Degrees by which a direction turns a shape. */
const TURNS: Record<string, number> = { north: 270, west: 180, south: 90 };

/** The fixed points of shapes at which edges end. */
const connectionPoints = feature<qzGraph>()({
  /** The points that a shape offers to edges; null when it has none of its own. */
  getAllConnectionConstraints(terminal: qzCellState | null, _source: boolean): qzConnectionConstraint[] | null {
    return terminal?.shape?.stencil?.constraints ?? null;
  },

  /** True for parts that edges only reach at their connection points. */
  hasPins(_state: qzCellState): boolean {
    return false;
  },

  /** How an end of an edge is pinned to its terminal. Without a point the end moves along the outline. */
  getConnectionConstraint(edge: qzCellState, _terminal: qzCellState | null, source: boolean): qzConnectionConstraint {
    const keys = source ? KEYS.source : KEYS.target;
    const { style } = edge;
    const x = Number.parseFloat(style[keys.x]);
    const y = Number.parseFloat(style[keys.y]);
    if (!Number.isFinite(x) || !Number.isFinite(y)) return new qzConnectionConstraint(null, false, null, 0, 0);
    const offset = (key: string): number => {
      const value = Number.parseFloat(style[key]);
      return Number.isFinite(value) ? value : 0;
    };
    return new qzConnectionConstraint(
      new qzPoint(x, y),
      Number(style[keys.perimeter] ?? 1) !== 0,
      null,
      offset(keys.dx),
      offset(keys.dy),
    );
  },

  /** Pins an end of an edge, or lets it go again with a constraint that has no point. */
  setConnectionConstraint(
    edge: qzCell,
    _terminal: qzCell | null,
    source: boolean,
    constraint: qzConnectionConstraint | null,
  ): void {
    if (!constraint) return;
    const keys = source ? KEYS.source : KEYS.target;
    const { point, perimeter, dx, dy } = constraint;
    transaction(this.getModel(), () => {
      this.setCellStyles(keys.x, point?.x, [edge]);
      this.setCellStyles(keys.y, point?.y, [edge]);
      this.setCellStyles(keys.dx, point && dx, [edge]);
      this.setCellStyles(keys.dy, point && dy, [edge]);
      // Projecting the point onto the outline is the default and never written.
      this.setCellStyles(keys.perimeter, point && !perimeter ? '0' : null, [edge]);
    });
  },

  /** Connects an end of an edge to a terminal, or lets it hang loose without one. */
  connectCell(
    edge: qzCell,
    terminal: qzCell | null,
    source: boolean,
    constraint: qzConnectionConstraint | null = null,
  ): qzCell {
    transaction(this.getModel(), () => {
      this.setConnectionConstraint(edge, terminal, source, constraint);
      this.getModel().setTerminal(edge, terminal, source);
    });
    return edge;
  },

  /** Where a connection point lies in the view. */
  getConnectionPoint(vertex: qzCellState | null, constraint: qzConnectionConstraint, round = true): qzPoint | null {
    if (!vertex || !constraint.point) return null;
    const view = this.getView();
    const { style } = vertex;
    const bounds = view.getPerimeterBounds(vertex);
    const centre = new qzPoint(bounds.getCenterX(), bounds.getCenterY());
    const direction = style[qzConstants.STYLE_DIRECTION];
    const turn = getTurn(style);
    if (turn === 90 || turn === 270) bounds.rotate90();

    const isFolded = this.isCellCollapsed(vertex.cell);
    const place = (share: number, offset: number | null, size: number): number => {
      const distance = share * size + (offset ?? 0) * view.scale;
      return isFolded && isBeyond(share, distance, size) ? size / 2 : distance;
    };
    let point: qzPoint | null = new qzPoint(
      bounds.x + place(constraint.point.x, constraint.dx, bounds.width),
      bounds.y + place(constraint.point.y, constraint.dy, bounds.height),
    );
    let rotation = Number(style[qzConstants.STYLE_ROTATION] ?? 0);

    if (constraint.perimeter) {
      if (turn !== 0) point = rotated(point, turn, centre);
      point = view.getPerimeterPoint(vertex, point, false);
    } else {
      rotation += turn;
      if (this.getModel().isVertex(vertex.cell)) {
        const isOn = (key: string): boolean => Number(style[key]) === 1;
        // Asked last, since shapes out of sight are made when they are asked for
        const isStencilOn = (key: string): boolean => isOn(key) && !!vertex.shape?.stencil;
        let flipH = isOn(qzConstants.STYLE_FLIPH) || isStencilOn(qzConstants.STYLE_STENCIL_FLIPH);
        let flipV = isOn(qzConstants.STYLE_FLIPV) || isStencilOn(qzConstants.STYLE_STENCIL_FLIPV);
        if (direction === qzConstants.DIRECTION_NORTH || direction === qzConstants.DIRECTION_SOUTH) {
          [flipH, flipV] = [flipV, flipH];
        }
        if (flipH) point.x = 2 * centre.x - point.x;
        if (flipV) point.y = 2 * centre.y - point.y;
      }
    }
    if (!point) return null;
    if (rotation !== 0) point = rotated(point, rotation, centre);
    if (round) {
      // Whole units of the diagram: whole pixels would lie beside the shape in an exported picture, or when it comes nearer.
      const { scale, translate } = view;
      // Halves go up, also where the scale has left them a trifle smaller.
      const toUnit = (length: number, origin: number): number =>
        (Math.round(length / scale - origin + 1e-6) + origin) * scale;
      point.x = toUnit(point.x, translate.x);
      point.y = toUnit(point.y, translate.y);
    }
    return point;
  },

  /** Pins an edge to the outline of a shape, where a line from its middle to a point of the view crosses it. */
  getOutlineConstraint(vertex: qzCellState, x: number, y: number): qzConnectionConstraint {
    const view = this.getView();
    const bounds = view.getPerimeterBounds(vertex);
    const centre = new qzPoint(bounds.getCenterX(), bounds.getCenterY());
    const turn = getTurn(vertex.style);
    const upright = rotated(new qzPoint(x, y), -Number(vertex.style[qzConstants.STYLE_ROTATION] ?? 0), centre);
    const point = rotated(view.getPerimeterPoint(vertex, upright, false) ?? upright, -turn, centre);
    if (turn === 90 || turn === 270) bounds.rotate90();
    const share = (distance: number, size: number): number =>
      size > 0 ? Math.min(1, Math.max(0, Math.round((distance / size) * 1000) / 1000)) : 0.5;
    const place = new qzPoint(share(point.x - bounds.x, bounds.width), share(point.y - bounds.y, bounds.height));
    return new qzConnectionConstraint(place, true, null, 0, 0);
  },

  /** True for an edge that begins and ends at the same visible cell. */
  isLoop(state: qzCellState): boolean {
    const source = state.getVisibleTerminalState(true);
    return source !== null && source === state.getVisibleTerminalState(false);
  },
});

/**
 * True for a place on the far side of a shape, seen from where its distance is counted: a folded one can be too small for
 * the pins that it has otherwise, and their lines would end in the air.
 */
const isBeyond = (share: number, distance: number, size: number): boolean =>
  (share < 1 && distance > size) || (share > 0 && distance < 0);

/** Degrees by which the direction of a shape turns its connection points. */
export function getTurn(style: StyleMap): number {
  const direction = style[qzConstants.STYLE_DIRECTION] ?? '';
  const turnsPoints = Number(style[qzConstants.STYLE_ANCHOR_POINT_DIRECTION] ?? 1) === 1;
  return turnsPoints && Object.hasOwn(TURNS, direction) ? TURNS[direction] : 0;
}

/** Quarter turns are exact, so that points on a side stay on it. */
const QUARTERS: Record<number, [number, number]> = { 90: [0, 1], 180: [-1, 0], 270: [0, -1] };

function rotated(point: qzPoint, degrees: number, centre: qzPoint): qzPoint {
  const angle = qzUtils.toRadians(degrees);
  const [cos, sin] = QUARTERS[degrees] ?? [Math.cos(angle), Math.sin(angle)];
  return qzUtils.getRotatedPoint(point, cos, sin, centre);
}

type ConnectionPoints = typeof connectionPoints;
declare module './qzGraph' {
  interface qzGraph extends ConnectionPoints {}
}
extend(qzGraph, connectionPoints);
