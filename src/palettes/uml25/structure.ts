/*
 * Builds the entries for classifiers, components, packages and other structure, and for
 * deployment. Simple shapes are one cell; compartment boxes are stacks of rows, and inner parts
 * are pinned to a parent by a fraction of its size plus an offset. The activity and interaction
 * modules also take keyedNote from here and call it while they load, so this module mustn't import
 * from them. Links name their ends within one entry, which is why names such as 'first' can recur
 * in others.
 */
import type { PaletteEntry, ShapeEntry, Size } from '../../editor/sidebar';
import { box, entry, link, pinned } from '../parts/cells';
import { stack } from '../parts/stacks';
import {
  CENTRED_ROW,
  compartments,
  componentRow,
  divider,
  GREY_ROW,
  headingRow,
  INNER_STRUCTURE,
  item,
  note,
  PART,
  PART_EDGE,
  ROW,
  STACK_BOX,
} from './styles';

/**
 * Without a value the label is the title with a 1, so 'Model' shows 'Model1'. An explicit label is
 * needed where that would read badly, as with 'Active Class', which shows 'Class1'. The default
 * applies just to a missing value, and an empty string would stay empty. The tags get 'uml' in
 * front, so callers leave it out.
 */
const shape = (title: string, words: string, size: Size, style: string, value = `${title}1`): ShapeEntry => ({
  title,
  value,
  style,
  size,
  tags: `uml ${words}`,
});

/**
 * The label is read as HTML and wraps within the shape, which the primitive type needs for its
 * line break and bold name. It ends in a semicolon so that more keys can be appended.
 */
const BOX = 'html=1;whiteSpace=wrap;';

/** A note whose first line is a text of its own, as wide as the note. */
export const keyedNote = (title: string, tags: string, size: Size, value: string, style: string, key: ShapeEntry) =>
  entry(title, tags, size, box(value, [0, 0, ...size], style, pinned(key.value!, [0, 0], [0, 0], key.size, key.style)));

/** A port and the interface that it provides or requires. */
const port = (title: string, end: 'provided' | 'required', sign: ReturnType<typeof box>): PaletteEntry =>
  entry(
    title,
    `uml port ${end} interface lollipop notation`,
    [60, 30],
    { ...box('', [0, 0, 30, 30], 'html=1;rounded=0;'), name: 'port' },
    link(
      '',
      'endArrow=none;html=1;rounded=0;align=center;verticalAlign=top;endFill=0;labelBackgroundColor=none;endSize=2;',
      'port',
      'sign',
    ),
    { ...sign, name: 'sign' },
  );
/**
 * Puts the label above the sign instead of inside it, where there would be no room, and keeps the
 * sign at its size. Both signs are centred on the port's middle at y 15 (11 + 8 / 2 and 10 + 10 /
 * 2) and end at x 60, the entry's width, so the line from the port runs level.
 */
const SIGN =
  'html=1;fontSize=11;align=center;fillColor=none;points=[];aspect=fixed;resizable=0;verticalAlign=bottom;' +
  'labelPosition=center;verticalLabelPosition=top;flipH=1;';

/** An edge from a sign for an interface, beside which its name stands. */
const interfaceEdge = (title: string, words: string, value: string, start: string): PaletteEntry =>
  entry(title, `uml ${words}`, [160, 0], {
    ...link(value, `html=1;verticalAlign=bottom;labelBackgroundColor=none;${start}endArrow=none;`, [0, 0], [160, 0]),
    labelAt: [-1, 3],
  });

/**
 * The tab is 110 by 30, and labelInHeader puts the name there. Contents therefore have to start
 * below y 30: the text of the second Package begins exactly there and is 70 high, which fills the
 * rest of the 100.
 */
const FOLDER =
  'shape=folder;fontStyle=1;tabWidth=110;tabHeight=30;tabPosition=left;html=1;boundedLbl=1;labelInHeader=1;container=1;' +
  'collapsible=0;';

/**
 * A stack's height is the sum of its heading, rows and dividers, and has to be given twice, to
 * entry and to stack. The first Classifier is 55 + 6 × 20 = 175 plus 8 for the divider, so 183;
 * Component is 145 plus 16 for two dividers, so 161. The heading's height also goes both to
 * compartments and to stack. A heading of 0 means that the first row serves as title. Property
 * inserts resizeWidth by replacing 'whiteSpace' in CENTRED_ROW, which does nothing if that key is
 * ever removed there. Constraint's key has plain angle brackets because its style isn't HTML.
 */
