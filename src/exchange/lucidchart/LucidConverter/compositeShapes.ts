/*
 * Turns an object that needs several cells into one vertex with parts inside. After making the
 * outer vertex, addCompositeShape lets addParts choose a builder by the class: cards, a bus, pools
 * with lanes, or rows below a title. It then completes the style, the rotation and the data, which
 * have to come after the builder, as that may replace the style and sets the label. The vertex is
 * returned without being on the page yet. A bus therefore leaves its branches in waitingEdges, and
 * addVertices draws them once the vertices are in place.
 */
import { extend, feature } from '../../../core/compose';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import type { Graph } from '../../../editor/graph';
import { type Action, isObject, type LucidCell, type LucidObject, type Properties, toPixels } from '../lucidTypes';
import { findCard, tallClasses } from '../tables/compositeClasses';
import { LucidConverter } from './LucidConverter';

const CARD_HEIGHT = 20;
/**
 * The height in pixels of a title with rows below it, and of the headers of pools and lanes. In
 * lying ones it is a width.
 */
const HEADER = 26;
const ROW =
  'shape=partialRectangle;left=0;right=0;bottom=0;fillColor=none;strokeColor=inherit;html=1;whiteSpace=wrap;' +
  'align=left;spacingLeft=6;spacingRight=6;overflow=hidden;connectable=0;part=1;';
const TITLE_STYLE =
  'strokeColor=none;fillColor=none;whiteSpace=wrap;verticalAlign=top;labelPosition=center;verticalLabelPosition=top;align=center;';

const addChild = (parent: qzCell, value: string, geometry: qzGeometry, style: string): qzCell => {
  const child = new qzCell(value, geometry, style);
  child.setVertex(true);
  parent.insert(child);
  return child;
};

/** The values of "Text1", "Text2" and so on, for as long as there are any. */
const getNumbered = (properties: Properties, name: string, first: 0 | 1): Properties[] => {
  const values: Properties[] = [];
  // Values must be objects, and the first gap ends the list: with Text1, Text2 and Text4 there are
  // two.
  for (let i = first; isObject(properties[`${name}${i}`]); i++) values.push(properties[`${name}${i}`]);
  return values;
};

/**
 * An unseen vertex without size, inside of another one. It gives an edge a fixed place to end at.
 * The outer vertex has to be in the graph by then.
 */
const addPoint = (x: number, y: number, vertex: qzCell, graph: Graph): qzCell =>
  graph.insertVertex(vertex, null, '', x, y, 0, 0, 'strokeColor=none;fillColor=none;');

/** Where each of several rows ends, when rows share a height by the number of their lines. */
const getRowEnds = (labels: string[], height: number): number[] => {
  // A text of two lines and one of a single line share a height of 60 as 40 and 20, so the ends
  // are 40 and 60. An empty text still counts as one line, so the total is 0 only without any
  // rows, and then nothing is divided.
  let total = 0;
  const ends = labels.map(label => (total += label.split('\n').length));
  return ends.map(end => (end * height) / total);
};

const hasText = (text: unknown): boolean => isObject(text) && !!text['t'];

