/*
 * Registers the BPMN palettes as soon as the module is imported. Small builders turn a title,
 * search words and a style into an entry, adding the common words and style pairs, and the entry
 * functions list what they return. These functions are handed over uncalled, so the sample texts
 * they take from qzResources are looked up when a palette's entries are asked for, not at import.
 * Styles are joined as plain text, so each fragment has to be empty or end with a semicolon.
 */
import { qzResources } from '../core/util/qzResources';
import {
  type EdgeEntry,
  getShownTitle,
  type PaletteEntry,
  registerPalettes,
  type ShapeEntry,
  type Size,
  text,
} from '../editor/sidebar';
import { choreographyEntries } from './bpmnChoreographies';
import { eventEntries, gatewayEntries } from './bpmnEvents';

const WORDS = 'bpmn business process model notation';

/**
 * The common pairs follow the given style directly, so a style without its last semicolon would
 * merge with html=1. Without a value the shape has an empty label.
 */
const shape = (title: string, words: string, style: string, size: Size, value = ''): ShapeEntry => ({
  title,
  value,
  style: `${style}html=1;whiteSpace=wrap;`,
  size,
  tags: `${WORDS} ${words}`,
});

/** The name of a small symbol stands below it, as long as it is. */
const symbol = (title: string, words: string, style: string, size: Size): ShapeEntry => ({
  title,
  style: `${style}verticalLabelPosition=bottom;verticalAlign=top;html=1;`,
  size,
  tags: `${WORDS} ${words}`,
});

const TASK = 'shape=qzgraph.bpmn.task;rectStyle=rounded;size=10;';
/**
 * The label comes from the title unless a value is given: both collapsed sub-processes pass
 * 'Sub-Process', which keeps the rest of their titles out of the label.
 */
const task = (title: string, words: string, marks: string, value = title): ShapeEntry =>
  shape(
    title,
    `task activity ${words}`,
    `${TASK}spacingLeft=6;spacingRight=6;${marks}`,
    [120, 80],
    getShownTitle(value),
  );
/**
 * For tasks whose marker is all that sets them apart. The lowercased title serves as search words,
 * so 'Send Task' adds 'send task'.
 */
const sign = (title: string, marker: string): ShapeEntry => task(title, title.toLowerCase(), `taskMarker=${marker};`);
/**
 * Unlike a task it is a container with its label at the top left, which leaves the inside free for
 * other shapes. The given style comes last.
 */
const expanded = (title: string, words: string, style: string): ShapeEntry =>
  shape(
    title,
    `sub process subprocess activity expanded ${words}`,
    `${TASK}taskMarker=abstract;container=1;collapsible=0;recursiveResize=0;verticalAlign=top;align=left;spacingLeft=8;${style}`,
    [240, 160],
    getShownTitle(title),
  );

const taskEntries = (): PaletteEntry[] => [
  task('Task', 'abstract', 'taskMarker=abstract;'),
  sign('Service Task', 'service'),
  sign('Send Task', 'send'),
  sign('Receive Task', 'receive'),
  sign('User Task', 'user'),
  sign('Manual Task', 'manual'),
  sign('Business Rule Task', 'businessRule'),
  sign('Script Task', 'script'),
  task('Loop Task', 'loop', 'taskMarker=abstract;isLoopStandard=1;'),
  task('Parallel Multi-Instance Task', 'parallel multi instance', 'taskMarker=abstract;isLoopMultiParallel=1;'),
  task('Sequential Multi-Instance Task', 'sequential multi instance', 'taskMarker=abstract;isLoopMultiSeq=1;'),
  task('Compensation Task', 'compensation', 'taskMarker=abstract;isLoopComp=1;'),
  task('Call Activity', 'call', 'taskMarker=abstract;strokeWidth=4;'),
  task('Sub-Process, Collapsed', 'sub process subprocess collapsed', 'taskMarker=abstract;isLoopSub=1;', 'Sub-Process'),
  task(
    'Ad Hoc Sub-Process, Collapsed',
    'sub process subprocess collapsed',
    'taskMarker=abstract;isLoopSub=1;isAdHoc=1;',
    'Sub-Process',
  ),
  expanded('Sub-Process', '', ''),
  expanded('Transaction', 'transaction', 'rectOutline=double;indent=5;'),
  expanded('Event Sub-Process', 'event', 'dashed=1;dashPattern=1 4;'),
];

/**
 * Shared by both directions; what depends on the direction is put before it in pool.
 */
const POOL =
  'childLayout=stackLayout;resizeParent=1;resizeParentMax=0;resizeLast=0;startSize=24;collapsible=0;html=1;whiteSpace=wrap;';
/** A pool with two lanes, lying or upright. */
const pool = (title: string, isLying: boolean): PaletteEntry => {
  // Used for the pool and its lanes alike, so that their headers stand on the same side: at the
  // left when lying, at the top when upright.
  const direction = isLying ? 'horizontal=0;' : 'horizontal=1;';
  // Lanes begin after the pool's header of 24, so their length is 400 - 24 = 376. The second one
  // is at [24, 100] when lying and at [100, 24] when upright. Labels count from 1, hence index +
  // 1.
  const lane = (index: number) => ({
    value: qzResources.get('sampleLane', [index + 1]),
    style: `swimlane;${direction}startSize=24;collapsible=0;html=1;whiteSpace=wrap;`,
    size: (isLying ? [376, 100] : [100, 376]) as Size,
    at: (isLying ? [24, index * 100] : [index * 100, 24]) as Size,
  });
  // Two lanes of 100 make the 200; another lane needs a larger size here as well as another child.
  const size: Size = isLying ? [400, 200] : [200, 400];
  return {
    title,
    tags: `${WORDS} pool participant lane swimlane`,
    size,
    cells: [
      {
        value: qzResources.get('samplePool'),
        style: `swimlane;${direction}horizontalStack=${isLying ? 0 : 1};${POOL}`,
        size,
        children: [lane(0), lane(1)],
      },
    ],
  };
};

