/** Value streams of lean manufacturing. */

import { registerFamily } from '../../editor/shapes/drawing';
import * as flows from './flows';
import * as kanban from './kanban';
import * as materials from './materials';
import * as processes from './processes';
import * as timelines from './timelines';

// Gathers the classes of five modules under one family name as soon as this module loads. The keys
// are the registered names and often differ from the class names: `outside_sources` is the factory
// of `materials`, and `schedule` is qzLeanProductionControl. Renaming a class therefore needs a
// change here only on the right, while a new key changes the name under which the shape is
// registered. The two information flows paint along the points of an edge instead of filling a
// box.
registerFamily('qzgraph.lean_mapping', {
  boat_shipment: materials.qzLeanBoatShipment,
  buffer_or_safety_stock: processes.qzLeanSafetyStock,
  data_box: processes.qzLeanDataBox,
  outside_sources: materials.qzLeanCustomerSupplier,
  manufacturing_process: processes.qzLeanDedicatedProcess,
  manufacturing_process_shared: processes.qzLeanSharedProcess,
  work_cell: processes.qzLeanWorkcell,
  inventory_box: materials.qzLeanInventoryBox,
  push_arrow: materials.qzLeanPushArrow,
  supermarket: processes.qzLeanSupermarket,
  physical_pull: materials.qzLeanMaterialPull,
  fifo_lane: processes.qzLeanFifoLane,
  truck_shipment: materials.qzLeanTruckShipment,
  schedule: processes.qzLeanProductionControl,
  fifo_sequence_flow: materials.qzLeanFifoSequence,
  sequenced_pull_ball: materials.qzLeanSequencedPullBall,
  rail_shipment: materials.qzLeanRailShipment,
  warehouse: materials.qzLeanWarehouse,
  cross_dock: materials.qzLeanCrossDock,
  orders: processes.qzLeanOrders,
  production_kanban: kanban.qzLeanProductionKanban,
  withdrawal_kanban: kanban.qzLeanWithdrawalKanban,
  signal_kanban: kanban.qzLeanSignalKanban,
  kanban_in_batches: kanban.qzLeanBatchedKanban,
  electronic_info_flow_edge: flows.qzLeanElectronicInfoShape,
  manual_info_flow_edge: flows.qzLeanManualInfoShape,
  timeline: timelines.qzLeanTimeline,
  timeline2: timelines.qzShapeLeanTimeline,
});
