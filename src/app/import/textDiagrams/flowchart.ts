import { qzLooseEdgesLayout } from '../../../core/layout/qzLooseEdgesLayout';
import type { qzCell } from '../../../core/model/qzCell';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { GivenUp, goOn, headFor } from '../../../editor/ui/LongWork';
import { drawAside } from '../drawings';
import { toLabel } from '../textCells';
import { convertCss, getLineStyle, getShapeStyle, groupStyle } from './flowchartStyles';
import { explainMermaidError, generatorSettings, loadMermaid } from './mermaid';

interface FlowchartLine extends Labelled {
  id: string;
  start: string;
  end: string;
  type: string;
  stroke: string;
  style?: string[];
}

/** What the generator knows about a flowchart once it has read the text. */
interface Flowchart {
  vertices: (Labelled & { id: string; type?: string; styles: string[]; classes: string[]; link?: string })[];
  edges: FlowchartLine[];
  /** The style of all edges that have none of their own. */
  defaultStyle?: string[];
  classes: { id: string; styles: string[] }[];
  subgraphs: { id: string; title: string; labelType?: string; nodes: string[]; classes: string[] }[];
}

interface Labelled {
  text: string;
  /** "markdown" for texts with bold and italic words. */
  labelType?: string;
}

const decode = (entity: string): string => new DOMParser().parseFromString(entity, 'text/html').body.textContent;

/** Names of icons, such as "fa:fa-user", whose font documents don't have. */
const icons = /\bfa[a-z]?:fa-[\w-]+\s*/g;

