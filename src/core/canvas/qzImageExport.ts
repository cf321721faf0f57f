import { qzShape } from '../shape/qzShape';
import type { qzCellState } from '../view/qzCellState';
import type { qzAbstractCanvas2D } from './qzAbstractCanvas2D';

/** A canvas that appends its output to an element. */
export type ExportCanvas = qzAbstractCanvas2D & { root: Element };

export type StateVisitor = (state: qzCellState, canvas: ExportCanvas) => void;

/**
 * Draws the cells of a view onto a canvas of another document: their shapes and labels paint themselves once
 * more. Replace the operations for links and titles, or wrap `visitStatesRecursive` to enclose the cells in groups.
 */
export class qzImageExport {
  /** Draws a cell and everything in it. */
  drawState(state: qzCellState | null, canvas: ExportCanvas): void {
    this.visitStatesRecursive(state, canvas, (visited, target) => this.drawCellState(visited, target));
  }

  /** Visits a cell, then its children, which so lie above it. Children that aren't shown have no state. */
  visitStatesRecursive(state: qzCellState | null | undefined, canvas: ExportCanvas, visitor: StateVisitor): void {
    if (!state) return;
    visitor(state, canvas);
    const { graph } = state.view;
    const count = graph.model.getChildCount(state.cell);
    for (let i = 0; i < count; i++) {
      const child = graph.view.getState(graph.model.getChildAt(state.cell, i));
      this.visitStatesRecursive(child, canvas, visitor);
    }
  }

  getTitleForCellState(_state: qzCellState, _canvas: ExportCanvas): string | null {
    return null;
  }

  getLinkForCellState(_state: qzCellState, _canvas: ExportCanvas): string | null {
    return null;
  }

  getLinkTargetForCellState(_state: qzCellState, _canvas: ExportCanvas): string | null {
    return null;
  }

  drawCellState(state: qzCellState, canvas: ExportCanvas): void {
    const link = this.getLinkForCellState(state, canvas);
    if (link != null) canvas.setLink(link, this.getLinkTargetForCellState(state, canvas));
    const title = this.getTitleForCellState(state, canvas);
    if (title != null) canvas.setTitle(title);

    this.drawShape(state, canvas);
    this.drawText(state, canvas);

    if (title != null) canvas.setTitle(null);
    if (link != null) canvas.setLink(null);
  }

  drawShape(state: qzCellState, canvas: ExportCanvas): void {
    if (state.shape instanceof qzShape) this.doDrawShape(state.shape, canvas);
  }

  drawText(state: qzCellState, canvas: ExportCanvas): void {
    this.doDrawShape(state.text, canvas);
  }

  /**
   * Paints a shape into a group of its own. For that time the group stands in for the element on the screen,
   * since a shape also writes on its element while it paints.
   */
  doDrawShape(shape: qzShape | null, canvas: ExportCanvas): void {
    if (!shape?.checkBounds()) return;
    const { root } = canvas;
    const { node } = shape;
    const group = shape.createSvg(root);
    root.appendChild(group);
    canvas.root = group;
    shape.node = group;
    try {
      canvas.save();
      shape.beforePaint(canvas);
      shape.paint(canvas);
      shape.afterPaint(canvas);
      canvas.restore();
    } finally {
      shape.node = node;
      canvas.root = root;
    }
  }
}
