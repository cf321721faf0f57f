/*
 * Builds a fresh list of loose cells on each call, none of them inserted into the diagram's model
 * here. The leading cell is a copy of the given source or, without one, a text measured in a
 * temporary graph; the rest come from the two style tables below. The finished method is mixed
 * into `EditorUi` on import, so this module has to be loaded before the picker asks for cells.
 */
import { extend, feature } from '../../../core/compose';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { qzPoint } from '../../../core/util/qzPoint';
import type { Graph } from '../../graph';
import { EditorUi } from './EditorUi';

const textStyle =
  'text;html=1;align=center;verticalAlign=middle;resizable=0;points=[];autosize=1;strokeColor=none;fillColor=none;';

/**
 * An entry without a size gets 120 by 60 in `getCellsForShapePicker`, so only shapes with other
 * proportions state one. The order here is the order in the returned list.
 */
const vertices: [style: string, width?: number, height?: number][] = [
  ['whiteSpace=wrap;html=1;'],
  ['ellipse;whiteSpace=wrap;html=1;', 80, 80],
  ['rhombus;whiteSpace=wrap;html=1;', 80, 80],
  ['rounded=1;whiteSpace=wrap;html=1;'],
  ['shape=parallelogram;perimeter=parallelogramPerimeter;whiteSpace=wrap;html=1;fixedSize=1;'],
  ['shape=trapezoid;perimeter=trapezoidPerimeter;whiteSpace=wrap;html=1;fixedSize=1;'],
  ['shape=hexagon;perimeter=hexagonPerimeter2;whiteSpace=wrap;html=1;fixedSize=1;', 120, 80],
  ['shape=step;perimeter=stepPerimeter;whiteSpace=wrap;html=1;fixedSize=1;', 120, 80],
  ['shape=process;whiteSpace=wrap;html=1;backgroundOutline=1;'],
  ['triangle;whiteSpace=wrap;html=1;', 60, 80],
  ['shape=document;whiteSpace=wrap;html=1;boundedLbl=1;', 120, 80],
  ['shape=tape;whiteSpace=wrap;html=1;', 120, 100],
  ['ellipse;shape=cloud;whiteSpace=wrap;html=1;', 120, 80],
  ['shape=singleArrow;whiteSpace=wrap;html=1;arrowWidth=0.4;arrowSize=0.4;', 80, 60],
  [
    'shape=waypoint;sketch=0;size=6;pointerEvents=1;points=[];fillColor=none;resizable=0;rotatable=0;' +
      'perimeter=centerPerimeter;snapToPoint=1;',
    20,
    20,
  ],
];

const lineStyle = 'edgeStyle=none;orthogonalLoop=1;jettySize=auto;html=1;';

/** Styles of edges, and whether one bends down to its end. */
const edges: [style: string, isBent?: boolean][] = [
  [lineStyle],
  [`${lineStyle}endArrow=classic;startArrow=classic;endSize=8;startSize=8;`],
  [`${lineStyle}shape=flexArrow;rounded=1;startSize=8;endSize=8;`],
  [
    'edgeStyle=segmentEdgeStyle;endArrow=classic;html=1;curved=0;rounded=0;endSize=8;startSize=8;' +
      'sourcePerimeterSpacing=0;targetPerimeterSpacing=0;',
    true,
  ],
];

/**
 * The size of 40 by 20 is only a start: a graph with the same stylesheet and font size fits the
 * cell to its word.
 */
function createText(graph: Graph, ui: EditorUi): qzCell {
  const style = graph.appendFontSize(textStyle, graph.vertexFontSize);
  const text = graph.createVertex(null, null, 'Text', 0, 0, 40, 20, style);
  const offscreen = ui.createTemporaryGraph(graph.getStylesheet());
  // The browser lays out only what is in the document, so text in a detached container would
  // measure as zero.
  document.body.append(offscreen.container!);
  try {
    offscreen.addCell(text);
    if (offscreen.isAutoSizeCell(text)) offscreen.updateCellSize(text);
    // Detached before the temporary graph is destroyed, so that the returned cell has no parent
    // there.
    text.removeFromParent();
  } finally {
    offscreen.container!.remove();
    offscreen.destroy();
  }
  return text;
}

/**
 * Only a vertex is moved to the origin, like the other shapes offered; an edge keeps the geometry
 * it was cloned with.
 */
function copySource(graph: Graph, source: qzCell): qzCell {
  const copy = graph.cloneCell(source);
  const geometry = graph.model.isVertex(copy) ? copy.getGeometry() : null;
  if (geometry) geometry.x = geometry.y = 0;
  return copy;
}

/**
 * With a `defaultEdgeLength` of 80, a straight edge runs from (0, 0) to (100, 0), and a bent one
 * ends at (100, 40) with a waypoint at (50, 40).
 */
function createEdge(graph: Graph, style: string, isBent = false): qzCell {
  const length = graph.defaultEdgeLength + 20;
  const drop = isBent ? graph.defaultEdgeLength / 2 : 0;
  const geometry = new qzGeometry(0, 0, length, 0);
  // An edge without terminals is drawn between the two terminal points set next.
  geometry.relative = true;
  geometry.setTerminalPoint(new qzPoint(0, 0), true);
  geometry.setTerminalPoint(new qzPoint(length, drop), false);
  if (isBent) geometry.points = [new qzPoint(length / 2, drop)];
  const edge = new qzCell('', geometry, style);
  edge.edge = true;
  return edge;
}

const pickerCells = feature<EditorUi>()({
  /** What the shape picker offers: first the same again or a text, then the basic shapes, and edges where asked for. */
  getCellsForShapePicker(source?: qzCell | null, _hovering?: boolean, showEdges?: boolean): qzCell[] {
    const { graph } = this.editor;
    let first: qzCell | null = null;
    try {
      if (source) first = copySource(graph, source);
    } catch {
      // The text will do.
    }
    // The text is created only when there is no copy, which spares the measuring in the page
    // otherwise.
    return [
      first ?? createText(graph, this),
      ...vertices.map(([style, width = 120, height = 60]) =>
        graph.createVertex(null, null, '', 0, 0, width, height, style),
      ),
      ...(showEdges ? edges.map(([style, isBent]) => createEdge(graph, style, isBent)) : []),
    ];
  },
});

type PickerCells = typeof pickerCells;
declare module './EditorUi' {
  interface EditorUi extends PickerCells {}
}
extend(EditorUi, pickerCells);
