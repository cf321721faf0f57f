import type { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { whenIdleAfterFrame } from '../../util/whenIdle';
import type { qzCellState } from '../qzCellState';
import type { qzGraphView } from './qzGraphView';

/** How long the page may be kept busy at a time, in milliseconds. */
const PORTION = 10;
/** After this time the elements go even if the page never comes to rest. */
const PATIENCE = 500;

/**
 * What is still on the page of cells that have gone from a large drawing, since nobody sees it. For the page, taking out
 * thousands of elements is more work than all else that folding a tree needs, so that happens in pauses.
 */
export class Leftovers {
  private view: qzGraphView;
  /** The elements with the room that they take in the units of the model. */
  private nodes = new Map<Element, qzRectangle>();
  private cancelPortion: (() => void) | null = null;

  constructor(view: qzGraphView) {
    this.view = view;
  }

  /** Keeps the elements of a state that is about to be destroyed. Icons move with the view, so they go at once. */
  take({ shape, text, boundingBox }: qzCellState): void {
    const box = boundingBox && this.view.toModelUnits(boundingBox);
    for (const part of [shape, text]) {
      if (!box || !part?.node || !this.view.isInDrawing(part.node)) continue;
      this.nodes.set(part.node, box);
      // Without its element, the shape has none to remove
      part.node = null!;
    }
    this.waitForPause();
  }

  private waitForPause(): void {
    this.cancelPortion ??= whenIdleAfterFrame(() => {
      this.cancelPortion = null;
      this.removePortion();
    }, PATIENCE);
  }

  private removePortion(): void {
    const end = performance.now() + PORTION;
    for (const node of this.nodes.keys()) {
      this.remove(node);
      if (performance.now() > end) break;
    }
    if (this.nodes.size > 0) this.waitForPause();
  }

  private remove(node: Element): void {
    node.remove();
    this.nodes.delete(node);
  }

  /** Removes what would be seen in an area of the screen. */
  removeIn(area: qzRectangle): void {
    if (this.nodes.size === 0) return;
    const seen = this.view.toModelUnits(area);
    for (const [node, box] of this.nodes) if (qzUtils.intersects(seen, box, true)) this.remove(node);
  }

  /** Call before anybody looks for elements, copies or orders them. */
  removeAll(): void {
    this.cancelPortion?.();
    this.cancelPortion = null;
    for (const node of this.nodes.keys()) this.remove(node);
  }
}
