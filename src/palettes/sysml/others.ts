/*
 * Supplies four palettes: constraint blocks, use cases, profiles and stereotypes. For each of them
 * a pair of builders is made that remembers the leading search words and completes the styles of
 * vertices and edges. Symbols with compartments don't go through these builders but are stacked
 * from rows, so they have to spell out their tags in full. The arrays are built once on import and
 * hold plain descriptions of cells.
 */
import type { EdgeEntry, PaletteEntry, ShapeEntry, Size } from '../../editor/sidebar';
import { blockEntry, CENTRED, divider, FRAME_TEXT, HEADING, ITEM, NAME, STACK } from './styles';

/** Constraint blocks, use cases, profiles and stereotypes. */

const family = (words: string) => ({
  // The given style comes first and must be empty or end with a semicolon. The Use Case entry
  // passes "ellipse;" and gets "ellipse;html=1;whiteSpace=wrap;", with the tags "sysml use case
  // ellipse".
  shape: (title: string, tags: string, size: Size, style: string, value = ''): ShapeEntry => ({
    title,
    value,
    style: `${style}html=1;whiteSpace=wrap;`,
    size,
    tags: `${words} ${tags}`,
  }),
  // Works like shape, but fills edge instead of style. Without a value the line has an empty
  // label, as for Communication Path.
  edge: (title: string, tags: string, edge: string, value = ''): EdgeEntry => ({
    title,
    value,
    edge: `${edge}edgeStyle=none;html=1;verticalAlign=bottom;labelBackgroundColor=none;`,
    size: [160, 0],
    tags: `${words} ${tags}`,
  }),
});

/**
 * The frame of a diagram. The users append labelX and FRAME_TEXT, so the trailing semicolon is
 * needed.
 */
const PACKAGE = 'shape=qzgraph.sysml.package;';

/**
 * The builders keep these words in a closure, so the entries below pass just their additional
 * tags.
 */
const constraint = family('sysml constraint block');

/**
 * The rows of the first block add up to 20+14+8+16+16+8+16+16+16 = 130; with the bottom margin of
 * 6 this gives the height of 136. The margin is set by replacing text in STACK: if STACK no longer
 * contained "marginBottom=0", replace would return it unchanged and the margin would be lost
 * without an error.
 */
export const constraintBlockEntries: readonly PaletteEntry[] = [
  blockEntry(
    'Constraint Block',
    'sysml constraint block parameter',
    [200, 136],
    [
      ['&lt;&lt;constraint&gt;&gt;', 20, CENTRED],
      ['ConstraintBlock1', 14, NAME],
      divider,
      ['constraints', 16, HEADING],
      ['{{L1} x &gt; y}', 16, ITEM],
      divider,
      ['parameters', 16, HEADING],
      ['x : Real', 16, ITEM],
      ['y : Real', 16, ITEM],
    ],
    STACK.replace('marginBottom=0', 'marginBottom=6'),
  ),
  constraint.shape(
    'Parametric Diagram',
    'parametric diagram frame',
    [300, 200],
    `${PACKAGE}labelX=100;${FRAME_TEXT}`,
    '<b>par</b> Block1',
  ),
  constraint.shape(
    'Constraint Property (Round)',
    'constraint property parametric',
    [160, 100],
    'shape=qzgraph.sysml.paramDgm;',
    'C1 : Constraint1',
  ),
  constraint.shape(
    'Constraint Property',
    'constraint property',
    [160, 120],
    'shape=qzgraph.sysml.consProp;verticalAlign=top;',
    '&lt;&lt;constraint&gt;&gt;<br>C1 : Constraint1',
  ),
  constraint.edge('Binding Connector', 'binding connector equal', 'endArrow=none;', '&lt;&lt;equal&gt;&gt;'),
];

/**
 * A separate pair of builders, so that the use case words do not mix with those of the constraint
 * blocks.
 */
const useCase = family('sysml use case');

/**
 * The shape with extension points names the ellipse perimeter explicitly, so that edges end at the
 * curve and not at the bounding box. Subject is a container that can't be collapsed, and its
 * contents keep their size when it is resized. Include and Extend have the same line and are told
 * apart by their labels.
 */
