/** Pipes and instruments of process plants. */

import { registerFamily } from '../../editor/shapes/drawing';
import * as equipment from './equipment';
import * as instruments from './instruments';
import * as valves from './valves';

// Importing this module is what registers the shapes: the calls run at its top level and it
// exports nothing.
registerFamily('qzgraph.pid2valves', {
  valve: valves.qzShapePidValve,
  blockBleedValve: valves.qzShapePidIntBlockBleedValve,
  autoRecircValve: valves.qzShapePidAutoRecircValve,
});
// The keys need not match the class names, so a class can be renamed here while its key stays as
// it is.
registerFamily('qzgraph.pid2inst', {
  discInst: instruments.qzShapePidDiscInst,
  sharedCont: instruments.qzShapePidSharedCont,
  compFunc: instruments.qzShapePidCompFunc,
  progLogCont: instruments.qzShapePidProgLogCont,
  logic: instruments.qzShapePidLogic,
  indicator: instruments.qzShapePidIndicator,
});
registerFamily('qzgraph.pid2misc', {
  fan: equipment.qzShapePidFan,
  conveyor: equipment.qzShapePidConveyor,
  column: equipment.qzShapePidColumn,
});