const compositeShapes = feature<LucidConverter>()({
  /** Objects that are several cells here. */
  addCompositeShape(object: LucidObject, select: qzCell[], graph: Graph): qzCell {
    const action = this.getAction(object);
    const properties = action.Properties!;
    const { x, y, w, h } = properties['BoundingBox'];
    const name = object.Class ?? action.Class ?? '';
    // The addition is in pixels and so comes after the conversion.
    const height = toPixels(h) + (tallClasses.has(name) ? CARD_HEIGHT : 0);
    const vertex: LucidCell = new qzCell(
      '',
      new qzGeometry(toPixels(x), toPixels(y), toPixels(w), height),
      this.vertexStyle,
    );
    vertex.setVertex(true);
    vertex.zOrder = properties['ZOrder'];
    this.addParts(name, vertex, properties, action, select, graph);
    // Checked only now, because addLanes and addCompartments set a whole new style in place of the
    // first one.
    if (!this.hasStyle(vertex.style!, 'html')) vertex.style += 'html=1;';
    if (hasText(properties['Title']) && hasText(properties['Text'])) this.addTitle(vertex, properties['Title']);
    this.handleTextRotation(vertex, properties);
    this.addCustomData(vertex, properties, graph);
    if (properties['Hidden']) vertex.visible = false;
    return vertex;
  },

  /** A title stands below its shape. */
  addTitle(vertex: qzCell, title: Properties): void {
    // An error here costs only the title. It doesn't reach tryObject, so the shape stays and isn't
    // counted as left out.
    try {
      const { width, height } = vertex.geometry!;
      addChild(vertex, this.convertText(title), new qzGeometry(0, height + 4, width, 10), TITLE_STYLE);
      vertex.style += this.getLabelStyle(title, this.isLastLblHTML);
    } catch (error) {
      console.warn(error);
    }
  },

  // The order of the tests matters: a class that has a card is taken as one even if its name has
  // "Lane" or "Pool" in it. What no test matches is built from rows.
  addParts(name: string, vertex: qzCell, properties: Properties, action: Action, select: qzCell[], graph: Graph): void {
    const card = findCard(name);
    if (card) this.addCard(card.card, card.icon, vertex, properties, action);
    else if (name === 'NET_Ethernet') this.addBus(vertex, properties, action, select, graph);
    else if (/Lane|Pool/.test(name)) this.addLanes(vertex, properties, action);
    else this.addCompartments(vertex, properties, action);
  },

  /** A class or an entity: a name with its attributes and operations below. */
  addCompartments(vertex: qzCell, properties: Properties, action: Action): void {
    const fields = getNumbered(properties, 'Field', 1);
    const texts = fields.length ? fields : getNumbered(properties, 'Text', 1);
    const title = [properties['Title'], properties['Name'], properties['Text']].find(hasText);
    vertex.value = title ? this.convertText(title) : '';
    const isHtml = this.isLastLblHTML;
    const { width, height } = vertex.geometry!;
    // Without rows the title fills the whole shape. With rows it gets no more than the height
    // there is, so the rows never get a negative one.
    const header = texts.length ? Math.min(HEADER, height) : height;
    vertex.style = `swimlane;html=1;whiteSpace=wrap;fontStyle=1;collapsible=0;startSize=${header};swimlaneLine=0;`;
    // The alignment is changed in a copy; the object keeps its own.
    vertex.style += this.addAllStyles(vertex.style, { ...properties, TextVAlign: 'middle' }, action, vertex, isHtml);
    // Heights follow the lines of the raw text, before conversion adds any markup.
    const ends = getRowEnds(
      texts.map(text => String(text['t'] ?? '')),
      height - header,
    );
    texts.forEach((text, i) => {
      // Rows count from 0 here but keys and types from 1, so the first row takes Key1 and Type1.
      const [key, type] = ['Key', 'Type']
        .map(part => properties[`${part}${i + 1}`])
        .map(part => (hasText(part) ? this.convertText(part) : ''));
      // Converted after the key and the type, because isLastLblHTML is read below and has to be
      // about this text.
      const label = this.convertText(text);
      // The key "PK", the label "id" and the type "int" give "<b>PK</b> id: int". Parts that are
      // empty leave no space behind.
      const value = [key && `<b>${key}</b>`, type ? `${label}: ${type}` : label].filter(Boolean).join(' ');
      const look = this.isLastLblHTML ? '' : this.getFontSize(text) + this.getFontColor(text) + this.getFontStyle(text);
      const place = fields.length ? 'verticalAlign=middle;' : 'verticalAlign=top;spacingTop=-3;';
      // The first row has no row before it, so it starts at 0, right below the title.
      const start = ends[i - 1] ?? 0;
      const box = new qzGeometry(0, header + start, width, ends[i] - start);
      addChild(vertex, value.replaceAll('\n', '<br>'), box, ROW + place + look);
    });
  },

  /** A pool with its lanes side by side, or below one another where it lies. */
  addLanes(vertex: qzCell, properties: Properties, action: Action): void {
    const lanes = getNumbered(properties, 'Lane_', 0);
    const title = [properties['Title'], properties['MainText'], properties['Text']].find(hasText);
    // Lanes without a title fill the whole pool. A pool without lanes keeps its header even if it
    // has no title.
    const header = title || !lanes.length ? HEADER : 0;
    vertex.value = title ? this.convertText(title) : '';
    const isHtml = this.isLastLblHTML;
    const base = 'swimlane;html=1;whiteSpace=wrap;';
    vertex.style = `${base}${this.containerStyle}startSize=${header};`;
    const looks = this.addAllStyles(vertex.style, { ...properties, TextVAlign: 'middle' }, action, vertex, isHtml);
    vertex.style += looks;
    // A pool lies if its styles say so or if its class does; in the second case the style is still
    // missing and is added.
    const isLying = looks.includes('horizontal=0') || /Rotated/.test(action.Class ?? '');
    if (isLying && !looks.includes('horizontal=0')) vertex.style += 'horizontal=0;';
    const { width, height } = vertex.geometry!;
    const given: unknown = properties['PrimaryLane'];
    // These are weights, not pixels. With 2, 1 and 1 on a width of 400, the lanes get 200, 100 and
    // 100. A missing, negative or unreadable weight counts as 1, so the total is above 0 whenever
    // there is a lane.
    const sizes = lanes.map((_lane, i) => (Array.isArray(given) && Number(given[i]) > 0 ? Number(given[i]) : 1));
    const total = sizes.reduce((sum, size) => sum + size, 0);
    // Lanes look like their pool, but a rotation would turn them once more inside of it. Their
    // direction is set separately from isLying.
    const own = looks.replace(/(?:^|;)(?:rotation|horizontal)=[^;]*/g, '');
    let start = 0;
    lanes.forEach((lane, i) => {
      const share = sizes[i] / total;
      const box = isLying
        ? new qzGeometry(header, start * height, width - header, share * height)
        : new qzGeometry(start * width, header, share * width, height - header);
      const style = `${base}${this.containerStyle}startSize=${HEADER};${isLying ? 'horizontal=0;' : ''}${own}`;
      addChild(vertex, this.convertText(lane), box, style);
      // The start is a fraction of the pool, not a length, so the same sum serves both directions.
      start += share;
    });
  },

  /** A line for devices: the ends of its branches are free, or lead to what is plugged in. */
  addBus(vertex: qzCell, properties: Properties, action: Action, select: qzCell[], graph: Graph): void {
    const { width, height } = vertex.geometry!;
    vertex.style += 'shape=line;strokeWidth=4;';
    vertex.style += this.addAllStyles(vertex.style!, properties, action, vertex);
    const handles: Properties[] = Array.isArray(properties['Handles']) ? properties['Handles'] : [];
    for (const { x, y, Block } of handles.filter(isObject)) {
      const branch = new qzCell('', new qzGeometry(), `${this.edgeStyle}endArrow=none;rounded=0;`);
      branch.edge = true;
      branch.geometry!.relative = true;
      // Handles are given as fractions of the bus and may lie outside of it. On a bus of 400 by
      // 10, the handle 0.25, 2 is at 100, 20, and its branch starts at 100, 5. Values that aren't
      // numbers count as 0.
      const [left, top] = [Number(x) * width || 0, Number(y) * height || 0];
      // The device may be converted after the bus, and the points need a bus that is on the page,
      // so both wait until addVertices has added the cells.
      this.waitingEdges.push(() => {
        const device = this.lookup.get(String(Block));
        if (device) this.addRouterEdge(left, height / 2, branch, select, graph, [], vertex, device);
        else this.addFloatingEdge(left, height / 2, left, top, branch, select, graph, [], vertex);
      });
    }
  },

  /** Leads a copy of an edge from a point inside of a vertex to another cell. */
  addRouterEdge(
    x: number,
    y: number,
    edge: qzCell,
    select: qzCell[],
    graph: Graph,
    _cells: qzCell[],
    vertex: qzCell,
    cell: qzCell,
  ): void {
    // The edge given is only a pattern, so a caller can use it again. Its start is a child of the
    // vertex and moves along with it.
    select.push(graph.addCell(edge.clone(), null, null, addPoint(x, y, vertex, graph), cell));
  },

  /** Leads a copy of an edge from one point inside of a vertex to another one. */
  addFloatingEdge(
    x1: number,
    y1: number,
    x2: number,
    y2: number,
    edge: qzCell,
    select: qzCell[],
    graph: Graph,
    _cells: qzCell[],
    vertex: qzCell,
  ): void {
    // Both ends belong to the same vertex, so the whole line follows when that is moved.
    const [start, end] = [addPoint(x1, y1, vertex, graph), addPoint(x2, y2, vertex, graph)];
    select.push(graph.addCell(edge.clone(), null, null, start, end));
  },
});

type CompositeShapes = typeof compositeShapes;
declare module './LucidConverter' {
  interface LucidConverter extends CompositeShapes {}
}
extend(LucidConverter, compositeShapes);
