import { extend, feature } from '../../compose';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import { qzEdgeStyle } from '../qzEdgeStyle';
import { areOverlapping, areSame, toBox } from '../routing/boxes';
import type { Detour } from '../routing/goAround';
import { type ConnectedEnd, isInWay, ShapesInWay } from '../routing/ShapesInWay';
import { qzGraphView } from './qzGraphView';

/** Leads edges that find their way themselves around shapes that they aren't connected to. */
const detours = feature<qzGraphView>()({
  /**
   * Once everything has its place, edges that run through something look for another way. Those of large drawings keep
   * their usual ways: thousands of detours would take seconds.
   */
  findDetours(): void {
    if (this.largeDrawing) return;
    this.shapesInWay = new ShapesInWay(this);
    const edges = this.getEdgesInWay(this.shapesInWay);
    if (edges.length === 0) return;
    for (const { cell } of edges) this.invalidate(cell, true, false);
    this.paintOrder.reset();
    this.validateCellState(this.currentRoot ?? this.graph.getModel().getRoot());
  },

  getEdgesInWay(shapes: ShapesInWay): qzCellState[] {
    const found = new Set<qzCellState>();
    const look = (state: qzCellState): void => {
      const points = state.absolutePoints!.flatMap(({ x, y }) => [x / this.scale, y / this.scale]);
      const ends = [this.getConnectedEnd(state, true), this.getConnectedEnd(state, false)];
      const met = shapes.find(points, state, ends);
      if (!isInWay(met)) return;
      found.add(state);
      // Of two edges on one line, the first in the diagram keeps its way, whichever has come there later.
      for (const { edge } of met.lines) if (this.isFindingWay(edge)) found.add(edge);
    };
    for (const state of this.repainted) {
      if (!state.cell.edge) continue;
      this.detours.delete(state.cell);
      if (this.isFindingWay(state)) look(state);
    }
    const moved = [...this.repainted].filter(({ cell }) => cell.vertex && !cell.parent?.edge);
    for (const [cell, detour] of this.detours) {
      const state = this.getState(cell);
      if (!state) this.detours.delete(cell);
      else if (this.isOutdatedDetour(detour, shapes, moved)) found.add(state);
    }
    if (this.repainted.size === this.states.map.size) return [...found];
    for (const vertex of moved) {
      for (const state of this.stateIndex.getStatesIn(vertex)) {
        if (!this.repainted.has(state) && !found.has(state) && this.isFindingWay(state)) look(state);
      }
    }
    this.addDetoursBeside(found);
    return [...found];
  },

  /** Detours keep apart from other edges, so those near something that has changed are looked for anew. */
  addDetoursBeside(found: Set<qzCellState>): void {
    const changed = [...this.repainted, ...found].map(state => {
      const bounds = this.getTurnedBounds(state);
      bounds.add(state.boundingBox);
      return toBox(bounds, this.scale);
    });
    for (const box of changed) {
      for (const [cell, { area }] of this.detours) {
        const state = this.getState(cell);
        if (!state || found.has(state) || !areOverlapping(box, area)) continue;
        found.add(state);
        changed.push(area);
      }
    }
  },

  /** Whether nothing but its ends tells an edge where to run. */
  isFindingWay(state: qzCellState): boolean {
    const { cell } = state;
    if (!cell.edge || !state.absolutePoints || this.graph.getCellGeometry(cell)?.points?.length) return false;
    const [source, target] = [state.getVisibleTerminalState(true), state.getVisibleTerminalState(false)];
    const edgeStyle = this.getEdgeStyle(state, null, source, target);
    return edgeStyle === qzEdgeStyle.OrthConnector || edgeStyle === qzEdgeStyle.SegmentConnector;
  },

  getConnectedEnd(state: qzCellState, isSource: boolean): ConnectedEnd {
    const terminal = state.getVisibleTerminalState(isSource);
    const bounds = terminal?.cell.vertex
      ? this.getTurnedBounds(terminal)
      : qzRectangle.fromPoint(state.absolutePoints!.at(isSource ? 0 : -1)!);
    return { cell: terminal?.cell ?? null, box: toBox(bounds, this.scale) };
  },

  /** Whether something that an edge avoids has moved, or something has come to where it runs or would run. */
  isOutdatedDetour({ obstacles, area, translate }: Detour, shapes: ShapesInWay, moved: qzCellState[]): boolean {
    if (!translate.equals(this.translate)) return true;
    for (const [cell, before] of obstacles) {
      const box = shapes.getObstacle(cell);
      if (!box || !areSame(box, before)) return true;
    }
    return moved.some(({ cell }) => {
      const box = shapes.getObstacle(cell);
      return box !== null && areOverlapping(box, area);
    });
  },
});

type Detours = typeof detours;
declare module './qzGraphView' {
  interface qzGraphView extends Detours {}
}
extend(qzGraphView, detours);
