/*
 * Builds the palettes for allocations and for requirements. Allocations are mostly individual
 * drawings made of row stacks or HTML labels, while most relations between requirements come from
 * one layout of two boxes and a line. A relation is expanded into a dependency and two callouts,
 * which is why its results are spread into the list. Cells are linked by names that apply within
 * one entry, so names such as "first" can recur.
 */
import type { PaletteEntry } from '../../editor/sidebar';
import { box, entry, link } from '../parts/cells';
import { blockEntry, CENTRED, divider, HEADING, INHERIT, type Row, STACK } from './styles';

/**
 * Leads the tags of the allocation entries; requirements have their own words further down.
 */
const ALLOCATION = 'sysml allocation';
/**
 * Has no semicolon at its end, so it can serve as a complete row style but nothing may be appended
 * to it as it stands.
 */
const TOP_NAME =
  'html=1;align=center;spacing=0;verticalAlign=top;strokeColor=none;fillColor=none;whiteSpace=wrap;fontStyle=1';
/**
 * Already escaped, as it is used both as the text of a row and inside larger HTML labels.
 */
const ELEMENT = '&lt;&lt;elementType&gt;&gt; ElementName';
/**
 * Shared by the two ends of the general allocation, so that they look alike.
 */
const boldBox = 'shape=rect;html=1;fontStyle=1;whiteSpace=wrap;align=center;';

/**
 * Row heights add up to the block sizes: the derived properties take 20 + 2*(8+16+16) + 20 = 120.
 * There flatMap is needed because one heading yields three rows, and the Row[] annotation keeps
 * them tuples. In the internal block diagram the part is a child of the block, with margins of 20
 * to the left, right and bottom. In the activity partition the action is a sibling instead,
 * centred by (250-120)/2 = 65 and listed second so that it lies on top.
 */
export const allocationEntries: readonly PaletteEntry[] = [
  blockEntry(
    'Allocated Stereotype',
    `${ALLOCATION} allocated stereotype`,
    [120, 60],
    [
      ['&lt;&lt;allocated&gt;&gt;', 20, `${CENTRED}spacingTop=3;`],
      ['Named\nElement', 30, `${CENTRED}fontStyle=1`],
      ['', 10, CENTRED],
    ],
  ),
  blockEntry(
    'Allocation derived properties (Block)',
    `${ALLOCATION} derived property block`,
    [200, 120],
    [
      ['BlockName', 20, TOP_NAME],
      ...['allocatedFrom', 'allocatedTo'].flatMap((heading): Row[] => [
        divider,
        [heading, 16, HEADING],
        [ELEMENT, 16, CENTRED],
      ]),
      ['', 20, CENTRED],
    ],
    `${STACK}strokeWidth=2;`,
  ),
  entry(
    'Allocation derived properties (Comment)',
    `${ALLOCATION} derived property comment`,
    [270, 140],
    {
      ...box(
        '<p style="margin:0px;margin-top:10px;margin-left:10px;text-align:left;"><b>allocatedFrom</b><br/>' +
          `${ELEMENT}<br/><b>allocatedTo</b><br/>${ELEMENT}</p>`,
        [40, 0, 230, 80],
        'shape=note;html=1;size=15;spacingLeft=5;align=left;html=1;overflow=fill;whiteSpace=wrap;align=center;',
      ),
      name: 'note',
    },
    {
      ...box('ElementName', [0, 100, 120, 40], 'shape=rect;fontStyle=1;whiteSpace=wrap;align=center;'),
      name: 'element',
    },
    link('', 'rounded=0;html=1;labelBackgroundColor=none;endArrow=none;dashed=1;', 'note', 'element'),
  ),
  entry(
    'Allocation derived properties (Internal Block Diagram)',
    `${ALLOCATION} derived property internal block diagram`,
    [250, 160],
    box(
      '<p style="margin:0px;margin-top:4px;text-align:center;">&lt;&lt;block&gt;&gt;<br/><b>BlockName</b></p><hr/>',
      [0, 0, 250, 160],
      'shape=rect;html=1;overflow=fill;strokeWidth=2;whiteSpace=wrap;align=center;verticalAlign=top;recursiveResize=0;',
      box(
        '<p style="margin:0px;margin-top:4px;text-align:center;"><b>PartName</b><hr/></p>' +
          '<p style="font-size:10px;margin:0px;text-align:center;"><i>allocatedFrom</i></p>' +
          `<p style="margin:0px;margin-left:8px;text-align:left;">${ELEMENT}</p>`,
        [20, 60, 210, 80],
        `${INHERIT}shape=rect;html=1;overflow=fill;strokeWidth=2;whiteSpace=wrap;align=center;`,
      ),
    ),
  ),
  blockEntry(
    'Allocation Derived Properties (Activity Diagram)',
    `${ALLOCATION} derived property activity diagram`,
    [200, 100],
    [
      ['ActivityName', 20, TOP_NAME],
      divider,
      [
        'allocatedTo',
        22,
        'html=1;align=center;spacing=0;verticalAlign=bottom;strokeColor=none;fillColor=none;whiteSpace=wrap;fontSize=10;' +
          'fontStyle=2;spacingBottom=2;',
      ],
      [ELEMENT, 16, CENTRED],
      ['', 34, CENTRED],
    ],
    `${STACK}rounded=1;absoluteArcSize=1;arcSize=20;`,
  ),
  entry(
    'Allocation Activity Partition',
    `${ALLOCATION} activity partition`,
    [250, 160],
    box(
      '<p style="margin:0px;margin-top:4px;text-align:center;">&lt;&lt;allocate&gt;&gt;<br/>:ElementName<hr/></p>',
      [0, 0, 250, 160],
      'shape=rect;html=1;overflow=fill;whiteSpace=wrap;align=center;verticalAlign=top;',
    ),
    box('ActionName', [65, 70, 120, 60], 'html=1;shape=qzgraph.sysml.cont;fontStyle=1;whiteSpace=wrap;align=center;'),
  ),
  entry(
    'Allocation (General)',
    `${ALLOCATION} general`,
    [300, 60],
    { ...box('Client', [0, 0, 100, 60], boldBox), name: 'client' },
    { ...box('Supplier', [200, 0, 100, 60], boldBox), name: 'supplier' },
    link(
      '&lt;&lt;allocate&gt;&gt;',
      'rounded=0;html=1;verticalAlign=top;labelBackgroundColor=none;endArrow=open;dashed=1;endSize=12;',
      'client',
      'supplier',
    ),
  ),
];

