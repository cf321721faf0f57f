/*
 * Builds the palette entries for SysML block definition and internal block diagrams. The first
 * helpers write HTML for labels, the next ones make edges, frames and row lists, and the list at
 * the end combines them. Entries that show two connected blocks in a frame share one layout, which
 * names the blocks first and second; part() and connector() make edges between just those names.
 * Styles are joined as plain strings, so a fragment needs its closing semicolon before more is
 * added.
 */
import type { PaletteEntry, Size, VertexTemplate } from '../../editor/sidebar';
import { box, edgeLabel, entry, link } from '../parts/cells';
import {
  block,
  blockEntry,
  CENTRED,
  divider,
  HEADING,
  INHERIT,
  ITEM,
  NAME,
  type Row,
  STACK,
  UNDERLINED,
  WIDE_ITEM,
} from './styles';

const WORDS = 'sysml block';
const tags = (words: string): string => `${WORDS} ${words}`;

/**
 * margin:0px has to stay ahead of the given style: in CSS the later declaration wins, so
 * margin-top:4px keeps its 4, whereas the shorthand placed last would reset all four sides to 0.
 * The html goes in as it is, so callers write literal angle brackets as entities.
 */
const paragraph = (style: string, html: string): string => `<p style="margin:0px;${style}">${html}</p>`;
/** The kind of a diagram and its name, in the upper left corner. */
const diagramHead = (kind: string, name: string): string =>
  paragraph('margin-top:4px;margin-left:10px;text-align:left;', `<b>${kind}</b>   ${name}`);
/** A block's name above the name of a compartment. */
const compartmentHead = (name: string, compartment: string, small = 'font-size:10px;'): string =>
  `${paragraph('margin-top:4px;text-align:center;', `<b>${name}</b>`)}<hr/>` +
  `<p style="${small}margin:0px;text-align:center;"><i>${compartment}</i></p>`;
/**
 * For boxes whose content is HTML; rows of a stack get their underlining from the UNDERLINED style
 * instead.
 */
const underlined = (name: string): string =>
  paragraph('margin-top:5px;text-align:center;text-decoration:underline;', `${name}<hr/>`);
/**
 * One number fills three places: participant(2) reads {end = property 2} and p2 : Block 2.
 */
const participant = (end: number): string =>
  paragraph(
    'margin-top:4px;text-align:center;',
    `&lt;&lt;participant&gt;&gt;<br/>{end = property ${end}}<br/><br/><b>p${end} : Block ${end}</b>`,
  );
/**
 * Sets 0..* at the right above the given HTML. In a stack of rows, the row style MULTIPLICITY does
 * this job.
 */
const multiplicity = (html: string): string =>
  `${paragraph('margin-top:4px;margin-right:4px;text-align:right;font-size:10px;', '0..*')}${paragraph('text-align:center;', html)}`;

// Frames with two blocks and an edge between them

const BOLD_BLOCK = `${INHERIT}shape=rect;html=1;fontStyle=1;whiteSpace=wrap;align=center;`;
const COMPARTMENT_FRAME = 'shape=rect;align=left;html=1;overflow=fill;whiteSpace=wrap;recursiveResize=0;';
const HTML_BOX = 'shape=rect;html=1;overflow=fill;whiteSpace=wrap;recursiveResize=0;';
const FRAME = 'html=1;shape=qzgraph.sysml.package;';

/**
 * x is the position along the edge: -1 is the end at the first block, 1 the end at the second. The
 * text is aligned to that same side, so it lies along the edge and not over the block.
 */
const endLabel = (value: string, x: -1 | 1, verticalAlign: 'top' | 'bottom') =>
  edgeLabel(
    value,
    x,
    `resizable=0;html=1;align=${x < 0 ? 'left' : 'right'};verticalAlign=${verticalAlign};labelBackgroundColor=none;fontSize=10`,
  );

/** A part belongs to the first block. */
const part = (order: string) => ({
  ...link('part1', `${INHERIT}${order}`, 'first', 'second', endLabel('1', -1, 'top'), endLabel('0..*', 1, 'top')),
  labelAt: [1, 0] as const,
});
/**
 * The diamond is at the start of the edge, so it touches the first block, where part() begins.
 */
