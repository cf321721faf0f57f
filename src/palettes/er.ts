/*
 * Builds the entries of the entity relation family and registers them when the module is loaded.
 * Small helpers turn titles, search words and style fragments into entries: table and list nest
 * rows in a stack, shape makes single vertices, and relation makes an edge with optional labels at
 * its ends. The entries array calls these helpers at once, so everything it uses has to be defined
 * above it. Styles are joined as plain strings, so each fragment must end with a semicolon or be
 * empty.
 */
import { databaseTable } from '../editor/listShapes';
import {
  type CellsEntry,
  type PaletteEntry,
  registerPalettes,
  type ShapeEntry,
  type Size,
  text,
  type VertexTemplate,
} from '../editor/sidebar';
import { stack } from './parts/stacks';

/**
 * Search words put in front of the own words of tables, lists and relations. The single shapes and
 * the legends have a shorter set of their own.
 */
const WORDS = 'db database schema er entity relation table';

/** A row of a list. */
const row = (value: string): VertexTemplate => ({
  value,
  style:
    'text;strokeColor=none;fillColor=none;align=left;verticalAlign=middle;spacingLeft=4;spacingRight=4;' +
    'overflow=hidden;points=[[0,0.5],[1,0.5]];portConstraint=eastwest;rotatable=0;whiteSpace=wrap;html=1;',
  size: [90, 28],
});

/**
 * The heights add up: a heading of 26 and three rows of 28 make 110. The 26 stands both in
 * startSize and in the argument after the size, so change both together, and the size in the List
 * entry too.
 */
const list = stack(
  'List',
  'swimlane;fontStyle=0;childLayout=stackLayout;horizontal=1;startSize=26;horizontalStack=0;resizeParent=1;' +
    'resizeParentMax=0;resizeLast=0;collapsible=1;marginBottom=0;align=center;fontSize=14;',
  [160, 110],
  26,
  ['Item 1', 'Item 2', 'Item 3'].map(row),
);

/** A table of a database: a row for each column, with its keys and its name. */
const table = (title: string, words: string, keyWidth: number, rows: [keys: string, name: string][]): CellsEntry => {
  const width = 180;
  // Counts the rows whose keys contain PK, so "PK,FK1" counts as well. The code below compares
  // this count with row indexes, which is right only while the primary rows come before all
  // others.
  const primary = rows.filter(([keys]) => keys.includes('PK')).length;
  const cells = rows.map(
    ([keys, name], i): VertexTemplate => ({
      style: `${databaseTable.row}bottom=${i === primary - 1 ? 1 : 0};`,
      size: [width, 30],
      children: [
        { value: keys, style: `${databaseTable.cell}fontStyle=${i < primary ? 1 : 0};`, size: [keyWidth, 30] },
        {
          value: name,
          style: `${databaseTable.cell}align=left;spacingLeft=6;fontStyle=${i < primary ? 5 : 0};`,
          at: [keyWidth, 0],
          size: [width - keyWidth, 30],
        },
      ],
    }),
  );
  // One more than the number of rows, for the heading of 30 that is passed to stack below: four
  // rows give a height of 150.
  const size: Size = [width, 30 * (rows.length + 1)];
  return { title, tags: `${WORDS} ${words}`, size, cells: [stack('Table', databaseTable.table, size, 30, cells)] };
};

/**
 * The fixed keys are added directly after the given style, so that style has to end with a
 * semicolon or be empty, as for Entity Set. The value is the text in the shape and falls back to
 * the title: Attribute shows its own title, while Key Attribute passes "Attribute" to show the
 * plain word.
 */
const shape = (title: string, words: string, style: string, size: Size, value = title): ShapeEntry => ({
  title,
  value,
  style: `${style}whiteSpace=wrap;html=1;align=center;`,
  size,
  tags: `er entity relation chen ${words}`,
});
const ATTRIBUTE = 'ellipse;';