const data = (title: string, words: string, style: string): ShapeEntry =>
  symbol(title, `data object ${words}`, `shape=qzgraph.bpmn.data;size=12;${style}`, [40, 56]);

/**
 * The perimeter has to suit the hexagon of the shape, because it decides where edges meet the
 * outline.
 */
const conversation = (title: string, words: string, style: string): ShapeEntry =>
  symbol(
    title,
    `conversation ${words}`,
    `shape=qzgraph.bpmn.conversation;perimeter=hexagonPerimeter2;size=0.25;${style}`,
    [60, 50],
  );

const edge = (title: string, words: string, style: string): EdgeEntry => ({
  title,
  edge: `html=1;edgeStyle=orthogonalEdgeStyle;rounded=0;${style}`,
  size: [120, 0],
  tags: `${WORDS} ${words}`,
});

/**
 * Entries that fit no builder are written out and have to add WORDS to their tags themselves. The
 * annotation is just 20 wide, because its label stands to the right with a width of its own, 140.
 * The group has no fill and takes no pointer events, so what lies behind it can be reached.
 */
const generalEntries = (): PaletteEntry[] => [
  pool('Horizontal Pool', true),
  pool('Vertical Pool', false),
  {
    title: 'Black Box Pool',
    value: qzResources.get('samplePool'),
    style: 'html=1;whiteSpace=wrap;',
    size: [400, 60],
    tags: `${WORDS} pool participant black box`,
  },
  {
    title: 'Multi-Instance Pool',
    value: qzResources.get('samplePool'),
    style: `swimlane;shape=qzgraph.bpmn.swimlane;isCollection=1;horizontal=0;startSize=24;collapsible=0;html=1;whiteSpace=wrap;`,
    size: [400, 120],
    tags: `${WORDS} pool participant multi instance collection`,
  },
  data('Data Object', '', ''),
  data('Data Collection', 'collection', 'isCollection=1;'),
  data('Data Input', 'input', 'bpmnTransferType=input;'),
  data('Data Output', 'output', 'bpmnTransferType=output;'),
  symbol('Data Storage', 'data store', 'shape=dataStore;', [60, 60]),
  symbol('Process Message', 'message envelope', 'shape=message;', [40, 28]),
  {
    title: 'Text Annotation',
    value: qzResources.get('sampleAnnotation'),
    style:
      'shape=qzgraph.flowchart.annotation_1;html=1;whiteSpace=wrap;fillColor=none;labelPosition=right;labelWidth=140;' +
      'align=left;spacingLeft=-10;points=[[0,0.5]];',
    size: [20, 60],
    tags: `${WORDS} text annotation comment note`,
  },
  shape(
    'Group of Elements',
    'group',
    'rounded=1;arcSize=10;dashed=1;dashPattern=8 3 1 3;fillColor=none;pointerEvents=0;verticalAlign=top;align=left;spacingLeft=8;',
    [200, 160],
    getShownTitle('Group'),
  ),
  conversation('Conversation', '', ''),
  conversation('Sub-Conversation', 'sub collapsed', 'isLoopSub=1;'),
  conversation('Call Conversation', 'call global', 'bpmnConversationType=call;'),
  edge('Sequence Flow', 'sequence flow arrow', 'endArrow=block;endFill=1;endSize=6;'),
  edge(
    'Default Flow',
    'default sequence flow arrow',
    'startArrow=dash;startSize=8;endArrow=block;endFill=1;endSize=6;',
  ),
  edge(
    'Conditional Flow',
    'conditional sequence flow arrow',
    'startArrow=diamondThin;startFill=0;startSize=14;endArrow=block;endFill=1;endSize=6;',
  ),
  edge(
    'Message Flow',
    'message flow arrow',
    'dashed=1;dashPattern=8 4;startArrow=oval;startFill=0;startSize=7;endArrow=block;endFill=0;endSize=10;',
  ),
  edge('Association of Elements', 'association', 'dashed=1;dashPattern=1 3;endArrow=none;'),
  edge('Data Association', 'data association arrow', 'dashed=1;dashPattern=1 3;endArrow=open;endSize=8;'),
  edge('Conversation Link', 'conversation link', 'shape=link;endArrow=none;'),
];

/**
 * The name is also part of two keys: 'Tasks' gives the text key 'bpmn2Tasks' and the operation
 * 'addBPMN2TasksPalette'. Renaming a palette therefore changes both.
 */
const palette = (name: string, entries: () => readonly PaletteEntry[]) => ({
  name,
  title: text(`bpmn2${name}`),
  operation: `addBPMN2${name}Palette`,
  parameters: [{ text: 'qzgraph.bpmn2' }, null, null],
  entries,
});

// The gateways come as a finished list, not a function, so they are wrapped to fit what palette
// expects.
registerPalettes({
  id: 'bpmn2',
  operation: 'addBpmn2Palette',
  title: text('bpmn2'),
  group: 'business',
  palettes: [
    palette('General', generalEntries),
    palette('Tasks', taskEntries),
    palette('Choreographies', choreographyEntries),
    palette('Events', eventEntries),
    palette('Gateways', () => gatewayEntries),
  ],
});
