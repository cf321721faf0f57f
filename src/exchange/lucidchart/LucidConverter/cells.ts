/*
 * Turns single objects into single cells: blocks into vertices, lines into edges with their
 * labels. Both createVertex and createEdge make a bare cell and hand it to updateCell, which fills
 * in label, style and data of a vertex but sends an edge on to updateLine. Lines come in through
 * addLine, which looks up their ends in lookup, so the vertices must have been converted before.
 * Some values are changed in the object itself on the way, such as the height of old icons and the
 * places of line ends; converting the same object twice would change them again.
 */
import { extend, feature } from '../../../core/compose';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { qzPoint } from '../../../core/util/qzPoint';
import type { Graph } from '../../../editor/graph';
import { type Action, getHolder, type LucidCell, type LucidObject, type Properties, toPixels } from '../lucidTypes';
import { edgeStyleMap } from '../tables/edgeStyleMap';
import { cs, findIconStyle, styleMap } from '../tables/styleMap';
import { LucidConverter } from './LucidConverter';

const OLD_ICON_TITLE = 20;
const toThousandths = (value: number): number => Math.round(value * 1000) / 1000;

/** The bends of a line. Each list has the points themselves or what holds them. */
const getBends = (properties: Properties): qzPoint[] => {
  // The order is a ranking: the first list that isn't empty is used and the others are ignored,
  // even if they have points too.
  const lists = ['ElbowPoints', 'ElbowControlPoints', 'BezierJoints', 'Joints'].map(name => properties[name]);
  const points: Properties[] = lists.find(list => Array.isArray(list) && list.length) ?? [];
  // An entry is either the point or an object that has it under "p".
  return points.map(entry => entry['p'] ?? entry).map(({ x, y }) => new qzPoint(toPixels(x), toPixels(y)));
};

/**
 * A shape that is missing or has another name gives a straight line with sharp corners.
 */
const getRoute = (shape: unknown): string => {
  if (shape === 'elbow') return 'edgeStyle=orthogonalEdgeStyle;rounded=0;';
  return shape === 'curve' || shape === 'bezier' ? 'curved=1;' : 'rounded=0;';
};

