import { qzConstants } from '../util/qzConstants';
import { qzEventSource } from '../util/qzEventSource';
import type { qzImage } from '../util/qzImage';
import type { qzPoint } from '../util/qzPoint';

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

  /** The text of the tooltip. */
  override toString(): string {
    return this.tooltip as string;
  }
}
