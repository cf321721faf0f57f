import { extend, feature } from '../../../../../core/compose';
import type { qzCell } from '../../../../../core/model/qzCell';
import type { qzGraphModel } from '../../../../../core/model/qzGraphModel';
import { qzPoint } from '../../../../../core/util/qzPoint';
import { qzUtils } from '../../../../../core/util/qzUtils';
import type { Graph } from '../../../../../editor/graph';
import { ArcTo } from '../../geometry/rows/ArcTo';
import type { qzVsdxConnect } from '../../model/qzVsdxConnect';
import type { qzVsdxPage } from '../../model/qzVsdxPage';
import { qzVsdxUtils } from '../../qzVsdxUtils';
import type { VsdxShape } from '../../shape/VsdxShape';
import { ShapePageId } from '../../sheet/ShapePageId';
import { isBroadArrow } from '../figures';
import { getFixedEnd } from '../fixedEnd';
import { flipPoint, getGroupFrame } from '../groupFrame';
import { qzVsdxCodec } from './qzVsdxCodec';

/** What the ends of a connector are glued to. */
interface GluedEnds {
  source?: qzVsdxConnect;
  target?: qzVsdxConnect;
}

/** Puts the label of an edge into a cell of its own at the middle of the edge. */
const addEdgeSublabel = (
  graph: Graph,
  edge: qzCell,
  edgeShape: VsdxShape,
  rotation: number,
  offset: qzPoint | null,
): void => {
  const label = edgeShape.createLabelSubShape(graph, edge);
  const geometry = label?.getGeometry();
  if (!label || !geometry) return;
  if (rotation !== 0) {
    const style = label.getStyle() ?? '';
    const own = Number.parseFloat(/;rotation=([^;]*)/.exec(style)?.[1] ?? '') || 0;
    const sum = (own + rotation) % 360;
    // No text stands on its head.
    const turned = sum > 60 && sum < 240 ? (sum + 180) % 360 : sum;
    label.setStyle(`${style.replace(/;rotation=[^;]*/, '')};rotation=${turned}`);
  }
  geometry.x = 0;
  geometry.y = 0;
  geometry.relative = true;
  geometry.offset = new qzPoint((offset?.x ?? 0) - geometry.width / 2, (offset?.y ?? 0) - geometry.height / 2);
};

const getOrigin = (cell: qzCell | null): qzPoint => {
  const origin = new qzPoint();
  for (let next = cell; next; next = next.getParent()) {
    origin.x += next.getGeometry()?.x ?? 0;
    origin.y += next.getGeometry()?.y ?? 0;
  }
  return origin;
};

/**
 * The points of an edge that is curved like a spline. Edges come closer to their points than cubic curves, which most
 * splines are, to their control points.
 */
function getBends(edgeShape: VsdxShape, parentHeight: number, begin: qzPoint, end: qzPoint): qzPoint[] | null {
  const controls = edgeShape.getControlPoints(parentHeight);
  if (controls?.length !== 2 || edgeShape.isQuadraticCurve()) return controls;
  const share = 0.75;
  return controls.map((control, index) => {
    const near = index ? end : begin;
    return new qzPoint(near.x + (control.x - near.x) * share, near.y + (control.y - near.y) * share);
  });
}

/** Loops find a way of their own unless they have two points to follow. */
function keepLoop(edge: qzCell): void {
  const geometry = edge.getGeometry()!;
  const points = geometry.points?.length ? geometry.points : [geometry.sourcePoint!, geometry.targetPoint!];
  geometry.points = (points.length > 1 ? points : [points[0], points[0]]).map(point => point.clone());
  edge.setStyle(qzUtils.setStyle(edge.getStyle(), 'edgeStyle', 'none'));
}

