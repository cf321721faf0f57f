/*
 * Registers one sidebar palette of value stream symbols under the business group. Small builders
 * turn a title, a shape name and a size into an entry: one puts the label below the picture, one
 * writes a text into the shape, and one makes edges. They add the common style and search words,
 * so a row in the list holds little more than what sets its symbol apart. The list is a function
 * handed to the registration, which does not call it here.
 */
import { type EdgeEntry, type PaletteEntry, registerPalettes, type Size, text } from '../editor/sidebar';
import { box, entry } from './parts/cells';
import { stencilEntry } from './parts/stencilEntries';

/** Symbols of value stream maps. */

const STYLE = 'strokeWidth=2;outlineConnect=0;dashed=0;html=1;fontSize=12;align=center;shape=qzgraph.lean_mapping.';
/**
 * Search words shared by the builders and the two timelines. The dedicated process spells them out
 * itself, so a change here has to be made there too.
 */
const WORDS = 'value stream lean mapping';
/**
 * Starts with a semicolon because it follows the name of the shape, and STYLE leaves its last key,
 * shape, open for that name.
 */
const BELOW = ';verticalLabelPosition=bottom;verticalAlign=top;';

const make = stencilEntry({ style: STYLE, words: WORDS });
/**
 * The shape name doubles as a search word. Without further words the template leaves a space at
 * the end, which trim removes: "push_arrow " becomes "push_arrow".
 */
const symbol = (title: string, name: string, size: Size, words = '') =>
  make(title, name, size, { keys: BELOW, words: `${name} ${words}`.trim() });
/** A box with a text in it. */
const labelled = (title: string, name: string, size: Size, value: string, keys = '') =>
  make(title, name, size, { keys: `;whiteSpace=wrap;${keys}`, value });
/**
 * Edges do not take STYLE but carry a whole style of their own. The name "manual" gives the shape
 * qzgraph.lean_mapping.manual_info_flow_edge, 160 long and without height.
 */
const flow = (title: string, name: string, words: string): EdgeEntry => ({
  title,
  edge: `edgeStyle=none;html=1;strokeWidth=2;shape=qzgraph.lean_mapping.${name}_info_flow_edge;`,
  size: [160, 0],
  tags: `${WORDS} ${words} information flow`,
});

/**
 * Built by hand because it nests one box in another: the inner one is a strip 13 high across the
 * full width of 100 that holds "Process". The line break before "Description" pushes that text
 * down, away from the strip. This entry is made once on import, and each call of entries returns
 * the same object.
 */
const dedicatedProcess = entry(
  'Dedicated Process',
  'value stream lean mapping dedicated process manufacturing',
  [100, 70],
  box(
    '\nDescription',
    [0, 0, 100, 70],
    `${STYLE}manufacturing_process;fontSize=12;verticalAlign=middle;html=1;align=center;whiteSpace=wrap;`,
    box(
      'Process',
      [0, 0, 100, 13],
      'text;fontSize=12;spacingLeft=2;verticalAlign=top;html=1;align=center;spacingTop=-5;resizeWidth=1;whiteSpace=wrap;',
    ),
  ),
);

const entries = (): PaletteEntry[] => [
  labelled('Customer/Supplier', 'outside_sources', [100, 70], 'Customer/<br>Supplier', 'spacingTop=20;'),
  dedicatedProcess,
  labelled('Shared Process', 'manufacturing_process_shared', [100, 70], 'Process', 'verticalAlign=top;spacingTop=-5;'),
  symbol('Data Box', 'data_box', [100, 80], 'table'),
  symbol('Workcell', 'work_cell', [100, 70], 'cell'),
  symbol('Inventory', 'inventory_box', [80, 70], 'stock'),
  symbol('Safety Stock', 'buffer_or_safety_stock', [50, 70]),
  symbol('Supermarket', 'supermarket', [50, 80], 'shelf'),
  symbol('Warehouse', 'warehouse', [100, 70], 'store'),
  symbol('Cross Dock', 'cross_dock', [100, 70], 'transfer'),
  symbol('Orders', 'orders', [90, 90], 'paper'),
  labelled('Production Control', 'schedule', [100, 50], 'Production Control'),
  labelled('MRP/ERP', 'mrp_erp', [80, 70], 'MRP/ERP'),
  symbol('Push Arrow', 'push_arrow', [100, 40]),
  symbol('Material Pull', 'physical_pull', [70, 70], 'withdrawal'),
  symbol('FIFO Lane', 'fifo_lane', [100, 50], 'first in out'),
  symbol('FIFO Sequence', 'fifo_sequence_flow', [100, 30], 'first in out'),
  symbol('Sequenced Pull Ball', 'sequenced_pull_ball', [40, 40]),
  symbol('Truck Shipment', 'truck_shipment', [90, 50], 'transport'),
  symbol('Rail Shipment', 'rail_shipment', [90, 50], 'train transport'),
  symbol('Boat Shipment', 'boat_shipment', [90, 60], 'ship transport'),
  symbol('Air Shipment', 'air_shipment', [90, 54], 'plane transport'),
  symbol('Production Kanban', 'production_kanban', [110, 70], 'card'),
  symbol('Withdrawal Kanban', 'withdrawal_kanban', [110, 70], 'card'),
  symbol('Signal Kanban', 'signal_kanban', [110, 70], 'triangle'),
  symbol('Kanban in Batches', 'kanban_in_batches', [110, 70], 'card'),
  symbol('Kanban Post', 'kanban_post', [40, 80], 'collection'),
  symbol('Load Leveling', 'load_leveling', [100, 30], 'heijunka box'),
  symbol('Operator', 'operator', [50, 50], 'person worker'),
  symbol('Go See', 'go_see', [80, 40], 'glasses scheduling'),
  symbol('Verbal Information', 'verbal', [60, 50], 'speech'),
  labelled('Improvement', 'improvement', [110, 80], 'Kaizen', 'fillColor=#fff2cc;'),
  flow('Electronic Information Flow', 'electronic', 'electronic'),
  flow('Manual Information Flow', 'manual', 'manual'),
  {
    title: 'Timeline',
    style: `${STYLE}timeline;mainText=20,Time 1,50,Time 2,30,Time 3,40,Time 4,30,Time 5,50,Time 6,20,Time 7;`,
    size: [480, 60],
    tags: `${WORDS} timeline lead time`,
  },
  {
    title: 'Timeline Step',
    style: `${STYLE}timeline2;dy1=0;dx2=50;dy2=1;dx3=100;dy3=1;dx4=150;dy4=0;dx5=180;dy5=0;dy6=1;`,
    size: [200, 40],
    tags: `${WORDS} timeline step`,
  },
];

registerPalettes({
  id: 'lean_mapping',
  operation: 'addLeanMappingPalette',
  title: text('leanMapping'),
  group: 'business',
  palettes: [{ title: text('leanMapping'), entries }],
});
