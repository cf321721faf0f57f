/*
 * Builds vertices from node elements and goes down into nested graphs. importGraph and importNode
 * call each other, with the parent's page position passed along, because the document counts from
 * the page while child cells count from their parent. nodesMap gathers the vertices and ports by
 * id. Edges are only queued, with their parent and offset, and fold may still correct these
 * offsets before the queue is worked off.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { Graph } from '../../../editor/graph';
import {
  type CellStyle,
  createRecord,
  type DataRecord,
  findRecord,
  findText,
  type KeyEntries,
  type PathPoint,
  type PortRecord,
  toNumber,
} from '../dataRecords';
import { qzGraphMlConstants as names } from '../qzGraphMlConstants';
import { qzGraphMlCodec } from './qzGraphMlCodec';

/**
 * Width and height where the document gives none, and the size of a vertex until its geometry is
 * read.
 */
const NODE_SIZE = 30;

/** Around the content of a group, with a title above it. */
const room = { side: 15, title: 35 };

/**
 * Boxes that touch the border from inside still count as contained.
 */
const contains = (outer: qzRectangle, { x, y, width, height }: qzRectangle): boolean =>
  x >= outer.x && y >= outer.y && x + width <= outer.x + outer.width && y + height <= outer.y + outer.height;

/**
 * A box at (100,100) of 80 by 40 becomes one at (85,65) of 110 by 90.
 */
const addRoom = ({ x, y, width, height }: qzRectangle): qzRectangle =>
  new qzRectangle(x - room.side, y - room.title, width + 2 * room.side, height + room.title + room.side);

/**
 * The list must not be empty. Growing a copy keeps the first box, which may be the geometry of a
 * cell, as it is.
 */
function unite([first, ...others]: qzRectangle[]): qzRectangle {
  const united = qzRectangle.fromRectangle(first);
  for (const box of others) united.add(box);
  return united;
}

