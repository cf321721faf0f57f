import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { qzConnectionConstraint } from '../../shape/qzConnectionConstraint';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../../view/qzCellState';
import { qzEdgeHandler } from './qzEdgeHandler';

const round = (value: number): number => Math.round(value * 10) / 10;

/** Changes of the edge, each one undoable step. */
const editing = feature<qzEdgeHandler>()({
  /** A place on the screen in the coordinates of the edge's parent. */
  toModel({ x, y }: { x: number; y: number }): qzPoint {
    const { scale, translate } = this.graph.view;
    const { origin } = this.state;
    return new qzPoint(round(x / scale - translate.x - origin.x), round(y / scale - translate.y - origin.y));
  },

  roundLength(length: number): number {
    return Math.round(length);
  },

  /** Connects an end to a cell, at the connection point that is in focus or else floating on the outline. */
  connect(edge: qzCell, terminal: qzCell, isSource: boolean, _isClone: boolean, _me: qzMouseEvent): qzCell {
    const { graph } = this;
    transaction(graph.getModel(), () => {
      const constraint = this.constraintHandler?.currentConstraint ?? new qzConnectionConstraint();
      graph.connectCell(edge, terminal, isSource, constraint);
    });
    return edge;
  },

  /** Lets an end hang loose at a place on the screen. */
  changeTerminalPoint(edge: qzCell, point: qzPoint, isSource: boolean): void {
    const { graph } = this;
    const model = graph.getModel();
    const end = this.toModel(point);
    transaction(model, () => {
      const geometry = graph.getCellGeometry(edge)?.clone();
      if (geometry) {
        geometry.setTerminalPoint(end, isSource);
        model.setGeometry(edge, geometry);
      }
      if (model.getTerminal(edge, isSource)) graph.connectCell(edge, null, isSource, new qzConnectionConstraint());
    });
  },

  changePoints(edge: qzCell, points: qzPoint[] | null): void {
    const { graph } = this;
    const geometry = graph.getCellGeometry(edge)?.clone();
    if (!geometry || qzUtils.equalPoints(geometry.points ?? [], points ?? [])) return;
    geometry.points = points?.length ? points : null;
    transaction(graph.getModel(), () => {
      graph.getModel().setGeometry(edge, geometry);
      graph.setCellStyles(qzConstants.STYLE_ARRANGED_BENDS, null, [edge]);
    });
  },

  /** Adds a waypoint where an event happened. */
  addPoint(state: qzCellState, event: any): void {
    const { x, y } = this.graph.getPointForEvent(event);
    this.addPointAt(state, round(x - state.origin.x), round(y - state.origin.y));
  },

  /** The same for a position in the coordinates of the edge's parent. */
  addPointAt(state: qzCellState, x: number, y: number): void {
    const { graph } = this;
    const point = new qzPoint(x, y);
    const onScreen = graph.view.transformControlPoint(state, point);
    const points = [...(graph.getCellGeometry(state.cell)?.points ?? [])];
    points.splice(graph.countPointsBefore(state.cell, onScreen.x, onScreen.y), 0, point);
    this.changePoints(state.cell, points);
  },

  /** Removes a waypoint by its position in `bends`; the ends stay. */
  removePoint(state: qzCellState, index: number): void {
    const points = this.graph.getCellGeometry(state.cell)?.points ?? [];
    if (index > 0 && index <= points.length) this.changePoints(state.cell, points.toSpliced(index - 1, 1));
  },

  /** The control points with a waypoint or a virtual bend dragged to a place on the screen. */
  getControlPoints(index: number, point: qzPoint, me: qzMouseEvent): qzPoint[] {
    const { graph, state } = this;
    const points = graph.getCellGeometry(state.cell)?.points ?? [];
    const isNew = index <= qzEvent.VIRTUAL_HANDLE;
    const position = isNew ? qzEvent.VIRTUAL_HANDLE - index : index - 1;
    const others = isNew ? points : points.toSpliced(position, 1);

    const onScreen = (other: qzPoint | undefined, isSource: boolean): qzPoint =>
      other ? graph.view.transformControlPoint(state, other) : this.getAnchor(isSource);
    const before = onScreen(others[position - 1], true);
    const after = onScreen(others[position], false);
    const { x, y } = this.getFreePoint(me);
    const away = qzUtils.ptSegDistSq(before.x, before.y, after.x, after.y, x, y);
    // A bend that is pulled straight is gone.
    const isStraight = away <= graph.getTolerance() ** 2 && graph.isGridEnabledEvent(me.getEvent());
    return isStraight ? [...others] : others.toSpliced(position, 0, this.toModel(point));
  },

  /** Shows the label at a place on the screen. */
  previewLabel(point: qzPoint): void {
    const { state } = this;
    this.labelOrigin ??= state.absoluteOffset;
    this.label = point;
    this.paintLabelAt(point.clone());
  },

  paintLabelAt(point: qzPoint): void {
    const { graph, state } = this;
    state.absoluteOffset = point;
    graph.cellRenderer.redrawLabel(state, true);
    graph.view.measureState(state);
  },

  /** Shows it again where it is. */
  restoreLabel(): void {
    const { graph, state, labelOrigin } = this;
    this.labelOrigin = null;
    if (!labelOrigin || graph.view.getState(state.cell) !== state) return;
    this.paintLabelAt(labelOrigin);
  },

  /** Moves the label's middle to a place on the screen. It keeps its place along the edge when the edge changes. */
  moveLabel(edge: qzCellState, x: number, y: number): void {
    const { graph } = this;
    const { view } = graph;
    const geometry = graph.getCellGeometry(edge.cell)?.clone();
    if (!geometry) return;
    geometry.offset = new qzPoint();
    if (geometry.relative) {
      const place = view.getRelativePoint(edge, x, y);
      geometry.x = Math.round(place.x * 10000) / 10000;
      geometry.y = Math.round(place.y);
    }
    // What lies beyond the ends can't be said by the place along the edge.
    const reached = view.getPoint(edge, geometry);
    if (reached) {
      geometry.offset.x = Math.round((x - reached.x) / view.scale);
      geometry.offset.y = Math.round((y - reached.y) / view.scale);
    }
    graph.getModel().setGeometry(edge.cell, geometry);
  },
});

type Editing = typeof editing;
declare module './qzEdgeHandler' {
  interface qzEdgeHandler extends Editing {}
}
extend(qzEdgeHandler, editing);
