/*
 * Builds the entries for relations and messages, for the most part an edge with its labels or an
 * edge with one box. Callers give a style string and short label tuples, and the helpers work out
 * end points, alignment and direction from these. Styles are joined from shared constants, and
 * some variants are made by replacing a word in a constant, so the order of keys in those matters.
 * Messages have an array of their own because the palette lists them apart from the relations.
 */
import type { CellTemplate, PaletteEntry, Size } from '../../editor/sidebar';
import { type Box, box, edgeLabel, entry, link } from '../parts/cells';
import { OPEN_FLOW, ROUNDED_NODE } from './styles';

/**
 * The word 'bottom' must occur here just once, because the variant for labels below the line is
 * made by replacing it.
 */
const DEPENDENCY =
  'endArrow=open;html=1;rounded=0;align=center;verticalAlign=bottom;dashed=1;endFill=0;labelBackgroundColor=none;';
/**
 * Keep endArrow ahead of labelBackgroundColor: Navigable Association replaces the first 'none'
 * with 'open', and that must hit the arrow.
 */
const ASSOCIATION =
  'endArrow=none;html=1;rounded=0;align=center;verticalAlign=top;endFill=0;labelBackgroundColor=none;';
/**
 * Unlike ASSOCIATION, this puts an edge's own label above the line.
 */
const N_ARY = 'endArrow=none;html=1;rounded=0;align=center;verticalAlign=bottom;labelBackgroundColor=none;';

/** Labels stand above or below the line, and don't reach beyond its ends. */
type Label = [x: -1 | 0 | 1, side: 'above' | 'below', value: string];
/**
 * Turns a tuple into a label cell on the edge, where x runs from -1 at the source through 0 in the
 * middle to 1 at the target.
 */
const label = ([x, side, value]: Label) => {
  // Shifting x by one gives the index: -1 picks 'left', so text at the source runs inwards, and 1
  // picks 'right', so text at the target ends there.
  const align = ['left', 'center', 'right'][x + 1];
  // The alignment names the side of the text that touches the line, so text above it is aligned to
  // its bottom.
  const verticalAlign = side === 'above' ? 'bottom' : 'top';
  const style = `resizable=0;html=1;align=${align};verticalAlign=${verticalAlign};labelBackgroundColor=none;`;
  return edgeLabel(value, x, style);
};

/**
 * A level edge as long as the entry is wide, with height 0. Its own value sits in the middle, on
 * the side that the style's verticalAlign sets, so a further label at 0 has to take the other
 * side: DEPENDENCY puts the keyword above, and 'Dependency1' is given as 'below'. Redefine carries
 * five texts and asks for a length of 200.
 */
const relation = (
  title: string,
  tags: string,
  value: string,
  style: string,
  labels: readonly Label[] = [],
  length = 160,
): PaletteEntry => entry(title, tags, [length, 0], link(value, style, [0, 0], [length, 0], ...labels.map(label)));

/** An edge whose own label stands at its source. */
const labelledAtSource = (title: string, tags: string, value: string, style: string): PaletteEntry =>
  entry(title, tags, [160, 0], { ...link(value, style, [0, 0], [160, 0]), labelAt: [-1, 0] });

/** A vertex with an edge that comes from the left or leaves to the right. */
const flow = (
  title: string,
  tags: string,
  size: Size,
  value: string,
  place: Box,
  style: string,
  edge = OPEN_FLOW,
): PaletteEntry => {
  const [width, height] = size;
  // The box's position decides the direction: a box away from the left edge leaves room for an
  // edge coming in, while one at 0 sends its edge out to the right. Message at x 40 gets a link
  // from [0, 15] to the box; at x 0 the link runs from the box to [120, 15].
  const isTarget = place[0] > 0;
  // The free end is at half the entry's height, so the edge is level as long as the box fills that
  // height.
  const middle = height / 2;
  return entry(
    title,
    tags,
    size,
    { ...box(value, place, style), name: 'node' },
    isTarget ? link('', edge, [0, middle], 'node') : link('', edge, 'node', [width, middle]),
  );
};

/**
 * These edges slope towards a dot in the middle, so the extra spacing lifts the keyword clear of
 * the line.
 */
const above = `${DEPENDENCY}spacingBottom=35;`;
/**
 * Mirrors the style above for the lower pair: the text hangs under the line and is pushed down by
 * the same 35.
 */
