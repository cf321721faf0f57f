import { extend, feature } from '../../compose';
import type { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import { qzGraphView } from '../qzGraphView/qzGraphView';
import './unseenCells';
import './lateRoutes';

/**
 * What this folder does to be quick in diagrams of more than a thousand cells is its own business: cells that nobody sees are
 * painted in pauses (`PaintQueue`), lines there find their way only then (`lateRoutes`), and cells lie in several sheets, of
 * which a change touches one (`Drawing`). Whoever reads the place, the shape or the label of a state gets it anyway.
 *
 * Only who needs many of them should say so, by these operations. What they find out may need more room on the canvas, and
 * that can move the view: read `translate` after them.
 */
const painting = feature<qzGraphView>()({
  isPainted(): boolean {
    return this.drawing?.queue.isEmpty() ?? true;
  },

  /** What is seen of a diagram with very many cells, on the screen; null for others, of which all is at hand. */
  getSight(): qzRectangle | null {
    return this.drawing?.queue.areMany() ? this.drawing.queue.getSight() : null;
  },

  /** Has a cell painted anew that looks different though nothing of its own has changed. If nobody sees it, that is done later. */
  repaint(state: qzCellState): void {
    const { paintedShape } = state;
    const { cellRenderer } = this.graph;
    if (!paintedShape) return;
    if (state.isBare) {
      cellRenderer.outdate(paintedShape);
      return;
    }
    cellRenderer.doRedrawShape(state);
    if (this.measureState(state)) this.stateIndex.update(state);
  },

  /** Paints all cells, for whoever copies the drawing. */
  paintAll(): void {
    this.drawing?.queue.paintAll();
  },

  /** Paints some cells, for whoever needs the size of their labels. */
  paintStates(states: qzCellState[]): void {
    this.drawing?.queue.paintStates(states);
  },

  /** Finds out how far the diagram reaches, with all that nobody has seen. That paints only what may reach out of all others. */
  measureExtent(): void {
    this.drawing?.queue.measureExtent();
  },

  /** What some cells cover with their shapes and labels, found out the same way. */
  measureStates(states: qzCellState[]): qzRectangle | null {
    return this.drawing?.queue.measureStates(states) ?? null;
  },
});

type Painting = typeof painting;
declare module '../qzGraphView/qzGraphView' {
  interface qzGraphView extends Painting {}
}
extend(qzGraphView, painting);
