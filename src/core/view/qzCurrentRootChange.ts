/*
 * Switches the view's current root by swapping it with a stored one, then redraws and reports the
 * direction, so each execution reverses the one before.
 */
import type { qzCell } from '../model/qzCell';
import { qzEvent } from '../util/qzEvent';
import { qzEventObject } from '../util/qzEventObject';
import { qzPoint } from '../util/qzPoint';
import type { qzGraphView } from './qzGraphView';

/** Entering or leaving a group. Undone and redone by executing it again. */
export class qzCurrentRootChange {
  view: qzGraphView;
  root: qzCell | null;
  /**
   * The root that the next execution shows; afterwards the one it replaced. Hence it starts out as
   * the new root.
   */
  previous: qzCell | null;
  /** Whether the next execution leaves a group rather than entering one. */
  isUp: boolean;

  constructor(view: qzGraphView, root: qzCell | null) {
    this.view = view;
    this.root = root;
    this.previous = root;
    const current = view.currentRoot;
    // With A current inside B, going to B or to null is up; from null to A is down.
    this.isUp = root === null || (current !== null && view.graph.getModel().isAncestor(root, current));
  }

  execute(): void {
    const { view } = this;
    const { graph } = view;
    const shown = view.currentRoot;
    view.currentRoot = this.previous;
    this.previous = shown;

    const { isUp } = this;
    // Flipped for the next run; the event below needs the local copy.
    this.isUp = !isUp;
    view.clear(null, true);
    if (graph.resetViewOnRootChange) {
      view.scale = 1;
      view.translate = new qzPoint();
    }
    view.revalidate();
    graph.sizeDidChange();
    graph.updateSelection();
    view.fireEvent(
      new qzEventObject(isUp ? qzEvent.UP : qzEvent.DOWN, 'root', view.currentRoot, 'previous', this.previous),
    );
  }
}