const nodes = feature<qzGraphMlCodec>()({
  /** Where a cell has its corner on the page. */
  getOrigin(cell: qzCell | null): PathPoint {
    const origin = { x: 0, y: 0 };
    // Offsets add up until a cell has no geometry: a child at (10,20) in a group at (100,50) is at
    // (110,70).
    for (let current = cell; current?.geometry; current = current.parent) {
      origin.x += current.geometry.x;
      origin.y += current.geometry.y;
    }
    return origin;
  },

  /** The data of an element, by the names that the document gives to the keys. */
  readData(element: Element, keys: KeyEntries): Map<string, DataRecord> {
    const data = new Map<string, DataRecord>();
    for (const child of this.getDirectChildNamedElements(element, names.DATA)) {
      const key = child.getAttribute(names.KEY);
      const known = [...keys].find(([, entry]) => entry.key !== undefined && entry.key === key);
      // Data whose key wasn't declared under a known name is skipped, and of two with the same
      // name the later one stays.
      if (known) data.set(known[0], this.dataElem2Obj(child));
    }
    return data;
  },

  importGraph(element: Element, graph: Graph, parent: qzCell): void {
    const { x: dx, y: dy } = this.getOrigin(parent);
    for (const node of this.getDirectChildNamedElements(element, names.NODE)) {
      this.importNode(node, graph, parent, dx, dy);
    }
    // An edge may name a node that comes later or lies in another nested graph, so edges wait
    // until the nodes of the page exist.
    this.edges.push({ edges: this.getDirectChildNamedElements(element, names.EDGE), parent, dx, dy });
  },

  importNode(element: Element, graph: Graph, parent: qzCell, dx: number, dy: number): void {
    const vertex = graph.insertVertex(parent, null, '', 0, 0, NODE_SIZE, NODE_SIZE, '');
    const id = element.getAttribute(names.ID) ?? '';
    const ports = new Map<string, PortRecord>();
    for (const port of this.getDirectChildNamedElements(element, names.PORT)) this.importPort(port, ports);
    this.nodesMap.set(id, { node: vertex, ports: ports.size ? ports : undefined });

    const data = this.readData(element, this.nodesKeys);
    const graphics = this.findNodeGraphics(data.get(names.NODE_GRAPHICS));
    const geometry = data.get(names.NODE_GEOMETRY) ?? findRecord(graphics?.record, names.GEOMETRY);
    // A single node with a geometry is enough to keep importPage from arranging the page.
    if (geometry) this.hasGeometry = true;
    // The geometry has to be there before the style: labels and tables are laid out by the size of
    // the vertex.
    this.addNodeGeo(vertex, geometry ?? createRecord(), dx, dy);

    const nested = this.getDirectFirstChildNamedElements(element, names.GRAPH);
    const style: CellStyle = {};
    if (graphics) this.addGraphicsStyle(vertex, graphics, style, graph, !!nested);
    else this.addNodeStyle(vertex, data, style, graph, !!nested);
    if (!graphics && !data.has(names.NODE_STYLE)) vertex.value ||= this.getPlainLabel(data, id);
    // After this the box is final. It must come before the nested graph, whose nodes are placed
    // relative to this corner.
    this.handleFixedRatio(vertex, style);
    vertex.style = this.styleMap2Str(style);

    if (nested) this.importGraph(nested, graph, vertex);
    // Folding comes last because it moves the children and the queued edges that importGraph has
    // just added.
    if (graphics?.open) this.fold(vertex, graphics.open);
  },

  /** Shows a group as its closed box. Its content comes back when the user unfolds it, where the open box has it. */
  fold(vertex: qzCell, open: DataRecord): void {
    const { x, y } = this.getOrigin(vertex);
    const { width: closedWidth, height: closedHeight } = vertex.geometry!;
    const record = findRecord(open, names.GEOMETRY) ?? createRecord();
    const [left, top] = [toNumber(record[names.X_L], x), toNumber(record[names.Y_L], y)];
    const width = toNumber(record[names.WIDTH_L], closedWidth);
    const height = toNumber(record[names.HEIGHT_L], closedHeight);
    // These are the children's own geometries, not copies, so translating them below moves the
    // cells. Relative ones hold no position and are left out.
    const content = (vertex.children ?? []).flatMap(({ geometry }) => (geometry?.relative ? [] : (geometry ?? [])));
    // The open box relative to the closed one: closed at (100,100) and open at (80,60) gives
    // (-20,-40).
    const boxes = [new qzRectangle(left - x, top - y, width, height), ...content];
    // The box of a group that nobody has ever opened can be anywhere.
    const isLost = content.some(box => !contains(boxes[0], box));
    const area = unite(isLost ? content.map(addRoom) : boxes.slice(0, 1));
    // Children now count from the corner of the open box. With that corner at (-20,-40), a child
    // at (-10,0) moves to (10,40).
    for (const box of content) box.translate(-area.x, -area.y);
    // Edges directly in this group need the same shift as the children. Those of deeper groups
    // don't, since these groups move as a whole.
    for (const entry of this.edges.filter(({ parent }) => parent === vertex)) {
      entry.dx += area.x;
      entry.dy += area.y;
    }
    vertex.geometry!.alternateBounds = new qzRectangle(0, 0, area.width, area.height);
    vertex.collapsed = true;
  },

  addNodeGeo(vertex: qzCell, record: DataRecord, dx: number, dy: number): void {
    const box = findRecord(record, names.RECT);
    // The two notations differ in the spelling of the names: a rectangle record uses one set,
    // attributes on the geometry itself the other.
    const read = (upper: string, lower: string, fallback: number): number =>
      toNumber(box ? box[upper] : record[lower], fallback);
    vertex.geometry = new qzGeometry(
      read(names.X, names.X_L, 0) - dx,
      read(names.Y, names.Y_L, 0) - dy,
      read(names.WIDTH, names.WIDTH_L, NODE_SIZE),
      read(names.HEIGHT, names.HEIGHT_L, NODE_SIZE),
    );
  },

  importPort(element: Element, ports: Map<string, PortRecord>): void {
    const port: PortRecord = {};
    const location = this.readData(element, this.portsKeys).get(names.PORT_LOCATION_PARAMETER);
    const ratio = findText(location, 'y:FreeNodePortLocationModelParameter.Ratio')?.split(',');
    // The shares stay text: "0.25,1" gives x "0.25" and y "1". A port without a readable location
    // is still registered, but has no pos.
    if (ratio && ratio.length > 1) port.pos = { x: ratio[0], y: ratio[1] };
    ports.set(element.getAttribute(names.PORT_NAME) ?? '', port);
  },

  /** Adapts the box to shapes that are square or stand on a side. */
  handleFixedRatio(vertex: qzCell, style: CellStyle): void {
    const { geometry } = vertex;
    const shape = String(style['shape'] ?? '');
    if (!geometry || !shape) return;
    const { width, height } = geometry;
    if (shape.indexOf(';aspect=fixed') > 0) {
      // A box of 80 by 40 at x 10 becomes a square of 40 at x 30, centred in the old width. A tall
      // box keeps its upper edge.
      const side = Math.min(width, height);
      if (height < width) geometry.x += (width - height) / 2;
      geometry.width = side;
      geometry.height = side;
    } else if (/.;rotation=-?90(;|$)/.test(shape)) {
      // The shape is turned around its centre when drawn, so the sides are swapped about that
      // centre. A box of 40 by 100 at (0,0) becomes 100 by 40 at (-30,30), and once turned it
      // covers the old one.
      geometry.x -= (height - width) / 2;
      geometry.y += (height - width) / 2;
      geometry.width = height;
      geometry.height = width;
    }
  },
});

type Nodes = typeof nodes;
declare module './qzGraphMlCodec' {
  interface qzGraphMlCodec extends Nodes {}
}
extend(qzGraphMlCodec, nodes);
