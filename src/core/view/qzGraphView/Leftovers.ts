import type { qzShape } from '../../shape/qzShape';
import type { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { whenAtRest, whenStillAtRest } from '../../util/whenIdle';
import type { qzCellState } from '../qzCellState';
import type { Pane, qzGraphView } from './qzGraphView';

/** How long the page may be kept busy at a time, in milliseconds. */
const PORTION = 5;
/** After this time the elements go even if the page never comes to rest. */
const PATIENCE = 500;

function destroy(shape: qzShape): void {
  shape.indicator?.destroy();
  shape.destroy();
}

/**
 * What is still on the page of cells that have gone from a large drawing, since nobody sees it. For the page, taking out
 * thousands of elements is more work than all else that folding a tree needs, so that happens in pauses.
 */
export class Leftovers {
  private view: qzGraphView;
  /** The shapes and labels with the room that they take in units of the drawing. */
  private shapes = new Map<qzShape, qzRectangle>();
  /** Sheets that aren't shown any more. They hold nothing but leftovers. */
  closedSheets: Pane[] = [];
  /** The shapes and labels in these. */
  private closedShapes: qzShape[] = [];
  private cancelPortion: (() => void) | null = null;

  constructor(view: qzGraphView) {
    this.view = view;
  }

  /** Takes them from a state that is about to be destroyed. Icons move with the view, so they go at once. */
  take(state: qzCellState): void {
    if (this.keep(state.paintedShape)) state.shape = null;
    if (this.keep(state.paintedText)) state.text = null;
    this.waitForPause();
  }

  /** The same for a state whose elements lie in a sheet that isn't shown any more. */
  takeInSheet(state: qzCellState): void {
    state.giveUpShapes(this.closedShapes);
    this.waitForPause();
  }

  private keep(shape: qzShape | null): boolean {
    const box = shape?.getPaintedBox();
    if (!box || !shape!.node || shape!.indicator || !this.view.isInDrawing(shape!.node)) return false;
    this.shapes.set(shape!, this.view.toDrawingUnits(box));
    return true;
  }

  private waitForPause(hasBegun = false): void {
    this.cancelPortion ??= (hasBegun ? whenStillAtRest : whenAtRest)(() => {
      this.cancelPortion = null;
      this.removePortion();
    }, PATIENCE);
  }

  private removePortion(): void {
    const end = performance.now() + PORTION;
    for (const shape of this.shapes.keys()) {
      this.remove(shape);
      if (performance.now() > end) break;
    }
    while (this.closedShapes.length > 0 && performance.now() <= end) destroy(this.closedShapes.pop()!);
    if (this.shapes.size > 0 || this.closedShapes.length > 0) this.waitForPause(true);
    else this.removeClosedSheets();
  }

  private removeClosedSheets(): void {
    for (const sheet of this.closedSheets) this.view.largeDrawing!.removeLayer(sheet);
    this.closedSheets = [];
  }

  private remove(shape: qzShape): void {
    destroy(shape);
    this.shapes.delete(shape);
  }

  /** Whether some of them would be seen elsewhere on the page. */
  areNearby(): boolean {
    return this.shapes.size > 0;
  }

  /** Removes what would be seen in an area of the screen. */
  removeIn(area: qzRectangle): void {
    if (this.shapes.size === 0) return;
    const seen = this.view.toDrawingUnits(area);
    for (const [shape, box] of this.shapes) if (qzUtils.intersects(seen, box, true)) this.remove(shape);
  }

  /**
   * Removes what lies beyond the canvas, which has an area of the screen. Where all of a canvas is near the screen, browsers
   * also prepare what overflows it, for each frame, and take minutes for tens of thousands of labels.
   */
  removeBeyond(canvas: qzRectangle): void {
    if (this.shapes.size === 0) return;
    const kept = this.view.toDrawingUnits(canvas);
    for (const [shape, box] of this.shapes) if (!qzUtils.intersects(kept, box, true)) this.remove(shape);
  }

  /** Call before anybody looks for elements, copies or orders them. */
  removeAll(): void {
    this.cancelPortion?.();
    this.cancelPortion = null;
    // First the sheets as a whole: taking out their elements one by one would be much more work for the page
    this.removeClosedSheets();
    for (const shape of this.shapes.keys()) this.remove(shape);
    for (const shape of this.closedShapes) destroy(shape);
    this.closedShapes = [];
  }
}
