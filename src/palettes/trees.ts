/*
 * Describes containers with ready trees, and single nodes to extend them with. Node styles carry a
 * second edge style for children that are added later, next to the styles of the edges drawn here.
 * Edges refer to nodes by internal names that don't depend on the translated labels. The entries
 * are built on each call of getTrees, so labels are looked up then and not on import.
 */
import { qzResources } from '../core/util/qzResources';
import {
  type CellTemplate,
  type EdgeTemplate,
  getShownTitle,
  type PaletteEntry,
  type Point,
  type Size,
  type VertexTemplate,
} from '../editor/sidebar';

// Nodes tell how the edges to their first children look; further ones are like those that are there already.
const newEdgeStyle = (style: Record<string, string | number>): string => `newEdgeStyle=${JSON.stringify(style)};`;
/**
 * The JSON becomes the value of one style setting. Settings are separated by semicolons, so no
 * value in it may contain one.
 */
const treeEdgeStyle = newEdgeStyle({ edgeStyle: 'elbowEdgeStyle', startArrow: 'none', endArrow: 'none' });
/**
 * Holds the same settings as mindMapEdge in the other notation. Change both together, or branches
 * added later will look different from those in the template.
 */
const mmEdgeStyle = newEdgeStyle({
  edgeStyle: 'entityRelationEdgeStyle',
  startArrow: 'none',
  endArrow: 'none',
  segment: 10,
  curved: 1,
  sourcePerimeterSpacing: 0,
  targetPerimeterSpacing: 0,
});

/**
 * The vertical elbow suits trees that grow downwards, with parents above their children.
 */
const orgEdgeStyle =
  'edgeStyle=elbowEdgeStyle;elbow=vertical;sourcePerimeterSpacing=0;targetPerimeterSpacing=0;' +
  'startArrow=none;endArrow=none;rounded=0;curved=0;';
/**
 * For the edges that come with the mind map entries; its counterpart for later children is
 * mmEdgeStyle.
 */
const mindMapEdge =
  'edgeStyle=entityRelationEdgeStyle;startArrow=none;endArrow=none;segment=10;curved=1;' +
  'sourcePerimeterSpacing=0;targetPerimeterSpacing=0;';
/**
 * Leaves the parent at its top or bottom and enters the section from the left or right side.
 */
const sectionEdge =
  'edgeStyle=orthogonalEdgeStyle;sourcePerimeterSpacing=0;targetPerimeterSpacing=0;startArrow=none;endArrow=none;' +
  'rounded=0;targetPortConstraint=eastwest;sourcePortConstraint=northsouth;curved=0;rounded=0;';

/**
 * The title bar takes the upper 20, and children are placed relative to the container's corner, so
 * they have to start below that. Orgchart appends treeEdgeStyle to it.
 */
const container = 'swimlane;startSize=20;horizontal=1;containerType=tree;';
/**
 * Folding and moving work on subtrees; the edge style at the end applies to the first child that
 * is added to the node.
 */
const treeNode = `whiteSpace=wrap;html=1;treeFolding=1;treeMoving=1;${treeEdgeStyle}`;
/**
 * Has no tree settings of its own; both central ideas append them.
 */
const ellipse = 'ellipse;whiteSpace=wrap;html=1;align=center;';
/**
 * Grows with its text because of autosize, so the sizes given below are starting values.
 */
const topic =
  'whiteSpace=wrap;html=1;rounded=1;arcSize=50;align=center;verticalAlign=middle;strokeWidth=1;autosize=1;spacing=4;' +
  `treeFolding=1;treeMoving=1;${mmEdgeStyle}`;
/**
 * Draws just the bottom side of the rectangle, as a line under the text, and offers connection
 * points at its two lower corners. The parameter goes in between the other settings and must end
 * with a semicolon if given.
 */
const branch = (resizing = ''): string =>
  'whiteSpace=wrap;html=1;shape=partialRectangle;top=0;left=0;bottom=1;right=0;points=[[0,1],[1,1]];fillColor=none;' +
  'align=center;verticalAlign=bottom;routingCenterY=0.5;snapToPoint=1;' +
  `${resizing}autosize=1;treeFolding=1;treeMoving=1;${mmEdgeStyle}`;
/**
 * Like a division this passes on treeEdgeStyle, so children added to the root get elbow edges.
 */
const organization = `whiteSpace=wrap;html=1;align=center;treeFolding=1;treeMoving=1;${treeEdgeStyle}`;
/**
 * Comes without a style for new edges; Sub Section uses it like this.
 */
const section = 'whiteSpace=wrap;html=1;align=center;verticalAlign=middle;treeFolding=1;treeMoving=1;';
/**
 * Works without a separator because section ends with a semicolon.
 */
const division = section + treeEdgeStyle;