export const useCaseEntries: readonly PaletteEntry[] = [
  useCase.shape(
    'Use Case Diagram',
    'diagram frame',
    [300, 200],
    `${PACKAGE}labelX=120;${FRAME_TEXT}`,
    '<b>uc</b> Diagram1',
  ),
  useCase.shape('Use Case', 'ellipse', [140, 60], 'ellipse;', 'UseCaseName'),
  useCase.shape(
    'Use Case with Extension Points',
    'extension point',
    [160, 90],
    'shape=qzgraph.sysml.useCaseExtPt;perimeter=ellipsePerimeter;',
    'UseCaseName<br><br>extension points<br>p1, p2',
  ),
  useCase.shape(
    'Actor',
    'actor person role',
    [30, 60],
    'shape=umlActor;verticalLabelPosition=bottom;verticalAlign=top;',
    'ActorName',
  ),
  useCase.shape('Actor (Box)', 'actor system role', [120, 50], '', '&lt;&lt;actor&gt;&gt;<br>ActorName'),
  useCase.shape(
    'Subject',
    'subject system boundary',
    [200, 200],
    'verticalAlign=top;fontStyle=1;container=1;collapsible=0;recursiveResize=0;',
    'SubjectName',
  ),
  useCase.edge('Communication Path', 'communication association', 'endArrow=none;'),
  useCase.edge('Include', 'include dependency', 'endArrow=open;endSize=12;dashed=1;', '&lt;&lt;include&gt;&gt;'),
  useCase.edge('Extend', 'extend dependency', 'endArrow=open;endSize=12;dashed=1;', '&lt;&lt;extend&gt;&gt;'),
  useCase.edge('Generalization', 'generalization', 'endArrow=block;endFill=0;endSize=12;'),
];

/**
 * Stereotype and Metaclass below pass an empty style, which leaves them plain rectangles with the
 * settings that the builder adds.
 */
const profile = family('sysml profile');
/**
 * Leaves out html and whiteSpace because the builder appends them.
 */
const FOLDER = 'shape=folder;tabWidth=40;tabHeight=14;tabPosition=left;';

/**
 * The arrowheads carry the meaning: Extension has a filled triangle (endFill=1), Generalization a
 * hollow one (endFill=0).
 */
export const profileEntries: readonly PaletteEntry[] = [
  profile.shape('Stereotype', 'stereotype', [140, 60], '', '&lt;&lt;stereotype&gt;&gt;<br><b>StereotypeName</b>'),
  profile.shape('Metaclass', 'metaclass', [140, 60], '', '&lt;&lt;metaclass&gt;&gt;<br><b>MetaclassName</b>'),
  profile.shape('Profile', 'profile package', [140, 70], FOLDER, '&lt;&lt;profile&gt;&gt;<br><b>ProfileName</b>'),
  profile.shape(
    'Model Library',
    'model library package',
    [140, 70],
    FOLDER,
    '&lt;&lt;modelLibrary&gt;&gt;<br><b>LibraryName</b>',
  ),
  profile.edge('Extension', 'extension', 'endArrow=block;endFill=1;'),
  profile.edge('Generalization', 'generalization', 'endArrow=block;endFill=0;endSize=12;'),
  profile.edge(
    'Profile Application',
    'profile application apply',
    'endArrow=open;endSize=12;dashed=1;',
    '&lt;&lt;apply&gt;&gt;',
  ),
  profile.edge('Reference', 'reference dependency', 'endArrow=open;endSize=12;dashed=1;', '&lt;&lt;reference&gt;&gt;'),
];

/**
 * The compartment entry below does not use these builders and repeats the words "sysml stereotype"
 * itself.
 */
const stereotype = family('sysml stereotype');
/**
 * Must be completed by the builder: html and whiteSpace are missing here.
 */
const NOTE = 'shape=note;size=15;align=left;spacingLeft=10;';

/**
 * In the compartment block the empty last row fills up the height: 20+14+8+16+16+16+20 = 110. When
 * a row is added, the size and the rows have to be brought into line again.
 */
export const stereotypeEntries: readonly PaletteEntry[] = [
  stereotype.shape(
    'Stereotype Note',
    'note comment',
    [160, 70],
    NOTE,
    '&lt;&lt;stereotypeName&gt;&gt;<br>propertyName = value',
  ),
  stereotype.shape(
    'Element with Stereotype',
    'element node',
    [160, 50],
    '',
    '&lt;&lt;stereotypeName&gt;&gt;<br><b>NodeName</b>',
  ),
  blockEntry(
    'Stereotype Compartment',
    'sysml stereotype compartment block',
    [200, 110],
    [
      ['&lt;&lt;stereotypeName&gt;&gt;', 20, CENTRED],
      ['NodeName', 14, NAME],
      divider,
      ['&lt;&lt;stereotypeName&gt;&gt;', 16, CENTRED],
      ['propertyName = value', 16, ITEM],
      ['booleanPropertyName', 16, ITEM],
      ['', 20, ITEM],
    ],
  ),
  stereotype.edge(
    'Path with Stereotype',
    'edge path',
    'endArrow=none;',
    '&lt;&lt;stereotypeName&gt;&gt;<br>{propertyName = value}',
  ),
];
