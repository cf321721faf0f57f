/*
 * Registers the palette of mixed shapes: texts, lists, tables, lanes, bars and a few edges. Simple
 * entries are plain data with a style, while tables and lanes hold a function that has the graph
 * build their cells. Sample texts are looked up when the list is built, not on import.
 */
import { qzResources } from '../core/util/qzResources';
import type { Graph } from '../editor/graph';
import { getShownTitle, type PaletteEntry, registerPalettes, text } from '../editor/sidebar';

const listStyle = 'text;strokeColor=none;fillColor=none;html=1;whiteSpace=wrap;verticalAlign=middle;overflow=hidden;';
/**
 * Returns three items without a list around them, so that the same text serves both the ul and the
 * ol entry. It shows as a list only with html=1, which listStyle sets.
 */
const getItems = (): string => [1, 2, 3].map(i => `<li>${qzResources.get('sampleItem', [i])}</li>`).join('');

/**
 * Three rows of 40 make the height of 120, and a header adds 30. The size has to be kept in step
 * with the arguments of createTable below.
 */
const table = (title: string, columns: number, header: string | null): PaletteEntry => ({
  title,
  tags: 'grid rows columns cells sheet',
  size: [180, header === null ? 120 : 150],
  // The columns share the width of 180, so three columns are 60 wide each.
  cells: (graph: Graph) => [graph.createTable(3, columns, 180 / columns, 40, header)],
});

/**
 * The size is the grid of lanes plus 40 each way: 3 rows and 2 columns give 280 by 340.
 */
const lanes = (title: string, rows: number, columns: number, header: string | null): PaletteEntry => ({
  title,
  tags: 'swimlane cross functional flowchart process phases',
  size: [columns * 120 + 40, rows * 100 + 40],
  // The 120 and 100 are the same cell measures as in the size above and have to change together
  // with it.
  cells: (graph: Graph) => [graph.createCrossFunctionalSwimlane(rows, columns, 120, 100, header)],
});

/**
 * Titles stay fixed English words here, and getShownTitle supplies the text where a cell shows its
 * title. The timestamp needs the attribute placeholders set to 1, or its %date{...}% would stay as
 * plain text; the outer braces belong to that placeholder and enclose the date format. In the
 * shape group, the triangle's position counts from the corner of its container.
 */
const getEntries = (): PaletteEntry[] => [
  {
    title: 'Title',
    value: getShownTitle('Title'),
    style: 'text;strokeColor=none;fillColor=none;html=1;fontSize=24;fontStyle=1;verticalAlign=middle;align=center;',
    size: [140, 40],
    tags: 'text heading large',
  },
  {
    title: 'Unordered List',
    value: `<ul>${getItems()}</ul>`,
    style: listStyle,
    size: [100, 80],
    tags: 'text bullets points',
  },
  {
    title: 'Ordered List',
    value: `<ol>${getItems()}</ol>`,
    style: listStyle,
    size: [100, 80],
    tags: 'text numbers enumeration',
  },
  table('Table', 3, null),
  table('Table with Title', 3, getShownTitle('Table')),
  lanes('Cross-Functional Flowchart', 3, 2, qzResources.get('samplePool')),
  {
    title: 'Shape Group',
    tags: 'shape group container',
    size: [160, 70],
    cells: [
      {
        value: 'Label',
        style: 'html=1;whiteSpace=wrap;container=1;recursiveResize=0;collapsible=0;',
        size: [160, 70],
        children: [{ style: 'triangle;html=1;whiteSpace=wrap;', at: [20, 20], size: [20, 30] }],
      },
    ],
  },
  {
    title: 'Link',
    value: getShownTitle('Link'),
    style:
      'text;html=1;strokeColor=none;fillColor=none;whiteSpace=wrap;align=center;verticalAlign=middle;fontColor=#0000EE;fontStyle=4;',
    size: [60, 40],
    tags: 'hyperlink address text',
  },
  {
    title: 'Timestamp',
    tags: 'date time placeholder today text',
    size: [160, 20],
    cells: [
      {
        value: `%date{${qzResources.get('sampleDate')}}%`,
        style:
          'text;html=1;strokeColor=none;fillColor=none;align=center;verticalAlign=middle;whiteSpace=wrap;overflow=hidden;',
        size: [160, 20],
        attributes: { placeholders: '1' },
      },
    ],
  },
  {
    title: 'Horizontal Backbone',
    style: 'line;strokeWidth=4;html=1;perimeter=backbonePerimeter;points=[];outlineConnect=0;',
    size: [200, 10],
    tags: 'bus network bar',
  },
  {
    title: 'Vertical Backbone',
    style: 'line;strokeWidth=4;direction=south;html=1;perimeter=backbonePerimeter;points=[];outlineConnect=0;',
    size: [10, 200],
    tags: 'bus network bar',
  },
  {
    title: 'Horizontal Crossbar',
    style:
      'shape=dimension;whiteSpace=wrap;html=1;align=center;points=[];verticalAlign=bottom;spacingBottom=3;labelBackgroundColor=none;',
    size: [120, 20],
    tags: 'dimension measure distance whiskers',
  },
  {
    title: 'Curly Bracket',
    style:
      'shape=curlyBracket;whiteSpace=wrap;html=1;rounded=1;labelPosition=left;verticalLabelPosition=middle;align=right;verticalAlign=middle;',
    size: [20, 120],
    tags: 'brace group',
  },
  {
    title: 'Waypoint',
    style:
      'shape=waypoint;sketch=0;size=6;pointerEvents=1;points=[];fillColor=none;resizable=0;rotatable=0;perimeter=centerPerimeter;snapToPoint=1;',
    size: [20, 20],
    tags: 'junction dot connection',
  },
  {
    title: 'Manual Line',
    edge: 'endArrow=none;startArrow=none;html=1;edgeStyle=segmentEdgeStyle;rounded=0;',
    size: [100, 60],
    tags: 'line lines connector edge segments corners',
  },
  {
    title: 'Filled Edge',
    edge: 'shape=filledEdge;curved=0;rounded=0;fixDash=1;endArrow=none;strokeWidth=10;fillColor=#ffffff;edgeStyle=orthogonalEdgeStyle;html=1;',
    size: [60, 40],
    tags: 'line lines connector edge thick pipe road',
  },
];

// Passes getEntries itself and not its result, which keeps the lookups out of the import.
registerPalettes({
  id: 'misc',
  operation: 'addMiscPalette',
  parameters: ['expanded'],
  title: text('misc'),
  group: 'standard',
  palettes: [{ title: text('misc'), entries: getEntries }],
});
