/*
 * Registers the general family, whose palette joins three lists: basic shapes, containers and
 * connectors. The simple entries are one style with a size, while lists, the curve and labelled
 * edges describe their cells one by one. The lists are functions, so texts from the resources are
 * looked up when the entries are asked for and not when the module is loaded. Labelled edges share
 * one helper, which takes the place and the alignment of each label from the constants below it.
 */
import { qzResources } from '../core/util/qzResources';
import {
  type CellsEntry,
  getShownTitle,
  type PaletteEntry,
  registerPalettes,
  text,
  type VertexTemplate,
} from '../editor/sidebar';
import { edgeLabelStyle } from './parts/edgeLabels';
import { stack } from './parts/stacks';

/**
 * Makes the rows of the List container and also the single List Item entry, so that a row added
 * later looks like those already there. Its only connection points are the middles of the left and
 * right sides, and portConstraint holds edges to the same two sides, because rows lie directly
 * above each other. The height of 30 is part of the height of the list.
 */
const listRow = (value: string): VertexTemplate => ({
  value,
  style:
    'text;strokeColor=none;fillColor=none;align=left;verticalAlign=middle;spacingLeft=4;spacingRight=4;' +
    'overflow=hidden;points=[[0,0.5],[1,0.5]];portConstraint=eastwest;rotatable=0;whiteSpace=wrap;html=1;',
  size: [120, 30],
});

/**
 * The order here is the order in the palette. Where a shape has a perimeter of its own, the two
 * belong together: the perimeter decides where edges meet the outline, so a parallelogram without
 * it would have edges that end at its bounding box. Shapes with aspect=fixed, such as Square and
 * Circle, keep equal sides when they are resized. Heading holds markup in its value and depends on
 * html=1 to show it as a heading and a paragraph. Actor has its label below the figure, as
 * verticalLabelPosition=bottom together with verticalAlign=top puts it there.
 */
