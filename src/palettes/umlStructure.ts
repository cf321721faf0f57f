/*
 * Lists the palette entries for UML structure: classes, interfaces, components, packages and the
 * connectors between interfaces. Classes come in two forms. Some are stacks of real row shapes
 * that can be edited one by one, built with `stack`, `attributeRow` and `divider`; others are one
 * shape whose HTML label draws the compartments, built with `htmlClass`, `heading` and `section`.
 * `component` adds a small icon to a box. Sizes are written out by hand, so they have to agree
 * with the rows or lines inside.
 */
import gear from '@tabler/icons/outline/settings.svg?raw';
import { classShape } from '../editor/listShapes';
import { iconUri } from '../editor/pictures';
import type { CellsEntry, PaletteEntry, VertexTemplate } from '../editor/sidebar';
import { stack } from './parts/stacks';

/**
 * Search words shared by many of the entries, which append their own after a space.
 */
const WORDS = 'uml static class';
/**
 * The size of 16 equals the imageWidth and imageHeight in the style of Item 2. The URI is put at
 * the end of that style, where a semicolon inside it would cut it short.
 */
const gearImage = iconUri(gear, 16);

/**
 * Returns a new object on each call, so rows in one stack are independent. The height of 26 enters
 * the sizes of the stacks: Class 2 has a heading of 26 and three rows, 26 + 3 * 26 = 104.
 */
const attributeRow = (value = '+ field: type'): VertexTemplate => ({
  value,
  style: classShape.row,
  size: [100, 26],
});

/**
 * One object serves both the Class entry and the Divider entry, so a change made to it in place
 * would show in both. Its height of 8 completes the sum for Class: 26 + 26 + 8 + 26 = 86.
 */
const divider: VertexTemplate = { style: classShape.divider, size: [40, 8] };

/** HTML labels: a centred heading, and sections of lines below rules. */
const RULE = '<hr size="1" style="border-style:solid;">';
/**
 * Gives an empty compartment some height; without it the two rules of Class 4 would lie closer
 * together.
 */
const GAP = '<div style="height:2px;"></div>';
/**
 * `html` goes in as markup and isn't escaped, so literal angle brackets must be written as
 * entities, as Interface 2 does with &lt;&lt;Interface&gt;&gt;.
 */
const heading = (html: string, top = 4): string =>
  `<p style="margin:0px;margin-top:${top}px;text-align:center;">${html}</p>`;
/**
 * Starts with its own rule, so sections can follow a heading or one another without a separator.
 * Lines are joined by breaks inside one paragraph: two fields give one rule and two lines. An
 * empty list would still give the rule and an empty paragraph.
 */
const section = (lines: string[], left = 4): string =>
  `${RULE}<p style="margin:0px;margin-left:${left}px;">${lines.join('<br>')}</p>`;

/**
 * The one cell has the same size as the entry, so it fills the preview exactly. overflow=fill
 * stretches the label over the shape, which lets the rules reach from side to side.
 */
const htmlClass = (title: string, value: string, size: readonly [number, number]): PaletteEntry => ({
  title,
  tags: `${WORDS} object instance`,
  size,
  cells: [{ value, style: 'verticalAlign=top;align=left;overflow=fill;html=1;whiteSpace=wrap;', size }],
});

/**
 * `anchor` and `size` come after the spread, so they win over those of `icon`, and just its style
 * and offset make a difference. The anchor is the top right corner: an offset of [-27, 7] puts an
 * icon 20 wide at x 153 to 173 of 180, which leaves 7 at the right and 7 above. The other offset,
 * [-24, 4], leaves 4 on both sides.
 */
const component = (title: string, label: string, style: string, icon: VertexTemplate): CellsEntry => ({
  title,
  tags: `${WORDS} component`,
  size: [180, 90],
  cells: [{ value: label, style, size: [180, 90], children: [{ ...icon, anchor: [1, 0], size: [20, 20] }] }],
});

/**
 * In Lollipop Notation both edges end at 'port', an unseen circle at [15, 0] with a side of 10.
 * Its centre is [20, 5], so the edges from [40, 5] and [0, 5] meet on one level line. They name
 * the port before its cell appears in the list, so names can't be resolved cell by cell in order.
 * The heading height of 26 given to `stack` for Class 2 equals the startSize in its style; change
 * the two together.
 */