/** A relation with the numbers at its ends, or with line ends that tell them. */
const relation = (title: string, words: string, edge: string, source?: string, target?: string): CellsEntry => {
  // Gives a list of one label or none, so that the caller can spread it without a check. Only
  // undefined leaves the label out; an empty string would still make a cell. The anchor is -1 at
  // the source and 1 at the target, and the alignments left and right let the text run inwards
  // from either end. For "1 to Many", "1" stands at x = 0 and "N" at x = 160.
  const label = (value: string | undefined, end: -1 | 1, align: string): VertexTemplate[] =>
    value === undefined
      ? []
      : [
          {
            value,
            style: `resizable=0;html=1;whiteSpace=wrap;align=${align};verticalAlign=bottom;`,
            anchor: [end, 0],
            size: [0, 0],
            connectable: false,
          },
        ];
  return {
    title,
    tags: `${WORDS} relationship ${words}`,
    size: [160, 0],
    cells: [
      { edge, from: [0, 0], to: [160, 0], children: [...label(source, -1, 'left'), ...label(target, 1, 'right')] },
    ],
  };
};
/**
 * Takes the source end first, although the string names endArrow first: ends('ERone', 'ERmany')
 * has one at its start and many at its end. Relations styled this way pass no labels, as their
 * line ends tell the numbers.
 */
const ends = (startArrow: string, endArrow: string): string =>
  `edgeStyle=entityRelationEdgeStyle;fontSize=12;html=1;endArrow=${endArrow};startArrow=${startArrow};endFill=0;startFill=0;`;
/**
 * Has no arrow at its end, so that only the labels tell the numbers.
 */
const LINE = 'endArrow=none;html=1;rounded=0;';

/**
 * The name completes the shape key, so 'chen' gives qzgraph.er.chen and has to match the name of a
 * shape exactly. No value is set, only the title, which also goes into the tags in lower case.
 */
const legend = (title: string, name: string): ShapeEntry => ({
  title,
  style: `shape=qzgraph.er.${name};html=1;fontSize=14;`,
  size: [320, 240],
  tags: `er entity relation legend notation ${title.toLowerCase()}`,
});

/**
 * Nested cells have places relative to their parent and must be kept in step with it. In Entity
 * the text begins at 50, the startSize of its parent, and its 70 fill the rest of the 120. In
 * Hierarchy the sub cell of 45 by 90 at (50, 5) leaves a margin of 5 at the top, the right and the
 * bottom.
 */
