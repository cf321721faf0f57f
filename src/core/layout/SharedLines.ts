import type { qzCell } from '../model/qzCell';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraphView } from '../view/qzGraphView';

/** Lines closer than this, in units of the model, can't be told from each other. */
const NEARBY = 3;

interface Line {
  edge: qzCell;
  isLevel: boolean;
  across: number;
  low: number;
  high: number;
}

/** The level and upright lines of all edges on view, to find those that cover each other. */
export class SharedLines {
  private readonly view: qzGraphView;
  private readonly lines = new Map<string, Line[]>();

  constructor(view: qzGraphView) {
    this.view = view;
    for (const state of view.states.map.values()) {
      if (!state.cell.edge) continue;
      for (const line of this.getLines(state)) {
        const key = this.getKey(line);
        this.lines.set(key, [...(this.lines.get(key) ?? []), line]);
      }
    }
  }

  /** The edges that share a piece of their ways with this one. */
  findCovered(state: qzCellState): Set<qzCell> {
    const found = new Set<qzCell>();
    for (const line of this.getLines(state)) {
      for (const step of [-1, 0, 1]) {
        for (const other of this.lines.get(this.getKey(line, step)) ?? []) {
          const isNear = Math.abs(other.across - line.across) <= NEARBY;
          const length = Math.min(line.high, other.high) - Math.max(line.low, other.low);
          if (isNear && length > NEARBY && other.edge !== line.edge) found.add(other.edge);
        }
      }
    }
    return found;
  }

  private getKey({ isLevel, across }: Line, step = 0): string {
    return `${isLevel} ${Math.floor(across / NEARBY) + step}`;
  }

  private getLines({ cell, absolutePoints }: qzCellState): Line[] {
    const { scale } = this.view;
    const points = (absolutePoints ?? []).map(({ x, y }) => ({ x: x / scale, y: y / scale }));
    return points.slice(1).flatMap((to, i) => {
      const from = points[i];
      const isLevel = Math.abs(to.y - from.y) < 1;
      if (isLevel === Math.abs(to.x - from.x) < 1) return [];
      const [across, a, b] = isLevel ? [from.y, from.x, to.x] : [from.x, from.y, to.y];
      return [{ edge: cell, isLevel, across, low: Math.min(a, b), high: Math.max(a, b) }];
    });
  }
}