const below = `${DEPENDENCY.replace('bottom', 'top')}spacingTop=35;`;
/**
 * Escaped because the labels are HTML; bare angle brackets would be read as a tag.
 */
const KEYWORD = '&lt;&lt;keyword&gt;&gt;';

/** A dependency whose clients and suppliers meet in a dot. */
const sharedDependency: readonly CellTemplate[] = [
  { ...box('', [68, 38, 4, 4], 'ellipse;resizable=0;aspect=fixed;fillColor=strokeColor;'), name: 'dot' },
  link(KEYWORD, above, [0, 0], 'dot'),
  link(KEYWORD, below, [0, 80], 'dot'),
  link('', above, 'dot', [140, 0]),
  link('', below, 'dot', [140, 80]),
];

const ASSOCIATION_TAGS = 'association instance specification connector';
/**
 * Filled with the line's own colour. As a box of 4 by 4 it marks the open end of a lost or found
 * message.
 */
const DOT = 'ellipse;html=1;fillColor=strokeColor;';

/**
 * Pairs that look alike differ in one key: a composition fills its diamond and an aggregation
 * doesn't, and a realization is a dashed generalization. The diamond is at the start, so the whole
 * is the edge's source. Markers beside a line, such as the triangle at y 0 to 12 over the edge at
 * 22, are separate boxes and don't follow the edge. In Action the small box has its middle at x
 * 140, halfway across the gap from 100 to 180, and ends 4 above the edge at y 20.
 */