/** Labels that are no titles of entries, mean something else as such, or are too long in windows with large texts. */
const samples: Record<string, string> = {
  Topic: 'sampleTopic',
  Parent: 'sampleParent',
  Child: 'sampleChild',
  'Central Idea': 'sampleIdea',
  Organization: 'sampleOrganization',
  Division: 'sampleDivision',
  'Sub Section': 'sampleSection',
};
/**
 * Object.hasOwn ignores inherited keys, so a label such as "constructor" would not be taken for a
 * sample. "Central Idea" is looked up as sampleIdea, while "Branch" is not in the table and goes
 * through getShownTitle.
 */
const getLabel = (text: string): string =>
  Object.hasOwn(samples, text) ? qzResources.get(samples[text]) : getShownTitle(text);

/** Edges of an entry refer to its nodes by their names. */
const node = (text: string, at: Point, size: Size, style: string, name = text): VertexTemplate => ({
  value: getLabel(text),
  at,
  size,
  style,
  name,
});
/**
 * A name as the source ties the edge to that node, a point leaves this end loose. The target is a
 * node name, so nodes with the same text need distinct names: the mind map calls its two topics
 * "right topic" and "left topic".
 */
const edge = (style: string, from: string | Point, to: string): EdgeTemplate => ({ edge: style, from, to });
/**
 * Marks the node as the root of a tree through an attribute, not through its style. Its name stays
 * "Organization" whatever the label says, and the edges of Orgchart rely on that.
 */
const root = (at: Point): VertexTemplate => ({
  ...node('Organization', at, [120, 60], organization),
  attributes: { treeRoot: '1' },
});

/** A container with a tree in it. */
const tree = (title: string, tags: string, size: Size, style: string, children: CellTemplate[]): PaletteEntry => ({
  title,
  tags,
  size,
  cells: [{ value: getLabel(title), style, size, children }],
});

/** Trees to begin with, and nodes for them: these bring loose edges, which connect them with what they are dropped on. */
export const getTrees = (): PaletteEntry[] => [
  tree('Tree Container', 'tree container', [400, 320], container, [
    edge(orgEdgeStyle, 'Parent', 'Child'),
    node('Parent', [140, 60], [120, 40], treeNode),
    node('Child', [140, 140], [120, 40], treeNode),
  ]),
  tree('Mindmap', 'tree mindmap mindmaps central idea branch topic', [420, 126], container, [
    ...['right topic', 'right branch', 'left topic', 'left branch'].map(to => edge(mindMapEdge, 'Central Idea', to)),
    node('Central Idea', [160, 60], [100, 40], `${ellipse}treeFolding=1;treeMoving=1;${mmEdgeStyle}`),
    node('Topic', [320, 40], [80, 20], topic, 'right topic'),
    node('Branch', [320, 80], [72, 26], branch(), 'right branch'),
    node('Topic', [20, 40], [80, 20], topic, 'left topic'),
    node('Branch', [20, 80], [72, 26], branch(), 'left branch'),
  ]),
  {
    title: 'Central Idea',
    tags: 'tree mindmap mindmaps central idea',
    size: [100, 40],
    cells: [node('Central Idea', [0, 0], [100, 40], `${ellipse}${mmEdgeStyle}treeFolding=1;treeMoving=1;`)],
  },
  {
    title: 'Branch',
    tags: 'tree mindmap mindmaps branch',
    size: [80, 20],
    cells: [node('Branch', [0, 0], [80, 20], branch('recursiveResize=0;')), edge(mindMapEdge, [-40, 40], 'Branch')],
  },
  {
    title: 'Sub Topic',
    tags: 'tree mindmap mindmaps sub topic',
    size: [80, 26],
    cells: [node('Sub Topic', [0, 0], [80, 26], topic), edge(mindMapEdge, [-40, 40], 'Sub Topic')],
  },
  tree('Orgchart', 'tree orgchart organization division', [280, 220], container + treeEdgeStyle, [
    edge(orgEdgeStyle, 'Organization', 'left'),
    edge(orgEdgeStyle, 'Organization', 'right'),
    root([80, 40]),
    node('Division', [20, 140], [100, 60], division, 'left'),
    node('Division', [160, 140], [100, 60], division, 'right'),
  ]),
  { title: 'Organization', tags: 'tree root', size: [120, 60], cells: [root([0, 0])] },
  {
    title: 'Division',
    tags: 'tree division',
    size: [100, 60],
    cells: [node('Division', [20, 40], [100, 60], division), edge(orgEdgeStyle, [0, 0], 'Division')],
  },
  {
    title: 'Sub Sections',
    tags: 'tree sub sections',
    size: [220, 60],
    cells: [
      edge(sectionEdge, [110, -40], 'left'),
      edge(sectionEdge, [110, -40], 'right'),
      node('Sub Section', [0, 0], [100, 60], section, 'left'),
      node('Sub Section', [120, 0], [100, 60], section, 'right'),
    ],
  },
];
