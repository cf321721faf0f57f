import { qzEvent } from '../../../core/util/qzEvent';

/** True for clicks that browsers always answer with another window. */
export const asksForWindow = (event: any): boolean =>
  qzEvent.isMiddleMouseButton(event) || qzEvent.isControlDown(event) || qzEvent.isMetaDown(event);
