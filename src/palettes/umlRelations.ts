/*
 * Lists the palette entries for UML relations, each a single edge with optional labels. `relation`
 * builds the ones that need a group of cells, with labels attached to the ends of the edge, while
 * simpler ones give their edge style directly. Sizes have a height of 0 because the edges are
 * horizontal.
 */
import type { CellsEntry, PaletteEntry, Point } from '../editor/sidebar';

/** Labels at the source (-1) or the target (1) of an edge. */
type EndLabel = [value: string, end: -1 | 1, alignment: string];

/**
 * The edge runs from left to right over 160, so source means left and target means right. Each end
 * label becomes a child of the edge with no size of its own, anchored at -1 or 1, and can't be
 * connected to. `labelAt` moves the edge's own `value`; when omitted it is passed on as undefined.
 */
const relation = (
  title: string,
  tags: string,
  value: string,
  edge: string,
  labels: EndLabel[] = [],
  labelAt?: Point,
): CellsEntry => ({
  title,
  tags,
  size: [160, 0],
  cells: [
    {
      value,
      edge,
      from: [0, 0],
      to: [160, 0],
      labelAt,
      children: labels.map(([label, end, alignment]) => ({
        value: label,
        style: `edgeLabel;resizable=0;html=1;${alignment}`,
        anchor: [end, 0],
        size: [0, 0],
        connectable: false,
      })),
    },
  ],
});

/**
 * The text starts at the source, runs along the line and stands above it. It also aligns the
 * edge's own label in Aggregation 1 and Composition 1.
 */
const AT_SOURCE = 'align=left;verticalAlign=bottom;';
/**
 * Mirrors AT_SOURCE, so that the text runs back from the target instead of past it.
 */
const AT_TARGET = 'align=right;verticalAlign=bottom;';
/**
 * The diamond sits at the source; 0 leaves it hollow for aggregation, 1 fills it for composition.
 */
const diamond = (fill: 0 | 1): string =>
  `endArrow=open;html=1;endSize=12;startArrow=diamondThin;startSize=14;startFill=${fill};edgeStyle=orthogonalEdgeStyle;`;

export const relationEntries: PaletteEntry[] = [
  {
    title: 'Return',
    tags: 'uml sequence return message',
    size: [80, 0],
    cells: [
      {
        value: 'return',
        edge: 'html=1;verticalAlign=bottom;endArrow=open;dashed=1;endSize=8;curved=0;rounded=0;',
        from: [80, 0],
        to: [0, 0],
      },
    ],
  },
  {
    title: 'Message',
    value: 'dispatch',
    edge: 'html=1;verticalAlign=bottom;endArrow=block;curved=0;rounded=0;',
    size: [80, 0],
    tags: 'uml sequence message call',
  },
  relation(
    'Relation 1',
    'uml relation',
    'name',
    'endArrow=block;endFill=1;html=1;edgeStyle=orthogonalEdgeStyle;align=left;verticalAlign=top;',
    [['1', -1, AT_SOURCE]],
    [-1, 0],
  ),
  relation('Association 1', 'uml association', '', 'endArrow=none;html=1;edgeStyle=orthogonalEdgeStyle;', [
    ['parent', -1, AT_SOURCE],
    ['child', 1, AT_TARGET],
  ]),
  relation('Aggregation 1', 'uml aggregation', '1', `${diamond(0)}${AT_SOURCE}`, [], [-1, 3]),
  relation('Composition 1', 'uml composition', '1', `${diamond(1)}${AT_SOURCE}`, [], [-1, 3]),
  relation('Relation 2', 'uml relation', 'Relation', diamond(0), [
    ['0..n', -1, 'align=left;verticalAlign=top;'],
    ['1', 1, 'align=right;verticalAlign=top;'],
  ]),
  {
    title: 'Dependency',
    value: 'Use',
    edge: 'endArrow=open;endSize=12;dashed=1;html=1;',
    size: [160, 0],
    tags: 'uml dependency use',
  },
  {
    title: 'Generalization',
    value: 'Extends',
    edge: 'endArrow=block;endSize=16;endFill=0;html=1;',
    size: [160, 0],
    tags: 'uml generalization extend inheritance',
  },
  {
    title: 'Implementation',
    edge: 'endArrow=block;dashed=1;endFill=0;endSize=12;html=1;',
    size: [160, 0],
    tags: 'uml realization implementation',
  },
  {
    title: 'Association 2',
    edge: 'endArrow=open;startArrow=circlePlus;endFill=0;startFill=0;endSize=8;html=1;',
    size: [160, 0],
    tags: 'uml association containment inner class',
  },
];
