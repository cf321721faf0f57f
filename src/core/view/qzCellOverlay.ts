import { qzGeometry } from '../model/qzGeometry';
import { qzConstants } from '../util/qzConstants';
import { qzEventSource } from '../util/qzEventSource';
import type { qzImage } from '../util/qzImage';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from './qzCellState';

/**
 * A small icon on top of a cell, such as a warning. It fires `CLICK` when it is clicked.
 * Overlays belong to the running program and are never written to files.
 */
export class qzCellOverlay extends qzEventSource {
  image: qzImage;
  tooltip: string | null;
  /** Where the icon sits on the bounds of a vertex. On an edge it always sits in the middle. */
  align: string;
  verticalAlign: string;
  /** Moves the icon from its place, in unscaled pixels. */
  offset: qzPoint | null;
  cursor: string;
  /** The part of the icon that lies before its point of alignment: 0.5 centres it there. */
  defaultOverlap = 0.5;

  constructor(
    image: qzImage,
    tooltip?: string | null,
    align?: string | null,
    verticalAlign?: string | null,
    offset?: qzPoint | null,
    cursor?: string | null,
  ) {
    super();
    this.image = image;
    this.tooltip = tooltip ?? null;
    this.align = align ?? qzConstants.ALIGN_RIGHT;
    this.verticalAlign = verticalAlign ?? qzConstants.ALIGN_BOTTOM;
    this.offset = offset ?? null;
    this.cursor = cursor ?? 'help';
  }

  /** Where the icon goes on the screen. */
  getBounds(state: qzCellState): qzRectangle {
    const { scale, graph } = state.view;
    const width = this.image.width * scale;
    const height = this.image.height * scale;
    const anchor = graph.model.isEdge(state.cell) ? this.getMiddleOfEdge(state) : this.getAlignedPoint(state);
    return new qzRectangle(
      anchor.x - width * this.defaultOverlap + (this.offset?.x ?? 0) * scale,
      anchor.y - height * this.defaultOverlap + (this.offset?.y ?? 0) * scale,
      width,
      height,
    );
  }

  private getAlignedPoint(state: qzCellState): qzPoint {
    const { x, y } = qzUtils.getAlignmentAsPoint(this.align, this.verticalAlign);
    return new qzPoint(state.x - x * state.width, state.y - y * state.height);
  }

  private getMiddleOfEdge(state: qzCellState): qzPoint {
    const middle = new qzGeometry();
    middle.relative = true;
    return state.view.getPoint(state, middle) ?? new qzPoint(state.getCenterX(), state.getCenterY());
  }

  /** The text of the tooltip. */
  override toString(): string {
    return this.tooltip as string;
  }
}