const getShapes = (): PaletteEntry[] => [
  { title: 'Rectangle', style: 'whiteSpace=wrap;html=1;', size: [120, 60], tags: 'rect box block node' },
  { title: 'Rounded Rectangle', style: 'rounded=1;whiteSpace=wrap;html=1;', size: [120, 60], tags: 'rect box block' },
  {
    title: 'Text',
    value: getShownTitle('Text'),
    style: 'text;html=1;align=center;verticalAlign=middle;whiteSpace=wrap;rounded=0;',
    size: [60, 30],
    tags: 'text textbox label caption',
  },
  {
    title: 'Heading',
    value: `<h1 style="margin-top: 0px;">${qzResources.get('heading')}</h1><p>${qzResources.get('sampleParagraph')}</p>`,
    style: 'text;html=1;whiteSpace=wrap;overflow=hidden;rounded=0;',
    size: [180, 120],
    tags: 'text textbox paragraph title',
  },
  { title: 'Ellipse', style: 'ellipse;whiteSpace=wrap;html=1;', size: [120, 80], tags: 'oval round start end' },
  { title: 'Square', style: 'whiteSpace=wrap;html=1;aspect=fixed;', size: [80, 80], tags: 'box' },
  { title: 'Circle', style: 'ellipse;whiteSpace=wrap;html=1;aspect=fixed;', size: [80, 80], tags: 'round' },
  {
    title: 'Process',
    style: 'shape=process;whiteSpace=wrap;html=1;backgroundOutline=1;',
    size: [120, 60],
    tags: 'task subroutine predefined',
  },
  { title: 'Diamond', style: 'rhombus;whiteSpace=wrap;html=1;', size: [80, 80], tags: 'rhombus decision if condition' },
  {
    title: 'Parallelogram',
    style: 'shape=parallelogram;perimeter=parallelogramPerimeter;whiteSpace=wrap;html=1;fixedSize=1;',
    size: [120, 60],
    tags: 'data input output',
  },
  {
    title: 'Hexagon',
    style: 'shape=hexagon;perimeter=hexagonPerimeter2;whiteSpace=wrap;html=1;fixedSize=1;',
    size: [120, 80],
    tags: 'preparation',
  },
  { title: 'Triangle', style: 'triangle;whiteSpace=wrap;html=1;', size: [60, 80], tags: 'logic inverter buffer' },
  {
    title: 'Cylinder',
    style: 'shape=cylinder3;whiteSpace=wrap;html=1;boundedLbl=1;backgroundOutline=1;size=15;',
    size: [60, 80],
    tags: 'data database storage',
  },
  { title: 'Cloud', style: 'ellipse;shape=cloud;whiteSpace=wrap;html=1;', size: [120, 80], tags: 'network internet' },
  {
    title: 'Document',
    style: 'shape=document;whiteSpace=wrap;html=1;boundedLbl=1;',
    size: [120, 80],
    tags: 'file report paper',
  },
  {
    title: 'Internal Storage',
    style: 'shape=internalStorage;whiteSpace=wrap;html=1;backgroundOutline=1;',
    size: [80, 80],
    tags: 'memory',
  },
  {
    title: 'Cube',
    style: 'shape=cube;whiteSpace=wrap;html=1;boundedLbl=1;backgroundOutline=1;darkOpacity=0.05;darkOpacity2=0.1;',
    size: [120, 80],
    tags: 'box 3d node',
  },
  {
    title: 'Step',
    style: 'shape=step;perimeter=stepPerimeter;whiteSpace=wrap;html=1;fixedSize=1;',
    size: [120, 80],
    tags: 'chevron process arrow',
  },
  {
    title: 'Trapezoid',
    style: 'shape=trapezoid;perimeter=trapezoidPerimeter;whiteSpace=wrap;html=1;fixedSize=1;',
    size: [120, 60],
    tags: 'manual operation',
  },
  { title: 'Tape', style: 'shape=tape;whiteSpace=wrap;html=1;', size: [120, 100], tags: 'wave flag' },
  {
    title: 'Note',
    style: 'shape=note;whiteSpace=wrap;html=1;backgroundOutline=1;darkOpacity=0.05;',
    size: [80, 100],
    tags: 'sticky comment page',
  },
  { title: 'Card', style: 'shape=card;whiteSpace=wrap;html=1;', size: [80, 100], tags: 'punched' },
  {
    title: 'Callout',
    style: 'shape=callout;whiteSpace=wrap;html=1;boundedLbl=1;perimeter=calloutPerimeter;',
    size: [120, 80],
    tags: 'bubble speech chat thought comment',
  },
  {
    title: 'Actor',
    value: getShownTitle('Actor'),
    style: 'shape=umlActor;verticalLabelPosition=bottom;verticalAlign=top;html=1;outlineConnect=0;',
    size: [30, 60],
    tags: 'user person human stick',
    showLabel: false,
  },
  {
    title: 'Data Storage',
    style: 'shape=dataStorage;whiteSpace=wrap;html=1;fixedSize=1;',
    size: [100, 80],
    tags: 'database',
  },
];

/**
 * The first two entries differ only in horizontal=0, which turns the title bar to the left side.
 * The list adds up to its height: a heading of 30 and three rows of 30 make 120. That height
 * stands in the entry and in the call of stack, and the heading stands in startSize and in the
 * argument after the size, so a change to one needs the others as well.
 */
const getContainers = (): PaletteEntry[] => [
  {
    title: 'Vertical Container',
    value: getShownTitle('Vertical Container'),
    style: 'swimlane;whiteSpace=wrap;html=1;',
    size: [200, 200],
    tags: 'container swimlane lane pool group',
  },
  {
    title: 'Horizontal Container',
    value: getShownTitle('Horizontal Container'),
    style: 'swimlane;horizontal=0;whiteSpace=wrap;html=1;',
    size: [200, 200],
    tags: 'container swimlane lane pool group',
  },
  {
    title: 'List',
    tags: 'list group erd table',
    size: [140, 120],
    cells: [
      stack(
        'List',
        'swimlane;fontStyle=0;childLayout=stackLayout;horizontal=1;startSize=30;horizontalStack=0;resizeParent=1;' +
          'resizeParentMax=0;resizeLast=0;collapsible=1;marginBottom=0;whiteSpace=wrap;html=1;',
        [140, 120],
        30,
        [listRow('Item 1'), listRow('Item 2'), listRow('Item 3')],
      ),
    ],
  },
  { title: 'List Item', tags: 'list entry value row', size: [120, 30], cells: [listRow(getShownTitle('List Item'))] },
];