export const structureEntries: readonly PaletteEntry[] = [
  shape('Comment', 'comment note', [160, 60], note('align=left;spacingLeft=5;'), 'Comment1'),
  keyedNote('Constraint', 'constraint', [160, 60], 'Constraint1 specification', note('align=center;'), {
    value: '<<keyword>>',
    size: [160, 25],
    style: 'resizeWidth=1;part=1;strokeColor=none;fillColor=none;align=left;spacingLeft=5;',
  }),
  entry(
    'Classifier',
    'uml classifier',
    [140, 183],
    stack('&lt;&lt;keyword&gt;&gt;<br><b>Classifier1</b><br>{abstract}', compartments(0, 'top', 55), [140, 183], 55, [
      item('attributes', 20, CENTRED_ROW),
      item('attribute1', 20, ROW),
      item('inherited attribute2', 20, GREY_ROW),
      item('...', 20, ROW),
      divider,
      item('operations', 20, CENTRED_ROW),
      item('operation1', 20, ROW),
    ]),
  ),
  shape('Classifier', 'classifier', [140, 40], `${BOX}fontStyle=1;`),
  entry(
    'Classifier',
    'uml classifier',
    [140, 183],
    stack('Classifier1', compartments(1, 'top', 30), [140, 183], 30, [
      item('internal structure', 30, headingRow()),
      item(
        '',
        140,
        INNER_STRUCTURE,
        { ...pinned('property1', [0, 0], [20, 20], [100, 30], PART), name: 'first' },
        { ...pinned('property2', [0, 0], [20, 90], [100, 30], PART), name: 'second' },
        link(
          'connector1',
          'edgeStyle=none;endArrow=none;verticalAlign=middle;labelBackgroundColor=none;endSize=12;html=1;align=left;' +
            'endFill=0;exitX=0.15;exitY=1;entryX=0.15;entryY=0;spacingLeft=4;',
          'first',
          'second',
        ),
      ),
    ]),
  ),
  shape('Instance', 'instance object', [140, 40], `${BOX}fontStyle=4;`, 'Instance1 : Classifier1'),
  entry(
    'Classifier',
    'uml classifier',
    [140, 138],
    stack('Instance1', compartments(4, 'top', 30), [140, 138], 30, [
      item('slot1', 30, headingRow('left')),
      divider,
      item('internal structure', 20, headingRow()),
      item('', 50, `${INNER_STRUCTURE}whiteSpace=wrap;`, pinned('instance2', [0, 0], [30, 10], [80, 30], PART)),
    ]),
  ),
  shape('Primitive Type', 'primitive data type', [140, 40], BOX, '&lt;&lt;primitive&gt;&gt;<br><b>Type1</b>'),
  entry(
    'Classifier',
    'uml classifier',
    [140, 70],
    stack('&lt;&lt;enumeration&gt;&gt;<br><b>Enum1</b>', compartments(0, 'top', 40), [140, 70], 40, [
      item('literal1', 30, ROW),
    ]),
  ),
  interfaceEdge(
    'Interface Generalization',
    'interface generalization',
    'Interface1, Interface2...',
    'startArrow=oval;startFill=0;startSize=8;',
  ),
  interfaceEdge(
    'Required Interface',
    'required interface',
    'Interface1',
    'startArrow=halfCircle;startFill=0;startSize=2;',
  ),
  entry(
    'Property',
    'uml property',
    [120, 50],
    box(
      '0..1',
      [0, 0, 120, 50],
      'align=right;verticalAlign=top;spacingRight=2;whiteSpace=wrap;html=1;',
      pinned('Property1', [0, 1], [0, -30], [120, 30], CENTRED_ROW.replace('whiteSpace', 'resizeWidth=1;whiteSpace')),
    ),
  ),
  shape('Property by Reference', 'property reference', [120, 50], `${BOX}dashed=1;`, 'Property1'),
  port('Port with provided interface', 'provided', box('', [52, 11, 8, 8], `ellipse;${SIGN}`)),
  port('Port with required interface', 'required', box('', [55, 10, 5, 10], `shape=requiredInterface;${SIGN}`)),
  entry(
    'Component',
    'uml component',
    [140, 161],
    stack('', STACK_BOX, [140, 161], 0, [
      item(
        'Component',
        40,
        componentRow(),
        pinned('', [1, 0], [-25, 9], [16, 20], 'shape=module;jettyWidth=10;jettyHeight=4;'),
      ),
      divider,
      item('provided interfaces', 25, componentRow('center')),
      item('Interface1', 25, componentRow()),
      divider,
      item('required interfaces', 25, componentRow('center')),
      item('Interface2', 30, componentRow()),
    ]),
  ),
  entry(
    'Classifier',
    'uml classifier',
    [270, 230],
    box(
      '',
      [0, 0, 270, 230],
      'shape=ellipse;container=1;horizontal=1;horizontalStack=0;resizeParent=1;resizeParentMax=0;resizeLast=0;html=1;' +
        'dashed=1;collapsible=0;',
      box('Collaboration1', [0, 0, 270, 30], headingRow()),
      box(
        '',
        [39, 30, 192, 8],
        'line;strokeWidth=1;fillColor=none;rotatable=0;labelPosition=right;points=[];portConstraint=eastwest;dashed=1;' +
          'resizeWidth=1;',
      ),
      { ...pinned('Classifier1', [0, 0], [85, 50], [100, 30], PART), name: 'first' },
      {
        ...pinned(
          'Collaboration use 1',
          [0, 0],
          [65, 110],
          [140, 30],
          'shape=ellipse;html=1;align=center;verticalAlign=middle;rotatable=0;dashed=1;whiteSpace=wrap;',
        ),
        name: 'use',
      },
      link('property1', PART_EDGE, 'first', 'use'),
      { ...pinned('Classifier2', [0, 0], [85, 170], [100, 30], PART), name: 'second' },
      link('property1', PART_EDGE, 'use', 'second'),
    ),
  ),
  shape('Collaboration', 'collaboration', [140, 50], `ellipse;${BOX}dashed=1;`),
  entry(
    'Package',
    'uml package',
    [150, 100],
    box(
      'Package1',
      [0, 0, 150, 100],
      `${FOLDER}recursiveResize=0;whiteSpace=wrap;`,
      pinned('Packaged element1', [0, 0], [20, 50], [110, 30], BOX),
    ),
  ),
  entry(
    'Package',
    'uml package',
    [150, 100],
    box(
      'Package',
      [0, 0, 150, 100],
      `${FOLDER}whiteSpace=wrap;`,
      pinned(
        'Text',
        [0, 0],
        [0, 30],
        [150, 70],
        'html=1;strokeColor=none;resizeWidth=1;resizeHeight=1;fillColor=none;part=1;connectable=0;allowArrows=0;' +
          'deletable=0;whiteSpace=wrap;',
      ),
    ),
  ),
  shape('Model', 'model package', [150, 100], `${FOLDER}folderSymbol=triangle;whiteSpace=wrap;`),
  entry(
    'Stereotype',
    'uml stereotype',
    [160, 75],
    stack(
      '',
      'shape=note2;size=25;childLayout=stackLayout;horizontalStack=0;resizeParent=1;resizeParentMax=0;resizeLast=0;' +
        'collapsible=0;marginBottom=0;html=1;container=1;',
      [160, 75],
      0,
      ['&lt;&lt;stereotype1&gt;&gt;', 'stereotype property 1', 'stereotype property 2'].map(value =>
        item(value, 25, ROW),
      ),
    ),
  ),
  entry(
    'Class',
    'uml class',
    [140, 79],
    stack('Class1', compartments(1, 'middle', 29), [140, 79], 29, [
      item('&lt;&lt;stereotype1&gt;&gt;', 25, CENTRED_ROW),
      item('stereotype property 1', 25, ROW),
    ]),
  ),
  shape('Active Class', 'active class process', [140, 40], `shape=process;size=0.04;${BOX}fontStyle=1;`, 'Class1'),
];