const cells = feature<LucidConverter>()({
  // Some objects have their class and properties below "Action", others have them directly. An
  // object without an action stands for its own.
  getAction(object: LucidObject): Action {
    return object.Action ?? object;
  },

  createVertex(object: LucidObject, graph: Graph): qzCell {
    const properties = this.getAction(object).Properties!;
    const box = properties['BoundingBox'];
    // The box of old icons has room for a title, which is the label now.
    const { Class: name = '' } = object;
    // This is taken off in the units of the document, before toPixels, and from the object's own
    // box.
    if (/^(AWS|Amazon)/.test(name) && !name.includes('AWS19')) box.h -= OLD_ICON_TITLE;
    const geometry = new qzGeometry(toPixels(box.x), toPixels(box.y), toPixels(box.w), toPixels(box.h));
    const vertex: LucidCell = new qzCell('', geometry, this.vertexStyle);
    vertex.setVertex(true);
    this.updateCell(vertex, object, graph);
    // Read by addVertices, which sorts the cells by it before they go on the page.
    vertex.zOrder = properties['ZOrder'];
    this.handleTextRotation(vertex, properties);
    if (properties['Hidden']) vertex.visible = false;
    return vertex;
  },

  createEdge(object: LucidObject, graph: Graph, source: qzCell | null, target: qzCell | null): qzCell {
    const geometry = new qzGeometry(0, 0, 100, 100);
    geometry.relative = true;
    const edge = new qzCell('', geometry, this.edgeStyle);
    edge.edge = true;
    this.updateCell(edge, object, graph, source, target, true);
    const properties = this.getAction(object).Properties;
    // The object's own areas count only where there are no properties at all. Properties without
    // areas mean an edge without labels.
    const areas: Properties = (properties ? properties['TextAreas'] : object['TextAreas']) ?? {};
    const add = (name: string): void => {
      if (areas[name]) this.insertLabel(areas[name], edge, object, source, target, graph);
    };
    // The first missing number ends the search: with t0, t1 and t3 there, only two labels are
    // added.
    for (let i = 0; areas[`t${i}`] !== undefined; i++) add(`t${i}`);
    // Here the numbers may start at 1. The first round runs even without an m0, so that an m1 is
    // still found.
    for (let i = 0; areas[`m${i}`] !== undefined || i === 0; i++) add(`m${i}`);
    add('Text');
    add('Message');
    if (object['Hidden']) edge.visible = false;
    return edge;
  },

  /** Gives a new cell its label, its style and its data. */
  updateCell(
    cell: qzCell,
    object: LucidObject,
    graph: Graph,
    source: qzCell | null = null,
    target: qzCell | null = null,
    isEdge = false,
  ): void {
    const action = this.getAction(object);
    const properties = getHolder(object);
    // An edge gets no value of its own, as createEdge adds its texts as separate labels. It leaves
    // before the custom data is added.
    if (isEdge) {
      this.updateLine(cell, action, properties, source, target);
      return;
    }
    cell.value = this.convertText(properties);
    // Kept at once, because the flag is about the text converted last and the calls below may
    // convert others.
    const isHtml = this.isLastLblHTML;
    const name = object.Class ?? action.Class ?? '';
    const stencil = this.findStencil(properties, name);
    if (stencil) {
      this.addStencilParts(cell, stencil, properties, action);
    } else {
      // A class that neither table knows marks the document but still gives a vertex, with the
      // general style alone. The entry cs counts as known, though it adds nothing here.
      const known = styleMap.get(name) ?? findIconStyle(name);
      if (known === undefined) this.hasUnknownShapes = true;
      const style = known && known !== cs ? `${known};` : '';
      cell.style += style;
      // Frames and fills that a text doesn't have by itself can be given to it.
      cell.style += this.addAllStyles(cell.style!, properties, action, cell, isHtml, style.startsWith('text;'));
    }
    // This must follow the label, in which it replaces placeholders.
    this.addCustomData(cell, properties, graph);
  },

  updateLine(
    edge: LucidCell,
    action: Action,
    properties: Properties,
    source: qzCell | null,
    target: qzCell | null,
  ): void {
    edge.lucidchartObject = properties;
    edge.style += getRoute(properties['Shape']);
    for (const key of ['strokeColor', 'opacity', 'dashed', 'strokeWidth'] as const) {
      edge.style += this.addStyle(key, edge.style!, properties, action, edge);
    }
    const ends = [
      { endpoint: properties['Endpoint1'], side: 'start', cell: source },
      { endpoint: properties['Endpoint2'], side: 'end', cell: target },
    ];
    for (const { endpoint, side, cell } of ends) {
      const name = endpoint?.Style;
      // The check for own keys keeps a name like "constructor" from finding something inherited.
      // Unknown and missing names give an end without an arrow.
      const marker = typeof name === 'string' && Object.hasOwn(edgeStyleMap, name) ? edgeStyleMap[name] : 'none;';
      // The entries are shared by both ends and have "xyz" where the side belongs:
      // "block;xyzFill=0;" would become "startArrow=block;startFill=0;" at the start.
      edge.style += `${side}Arrow=${marker.replaceAll('xyz', side)}`;
      if (cell) this.updateEndpoint(edge, endpoint, side === 'start', false, false, cell);
    }
    const bends = getBends(properties);
    if (bends.length) edge.geometry!.points = bends;
  },

  /** Fixes an end of an edge to its place on the shape. Gives a point inside of the shape as a connection point. */
  updateEndpoint(
    edge: qzCell,
    endpoint: Properties,
    isSource: boolean,
    ignoreX = false,
    ignoreY = false,
    endCell: qzCell | null = null,
  ): string | undefined {
    // Without both values the end is joined to the shape but has no fixed place on it.
    if (endpoint['LinkX'] == null || endpoint['LinkY'] == null) return undefined;
    const place = (key: string, flip: string): number => {
      const value = toThousandths(Number(endpoint[key]) || 0);
      // Places are fractions of the shape as it is shown, so they are mirrored on a flipped one:
      // 0.25 becomes 0.75. The result is rounded again, since 1 - 0.7 isn't exactly 0.3 in
      // floating point. It is written back into the endpoint, so a second call with the same
      // flipped cell would mirror it back.
      endpoint[key] = endCell?.style?.includes(flip) ? toThousandths(1 - value) : value;
      return endpoint[key];
    };
    // Both are worked out even if one is ignored in the style, as the returned point needs the
    // two.
    const [x, y] = [place('LinkX', 'flipH=1'), place('LinkY', 'flipV=1')];
    const prefix = isSource ? 'exit' : 'entry';
    if (!ignoreX) edge.style += `${prefix}X=${x};`;
    if (!ignoreY) edge.style += `${prefix}Y=${y};`;
    // Keeps the end at exactly this point instead of moving it to the outline of the shape.
    edge.style += `${prefix}Perimeter=0;`;
    return endpoint['Inside'] ? `[${x},${y},0]` : undefined;
  },

  /** Adds a line to the page, or to its group there. */
  addLine(object: LucidObject, properties: Properties): void {
    const graph = this.graph!;
    const { Endpoint1: start = {}, Endpoint2: end = {} } = properties;
    // A block that isn't in lookup, for instance because its conversion failed, gives null. That
    // end then becomes a free point below.
    const [source, target] = [start, end].map(({ Block }) => (Block && this.lookup.get(String(Block))) || null);
    const edge = this.createEdge(object, graph, source, target);
    if (start.Line || end.Line) {
      console.info('Edge to Edge case');
      this.hasUnknownShapes = true;
    }
    const geometry = edge.geometry!;
    if (!source) geometry.setTerminalPoint(new qzPoint(toPixels(start.x), toPixels(start.y)), true);
    if (!target) geometry.setTerminalPoint(new qzPoint(toPixels(end.x), toPixels(end.y)), false);
    const group = this.edgesGroups.get(object.id) ?? null;
    let [dx, dy] = [0, 0];
    // Points are given for the page, but a cell in a group is placed from the group's corner, so
    // the corners of the group and of its parents are subtracted. For a group at 100, 50 inside of
    // one at 20, 10, the shift is -120, -60, and the point 150, 90 becomes 30, 30. Cells without a
    // geometry count as 0.
    for (let cell = group; cell; cell = cell.parent) {
      dx -= cell.geometry?.x ?? 0;
      dy -= cell.geometry?.y ?? 0;
    }
    // This comes after bends and free ends are set, because it moves the points that are there by
    // now.
    geometry.translate(dx, dy);
    this.select.push(graph.addCell(edge, group, null, source, target));
  },
});

type Cells = typeof cells;
declare module './LucidConverter' {
  interface LucidConverter extends Cells {}
}
extend(LucidConverter, cells);