const PART_END = 'verticalAlign=bottom;endArrow=none;startArrow=diamondThin;startSize=14;startFill=1;edgeStyle=none;';
/**
 * Unlike part(), it takes its end labels from the caller. Both callers put two labels at x = 1 and
 * keep them apart through verticalAlign, one top and one bottom.
 */
const connector = (value: string, ...labels: VertexTemplate[]) =>
  link(
    value,
    `${INHERIT}verticalAlign=bottom;html=1;endArrow=none;edgeStyle=none;labelBackgroundColor=none;`,
    'first',
    'second',
    ...labels,
  );

/**
 * The frame's text, height and style come as a Row. Its blocks are 100 wide at 15 and 190, which
 * leaves 75 between them for the edge. The edge passed in must join the names first and second.
 * Within this body, the parameter edge hides the function edge() declared further down.
 */
const frame = (
  title: string,
  words: string,
  [value, height, style]: Row,
  [first, second]: readonly [string, string],
  edge: ReturnType<typeof link>,
  blockStyle = BOLD_BLOCK,
): PaletteEntry => {
  // Taller frames carry a longer heading, so their blocks start lower. A height of 120 gives 60,
  // which is above 50, so the blocks run from 60 to 110; a height of 100 gives 40, so they run
  // from 30 to 80. The switch comes above a height of 110.
  const top = height - 60 > 50 ? 60 : 30;
  return entry(
    title,
    tags(words),
    [300, 100],
    box(
      value,
      [0, 0, 300, height],
      style,
      { ...box(first, [15, top, 100, 50], blockStyle), name: 'first' },
      { ...box(second, [190, top, 100, 50], blockStyle), name: 'second' },
      edge,
    ),
  );
};

const SMALL_ITALIC = `${CENTRED}fontStyle=2;fontSize=10;`;
const MULTIPLICITY =
  'html=1;align=right;spacing=0;spacingRight=3;verticalAlign=middle;strokeColor=none;fillColor=none;whiteSpace=wrap;';

/**
 * The caller supplies the last, empty row because it fills what is left of a height known only
 * there. In the 100 by 100 Property the other text rows take 68 and the last 24, which leaves 8
 * for the divider.
 */
const initialValues = (last: Row, itemStyle: string): readonly Row[] => [
  ['p3 : Type3', 20, NAME],
  divider,
  ['initialValues', 16, HEADING],
  ['x1 = 5.0', 16, itemStyle],
  ['x2 = "today"', 16, itemStyle],
  last,
];
/**
 * The rows with a height here take 62 of the 70 that both callers pass, and the divider has the
 * rest. Another height needs another filler row.
 */
const values = (name: string, value: string): readonly Row[] => [
  [name, 20, NAME],
  divider,
  ['values', 16, HEADING],
  [value, 16, WIDE_ITEM],
  ['', 10, WIDE_ITEM],
];

/**
 * The style may be empty, as for Abstract Definition; otherwise it must end in a semicolon, since
 * html=1; follows directly.
 */
const simple = (title: string, words: string, size: Size, style: string, value: string): PaletteEntry => ({
  title,
  value,
  style: `${style}html=1;whiteSpace=wrap;`,
  size,
  tags: tags(words),
});
/**
 * For entries that are a lone edge without a label; edges between boxes come from link().
 * Composition and Aggregation differ in style by startFill alone, 1 against 0.
 */
const edge = (title: string, words: string, style: string): PaletteEntry => ({
  title,
  edge: `${style}edgeStyle=none;html=1;`,
  size: [160, 0],
  tags: tags(words),
});

/**
 * The same style as BOLD_BLOCK without INHERIT, for blocks at the top level of an entry and not
 * inside a frame. To keep the two alike, change both.
 */
const PLAIN_BLOCK = 'shape=rect;html=1;fontStyle=1;whiteSpace=wrap;align=center;';
/**
 * Like endLabel, but with a spacing of 3 and a labelPosition opposite to the alignment. For x = -1
 * the style has spacingLeft=3, align=left and labelPosition=right; for x = 1, left and right
 * change places in all three.
 */