/**
 * Shared by the deployment target and the node inside it, so both are drawn with the same depth
 * and turned the same way. It stands in the middle of their style strings and needs its closing
 * semicolon.
 */
const CUBE = 'shape=cube;size=10;direction=south;';

/**
 * Icons are pinned to the right edge, so they keep their distance from it when the box gets wider.
 * The artifact's icon starts at 140 - 20 = 120 and is 14 wide, which leaves 6 to the right, the
 * same as above it. The triangle of Information item uses [1, 0.5] with -45 and -10: it takes x
 * 155 to 185 and y 15 to 35, the middle of a height of 50. The inner node reaches from x 10 to 110
 * and y 50 to 130, which leaves the top of the target free for its name.
 */
export const deploymentEntries: readonly PaletteEntry[] = [
  entry(
    'Deployment',
    'deployment target diagram',
    [130, 140],
    box(
      'DeploymentTarget1',
      [0, 0, 130, 140],
      `verticalAlign=top;align=left;${CUBE}fontStyle=0;html=1;boundedLbl=1;spacingLeft=5;whiteSpace=wrap;`,
      pinned(
        'Node1',
        [0, 0],
        [10, 50],
        [100, 80],
        `verticalAlign=top;align=center;${CUBE}html=1;boundedLbl=1;spacingLeft=5;whiteSpace=wrap;`,
      ),
    ),
  ),
  entry(
    'Artifact',
    'uml artifact deployment file',
    [140, 50],
    box(
      '&lt;&lt;artifact&gt;&gt;<br><b>Artifact1</b>',
      [0, 0, 140, 50],
      BOX,
      pinned('', [1, 0], [-20, 6], [14, 18], 'shape=note2;size=5;part=1;'),
    ),
  ),
  entry(
    'Information item',
    'information item',
    [200, 50],
    box(
      'InformationItem1',
      [0, 0, 200, 50],
      'align=left;spacingLeft=10;html=1;dashed=0;whiteSpace=wrap;',
      pinned('', [1, 0.5], [-45, -10], [30, 20], 'shape=triangle;fillColor=strokeColor;'),
    ),
  ),
];
