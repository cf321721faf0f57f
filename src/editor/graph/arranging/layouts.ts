import { extend, feature } from '../../../core/compose';
import type { qzStackLayout } from '../../../core/layout/qzStackLayout';
import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import type { StyleMap } from '../../../core/types';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import { type ContainerLayout, qzLayoutManager } from '../../../core/view/qzLayoutManager';
import { Graph } from '../Graph';
import { getLoadedClass } from '../pageGlobals';
import { layoutClasses } from './layoutClasses';
import { UprightLayout } from './UprightLayout';

/** An entry of a layout list: a layout class and values for its fields. */
export interface LayoutDescription {
  layout: string;
  config?: Record<string, any> | null;
}

const RACK_UNIT = 20;

/** The constructor of this layout takes its `branchOptimizer`; other layouts get their options as fields. */
const ORG_CHART = 'qzOrgChartLayout';
/** Lists can't name these: they need other layouts, or arrange more than one container. */
const notByName = ['qzCompositeLayout', 'qzGraphLayout', 'qzLaneFlowLayout', 'qzSwimlaneLayout'];

const create = (graph: Graph, name: string, ...options: any[]): ContainerLayout => {
  const type = layoutClasses.get(name);
  if (!type) throw new Error(`${name} is not loaded`);
  return new type(graph, ...options);
};

const isOn = (style: StyleMap, key: string, fallback: 0 | 1): boolean => Number(style[key] ?? fallback) === 1;

const numberOf = (style: StyleMap, key: string, fallback: number): number => {
  const value = Number.parseFloat(style[key]);
  return Number.isNaN(value) ? fallback : value;
};

/** The fields that the style gives a value; the layout keeps its defaults for the others. */
const given = (style: StyleMap, fields: Record<string, string>): Record<string, number> => {
  const values = Object.entries(fields).map(([field, key]) => [field, numberOf(style, key, 0)] as const);
  return Object.fromEntries(values.filter(([, value]) => value !== 0));
};

const stackArea = (style: StyleMap): Partial<qzStackLayout> => ({
  fill: true,
  allowGaps: isOn(style, 'allowGaps', 0),
  marginLeft: numberOf(style, 'marginLeft', 0),
  marginRight: numberOf(style, 'marginRight', 0),
  marginTop: numberOf(style, 'marginTop', 0),
  marginBottom: numberOf(style, 'marginBottom', 0),
});

const createStack = (graph: Graph, style: StyleMap): ContainerLayout =>
  Object.assign(create(graph, 'qzStackLayout', true), {
    ...stackArea(style),
    ...given(style, { spacing: 'stackSpacing', border: 'stackBorder' }),
    ...(isOn(style, 'allowGaps', 0) && { gridSize: numberOf(style, 'stackUnitSize', 20) }),
    horizontal: isOn(style, 'horizontalStack', 1),
    resizeParent: isOn(style, 'resizeParent', 1),
    resizeParentMax: isOn(style, 'resizeParentMax', 1),
    resizeLast: isOn(style, 'resizeLast', 0),
    // A lock keeps lanes and rows from being moved by hand. Without their turn, they would lie on the others.
    isVertexMovable: (cell: qzCell): boolean =>
      graph.isCellMovable(cell) || isOn(graph.getCurrentCellStyle(cell), 'locked', 0),
  });

const createRack = (graph: Graph, style: StyleMap): ContainerLayout =>
  Object.assign(create(graph, 'qzStackLayout', false), {
    ...stackArea(style),
    gridSize: numberOf(style, 'rackUnitSize', getLoadedClass('qzRackContainer')?.unitSize ?? RACK_UNIT),
    horizontal: isOn(style, 'horizontalRack', 0),
    resizeParent: false,
  });

const createTree = (graph: Graph, style: StyleMap): ContainerLayout =>
  Object.assign(create(graph, 'qzCompactTreeLayout'), {
    horizontal: isOn(style, 'horizontalTree', 1),
    resizeParent: isOn(style, 'resizeParent', 1),
    sortEdges: isOn(style, 'sortEdges', 0),
    groupPadding: numberOf(style, 'parentPadding', 20),
    levelDistance: numberOf(style, 'treeLevelDistance', 30),
    maintainParentLocation: true,
    edgeRouting: false,
    resetEdges: false,
  });

const flowSpacings = ['intraCellSpacing', 'interRankCellSpacing', 'interHierarchySpacing', 'parallelEdgeSpacing'];

