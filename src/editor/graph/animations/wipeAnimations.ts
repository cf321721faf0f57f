import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { wantsLessMotion } from '../../../core/util/wantsLessMotion';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';

/** Something that `executeAnimations` runs: it draws single steps and at the end what is to stay. */
interface Animation {
  execute(step: number, steps: number): void;
  stop(): void;
}

/** The beginning of a line: the points up to a distance along it. */
const getLineStart = (points: qzPoint[], segments: number[], distance: number): qzPoint[] => {
  const result = [points[0]];
  let rest = distance;
  for (let i = 1; i < points.length; i++) {
    const [from, to, length] = [points[i - 1], points[i], segments[i - 1]];
    if (rest <= length) {
      const part = length > 0 ? rest / length : 0;
      result.push(new qzPoint(from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part));
      break;
    }
    result.push(to);
    rest -= length;
  }
  return result;
};

/** Cells that appear or disappear by growing or shrinking. Only their drawing changes, never the diagram. */
const wipeAnimations = feature<Graph>()({
  /** What draws the cells on the page. */
  getNodesForCells(cells: qzCell[]): ElementCSSInlineStyle[] {
    const states = cells.map(cell => this.view.getState(cell)).filter(state => state !== null);
    return states.flatMap(state =>
      [...this.cellRenderer.getShapesForState(state), state.control].flatMap(shape => shape?.node ?? []),
    );
  },

  /** An animation for each of the cells that is drawn; what they hold is left alone. */
  createWipeAnimations(cells: qzCell[], wipeIn = true): Animation[] {
    return cells.flatMap(cell => {
      const state = this.view.getState(cell);
      if (!state?.shape) return [];
      if (this.model.isEdge(cell) && (state.absolutePoints?.length ?? 0) > 1) {
        return this.createEdgeWipeAnimation(state, wipeIn);
      }
      return this.model.isVertex(cell) && state.shape.bounds ? this.createVertexWipeAnimation(state, wipeIn) : [];
    });
  },

  createEdgeWipeAnimation(state: qzCellState, wipeIn: boolean): Animation {
    return this.view.inModelUnits(() => {
      const points = state.absolutePoints!.filter(point => point !== null).map(point => point.clone());
      const segments = [...(state.segments ?? [])];
      const { length } = state;
      return this.createShapeWipe(state, wipeIn, part => {
        state.shape!.points = part === null ? points : getLineStart(points, segments, length * part);
      });
    });
  },

  createVertexWipeAnimation(state: qzCellState, wipeIn: boolean): Animation {
    const { x, y, width, height } = state.shape!.bounds!;
    return this.createShapeWipe(state, wipeIn, part => {
      state.shape!.bounds = new qzRectangle(x, y, width * (part ?? 1), height);
    });
  },

  /** `show` gives the shape a part of its extent, for null all of it again. */
  createShapeWipe(state: qzCellState, wipeIn: boolean, show: (part: number | null) => void): Animation {
    const setLabelOpacity = (opacity: string): void => {
      if (state.text?.node) state.text.node.style.opacity = opacity;
    };
    return {
      execute: (step, steps) => {
        if (!state.shape) return;
        const part = wipeIn ? step / steps : 1 - step / steps;
        show(part);
        state.shape.redraw();
        if (step === 0) Graph.setOpacityForNodes(this.getNodesForCells([state.cell]), 1);
        setLabelOpacity(String(part));
      },
      stop: () => {
        if (!state.shape) return;
        show(null);
        state.shape.redraw();
        setLabelOpacity('');
        Graph.setOpacityForNodes(this.getNodesForCells([state.cell]), wipeIn ? 1 : 0);
      },
    };
  },

  /** Runs animations side by side. `stoppingCustomActions` ends them early, with everything in its final state. */
  executeAnimations(
    animations: Animation[],
    done?: (() => void) | null,
    steps?: number | null,
    delay?: number | null,
  ): void {
    steps ??= wantsLessMotion() ? 0 : 30;
    delay ??= 30;
    let step = 0;
    let timer = 0;
    const next = (): void => {
      if (step === steps || this.stoppingCustomActions) {
        clearInterval(timer);
        for (const animation of animations) animation.stop();
        done?.();
      } else {
        for (const animation of animations) animation.execute(step, steps);
      }
      step++;
    };
    timer = window.setInterval(next, delay);
    next();
  },
});

type WipeAnimations = typeof wipeAnimations;
declare module '../Graph' {
  interface Graph extends WipeAnimations {}
}
extend(Graph, wipeAnimations);