const entries: PaletteEntry[] = [
  table('Table', 'key', 30, [
    ['PK', 'UniqueID'],
    ['', 'Row 1'],
    ['', 'Row 2'],
    ['', 'Row 3'],
  ]),
  table('Table with Foreign Keys', 'association key', 60, [
    ['PK,FK1', 'Row 1'],
    ['PK,FK2', 'Row 2'],
    ['', 'Row 3'],
    ['', 'Row 4'],
  ]),
  { title: 'List', tags: `${WORDS} list`, size: [160, 110], cells: [list] },
  {
    title: 'List Item 2',
    tags: `${WORDS} table row`,
    size: [90, 28],
    cells: [
      {
        value: 'Item',
        style:
          'shape=partialRectangle;fillColor=none;align=left;verticalAlign=middle;strokeColor=none;spacingLeft=34;' +
          'rotatable=0;points=[[0,0.5],[1,0.5]];portConstraint=eastwest;dropTarget=0;',
        size: [90, 28],
        children: [
          {
            style:
              'shape=partialRectangle;top=0;left=0;bottom=0;fillColor=none;stokeWidth=1;dashed=1;align=left;' +
              'verticalAlign=middle;spacingLeft=4;spacingRight=4;overflow=hidden;rotatable=0;points=[];' +
              'portConstraint=eastwest;part=1;',
            size: [30, 28],
            connectable: false,
          },
        ],
      },
    ],
  },
  {
    title: 'Entity',
    tags: `${WORDS} table`,
    size: [160, 120],
    cells: [
      {
        value: 'Entity',
        style:
          'swimlane;childLayout=stackLayout;horizontal=1;startSize=50;horizontalStack=0;rounded=1;fontSize=14;' +
          'fontStyle=0;strokeWidth=2;resizeParent=0;resizeLast=1;shadow=0;dashed=0;align=center;arcSize=4;' +
          'whiteSpace=wrap;html=1;',
        size: [160, 120],
        children: [
          {
            value: '+Attribute1\n+Attribute2\n+Attribute3',
            style:
              'align=left;strokeColor=none;fillColor=none;spacingLeft=4;fontSize=12;verticalAlign=top;resizable=0;' +
              'rotatable=0;part=1;html=1;',
            at: [0, 50],
            size: [160, 70],
          },
        ],
      },
    ],
  },
  {
    title: 'Hierarchy',
    tags: `${WORDS} hierarchy`,
    size: [100, 100],
    cells: [
      {
        style: 'rounded=1;absoluteArcSize=1;html=1;arcSize=10;',
        size: [100, 100],
        children: [
          { value: 'main', style: 'html=1;shape=qzgraph.er.anchor;whiteSpace=wrap;', size: [50, 100] },
          {
            value: 'sub',
            style:
              'rounded=1;absoluteArcSize=1;html=1;arcSize=10;whiteSpace=wrap;points=[];strokeColor=inherit;fillColor=inherit;',
            at: [50, 5],
            size: [45, 90],
          },
        ],
      },
    ],
  },
  shape('Entity Set', 'strong', '', [100, 40], 'Entity'),
  shape('Weak Entity Set', 'weak', 'shape=extended;double=1;margin=3;', [100, 40], 'Weak Entity'),
  shape('Relationship Set', 'rhombus', 'shape=rhombus;perimeter=rhombusPerimeter;', [120, 60], 'Relationship'),
  shape(
    'Identifying Relationship Set',
    'weak rhombus',
    'shape=rhombus;double=1;perimeter=rhombusPerimeter;',
    [120, 60],
    'Relationship',
  ),
  shape('Attribute', 'property', ATTRIBUTE, [100, 40]),
  shape('Key Attribute', 'identifier underline', `${ATTRIBUTE}fontStyle=4;`, [100, 40], 'Attribute'),
  shape(
    'Multivalue Attribute',
    'double',
    'shape=doubleEllipse;margin=3;perimeter=ellipsePerimeter;',
    [100, 40],
    'Attribute',
  ),
  shape('Derived Attribute', 'computed', `${ATTRIBUTE}dashed=1;`, [100, 40], 'Attribute'),
  shape('Cloud', 'cloud', 'ellipse;shape=cloud;', [120, 80], 'Cloud'),
  relation('Plain Relationship', 'line', LINE),
  relation('1 to 1', 'one', LINE, '1', '1'),
  relation('1 to Many', 'one many', LINE, '1', 'N'),
  relation('Many to Many', 'many', LINE, 'M', 'N'),
  relation('Many', 'crow foot many', ends('none', 'ERmany')),
  relation('One to Many', 'crow foot one many', ends('ERone', 'ERmany')),
  relation('Mandatory One to One', 'crow foot one mandatory', ends('ERmandOne', 'ERmandOne')),
  relation('Mandatory One to Mandatory Many', 'crow foot one many mandatory', ends('ERmandOne', 'ERoneToMany')),
  relation('Mandatory One to Optional Many', 'crow foot one many zero optional', ends('ERmandOne', 'ERzeroToMany')),
  relation('Mandatory One to Optional One', 'crow foot one zero optional', ends('ERmandOne', 'ERzeroToOne')),
  relation('Optional One to Optional Many', 'crow foot one many zero', ends('ERzeroToOne', 'ERzeroToMany')),
  relation('Optional Many to Optional Many', 'crow foot many zero', ends('ERzeroToMany', 'ERzeroToMany')),
  legend("Chen's Notation", 'chen'),
  legend('Information Engineering Notation', 'infEng'),
  legend('Bachman Notation', 'bachman'),
];

// The function hands out the same array on every call, so a caller that changed an entry would
// change it for all later calls.
registerPalettes({
  id: 'er',
  operation: 'addErPalette',
  title: text('entityRelationDiagram'),
  group: 'software',
  palettes: [{ title: text('entityRelationDiagram'), entries: () => entries }],
});