const associationEnd = (x: -1 | 1, verticalAlign: 'top' | 'bottom', value: string) => {
  const [side, opposite] = x < 0 ? ['left', 'right'] : ['right', 'left'];
  const spacing = x < 0 ? 'spacingLeft' : 'spacingRight';
  return edgeLabel(
    value,
    x,
    `${spacing}=3;html=1;align=${side};verticalAlign=${verticalAlign};labelPosition=${opposite};` +
      'labelBackgroundColor=none;fontSize=10',
  );
};
const PARTICIPANT = `${INHERIT}shape=rect;html=1;overflow=fill;dashed=1;whiteSpace=wrap;`;

/**
 * Titles such as Property and Association occur more than once, so a title does not identify an
 * entry. The dashed edges of Participant Property and Connector Property end at a fixed point in
 * the middle of another edge. Blocks 20 high that leave 50 to 350 free put it at [200, 10]; blocks
 * 40 high that leave 80 to 220 free put it at [150, 20]. If a block moves, the point must be
 * worked out again. In Participant Property the link starts at second, on the left, so x = -1
 * labels the end at Block2.
 */
export const blockEntries: readonly PaletteEntry[] = [
  frame(
    'Block Definition Diagram',
    'block definition diagram',
    [
      diagramHead('bdd', 'Namespace1'),
      100,
      `${FRAME}labelX=120;align=left;spacingLeft=10;overflow=fill;recursiveResize=0;`,
    ],
    ['Block1', 'Block2'],
    part(`align=right;html=1;${PART_END}endFill=0;labelBackgroundColor=none;`),
    `${INHERIT}shape=rect;fontStyle=1;html=1;whiteSpace=wrap;align=center;`,
  ),
  blockEntry(
    'Block with Compartments',
    tags('block'),
    [200, 160],
    [
      ['&lt;&lt;block&gt;&gt;', 20, CENTRED],
      ['Block1', 14, NAME],
      divider,
      ['parts', 16, HEADING],
      ['property1 : Block2', 16, ITEM],
      divider,
      ['values', 16, HEADING],
      ['property2 : Integer = 99 {readOnly}', 16, ITEM],
      divider,
      ['operations', 16, HEADING],
      ['operation1 (p1 : Type1) : Type2', 16, ITEM],
      ['', 6, ITEM],
    ],
  ),
  blockEntry(
    'ValueType',
    tags('value type valuetype'),
    [200, 180],
    [
      ['&lt;&lt;valueType&gt;&gt;', 20, CENTRED],
      ['ValueType1', 14, NAME],
      divider,
      ['operations', 16, SMALL_ITALIC],
      ['operation1 (p1 : Type1) : Type2', 16, ITEM],
      divider,
      ['properties', 16, SMALL_ITALIC],
      ['property1 : Type3', 16, ITEM],
      divider,
      ['&lt;&lt;valueType&gt;&gt;', 16, CENTRED],
      ['unit = UnitName', 16, ITEM],
      ['', 26, ITEM],
    ],
  ),
  blockEntry(
    'Enumeration',
    tags('enumeration'),
    [200, 80],
    [
      ['&lt;&lt;enumeration&gt;&gt;', 20, CENTRED],
      ['Enumeration1', 14, NAME],
      divider,
      ['literalName1', 16, ITEM],
      ['literalName2', 16, ITEM],
      ['', 6, ITEM],
    ],
  ),
  simple('Abstract Definition', 'abstract definition', [120, 50], '', '<b><i>Name</i></b><br>{abstract}'),
  frame(
    'Namespace Compartment',
    'namespace compartment',
    [compartmentHead('Block1', 'namespace'), 120, COMPARTMENT_FRAME],
    ['Block2', 'Block3'],
    part(`align=right;${PART_END}html=1;labelBackgroundColor=none;`),
  ),
  blockEntry(
    'Block',
    tags('block'),
    [250, 80],
    [['Block1', 20, NAME], divider, ['namespace', 16, SMALL_ITALIC], ['', 56, ITEM]],
  ),
  frame(
    'Structure Compartment',
    'structure compartment',
    [compartmentHead('Block1', 'structure'), 120, COMPARTMENT_FRAME],
    ['Block2', 'Block3'],
    connector('c1:', endLabel('e1', 1, 'top'), endLabel('1', 1, 'bottom')),
  ),
  edge('Dependency', 'dependency', 'endArrow=open;endSize=12;dashed=1;'),
  blockEntry(
    'Unit',
    tags('unit'),
    [200, 80],
    [
      ['Unit1', 20, NAME],
      divider,
      ['&lt;&lt;unit&gt;&gt;', 16, CENTRED],
      ['{quantityKind = QuantityKind1}', 16, CENTRED],
      ['', 20, ITEM],
    ],
  ),
  edge('Composition', 'composition part association', 'endArrow=none;startArrow=diamondThin;startFill=1;startSize=14;'),
  entry(
    'Instance Specification',
    tags('instance specification'),
    [200, 180],
    box(
      underlined(': Type1'),
      [0, 0, 200, 180],
      HTML_BOX,
      box(
        underlined('instance1 / property1: Type2'),
        [10, 30, 180, 140],
        `${INHERIT}shape=rect;html=1;overflow=fill;whiteSpace=wrap;`,
        {
          ...block(
            [160, 100],
            [
              ['instance2 / property2: Type3', 36, UNDERLINED],
              divider,
              ['property1 = 10', 16, ITEM],
              ['property2 = "value"', 16, ITEM],
              ['', 24, ITEM],
            ],
          ),
          at: [10, 30],
        },
      ),
    ),
  ),
  entry('Instance Specification', tags('instance specification'), [200, 180], {
    ...block([200, 160], [[': Type1', 20, UNDERLINED], divider, ['', 132, ITEM]]),
    at: [10, 30],
  }),
  edge('Generalization', 'generalization', 'endArrow=block;endFill=0;endSize=12;'),
  entry(
    'Participant Property',
    tags('participant property'),
    [400, 260],
    { ...box('Block2', [0, 0, 50, 20], PLAIN_BLOCK), name: 'second' },
    { ...box('Block1', [350, 0, 50, 20], PLAIN_BLOCK), name: 'first' },
    {
      ...box(
        compartmentHead('Association1', 'structure', ''),
        [20, 60, 360, 150],
        HTML_BOX,
        box(participant(2), [20, 50, 150, 80], PARTICIPANT),
        box(participant(1), [190, 50, 150, 80], PARTICIPANT),
      ),
      name: 'association',
    },
    link(
      'Association1',
      'edgeStyle=none;html=1;endArrow=none;verticalAlign=bottom;',
      'second',
      'first',
      associationEnd(-1, 'bottom', 'property2'),
      associationEnd(-1, 'top', '1'),
      associationEnd(1, 'bottom', 'property1'),
      associationEnd(1, 'top', '{ordered} 0..*'),
    ),
    link('', 'edgeStyle=none;html=1;endArrow=none;dashed=1;', 'association', [200, 10]),
  ),
  edge(
    'Aggregation',
    'aggregation shared association',
    'endArrow=none;startArrow=diamondThin;startFill=0;startSize=14;',
  ),
  blockEntry(
    'Association',
    tags('association'),
    [300, 80],
    [
      ['Association1', 20, NAME],
      divider,
      ['&lt;&lt;participant&gt;&gt; {end = property 1} p1 : Block 1', 16, CENTRED],
      ['&lt;&lt;participant&gt;&gt; {end = property 2} p2 : Block 2', 16, CENTRED],
      ['', 20, ITEM],
    ],
  ),
  edge('Plain Association', 'association reference', 'endArrow=open;endSize=12;'),
  blockEntry(
    'Association',
    tags('association'),
    [300, 80],
    [['Association1', 20, NAME], divider, ['structure', 16, `${CENTRED}fontStyle=2;`], ['', 36, ITEM]],
  ),
  blockEntry(
    'Participant',
    tags('participant'),
    [150, 80],
    [
      ['&lt;&lt;participant&gt;&gt;', 16, CENTRED],
      ['{end = property 1}', 16, CENTRED],
      ['', 14, CENTRED],
      ['p1 : Block 1', 16, NAME],
      ['', 18, ITEM],
    ],
    `${STACK}dashed=1;`,
  ),
  entry(
    'Connector Property',
    tags('connector property'),
    [300, 110],
    { ...box('p1 : Type1', [0, 0, 80, 40], PLAIN_BLOCK), name: 'first' },
    { ...box('p2 : Type2', [220, 0, 80, 40], PLAIN_BLOCK), name: 'second' },
    {
      ...box('&lt;&lt;connector&gt;&gt;\nc1 : Association1', [70, 70, 160, 40], 'shape=rect;html=1;whiteSpace=wrap;'),
      name: 'property',
    },
    link('', 'edgeStyle=none;html=1;endArrow=none;', 'first', 'second'),
    link('', 'edgeStyle=none;html=1;endArrow=none;dashed=1;', 'property', [150, 20]),
  ),
  blockEntry(
    'Connector Property',
    tags('connector property'),
    [200, 120],
    [
      ['Block1', 20, NAME],
      divider,
      ['&lt;&lt;connector&gt;&gt; c1 : Association1', 16, CENTRED],
      ['&lt;&lt;connector&gt;&gt; c2 : Association2', 16, CENTRED],
      divider,
      ['', 52, ITEM],
    ],
  ),
  frame(
    'Internal Block Diagram',
    'internal block diagram',
    [
      diagramHead('ibd', 'Block1'),
      100,
      `${FRAME}labelX=100;align=left;spacingLeft=10;html=1;overflow=fill;whiteSpace=wrap;recursiveResize=0;`,
    ],
    ['p1:\nType1', 'p2:\nType2'],
    connector('c1:a1', endLabel('1', 1, 'bottom'), endLabel('p3', 1, 'top')),
  ),
  entry(
    'Property',
    tags('property'),
    [300, 120],
    box(
      '',
      [0, 0, 300, 120],
      'shape=rect;html=1;strokeWidth=2;whiteSpace=wrap;recursiveResize=0;',
      box(
        multiplicity('<b>p1 : Type1</b><hr/>x : Integer = 4'),
        [20, 20, 140, 80],
        `${INHERIT}shape=rect;html=1;overflow=fill;strokeWidth=2;whiteSpace=wrap;align=center;`,
      ),
      box(
        'r1: Type2',
        [180, 30, 100, 50],
        `${INHERIT}shape=rect;html=1;fontStyle=1;dashed=1;strokeWidth=2;whiteSpace=wrap;align=center;`,
      ),
    ),
  ),
  simple(
    'Actor Part',
    'actor part',
    [30, 60],
    'shape=umlActor;verticalLabelPosition=bottom;verticalAlign=top;',
    'ActorName',
  ),
  blockEntry(
    'Property',
    tags('property'),
    [100, 80],
    [['0..*', 16, MULTIPLICITY], ['p1 : Type1', 20, NAME], divider, ['x : Integer = 4', 16, CENTRED], ['', 20, ITEM]],
  ),
  entry(
    'Property',
    tags('property'),
    [250, 160],
    box(multiplicity('p1 : Type1<hr/>'), [0, 0, 250, 160], HTML_BOX, {
      ...block([140, 100], initialValues(['', 20, ITEM], ITEM)),
      at: [30, 50],
    }),
  ),
  blockEntry('Property', tags('property'), [100, 100], initialValues(['', 24, WIDE_ITEM], WIDE_ITEM)),
  blockEntry(
    'Property Specific Type',
    tags('property specific type'),
    [300, 70],
    values('p1 : [Type1]', '&lt;&lt;normal&gt;&gt; {mean = 2, stdDeviation = 0.1} x : Real'),
  ),
  blockEntry('Property Specific Type', tags('property specific type'), [100, 70], values('p2', 'y : Integer = 5')),
];
