/*
 * Turns the XML of a mind map into one container cell that holds a vertex per node and a line per
 * parent and child. createTopic first walks the elements depth first, measuring each label and
 * adding up the height of each subtree. place then walks the topics from the centre outwards and
 * uses those heights to set positions around the origin. At the end everything is shifted to
 * positive coordinates and the container is sized around it. The caller has to import the returned
 * cell into the graph.
 */
import type { qzCell } from '../../core/model/qzCell';
import { qzResources } from '../../core/util/qzResources';
import type { Graph } from '../../editor/graph';

/** Space between neighbours, between the levels, and around the map. */
const [GAP, LEVEL, BORDER] = [14, 50, 30];
/**
 * Has to match startSize in the container style, as it keeps the topics clear of the title bar.
 */
const TITLE = 20;

const container = 'swimlane;startSize=20;horizontal=1;containerType=tree;';
const node = 'whiteSpace=wrap;html=1;treeFolding=1;treeMoving=1;';
const idea = `ellipse;${node}align=center;fontStyle=1;`;
const topic = `${node}rounded=1;arcSize=50;align=center;verticalAlign=middle;`;
const line =
  'edgeStyle=entityRelationEdgeStyle;startArrow=none;endArrow=none;segment=10;curved=1;' +
  'sourcePerimeterSpacing=0;targetPerimeterSpacing=0;';

const colors = { BACKGROUND_COLOR: 'fillColor', COLOR: 'fontColor' };

/** A node of the file, with the room that it and everything below it take. */
interface Topic {
  cell: qzCell;
  width: number;
  height: number;
  /**
   * Height of the whole subtree: the larger of the topic's own height and that of its stacked
   * children.
   */
  total: number;
  isLeft: boolean;
  children: Topic[];
}

const childrenOf = (element: Element, name: string): Element[] =>
  [...element.children].filter(child => child.localName === name);

/**
 * Totals of 26 and 40 give 66 plus one gap of 14, so 80. An empty list gives 0.
 */
const sum = (topics: Topic[]): number =>
  topics.reduce((total, topic) => total + topic.total, Math.max(0, topics.length - 1) * GAP);

/** Longer labels are kept as pages. */
function getLabel(element: Element): string {
  // TEXT wins if present. Rich content of another type than NODE is not the label and is passed
  // over.
  const rich = childrenOf(element, 'richcontent').find(({ attributes }) => {
    const type = attributes.getNamedItem('TYPE')?.value;
    return type === undefined || type === 'NODE';
  });
  return (element.getAttribute('TEXT') ?? rich?.textContent ?? '').trim();
}

/**
 * The value goes into a style string, where a semicolon would start another entry, so only a hash
 * with six hex digits is let through.
 */
const getColors = (element: Element): string =>
  Object.entries(colors)
    .map(([name, key]) => [key, element.getAttribute(name)])
    .filter(([, color]) => color && /^#[\da-f]{6}$/i.test(color))
    .map(([key, color]) => `${key}=${color};`)
    .join('');

/** Makes a container with the mind map of a Freemind file, laid out to both sides of its central idea. */
export function createMindMap(graph: Graph, text: string): qzCell {
  const document = new DOMParser().parseFromString(text, 'text/xml');
  const root = document.querySelector('map > node');
  if (!root) throw new Error(qzResources.get('invalidOrMissingFile'));

  const createTopic = (element: Element, parent: Topic | null): Topic => {
    const style = (parent ? topic : idea) + getColors(element);
    // The style has html=1, so ampersands and opening brackets in the text are escaped before the
    // rows are joined by line breaks.
    const label = getLabel(element)
      .split(/\s*\n\s*/)
      .map(row => row.replaceAll('&', '&amp;').replaceAll('<', '&lt;'))
      .join('<br>');
    const cell = graph.createVertex(null, null, label, 0, 0, 80, 26, style);
    const size = graph.getPreferredSizeForCell(cell);
    const padding = parent ? 12 : 40;
    const width = Math.max(60, Math.ceil((size?.width ?? 60) + padding));
    const height = Math.max(parent ? 26 : 40, Math.ceil((size?.height ?? 20) + padding / 2));
    const isLeft = parent?.isLeft ?? false;
    const created: Topic = { cell, width, height, total: height, isLeft, children: [] };
    for (const child of childrenOf(element, 'node')) {
      // On the central idea isLeft is only a carrier: it is set before each child is created, the
      // child copies it, and deeper levels inherit it from there.
      if (!parent) created.isLeft = child.getAttribute('POSITION') === 'left';
      created.children.push(createTopic(child, created));
    }
    created.total = Math.max(height, sum(created.children));
    return created;
  };

  const map = graph.createVertex(null, null, getLabel(root), 0, 0, 0, 0, container);
  const placed: Topic[] = [];

  // Takes the left edge and the vertical centre of a topic. Children with totals 26 and 40 around
  // middle 0 start at -40 and get the centres -27 and 20.
  const place = (current: Topic, x: number, middle: number): void => {
    Object.assign(current.cell.geometry!, { x, y: middle - current.height / 2, ...sizeOf(current) });
    placed.push(current);
    for (const isLeft of [false, true]) {
      const side = current.children.filter(child => child.isLeft === isLeft);
      let top = middle - sum(side) / 2;
      for (const child of side) {
        place(child, isLeft ? x - LEVEL - child.width : x + current.width + LEVEL, top + child.total / 2);
        top += child.total + GAP;
        const edge = graph.createEdge(null, null, '', null, null, line);
        current.cell.insertEdge(edge, true);
        child.cell.insertEdge(edge, false);
        map.insert(edge);
      }
    }
  };
  place(createTopic(root, null), 0, 0);

  const geometries = placed.map(({ cell }) => cell.geometry!);
  // Both offsets are taken before the loop, because translate changes these same geometry objects.
  // A leftmost x of -200 gives -230, so that topic ends up at 30.
  const left = Math.min(...geometries.map(({ x }) => x)) - BORDER;
  const top = Math.min(...geometries.map(({ y }) => y)) - BORDER - TITLE;
  for (const { cell, geometry } of placed.map(({ cell }) => ({ cell, geometry: cell.geometry! }))) {
    geometry.translate(-left, -top);
    map.insert(cell);
  }
  // Reads the geometries after the shift, so the largest right edge plus the border is the full
  // width.
  map.geometry!.width = Math.max(...geometries.map(({ x, width }) => x + width)) + BORDER;
  map.geometry!.height = Math.max(...geometries.map(({ y, height }) => y + height)) + BORDER;
  return map;
}

const sizeOf = ({ width, height }: Topic): { width: number; height: number } => ({ width, height });
