import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { Graph } from '../../graph';

/** True where a locked cell or layer would get what is dropped on the target, or beside it with Alt. */
export const isDropLocked = (graph: Graph, event: any, target: qzCell | null): boolean =>
  graph.isCellLocked((qzEvent.isAltDown(event) ? null : target) ?? graph.getDefaultParent());