const createFlow = (graph: Graph, style: StyleMap): ContainerLayout =>
  Object.assign(create(graph, 'qzHierarchicalLayout', style['flowOrientation'] ?? qzConstants.DIRECTION_EAST), {
    resizeParent: isOn(style, 'resizeParent', 1),
    parentBorder: numberOf(style, 'parentPadding', 20),
    maintainParentLocation: true,
    ...Object.fromEntries(flowSpacings.filter(key => key in style).map(key => [key, numberOf(style, key, 0)])),
  });

/** What a container's style "childLayout" stands for. */
export const containerLayouts = new Map<string, (graph: Graph, style: StyleMap) => ContainerLayout>([
  ['stackLayout', createStack],
  ['treeLayout', createTree],
  ['flowLayout', createFlow],
  ['circleLayout', graph => create(graph, 'qzCircleLayout')],
  ['organicLayout', graph => create(graph, 'qzFastOrganicLayout')],
  ['rack', createRack],
]);

/** The layouts whose children stand in rows. They turn these with the container themselves. */
const layoutsOfRows = ['stackLayout', 'tableLayout', 'rack'];

/** The stack that arranges the children of a cell; null for every other layout, also for special kinds of stacks. */
export const getStackLayout = (graph: Graph, parent: qzCell | null): qzStackLayout | null => {
  const layout = graph.layoutManager?.getLayout(parent);
  return layout?.constructor === layoutClasses.get('qzStackLayout') ? ((layout as qzStackLayout | null) ?? null) : null;
};

/** Containers that arrange their children by themselves after each change. */
const layouts = feature<Graph>()({
  initLayoutManager(): void {
    const manager = new qzLayoutManager(this);
    // Asked for every changed cell and all that is around it, so only the key itself is looked up.
    const getName = (cell: qzCell | null): any =>
      this.stylesheet.getValue(this.model.getStyle(cell), this.getDefaultStyle(cell), 'childLayout') ?? 'none';
    manager.hasLayout = cell => getName(cell) !== 'none';
    // All others may lead edges around labels
    manager.isLaidOutByTexts = cell => !layoutsOfRows.includes(getName(cell));
    manager.getLayout = (cell, eventName) => this.createChildLayout(cell, eventName);
    this.layoutManager = manager;
  },

  /** A new layout for the children of a cell, set up from its style. */
  createChildLayout(cell: qzCell | null, eventName?: string): ContainerLayout | null {
    if (!cell || this.layoutManager?.hasLayout(cell) === false) return null;
    const style = this.getCellStyle(cell);
    const name = style['childLayout'];
    // A rack keeps its devices in their places even while it is folded.
    if (name !== 'rack') {
      if (this.isCellCollapsed(cell)) return null;
      // While sizes are passed outwards, only containers inside others matter.
      const isOutermost = !this.layoutManager?.hasLayout(this.model.getParent(cell));
      if (eventName === qzEvent.BEGIN_UPDATE && isOutermost) return null;
    }
    try {
      const isList = typeof name === 'string' && name.startsWith('[');
      const layout: ContainerLayout | undefined = isList
        ? create(this, 'qzCompositeLayout', this.createLayouts(JSON.parse(name)))
        : containerLayouts.get(name)?.(this, style);
      if (!layout) return null;
      return layoutsOfRows.includes(name) || getRotation(this, cell) === 0 ? layout : new UprightLayout(this, layout);
    } catch (error) {
      // The style can come from anywhere. Its container stays as it is.
      console.error(error);
      return null;
    }
  },

  /** Turns descriptions into layouts. Throws for a name that isn't among `Graph.layoutNames`. */
  createLayouts(list: LayoutDescription[]): ContainerLayout[] {
    return list.map(({ layout: name, config }) => {
      if (!Graph.layoutNames.includes(name)) throw new Error(qzResources.get('invalidCallFnNotFound', [name]));
      const isOrgChart = name === ORG_CHART;
      const layout: any = isOrgChart && config ? create(this, name, config.branchOptimizer) : create(this, name);
      for (const [key, value] of Object.entries(config ?? {})) {
        // The list can come from a file: it sets options, but replaces neither operations nor the graph.
        const isOption = typeof layout[key] !== 'function' && key !== 'graph' && key !== '__proto__';
        if (isOption && !(isOrgChart && key === 'branchOptimizer')) layout[key] = value;
      }
      return layout;
    });
  },
});

type Layouts = typeof layouts;
declare module '../Graph' {
  interface Graph extends Layouts {}
}
extend(Graph, layouts);

Graph.layoutNames = [...layoutClasses.keys()].filter(name => !notByName.includes(name));
