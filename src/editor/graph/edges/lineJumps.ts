import { extend, feature, wrap } from '../../../core/compose';
import type { qzCellState } from '../../../core/view/qzCellState';
import { qzGraphView } from '../../../core/view/qzGraphView';
import { Graph } from '../Graph';
import { JumpingEdges } from './JumpingEdges';
import type { RoutedPoint } from './lineCrossings';

const isSame = (a: RoutedPoint[] | null, b: RoutedPoint[] | null): boolean =>
  a === b ||
  (a !== null && b?.length === a.length && a.every((point, i) => point.equals(b[i]) && point.type === b[i].type));

/** Where edges cross others they are painted with jumps, if their style says so. */
const lineJumps = feature<qzGraphView>()({
  /** Takes over where an edge jumps now. True when it has to be painted anew. */
  updateLineJumps(state: qzCellState): boolean {
    if (!Graph.lineJumpsEnabled) return false;
    const previous = state.routedPoints ?? null;
    state.routedPoints = this.jumpingEdges?.getRoutedPoints(state) ?? null;
    return !isSame(previous, state.routedPoints);
  },
});

type LineJumps = typeof lineJumps;
declare module '../../../core/view/qzGraphView/qzGraphView' {
  interface qzGraphView extends LineJumps {
    jumpingEdges?: JumpingEdges;
  }
}
declare module '../../../core/view/qzCellState' {
  interface qzCellState {
    /** The corners of an edge and the points where it jumps over others; none for an edge that doesn't jump. */
    routedPoints?: RoutedPoint[] | null;
  }
}
extend(qzGraphView, lineJumps);

wrap(
  qzGraphView.prototype,
  'statesRepainted',
  previous =>
    function (states) {
      previous.call(this, states);
      if (!Graph.lineJumpsEnabled) return;
      this.jumpingEdges ??= new JumpingEdges(this);
      for (const state of this.jumpingEdges.update(states)) {
        if (this.updateLineJumps(state) && this.isRendering()) this.repaint(state);
      }
    },
);

wrap(
  qzGraphView.prototype,
  'discard',
  previous =>
    function (state) {
      previous.call(this, state);
      this.jumpingEdges?.remove(state);
    },
);
