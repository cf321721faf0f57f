import { qzEvent } from '../util/qzEvent';
import type { qzGraph } from './qzGraph';
import { qzMorphing } from './qzMorphing';

export const qzEffects = {
  /** Shows the moves in a list of executed changes as movements, then calls `done` once. */
  animateChanges(graph: qzGraph, changes: readonly object[], done?: (() => void) | null): void {
    const morphing = new qzMorphing(graph);
    morphing.getChanges = () => changes;
    morphing.addListener(qzEvent.DONE, () => done?.());
    morphing.startAnimation();
    // The cells are shown at their new places already: don't let the user see that first
    morphing.updateAnimation();
  },
};
