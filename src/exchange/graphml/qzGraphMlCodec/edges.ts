/*
 * Turns an edge element of the document into an edge cell. importEdge looks up both ends among the
 * nodes, inserts the cell and goes through the data elements, which add geometry, labels and
 * style. All of them write to one style map, which becomes the cell's string only at the end, so
 * later steps override earlier ones. The nodes must be registered with their geometry before. The
 * offsets dx and dy are taken from places in the document to get places in the edge's parent.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzResources } from '../../../core/util/qzResources';
import type { Graph } from '../../../editor/graph';
import {
  type CellStyle,
  type DataRecord,
  findRecord,
  findText,
  type NodeEntry,
  type PathPoint,
  toNumber,
  toRecords,
  toStyleValue,
} from '../dataRecords';
import { qzGraphMlConstants as names } from '../qzGraphMlConstants';
import { findStyleObject } from '../styleObjects';
import { graphicsEdge, styledEdge } from '../tables/edgeMappings';
import { qzGraphMlCodec } from './qzGraphMlCodec';

/** The records that hold the graphics of an edge, and whether the edge is curved. */
const graphicsRecords: Readonly<Record<string, boolean>> = {
  'y:PolyLineEdge': false,
  'y:GenericEdge': false,
  'y:ArcEdge': true,
  'y:BezierEdge': true,
  'y:QuadCurveEdge': true,
  'y:SplineEdge': true,
};
const getGraphicsName = (data: DataRecord): string | undefined =>
  Object.keys(graphicsRecords).find(name => findRecord(data, name));

type Box = Record<'left' | 'top' | 'right' | 'bottom', number>;

/** Where a line from a point in a box to another one comes out; the point itself when it doesn't lie inside. */
function leave({ left, top, right, bottom }: Box, point: PathPoint, next: PathPoint): PathPoint {
  // From (20, 10) in a box of 30 by 20 at (0, 0) towards (120, 60), the right side is reached
  // after 10 / 100 = 0.1 of the way and the bottom after 10 / 50 = 0.2. The smaller share wins,
  // which gives (30, 15).
  const [x, y] = [next.x - point.x, next.y - point.y];
  const share = Math.min(
    x ? ((x > 0 ? right : left) - point.x) / x : 1,
    y ? ((y > 0 ? bottom : top) - point.y) / y : 1,
  );
  // A share of 0 means that the point is on the border already, 1 or more that the next point
  // isn't beyond it.
  return share > 0 && share < 1 ? { x: point.x + share * x, y: point.y + share * y } : point;
}