/**
 * Also used by pair, which adds the title in lower case: "Copy Dependency" gets the tags "sysml
 * requirement copy dependency".
 */
const REQUIREMENT = 'sysml requirement';
/**
 * Aligned to the left with an inset of 10, unlike the centred rows for keyword and name. It is
 * used for the empty last rows too.
 */
const PROPERTY =
  'html=1;align=left;spacing=0;verticalAlign=middle;strokeColor=none;fillColor=none;whiteSpace=wrap;spacingLeft=10;';
/**
 * For elements and requirements; pair chooses it for boxes that are not 160 wide.
 */
const PLAIN = 'shape=rect;html=1;whiteSpace=wrap;align=center;';
/**
 * For the notes of callouts; pair chooses it for boxes with a width of exactly 160.
 */
const NOTE = 'shape=note;size=15;align=left;spacingLeft=5;html=1;whiteSpace=wrap;align=center;';
/**
 * Dashed with an open arrowhead, for lines that carry a keyword.
 */
const DEPENDENCY = 'endArrow=open;edgeStyle=none;endSize=12;dashed=1;html=1;';
/**
 * Dashed without an arrowhead, as a callout just ties a note to its element.
 */
const CALLOUT = 'endArrow=none;edgeStyle=none;dashed=1;html=1;';

/**
 * Gives the label of a requirement in two lines, with the keyword above the name. The brackets are
 * escaped because the boxes have HTML labels.
 */
const requirement = (name: string): string => `&lt;&lt;requirement&gt;&gt;\n${name}`;
/**
 * Stands for the element at the other end of a requirement, in dependencies and callouts alike.
 */
const ELEMENT_NAME = 'NamedElement';

/** Two elements side by side, of which the wider one is a note. */
const pair = (title: string, first: string, second: string, edge: string, widths: [number, number]): PaletteEntry => {
  // The widths also decide the positions, since the second box ends at 360. Widths of 120 and 160
  // put it at 200 and leave a gap of 80; twice 120 puts it at 240 with a gap of 120.
  const [firstWidth, secondWidth] = widths;
  // The width serves as the mark of a note, so changing 160 here means changing it in noteAfter
  // and noteBefore as well. A plain box of that width can't be made this way; Master Callout,
  // which has one, is therefore composed by hand.
  const style = (width: number) => (width === 160 ? NOTE : PLAIN);
  // An empty edge text selects the callout line, any other text the dependency arrow.
  return entry(
    title,
    `${REQUIREMENT} ${title.toLowerCase()}`,
    [360, 60],
    { ...box(first, [0, 0, firstWidth, 60], style(firstWidth)), name: 'first' },
    { ...box(second, [360 - secondWidth, 0, secondWidth, 60], style(secondWidth)), name: 'second' },
    link(edge, edge ? DEPENDENCY : CALLOUT, 'first', 'second'),
  );
};
/**
 * Adds the brackets around the keyword, so callers pass it bare, as in "deriveReq". Two equal
 * widths of 120 make both boxes plain.
 */
