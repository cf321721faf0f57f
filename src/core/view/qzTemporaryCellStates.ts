import type { qzDictionary } from '../util/qzDictionary';
import type { qzRectangle } from '../util/qzRectangle';
import type { qzCellState } from './qzCellState';
import type { qzGraphView } from './qzGraphView';
import type { Steps } from './qzGraphView/Steps';

/**
 * Sets the states, bounds and scale of a view aside, so that the view can lay cells out in another way
 * for a moment; `restore` puts them back.
 */
export class qzTemporaryCellStates {
  view: qzGraphView | null = null;
  oldStates: qzDictionary<qzCellState> | null = null;
  oldSteps: Steps | null = null;
  oldBounds: qzRectangle | null = null;
  oldScale: number | null = null;

  save(view: qzGraphView): void {
    this.view = view;
    this.oldStates = view.getStates();
    this.oldSteps = view.steps;
    this.oldBounds = view.getGraphBounds();
    this.oldScale = view.getScale();
  }

  restore(): void {
    if (!this.view) return;
    this.view.setStates(this.oldStates!, this.oldSteps!);
    this.view.setGraphBounds(this.oldBounds!);
    // `setScale` would lay everything out again.
    this.view.scale = this.oldScale!;
    this.view = this.oldStates = this.oldSteps = this.oldBounds = this.oldScale = null;
  }
}