const edges = feature<qzGraphMlCodec>()({
  // A missing attribute is looked up as an empty id. An unknown node throws, so that no edge is
  // left with a loose end.
  getEnd(element: Element, attribute: string): NodeEntry {
    const id = element.getAttribute(attribute) ?? '';
    const entry = this.nodesMap.get(id);
    if (!entry) throw new Error(qzResources.get('graphNodeMissing', [id]));
    return entry;
  },

  importEdge(element: Element, graph: Graph, parent: qzCell, dx: number, dy: number): qzCell {
    const source = this.getEnd(element, names.EDGE_SOURCE);
    const target = this.getEnd(element, names.EDGE_TARGET);
    const edge = graph.insertEdge(parent, null, '', source.node, target.node, '');
    const style: CellStyle = { graphMlID: toStyleValue(element.getAttribute(names.ID) ?? '') };
    const keyOf = (name: string): string | undefined => this.edgesKeys.get(name)?.key;
    let hasStyle = false;
    for (const child of this.getDirectChildNamedElements(element, names.DATA)) {
      const key = child.getAttribute(names.KEY);
      const data = this.dataElem2Obj(child);
      const graphicsName = getGraphicsName(data);
      if (key === keyOf(names.EDGE_GEOMETRY)) this.addEdgeGeo(edge, data, dx, dy);
      else if (key === keyOf(names.EDGE_LABELS)) this.addLabels(edge, data, style, graph);
      else if (key === keyOf(names.EDGE_STYLE) || graphicsName) {
        // Set for graphics as well as for style objects; either one keeps the plain style away.
        hasStyle = true;
        this.addEdgeStyle(edge, data, style);
      }
      // Has to follow addEdgeStyle, since it reads the shape and the stroke width from the style.
      if (graphicsName) this.addEdgeGraphics(edge, findRecord(data, graphicsName)!, style, graph, dx, dy);
    }
    if (!hasStyle) this.addPlainStyle(element, style);
    // Ports come after the path, so that their exit and entry replace those that the path has set.
    this.addPort(element, names.EDGE_SOURCE_PORT, source, style, 'exit');
    this.addPort(element, names.EDGE_TARGET_PORT, target, style, 'entry');
    edge.style = this.styleMap2Str(style);
    return edge;
  },

  addEdgeGraphics(edge: qzCell, record: DataRecord, style: CellStyle, graph: Graph, dx: number, dy: number): void {
    const path = this.addEdgePath(edge, findRecord(record, 'y:Path'), style, dx, dy);
    const labels = record['y:EdgeLabel'];
    if (labels) this.addLabels(edge, labels, style, graph, path);
    // For links the stroke width of the document is the distance between the two lines: 5 becomes
    // a width of 5, drawn with strokes of 1.
    if (String(style['shape'] ?? '').startsWith('link')) {
      style['width'] = style['strokeWidth'];
      style['strokeWidth'] = 1;
    }
  },

  // An edge that names no port, or whose node has none, keeps what its path says. A name that the
  // node's ports lack is an error.
  addPort(element: Element, attribute: string, end: NodeEntry, style: CellStyle, prefix: string): void {
    const name = element.getAttribute(attribute);
    if (!name || !end.ports) return;
    const port = end.ports.get(name);
    if (!port) throw new Error(qzResources.get('graphPortMissing', [name]));
    if (!port.pos) return;
    // Ports hold shares of the node's size, so 0.5 as the fallback is the middle.
    style[`${prefix}X`] = toNumber(port.pos.x, 0.5);
    style[`${prefix}Y`] = toNumber(port.pos.y, 0.5);
  },

  /** Edges without graphics have an arrow where the document says that they lead somewhere. */
  addPlainStyle(element: Element, style: CellStyle): void {
    const directed = element.getAttribute('directed');
    // The edge's own attribute goes before the default of its graph. Without either, the edge
    // counts as directed.
    const isDirected = directed
      ? directed === 'true'
      : element.parentElement?.getAttribute('edgedefault') !== 'undirected';
    Object.assign(style, { html: 1, rounded: 0, endArrow: isDirected ? 'classic' : 'none' });
  },

  addEdgeStyle(_edge: qzCell, data: DataRecord, style: CellStyle): void {
    const graphicsName = getGraphicsName(data);
    if (graphicsName) {
      this.mapObject(findRecord(data, graphicsName)!, graphicsEdge, style);
      if (graphicsRecords[graphicsName]) style['curved'] = 1;
      return;
    }
    // Without graphics the style object decides, and its name tells whether the edge is curved.
    const object = findStyleObject(data);
    this.mapObject(object?.record ?? {}, styledEdge, style);
    if (/arc|bezier/i.test(object?.name ?? '')) style['curved'] = 1;
  },

  addEdgeGeo(edge: qzCell, record: DataRecord, dx: number, dy: number): void {
    // Without a record of bends, points that are already set stay. A bend without a location is
    // left out.
    if (record[names.Y_BEND] === undefined) return;
    edge.geometry!.points = toRecords(record[names.Y_BEND]).flatMap(bend => {
      const location = findText(bend, names.LOCATION)?.split(',');
      return location ? [new qzPoint(toNumber(location[0]) - dx, toNumber(location[1]) - dy)] : [];
    });
  },

  /** Sets the ends and the bends of an edge. Gives the points of the whole path, in the edge's parent. */
  addEdgePath(edge: qzCell, record: DataRecord | undefined, style: CellStyle, dx: number, dy: number): PathPoint[] {
    if (!record) return [];
    // Ends are given from the middle of their node: with x = 100, a width of 30 and tx = -15, the
    // end is at 115 - 15 = 100, less dx.
    const getEnd = (cell: qzCell, x: unknown, y: unknown): PathPoint => {
      const origin = this.getOrigin(cell);
      const { width, height } = cell.geometry!;
      return { x: origin.x + width / 2 + toNumber(x) - dx, y: origin.y + height / 2 + toNumber(y) - dy };
    };
    const start = getEnd(edge.source!, record['sx'], record['sy']);
    const end = getEnd(edge.target!, record['tx'], record['ty']);
    const bends = toRecords(record['y:Point']).map(({ x, y }) => new qzPoint(toNumber(x) - dx, toNumber(y) - dy));
    if (bends.length) edge.geometry!.points = bends;
    const fix = (cell: qzCell, point: PathPoint, next: PathPoint, prefix: string): void => {
      const { width, height } = cell.geometry!;
      const origin = this.getOrigin(cell);
      const [left, top] = [origin.x - dx, origin.y - dy];
      // Lines to the middle find their way themselves.
      if (!width || !height || (point.x === left + width / 2 && point.y === top + height / 2)) return;
      // The end is moved to the border and stored as a share of the node's size, which is why
      // nodes without width or height are passed over above.
      const border = leave({ left, top, right: left + width, bottom: top + height }, point, next);
      style[`${prefix}X`] = (border.x - left) / width;
      style[`${prefix}Y`] = (border.y - top) / height;
    };
    // Each end looks towards the bend next to it, or towards the other end when there are no
    // bends.
    fix(edge.source!, start, bends[0] ?? end, 'exit');
    fix(edge.target!, end, bends.at(-1) ?? start, 'entry');
    // The ends are given as the document has them, not moved to the border; labels are placed
    // along this path.
    return [start, ...bends, end];
  },
});

type Edges = typeof edges;
declare module './qzGraphMlCodec' {
  interface qzGraphMlCodec extends Edges {}
}
extend(qzGraphMlCodec, edges);
