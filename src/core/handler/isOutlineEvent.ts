import { qzEvent } from '../util/qzEvent';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import { isInMiddle, isSideOpen } from './findTerminal';
import type { qzCellHighlight } from './qzCellHighlight';

/**
 * Whether the pointer means a place on the outline of the highlighted cell: when it is on that outline, or with Alt
 * anywhere in the cell. Shift lets edges float.
 */
export const isOutlineEvent = (me: qzMouseEvent, highlight: qzCellHighlight): boolean => {
  const event = me.getEvent();
  if (!highlight.state || qzEvent.isShiftDown(event) || !isSideOpen(highlight.state, me)) return false;
  if (qzEvent.isAltDown(event) && me.getState() !== null) return true;
  if (isInMiddle(highlight.state, me)) return false;
  // The event itself may be older than the outline, and those of a finger go to the element where it was put down.
  return me.isSource(highlight.shape) || highlight.isHighlightAt(me.getX(), me.getY());
};
