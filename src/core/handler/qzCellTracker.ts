/*
 * Turns the marker into a mouse listener that processes moves from its construction until it is
 * destroyed.
 */
import { qzConstants } from '../util/qzConstants';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import type { qzGraph } from '../view/qzGraph';
import { qzCellMarker } from './qzCellMarker';

/** Outlines whatever cell the pointer is over, without any gesture. */
export class qzCellTracker extends qzCellMarker {
  constructor(graph: qzGraph, color: string = qzConstants.DEFAULT_VALID_COLOR) {
    // One colour serves both cases, so the outline looks the same whatever isValidState says.
    super(graph, color, color);
    graph.addMouseListener(this);
  }

  mouseDown(_sender: any, _me: qzMouseEvent): void {}

  mouseMove(_sender: any, me: qzMouseEvent): void {
    // Without this check, process would clear the outline once disabled.
    if (this.isEnabled()) this.process(me);
  }

  mouseUp(_sender: any, _me: qzMouseEvent): void {}

  override destroy(): void {
    this.graph.removeMouseListener(this);
    super.destroy();
  }
}