function label({ text, labelType }: Labelled): string {
  const words = text.replace(icons, '') || text;
  const plain = words.replace(/&#?\w+;/g, decode).replace(/<br\s*\/?>/gi, '\n');
  const markup = toLabel(plain.replaceAll('\\n', '\n'), true);
  if (labelType !== 'markdown') return markup;
  return markup.replace(/(\*\*|__)(.+?)\1/g, '<b>$2</b>').replace(/([*_])(.+?)\1/g, '<i>$2</i>');
}

/** Texts and colours take browsers most of the time that they need for a picture, and nobody looks at this one. */
const removeLook = (markup: string): string =>
  markup.replace(/<text\b[\s\S]*?<\/text>| (?:fill|stroke|style)="[^"]*"/g, '');

/** Where the generator has put the nodes, groups and lines of its picture, by their ids. */
class Picture {
  private readonly root: SVGSVGElement;
  private readonly groups = new Map<string, SVGGElement>();

  constructor(markup: string) {
    this.root = document.adoptNode(qzUtils.parseXml(removeLook(markup)).documentElement) as unknown as SVGSVGElement;
    this.root.style.cssText += ';position:absolute;visibility:hidden';
    document.body.append(this.root);
    for (const group of this.root.querySelectorAll<SVGGElement>('g[data-id]')) {
      for (const kind of group.classList) {
        const key = `${kind} ${group.dataset.id}`;
        if (!this.groups.has(key)) this.groups.set(key, group);
      }
    }
  }

  remove(): void {
    this.root.remove();
  }

  private find(kind: string, id: string): SVGGElement | undefined {
    return this.groups.get(`${kind} ${id}`);
  }

  /** The outline of a node or a group, without its text. */
  getBounds(kind: 'node' | 'cluster', id: string): qzRectangle | null {
    const group = this.find(kind, id);
    // Nodes with a link have all of their picture in it.
    const content = group?.querySelector(':scope > a') ?? group;
    const outline = content?.querySelector<SVGGraphicsElement>(':scope > :not(text, foreignObject, title, desc)');
    if (!group || !outline) return null;
    const { x, y, width, height } = outline.getBBox();
    const shift = group.transform.baseVal.consolidate()?.matrix;
    return new qzRectangle(x + (shift?.e ?? 0), y + (shift?.f ?? 0), width, height);
  }

  /** The corners of a line. Those that are rounded in the picture are sharp again. */
  getPoints(id: string): qzPoint[] {
    const path = this.find('edge', id)?.querySelector('path')?.getAttribute('d') ?? '';
    const points: qzPoint[] = [];
    for (const [, command, numbers] of path.matchAll(/([MLAC])([^MLACZ]*)/g)) {
      const [x, y] = numbers
        .split(/[\s,]+/)
        .filter(Boolean)
        .map(Number)
        .slice(-2);
      const before = points.at(-1);
      if (command === 'A' && before) {
        const beyond = points.at(-2);
        points[points.length - 1] = beyond?.x === before.x ? new qzPoint(before.x, y) : new qzPoint(x, before.y);
      } else {
        points.push(new qzPoint(x, y));
      }
    }
    return points;
  }
}

/** Bounds in whole units around the same middle: lines between shapes in a row stay straight. */
function toWholeUnits({ x, y, width, height }: qzRectangle): qzRectangle {
  const [halfWidth, halfHeight] = [width / 2, height / 2];
  const [w, h] = [halfWidth, halfHeight].map(Math.round);
  return new qzRectangle(Math.round(x + halfWidth) - w, Math.round(y + halfHeight) - h, 2 * w, 2 * h);
}

/** A shape of the drawing, and where the generator has it. */
interface Drawn {
  cell: qzCell;
  bounds: qzRectangle;
}

/** Where a line that runs straight on meets the outline of a shape, which may be another one than in the picture. */
function meetOutline(graph: Graph, { cell, bounds }: Drawn, point: qzPoint, next: qzPoint, isLevel: boolean): qzPoint {
  const state = graph.view.createState(cell);
  const { x, y, width, height } = toWholeUnits(bounds);
  Object.assign(state, { x, y, width, height });
  const beyond = isLevel ? new qzPoint(next.x, point.y) : new qzPoint(point.x, next.y);
  return graph.view.getPerimeterPoint(state, beyond, true) ?? point;
}

/**
 * Where a line leaves or enters a shape, in parts of its size. Whole units keep lines between two pins upright. At a
 * slanted side, as those of a rhombus, the place alone doesn't tell in which direction the line goes on.
 */
function pinEnd(graph: Graph, isSource: boolean, [end, next]: qzPoint[], shape: Drawn): string {
  const { x, y, width, height } = toWholeUnits(shape.bounds);
  const point = new qzPoint(Math.round(end.x), Math.round(end.y));
  const isLevel = Math.abs(next.x - end.x) > Math.abs(next.y - end.y);
  // Whole bounds can reach a unit beyond the outline. A pin inside of them would be moved aside on its way out.
  const share = (distance: number, size: number): number =>
    distance <= 1 ? 0 : distance >= size - 1 ? 1 : Math.round((distance / size) * 10_000) / 10_000;
  const side = isSource ? 'exit' : 'entry';
  const pin = (shareX: number, shareY: number): string =>
    `${side}X=${shareX};${side}Y=${shareY};${side}Dx=0;${side}Dy=0;`;
  /** Pins that don't look for the outline themselves are mirrored with their shape. */
  const pinFirmly = (shareX: number, shareY: number): string => {
    const [isMirrored, isUpsideDown] = ['flipH=1', 'flipV=1'].map(flip => shape.cell.style?.includes(flip));
    return `${pin(isMirrored ? 1 - shareX : shareX, isUpsideDown ? 1 - shareY : shareY)}${side}Perimeter=0;`;
  };

  const [shareX, shareY] = [share(point.x - x, width), share(point.y - y, height)];
  if (isLevel === Math.abs(shareX - 0.5) >= Math.abs(shareY - 0.5)) {
    const met = meetOutline(graph, shape, point, next, isLevel);
    const shares = [share(met.x - x, width), share(met.y - y, height)] as const;
    // The way from a pin to a slanted side is not the one of the line.
    return shares[isLevel ? 0 : 1] % 1 === 0 ? pin(...shares) : pinFirmly(...shares);
  }
  const direction = isLevel ? (next.x < end.x ? 'west' : 'east') : next.y < end.y ? 'north' : 'south';
  return `${pinFirmly(shareX, shareY)}${isSource ? 'source' : 'target'}PortConstraint=${direction};`;
}

/** How far the generator moves the end of a line along a side, as at cylinders. */
const farthestAside = 10;

/** Pieces that are a little askew run level or upright, as right-angled lines do. Ends stay where they can. */
function straighten(points: qzPoint[]): void {
  for (const [axis, other] of [
    ['x', 'y'],
    ['y', 'x'],
  ] as const) {
    let start = 0;
    for (let i = 1; i <= points.length; i++) {
      const [before, point] = [points[i - 1], points[i]];
      const length = point ? Math.abs(point[other] - before[other]) : 0;
      if (point && Math.abs(point[axis] - before[axis]) < Math.min(farthestAside, length)) continue;
      const level = (i === points.length ? before : points[start])[axis];
      for (const each of points.slice(start, i)) each[axis] = level;
      start = i;
    }
  }
}

/** Takes a small step after the start of a line out by moving its start along the side. */
function skipStep(points: qzPoint[]): void {
  const [start, before, after, next] = points;
  if (!next || Math.hypot(after.x - before.x, after.y - before.y) >= farthestAside) return;
  const isStraight = (axis: 'x' | 'y', a: qzPoint, b: qzPoint): boolean => Math.abs(a[axis] - b[axis]) < 1;
  const axis = (['x', 'y'] as const).find(name => isStraight(name, start, before) && isStraight(name, after, next));
  if (!axis) return;
  start[axis] = next[axis];
  points.splice(1, 2);
}

const TITLE_PADDING = 8;

/** The widest place in a strip between the lines that run through it. */
function findGap(strip: qzRectangle, lines: qzPoint[][]): qzRectangle | undefined {
  const { x, y, width, height } = strip;
  const crossing = lines.filter(points => qzUtils.intersectsPoints(strip, points));
  const inside = crossing.flatMap(points => points.map(point => point.x)).filter(at => at > x && at < x + width);
  const borders = [x, ...inside, x + width].sort((one, other) => one - other);
  return borders
    .slice(1)
    .map((end, i) => new qzRectangle(borders[i] + TITLE_PADDING, y, end - borders[i] - 2 * TITLE_PADDING, height))
    .filter(gap => gap.width > 0 && crossing.every(points => !qzUtils.intersectsPoints(gap, points)))
    .sort((one, other) => other.width - one.width)[0];
}

/** Keeps the title of a group clear of the lines into it: in the middle or at a side, else in several lines between them. */
function placeTitle(graph: Graph, group: qzCell, { x, y, width }: qzRectangle, lines: qzPoint[][]): void {
  const text = String(graph.getLabel(group));
  const size = qzUtils.getSizeForString(text, null, null);
  const room = width - size.width - 2 * TITLE_PADDING;
  const align = [
    [0.5, 'center'],
    [0, 'left'],
    [1, 'right'],
  ].find(([share]) => {
    const title = new qzRectangle(x + Number(share) * room, y, size.width + 2 * TITLE_PADDING, size.height);
    return lines.every(points => !qzUtils.intersectsPoints(title, points));
  })?.[1];
  if (align === 'center') return;
  if (align) {
    graph.setCellStyles('align', align, [group]);
    graph.setCellStyles(align === 'left' ? 'spacingLeft' : 'spacingRight', TITLE_PADDING - 2, [group]);
    return;
  }
  const height = Math.min(...graph.model.getChildVertices(group).map(({ geometry }) => geometry!.y));
  const gap = findGap(new qzRectangle(x, y, width, height), lines);
  const longestWord = qzUtils.getSizeForString(text, null, null, 0).width;
  if (!gap || gap.width < longestWord || qzUtils.getSizeForString(text, null, null, gap.width).height > height) return;
  graph.setCellStyles('spacingLeft', Math.round(gap.x - x) - 2, [group]);
  graph.setCellStyles('spacingRight', Math.round(x + width - gap.x - gap.width) - 2, [group]);
}

async function draw(graph: Graph, chart: Flowchart, picture: Picture): Promise<void> {
  const cells = new Map<string, Drawn>();
  const groupOf = new Map(chart.subgraphs.flatMap(group => group.nodes.map(id => [id, group.id] as const)));
  const add = (kind: 'node' | 'cluster', id: string, text: Labelled, style: string): void => {
    const bounds = picture.getBounds(kind, id);
    if (!bounds || cells.has(id)) return;
    const group = cells.get(groupOf.get(id) ?? '');
    const { x, y, width, height } = toWholeUnits(bounds);
    const origin = group ? toWholeUnits(group.bounds) : new qzPoint();
    const [left, top] = [x - origin.x, y - origin.y];
    const cell = graph.insertVertex(group?.cell ?? null, null, label(text), left, top, width, height, style);
    cells.set(id, { cell, bounds });
  };
  /** Styles that the text gives to a group belong to a vertex of its name, its classes to the group. */
  const ownStyles = new Map(chart.vertices.map(({ id, styles }) => [id, styles]));
  const getColors = (id: string, classes: string[]): string => {
    const css = classes.flatMap(name => chart.classes.find(({ id: known }) => known === name)?.styles ?? []);
    return convertCss([...css, ...(ownStyles.get(id) ?? [])]);
  };
  const lines: { edge: qzCell; points: qzPoint[] }[] = [];
  const addLine = (line: FlowchartLine): void => {
    const { id, start, end, type, stroke, style: css = [] } = line;
    const [source, target] = [cells.get(start), cells.get(end)];
    if (!source || !target) return;
    const points = picture.getPoints(id);
    straighten(points);
    for (let end = 0; end < 2; end++) {
      skipStep(points);
      points.reverse();
    }
    const pins =
      points.length > 1 ? pinEnd(graph, true, points, source) + pinEnd(graph, false, points.toReversed(), target) : '';
    const colors = convertCss([...(chart.defaultStyle ?? []), ...css].filter(part => !part.startsWith('fill')));
    const style = getLineStyle(type, stroke) + colors + pins;
    lines.push({ edge: graph.insertEdge(null, null, label(line), source.cell, target.cell, style), points });
  };
  graph.model.beginUpdate();
  try {
    // Groups are listed after those that they hold, but in the order of the text otherwise.
    const addGroup = (group: string | undefined): void => {
      const found = chart.subgraphs.find(({ id }) => id === group);
      if (!found || cells.has(found.id)) return;
      addGroup(groupOf.get(found.id));
      const style = groupStyle + getColors(found.id, found.classes);
      add('cluster', found.id, { text: found.title, labelType: found.labelType }, style);
    };
    for (const { id } of chart.subgraphs) addGroup(id);
    const count = chart.vertices.length + chart.edges.length;
    for (const [i, vertex] of chart.vertices.entries()) {
      await goOn(i, count);
      const { id, type, classes, link } = vertex;
      add('node', id, vertex, getShapeStyle(type) + getColors(id, ['default', ...classes]));
      const shape = cells.get(id);
      if (link && shape) graph.setLinkForCell(shape.cell, link);
    }
    for (const [i, line] of chart.edges.entries()) {
      await goOn(chart.vertices.length + i, count);
      addLine(line);
    }
  } finally {
    graph.model.endUpdate();
  }
  for (const { edge, points } of lines) {
    // The edge stands in the group that holds both ends.
    const origin = graph.getOriginForCell(edge);
    edge.geometry!.points = points.slice(1, -1).map(({ x, y }) => new qzPoint(x - origin.x, y - origin.y));
  }
  const groups = chart.subgraphs.flatMap(({ id }) => cells.get(id) ?? []);
  const ways = lines.map(({ points }) => points);
  for (const { cell, bounds } of groups) placeTitle(graph, cell, bounds, ways);
  headFor(1);
  const layout = new qzLooseEdgesLayout(graph);
  const parents = [graph.getDefaultParent(), ...groups.map(({ cell }) => cell)];
  for (const [i, parent] of parents.entries()) {
    layout.execute(parent);
    await goOn(i + 1, parents.length);
  }
}

/** Turns the text of a flowchart into shapes that can be edited like any others, in steps of the running work. */
export async function drawFlowchart(ui: EditorUi, data: string): Promise<qzCell[]> {
  const generator = await loadMermaid();
  generator.initialize({ ...generatorSettings, theme: 'neutral' });
  headFor(0.2);
  const { diagramType, parse } = await generator.prepare(data);
  if (!diagramType.startsWith('flowchart')) throw new Error(qzResources.get('onlyFlowcharts'));
  await goOn();
  headFor(0.6);
  const { svg } = await generator.render(`geMermaidOutput-${Date.now()}`, data);
  await goOn();
  headFor(0.8);
  const picture = new Picture(svg);
  try {
    return await drawAside(ui, graph => draw(graph, parse.model as Flowchart, picture));
  } finally {
    picture.remove();
  }
}

/** The same for whoever goes on from here, unless the user gives it up. */
function convertFlowchart(
  this: EditorUi,
  data: string,
  success: (cells: qzCell[]) => void,
  error: (error: unknown) => void,
): void {
  drawFlowchart(this, data)
    .then(success)
    .catch(cause => error(cause instanceof GivenUp ? cause : explainMermaidError(cause)));
}

declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi {
    convertFlowchart: typeof convertFlowchart;
  }
}
EditorUi.prototype.convertFlowchart = convertFlowchart;