/** Labels on an edge from left to right: the words, their places on it and their alignment. */
const labelledEdge = (
  title: string,
  edge: string,
  labels: [value: string, place: -1 | 0 | 1, alignment: string][],
): CellsEntry => ({
  title,
  tags: 'line lines connector edge title label arrow',
  size: [160, 0],
  cells: [
    {
      edge,
      from: [0, 0],
      to: [160, 0],
      children: labels.map(([value, place, alignment]) => ({
        value,
        style: `${edgeLabelStyle};${alignment}`,
        anchor: [place, 0],
        size: [0, 0],
        connectable: false,
      })),
    },
  ],
});

/**
 * Goes with place 0, the middle of the edge, and centres the text on the line itself. These three
 * strings are added behind the common label style.
 */
const MIDDLE = 'align=center;verticalAlign=middle;';
/**
 * Goes with place -1. The label has no size, so its text starts at the source and runs inwards
 * along the edge, and bottom alignment lets it stand above the line instead of across it.
 */
const AT_SOURCE = 'align=left;verticalAlign=bottom;';
/**
 * Mirrors the alignment at the source for place 1: the text ends at the target, so it doesn't run
 * past the end of the edge.
 */
const AT_TARGET = 'align=right;verticalAlign=bottom;';

/**
 * Plain connectors give only an edge style and a size. Curve needs cells, because it has points of
 * its own: it runs from the lower left (0, 50) by way of (50, 50) and (0, 0) to the upper right
 * (50, 0), which bends it into an S. Dotted Line still needs dashed=1, as dashPattern only says
 * how the dashes look; a pattern of 1 and 3 makes them short enough to pass for dots. Double Line
 * and the labelled edges have a height of 0, since they lie flat.
 */
const getConnectors = (): PaletteEntry[] => [
  {
    title: 'Curve',
    tags: 'curve line lines connector edge',
    size: [50, 50],
    cells: [
      {
        edge: 'curved=1;endArrow=classic;html=1;',
        from: [0, 50],
        to: [50, 0],
        points: [
          [50, 50],
          [0, 0],
        ],
      },
    ],
  },
  {
    title: 'Bidirectional Arrow',
    edge: 'shape=flexArrow;endArrow=classic;startArrow=classic;html=1;',
    size: [100, 80],
    tags: 'line lines connector edge block two way',
  },
  {
    title: 'Arrow',
    edge: 'shape=flexArrow;endArrow=classic;html=1;',
    size: [50, 50],
    tags: 'arrow line lines connector edge block',
  },
  {
    title: 'Dashed Line',
    edge: 'endArrow=none;dashed=1;html=1;',
    size: [50, 50],
    tags: 'line lines connector edge dashed',
  },
  {
    title: 'Dotted Line',
    edge: 'endArrow=none;dashed=1;html=1;dashPattern=1 3;strokeWidth=2;',
    size: [50, 50],
    tags: 'line lines connector edge dotted',
  },
  { title: 'Line', edge: 'endArrow=none;html=1;', size: [50, 50], tags: 'line lines connector edge simple plain' },
  {
    title: 'Bidirectional Connector',
    edge: 'endArrow=classic;startArrow=classic;html=1;',
    size: [50, 50],
    tags: 'line lines connector edge arrow two way',
  },
  {
    title: 'Directional Connector',
    edge: 'endArrow=classic;html=1;',
    size: [50, 50],
    tags: 'line lines connector edge arrow directed',
  },
  {
    title: 'Double Line',
    edge: 'shape=link;html=1;',
    size: [100, 0],
    tags: 'line lines connector edge double pipe',
  },
  labelledEdge('Connector with Label', 'endArrow=classic;html=1;', [[qzResources.get('sampleLabel'), 0, MIDDLE]]),
  labelledEdge('Connector with 2 Labels', 'endArrow=classic;html=1;', [
    [qzResources.get('sampleLabel'), 0, MIDDLE],
    [qzResources.get('sampleSource'), -1, AT_SOURCE],
  ]),
  labelledEdge('Connector with 3 Labels', 'endArrow=classic;html=1;', [
    ['Label', 0, MIDDLE],
    ['Source', -1, AT_SOURCE],
    ['Target', 1, AT_TARGET],
  ]),
];

/** The shapes that most diagrams begin with. */
registerPalettes({
  id: 'general',
  operation: 'addGeneralPalette',
  parameters: ['expanded'],
  title: text('general'),
  group: 'standard',
  palettes: [
    { title: text('general'), expanded: true, entries: () => [...getShapes(), ...getContainers(), ...getConnectors()] },
  ],
});