const dependency = (title: string, key: string, first: string, second: string): PaletteEntry =>
  pair(`${title} Dependency`, first, second, `&lt;&lt;${key}&gt;&gt;`, [120, 120]);
/**
 * The note is on the right. The empty string makes the line a callout.
 */
const noteAfter = (title: string, first: string, note: string): PaletteEntry =>
  pair(`${title} Callout`, first, note, '', [120, 160]);
/**
 * The mirror image, with the note on the left. Both callouts of a relation get the same title and
 * tags, so a title does not identify an entry.
 */
const noteBefore = (title: string, note: string, second: string): PaletteEntry =>
  pair(`${title} Callout`, note, second, '', [160, 120]);

/** A relation between an element and a requirement: as a dependency, and as notes at either end. */
const relation = (
  title: string,
  key: string,
  [client, supplier]: readonly [string, string],
  [to, by]: readonly [string, string],
): readonly PaletteEntry[] => [
  dependency(title, key, client, supplier),
  noteAfter(title, ELEMENT_NAME, `${to}\n&lt;&lt;requirement&gt;&gt; ReqA`),
  noteBefore(title, `${by}\n${ELEMENT_NAME}`, requirement('ReqA')),
];

/**
 * Each spread relation adds three entries. Satisfy gives an arrow from NamedElement to Supplier,
 * then NamedElement with a "Satisfies" note about ReqA, then a "SatisfiedBy" note before ReqA.
 * Derive is put together separately because relation writes NamedElement into its callouts,
 * whereas here both ends are requirements. The empty row of Test Case brings it to 16+18+8+58 =
 * 100, the height of Requirement.
 */
export const requirementEntries: readonly PaletteEntry[] = [
  blockEntry(
    'Requirement',
    `${REQUIREMENT} `,
    [200, 100],
    [
      ['&lt;&lt;requirement&gt;&gt;', 16, `${CENTRED}spacingTop=3;`],
      ['Requirement Name', 18, `${CENTRED}fontStyle=1`],
      divider,
      ['text="The system shall do"', 16, PROPERTY],
      ['Id="62j32."', 16, PROPERTY],
      ['', 26, PROPERTY],
    ],
  ),
  blockEntry(
    'Test Case',
    `${REQUIREMENT} test case`,
    [200, 100],
    [
      ['&lt;&lt;testCase&gt;&gt;', 16, `${CENTRED}spacingTop=3;`],
      ['TestCaseName', 18, `${CENTRED}fontStyle=1`],
      divider,
      ['', 58, PROPERTY],
    ],
  ),
  {
    title: 'Requirement Containment',
    edge: 'startArrow=sysMLPackCont;startSize=12;endArrow=none;edgeStyle=none;html=1;',
    size: [160, 0],
    tags: `${REQUIREMENT} containment`,
  },
  dependency('Copy', 'copy', requirement('Slave'), requirement('Master')),
  entry(
    'Master Callout',
    `${REQUIREMENT} master callout`,
    [360, 60],
    { ...box('Master\n&lt;&lt;requirement&gt;&gt; Master', [0, 0, 160, 60], NOTE), name: 'note' },
    { ...box('&lt;&lt;requirement&gt;&gt; Slave', [200, 0, 160, 60], PLAIN), name: 'slave' },
    link('', CALLOUT, 'note', 'slave'),
  ),
  dependency('Derive', 'deriveReq', requirement('Client'), requirement('Supplier')),
  noteAfter('Derive', requirement('ReqA'), 'Derived\n&lt;&lt;requirement&gt;&gt; ReqB'),
  noteBefore('Derive', 'DerivedFrom\n&lt;&lt;requirement&gt;&gt; ReqA', requirement('ReqB')),
  ...relation('Satisfy', 'satisfy', [ELEMENT_NAME, requirement('Supplier')], ['Satisfies', 'SatisfiedBy']),
  ...relation('Verify', 'verify', [ELEMENT_NAME, requirement('Supplier')], ['Verifies', 'VerifiedBy']),
  ...relation('Refine', 'refine', [ELEMENT_NAME, requirement('Client')], ['Refines', 'RefinedBy']),
  ...relation('Trace', 'trace', [requirement('Client'), requirement('Supplier')], ['TracedFrom', 'TracedTo']),
];
