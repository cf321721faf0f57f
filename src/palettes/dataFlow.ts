/*
 * Registers the palette for data flow diagrams. Simple symbols go through the shape helper; the
 * two with an identifier are written out, as they need a child cell for it, and the flows are
 * edges. The list is made once on loading and returned as it is at each request.
 */
import { type PaletteEntry, registerPalettes, type ShapeEntry, type Size, text } from '../editor/sidebar';

const WORDS = 'dfd data flow diagram';
/**
 * Ends without a semicolon, so callers that add keys must begin with one, as Archive and Check do.
 */
const style = (shape: string): string => `html=1;dashed=0;whiteSpace=wrap;shape=qzgraph.dfd.${shape}`;

/**
 * The value is the text inside the symbol and is empty unless given, as for Archive, which has its
 * name below. Trimming removes the space left when no words are passed.
 */
const shape = (title: string, size: Size, shapeStyle: string, words = '', value = ''): ShapeEntry => ({
  title,
  value,
  style: shapeStyle,
  size,
  tags: `${WORDS} ${words}`.trim(),
});

/**
 * The identifiers are child cells with part=1, so they belong to their symbol and are not picked
 * as shapes of their own. In Data Store with ID the child takes the left 30 of the 120, and
 * spacingLeft=34 starts the name 4 beyond it.
 */
const entries: PaletteEntry[] = [
  shape('Start', [80, 30], style('start'), 'start stop terminator', 'Start'),
  shape('Process', [100, 60], 'html=1;dashed=0;whiteSpace=wrap;rounded=1;arcSize=20;', 'function', 'Process'),
  shape(
    'Function',
    [100, 100],
    'html=1;dashed=0;whiteSpace=wrap;shape=ellipse;perimeter=ellipsePerimeter;',
    'process bubble',
    'Function',
  ),
  {
    title: 'External Entity',
    tags: `${WORDS} external entity`,
    size: [100, 100],
    cells: [
      {
        style: style('externalEntity'),
        size: [100, 100],
        children: [
          {
            value: 'Id',
            style: 'autosize=1;part=1;resizable=0;strokeColor=inherit;fillColor=inherit;gradientColor=inherit;',
            anchor: [0, 0],
            offset: [15, 15],
            size: [20, 20],
          },
        ],
      },
    ],
  },
  shape(
    'Data Store',
    [100, 30],
    'html=1;dashed=0;whiteSpace=wrap;shape=partialRectangle;right=0;',
    'file database',
    'Data Store',
  ),
  {
    title: 'Data Store with ID',
    tags: `${WORDS} file database identifier`,
    size: [120, 30],
    cells: [
      {
        value: 'Data Store',
        style: `${style('dataStoreID')};align=left;spacingLeft=34;`,
        size: [120, 30],
        children: [
          {
            value: 'Id',
            style:
              'text;html=1;align=center;verticalAlign=middle;part=1;resizable=0;movable=0;rotatable=0;connectable=0;',
            size: [30, 30],
          },
        ],
      },
    ],
  },
  shape('Archive', [60, 50], `${style('archive')};verticalLabelPosition=bottom;verticalAlign=top;`, 'file storage'),
  shape('Check', [100, 50], `${style('check2')};boundedLbl=1;`, 'condition decision', 'Check'),
  shape('Loop', [100, 50], style('loop'), 'repeat', 'Loop'),
  {
    title: 'Data Flow',
    value: 'Data',
    edge: 'html=1;endArrow=block;endFill=1;edgeStyle=orthogonalEdgeStyle;rounded=0;verticalAlign=bottom;',
    size: [120, 0],
    tags: `${WORDS} arrow`,
  },
  {
    title: 'Two-Way Data Flow',
    value: 'Data',
    edge: 'html=1;startArrow=block;startFill=1;endArrow=block;endFill=1;edgeStyle=orthogonalEdgeStyle;rounded=0;verticalAlign=bottom;',
    size: [120, 0],
    tags: `${WORDS} arrow dialog`,
  },
];

registerPalettes({
  id: 'dfd',
  operation: 'addDFDPalette',
  title: text('dataFlowDiagram'),
  group: 'software',
  palettes: [{ title: text('dataFlowDiagram'), entries: () => entries }],
});