export const relationEntries: readonly PaletteEntry[] = [
  relation('Template Binding', 'template binding', '&lt;&lt;bind&gt;&gt;', DEPENDENCY, [
    [0, 'below', 'Binding1 information'],
  ]),
  relation(
    'Generalization',
    'generalization inheritance extend',
    '',
    'endArrow=block;html=1;rounded=0;endFill=0;endSize=8;',
  ),
  relation('Dependency', 'dependency', KEYWORD, DEPENDENCY, [[0, 'below', 'Dependency1']]),
  entry('Dependency', 'dependency', [140, 80], ...sharedDependency),
  relation(
    'Realization',
    'realization implementation interface',
    '',
    'endArrow=block;html=1;rounded=0;dashed=1;endFill=0;endSize=8;',
  ),
  relation(
    'Generalization Set',
    'generalization set',
    'GeneralizationSet1',
    'endArrow=block;html=1;rounded=0;align=center;verticalAlign=bottom;endFill=0;labelBackgroundColor=none;endSize=8;',
    [[0, 'below', ':powertype {constraint1}']],
  ),
  relation(
    'Composition',
    'composition association part',
    '',
    `${ASSOCIATION}startArrow=diamondThin;startFill=1;startSize=14;`,
  ),
  relation(
    'Aggregation',
    'aggregation association part',
    '',
    `${ASSOCIATION}startArrow=diamondThin;startFill=0;startSize=14;`,
  ),
  relation(
    'Association / Connector / Instance Specification / Property / Connector End',
    'association connector instance specification property connector end',
    '',
    `${ASSOCIATION}endSize=6;startArrow=oval;startFill=1;`,
  ),
  relation(
    'Navigable Association',
    'association navigable',
    '',
    `${ASSOCIATION.replace('none', 'open')}endSize=8;startArrow=cross;startFill=0;startSize=6;`,
  ),
  entry(
    'Association / Instance Secification',
    ASSOCIATION_TAGS,
    [140, 20],
    { ...box('', [60, 0, 20, 20], 'rhombus;aspect=fixed;'), name: 'diamond' },
    link('', N_ARY, [0, 10], 'diamond'),
    link('', N_ARY, 'diamond', [140, 10]),
  ),
  entry(
    'Association / Instance Secification',
    ASSOCIATION_TAGS,
    [140, 22],
    box('', [65, 0, 6, 12], 'triangle;aspect=fixed;fillColor=strokeColor;'),
    link('', N_ARY, [0, 22], [140, 22]),
  ),
  relation(
    'Redefine',
    'Redefine',
    '{redefines}',
    ASSOCIATION,
    [
      [-1, 'above', 'end1'],
      [-1, 'below', '0..1'],
      [1, 'above', 'Association1'],
      [1, 'below', '{modifier1}'],
    ],
    200,
  ),
  relation('Connector', 'connector', '', ASSOCIATION, [
    [-1, 'above', 'end1'],
    [-1, 'below', '0..1'],
    [1, 'above', 'Connector1'],
  ]),
  labelledAtSource(
    'Structural Feature',
    'structural feature',
    'feature1',
    'html=1;verticalAlign=bottom;labelBackgroundColor=none;endArrow=none;endFill=0;endSize=6;align=left;',
  ),
  flow(
    'Usage',
    'usage',
    [120, 30],
    '',
    [0, 0, 60, 30],
    'resizable=0;html=1;align=left;verticalAlign=bottom;labelBackgroundColor=none;',
    'endArrow=halfCircle;html=1;rounded=0;align=center;verticalAlign=top;endFill=0;labelBackgroundColor=none;endSize=2;',
  ),
  entry(
    'Collaboration',
    'collaboration',
    [100, 100],
    {
      ...box('Collaboration1', [0, 0, 100, 30], 'ellipse;html=1;dashed=1;dashPattern=10 10;whiteSpace=wrap;'),
      name: 'use',
    },
    { ...box('Classifier1', [10, 70, 80, 30], 'html=1;whiteSpace=wrap;'), name: 'role' },
    link(
      'ConnectableElement',
      'html=1;rounded=0;labelBackgroundColor=none;align=left;spacingLeft=5;endArrow=none;endFill=0;',
      'use',
      'role',
    ),
  ),
  labelledAtSource(
    'Extension',
    'Extension',
    '{required}',
    'html=1;verticalAlign=bottom;labelBackgroundColor=none;endArrow=block;endFill=1;endSize=6;align=left;',
  ),
  relation(
    'Transition',
    'transition',
    'Transition1 spec.',
    'endArrow=open;html=1;rounded=0;align=center;verticalAlign=bottom;endFill=0;labelBackgroundColor=none;',
    [[0, 'below', '(via connectionPoint1)']],
  ),
  relation(
    'Activity',
    'activity',
    '{annotation1}',
    'endArrow=open;html=1;rounded=0;align=center;verticalAlign=top;endFill=0;labelBackgroundColor=none;',
    [
      [-1, 'above', 'Edge1'],
      [1, 'above', '[guard]'],
    ],
  ),
  entry(
    'Action',
    'action',
    [300, 35],
    { ...box('Action1', [0, 5, 100, 30], ROUNDED_NODE), name: 'first' },
    { ...box('Action2', [180, 5, 100, 30], ROUNDED_NODE), name: 'second' },
    box('', [132, 0, 16, 16], 'html=1;'),
    link(
      '',
      'html=1;rounded=0;labelBackgroundColor=none;align=left;spacingLeft=5;endArrow=open;endFill=0;',
      'first',
      'second',
    ),
  ),
  flow(
    'Object Node',
    'object node',
    [120, 30],
    'ObjectNode1',
    [40, 0, 80, 30],
    'html=1;whiteSpace=wrap;',
    'endArrow=block;html=1;rounded=0;align=center;verticalAlign=top;endFill=1;labelBackgroundColor=none;endSize=6;',
  ),
  flow('Activity', 'activity', [70, 30], '', [40, 0, 30, 30], 'ellipse;html=1;'),
  flow('Activity', 'activity', [70, 30], '', [0, 0, 30, 30], 'ellipse;html=1;'),
  entry(
    'Activity',
    'activity',
    [70, 30],
    link('', OPEN_FLOW, [0, 40], [160, 40]),
    link('', 'shape=qzgraph.lean_mapping.electronic_info_flow_edge;html=1;', [60, 0], [100, 20]),
  ),
  flow('Message lost', 'message lost', [164, 4], '', [160, 0, 4, 4], DOT),
  flow('Message found', 'message found', [164, 4], '', [0, 0, 4, 4], DOT),
];

/**
 * Both Message entries have a box 80 wide in an entry of 120, which leaves 40 for the edge; x 40
 * makes the box the receiver and x 0 the sender. The reply is a dependency edge with a set arrow
 * size.
 */
export const messageEntries: readonly PaletteEntry[] = [
  flow('Message', 'message', [120, 30], 'Message1', [40, 0, 80, 30], ROUNDED_NODE),
  flow('Message', 'message', [120, 30], 'Message1', [0, 0, 80, 30], ROUNDED_NODE),
  relation('Reply Message', 'message reply return answer', 'reply', `${DEPENDENCY}endSize=8;`),
];