export const structureEntries: PaletteEntry[] = [
  {
    title: 'Object',
    value: 'Object',
    style: 'html=1;whiteSpace=wrap;',
    size: [110, 50],
    tags: `${WORDS} object instance`,
  },
  {
    title: 'Interface',
    value: '&laquo;interface&raquo;<br><b>Name</b>',
    style: 'html=1;whiteSpace=wrap;',
    size: [110, 50],
    tags: `${WORDS} interface object instance annotated annotation`,
  },
  {
    title: 'Class',
    tags: `${WORDS} object instance`,
    size: [160, 86],
    cells: [
      stack('Classname', classShape.box, [160, 86], 26, [
        attributeRow(),
        divider,
        attributeRow('+ method(type): type'),
      ]),
    ],
  },
  {
    title: 'Class 2',
    tags: `${WORDS} section subsection`,
    size: [140, 104],
    cells: [
      stack(
        'Classname',
        'swimlane;fontStyle=0;childLayout=stackLayout;horizontal=1;startSize=26;fillColor=none;horizontalStack=0;' +
          'resizeParent=1;resizeParentMax=0;resizeLast=0;collapsible=1;marginBottom=0;whiteSpace=wrap;html=1;',
        [140, 104],
        26,
        [attributeRow(), attributeRow(), attributeRow()],
      ),
    ],
  },
  {
    title: 'Item',
    tags: `${WORDS} item member method function variable field attribute label`,
    size: [100, 26],
    cells: [attributeRow()],
  },
  {
    title: 'Item 2',
    tags: `${WORDS} item member method function variable field attribute label`,
    size: [120, 26],
    cells: [
      {
        value: 'item: attribute',
        style:
          'label;fontStyle=0;strokeColor=none;fillColor=none;align=left;verticalAlign=top;overflow=hidden;' +
          'spacingLeft=28;spacingRight=4;rotatable=0;points=[[0,0.5],[1,0.5]];portConstraint=eastwest;imageWidth=16;' +
          `imageHeight=16;whiteSpace=wrap;html=1;image=${gearImage}`,
        size: [120, 26],
      },
    ],
  },
  { title: 'Divider', tags: `${WORDS} divider hline line separator`, size: [40, 8], cells: [divider] },
  {
    title: 'Spacer',
    tags: `${WORDS} spacer space gap separator`,
    size: [20, 14],
    cells: [
      {
        style:
          'text;strokeColor=none;fillColor=none;align=left;verticalAlign=middle;spacingTop=-1;spacingLeft=4;' +
          'spacingRight=4;rotatable=0;labelPosition=right;points=[];portConstraint=eastwest;',
        size: [20, 14],
      },
    ],
  },
  component('Component', '&laquo;Annotation&raquo;<br/><b>Component</b>', 'html=1;dropTarget=0;whiteSpace=wrap;', {
    style: 'shape=module;jettyWidth=8;jettyHeight=4;',
    size: [20, 20],
    offset: [-27, 7],
  }),
  component(
    'Component with Attributes',
    heading('<b>Component</b>', 6) + section(['+ Attribute1: Type', '+ Attribute2: Type'], 8),
    'align=left;overflow=fill;html=1;dropTarget=0;whiteSpace=wrap;',
    { style: 'shape=component;jettyWidth=8;jettyHeight=4;', size: [20, 20], offset: [-24, 4] },
  ),
  htmlClass('Class 3', heading('<b>Class</b>') + RULE + GAP, [140, 60]),
  htmlClass('Class 4', heading('<b>Class</b>') + RULE + GAP + RULE + GAP, [140, 60]),
  htmlClass('Class 5', heading('<b>Class</b>') + section(['+ field: Type']) + section(['+ method(): Type']), [160, 90]),
  htmlClass(
    'Interface 2',
    heading('<i>&lt;&lt;Interface&gt;&gt;</i><br><b>Interface</b>') +
      section(['+ field1: Type', '+ field2: Type']) +
      section(['+ method1(Type): Type', '+ method2(Type, Type): Type']),
    [190, 140],
  ),
  {
    title: 'Provided/Required Interface',
    style: 'shape=providedRequiredInterface;html=1;verticalLabelPosition=bottom;sketch=0;',
    size: [20, 20],
    tags: 'uml provided required interface lollipop notation',
  },
  {
    title: 'Required Interface',
    style: 'shape=requiredInterface;html=1;verticalLabelPosition=bottom;sketch=0;',
    size: [10, 20],
    tags: 'uml required interface lollipop notation',
  },
  {
    title: 'Lollipop Notation',
    tags: 'uml lollipop notation provided required interface',
    size: [40, 10],
    cells: [
      {
        edge: 'rounded=0;orthogonalLoop=1;jettySize=auto;html=1;endArrow=halfCircle;endFill=0;endSize=6;strokeWidth=1;sketch=0;',
        from: [40, 5],
        to: 'port',
      },
      {
        edge:
          'rounded=0;orthogonalLoop=1;jettySize=auto;html=1;endArrow=oval;endFill=0;sketch=0;' +
          'sourcePerimeterSpacing=0;targetPerimeterSpacing=0;endSize=10;',
        from: [0, 5],
        to: 'port',
      },
      {
        name: 'port',
        style:
          'ellipse;whiteSpace=wrap;html=1;align=center;aspect=fixed;fillColor=none;strokeColor=none;resizable=0;' +
          'perimeter=centerPerimeter;rotatable=0;allowArrows=0;points=[];outlineConnect=1;',
        at: [15, 0],
        size: [10, 10],
      },
    ],
  },
  {
    title: 'Package',
    value: 'package',
    // The name stands above what is put into the package
    style:
      'shape=folder;fontStyle=1;verticalAlign=top;spacingTop=14;tabWidth=40;tabHeight=14;tabPosition=left;html=1;' +
      'whiteSpace=wrap;container=1;collapsible=0;recursiveResize=0;',
    size: [70, 50],
    tags: 'uml static package folder',
  },
  {
    title: 'Module',
    value: 'Module',
    style: 'shape=module;align=left;spacingLeft=20;align=center;verticalAlign=top;whiteSpace=wrap;html=1;',
    size: [100, 50],
    tags: 'uml static module component',
  },
  {
    title: 'Boundary',
    value: 'Boundary',
    style: 'shape=umlBoundary;whiteSpace=wrap;html=1;spacingLeft=16;',
    size: [100, 80],
    tags: 'uml boundary object',
  },
  {
    title: 'Frame',
    value: 'frame',
    style: 'shape=umlFrame;whiteSpace=wrap;html=1;pointerEvents=0;',
    size: [300, 200],
    tags: 'uml sequence frame interaction',
  },
];