/** Turns the lines of a page into edges. */
const edges = feature<qzVsdxCodec>()({
  /** The glued ends of a page by the numbers of its connectors. */
  getGlue(page: qzVsdxPage): Map<number, GluedEnds> {
    const glue = new Map<number, GluedEnds>();
    for (const connect of page.getConnects()) {
      const id = new ShapePageId(page.getId(), connect.getToSheet());
      if (!this.vertexMap.get(id)) continue;
      const ends = glue.get(connect.getFromSheet()) ?? {};
      if (connect.isSource()) ends.source = connect;
      else if (connect.isTarget()) ends.target = connect;
      glue.set(connect.getFromSheet(), ends);
    }
    return glue;
  },

  addConnectedEdge(graph: Graph, parent: qzCell, id: ShapePageId, ends: GluedEnds, pageHeight: number): qzCell {
    const edge = this.addUnconnectedEdge(graph, parent, this.edgeShapeMap.get(id)!, pageHeight, true);
    for (const [connect, isSource] of [
      [ends.source, true],
      [ends.target, false],
    ] as const) {
      if (connect) this.glueEnd(graph, edge, id.getPageNumber(), connect, isSource);
    }
    if (edge.source && edge.source === edge.target) keepLoop(edge);
    return edge;
  },

  /** Ends that are glued to a point of the shape stay there; others find their way to its outline. */
  glueEnd(graph: Graph, edge: qzCell, pageId: number, connect: qzVsdxConnect, isSource: boolean): void {
    const id = new ShapePageId(pageId, connect.getToSheet());
    const terminal = this.vertexMap.get(id);
    graph.model.setTerminal(edge, terminal, isSource);
    const index = connect.getConnectionPoint();
    const connections = this.vertexShapeMap.get(id)?.getConnections() ?? [];
    const { sourcePoint, targetPoint, points } = edge.getGeometry()!;
    const route = [sourcePoint!, ...(points ?? []), targetPoint!];
    const [outer, inner] = [edge, terminal!].map(cell => getOrigin(cell.getParent()));
    const [last, next] = (isSource ? route : route.reverse()).map(
      ({ x, y }) => new qzPoint(x + outer.x - inner.x, y + outer.y - inner.y),
    );
    const point = getFixedEnd(last, next, terminal!, connections[index ?? -1]);
    if (!point) return;
    const end = isSource ? 'exit' : 'entry';
    const constraint = { [`${end}X`]: point.x, [`${end}Y`]: point.y, [`${end}Perimeter`]: 0 };
    for (const [key, value] of Object.entries(constraint)) {
      edge.setStyle(qzUtils.setStyle(edge.getStyle(), key, value));
    }
    // An elbow would leave the sides of the shape at right angles and so go round a corner.
    if (!point.isSquare) edge.setStyle(qzUtils.setStyle(edge.getStyle(), 'edgeStyle', 'none'));
  },

  addUnconnectedEdge(graph: Graph, parent: qzCell, edgeShape: VsdxShape, pageHeight: number, isGlued = false): qzCell {
    const parentHeight = this.groupHeights.get(parent) ?? pageHeight;
    const [begin, end] = isGlued
      ? [edgeShape.getStartXY(parentHeight), edgeShape.getEndXY(parentHeight)]
      : edgeShape.getDrawnEnds(parentHeight);
    const style = edgeShape.getStyleFromEdgeShape(parentHeight);
    const rotation = edgeShape.getRotation();
    let bends = edgeShape.geomList?.getRoutingPoints(parentHeight, begin, rotation).slice(1, -1) ?? [];
    if (style.get('curved') === '1') bends = getBends(edgeShape, parentHeight, begin, end) ?? [];
    if (isBroadArrow(edgeShape)) {
      // The outline of a broad arrow is not the way that it takes.
      bends = [];
      style.set('shape', 'flexArrow');
      if (style.get('endArrow') === 'none') style.set('endArrow', 'block');
      style.set('fillColor', edgeShape.getFillColor());
    }
    const frame = getGroupFrame(parent);
    const labelRotation = (rotation + frame.rotation) % 360;
    const labelCell = edgeShape.isDisplacedLabel() || edgeShape.isRotatedLabel() || labelRotation !== 0;
    const labelOffset = edgeShape.getLblEdgeOffset(graph.getView(), [begin, ...bends, end], parentHeight);
    if (labelOffset) {
      flipPoint(labelOffset, 0, 0, frame);
      qzVsdxCodec.rotatedEdgePoint(labelOffset, frame.rotation, 0, 0);
    }
    const label = labelCell ? null : edgeShape.getTextLabel(true);

    const edge = graph.createEdge(parent, null, label, null, null, qzVsdxUtils.getStyleString(style, '='));
    // Edges come after all other cells, but lie where they were among them.
    const shift = this.shapeIndexShift.get(parent) ?? 0;
    const index = Math.min(edgeShape.getShapeIndex() + shift, parent.getChildCount());
    graph.addEdge(edge, parent, null, null, index);
    this.shapeIndexShift.set(parent, shift + 1);

    const geometry = edge.getGeometry()!;
    if (labelCell) addEdgeSublabel(graph, edge, edgeShape, labelRotation, labelOffset);
    else geometry.offset = labelOffset && edgeShape.alignLabel(labelOffset);
    this.rotateChildEdge(graph.model, parent, begin, end, bends);
    geometry.points = bends;
    geometry.setTerminalPoint(begin, true);
    geometry.setTerminalPoint(end, false);
    this.processEdgeGeo(edgeShape, edge);
    // The corners of elbows would not turn with the group.
    if (frame.rotation) edge.setStyle(qzUtils.setStyle(edge.getStyle(), 'edgeStyle', 'none'));
    return edge;
  },

  /** Moves the points of an edge with the group that it lies in. */
  rotateChildEdge(model: qzGraphModel, parent: qzCell, begin: qzPoint, end: qzPoint, points: qzPoint[]): void {
    const geometry = model.getGeometry(parent);
    if (!geometry) return;
    const frame = getGroupFrame(parent);
    for (const point of [begin, end, ...points]) {
      flipPoint(point, geometry.width, geometry.height, frame);
      if (frame.rotation) {
        qzVsdxCodec.rotatedEdgePoint(point, frame.rotation, geometry.width / 2, geometry.height / 2);
      }
    }
  },

  /** Connectors that jump over others have arcs in their outline. */
  processEdgeGeo(edgeShape: VsdxShape, edge: qzCell): void {
    const rows = edgeShape.geomList?.geomList[0]?.getRows() ?? [];
    if (rows.some(row => row instanceof ArcTo)) edge.setStyle(`${edge.getStyle()}jumpStyle=arc;`);
  },
});

const statics = {
  rotatedEdgePoint(point: qzPoint, degrees: number, centreX: number, centreY: number): void {
    const angle = (degrees * Math.PI) / 180;
    const [dx, dy] = [point.x - centreX, point.y - centreY];
    point.x = Math.round(centreX + dx * Math.cos(angle) - dy * Math.sin(angle));
    point.y = Math.round(centreY + dy * Math.cos(angle) + dx * Math.sin(angle));
  },
};

type Edges = typeof edges;
type Statics = typeof statics;
declare module './qzVsdxCodec' {
  interface qzVsdxCodec extends Edges {}
  namespace qzVsdxCodec {
    let rotatedEdgePoint: Statics['rotatedEdgePoint'];
  }
}
extend(qzVsdxCodec, edges);
Object.assign(qzVsdxCodec, statics);
