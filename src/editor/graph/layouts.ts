import { extend, feature } from '../../core/compose';
import type { qzCompactTreeLayout } from '../../core/layout/qzCompactTreeLayout';
import type { qzHierarchicalLayout } from '../../core/layout/qzHierarchicalLayout';
import type { qzStackLayout } from '../../core/layout/qzStackLayout';
import type { qzCell } from '../../core/model/qzCell';
import type { StyleMap } from '../../core/types';
import { qzConstants } from '../../core/util/qzConstants';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { type ContainerLayout, qzLayoutManager } from '../../core/view/qzLayoutManager';
import { Graph } from './Graph';
import { layoutClasses } from './layoutClasses';
import { getLoadedClass } from './pageGlobals';

/** An entry of a layout list: a layout class and values for its fields. */
export interface LayoutDescription {
  layout: string;
  config?: Record<string, any> | null;
}

const RACK_UNIT = 20;

/** Needs an argument that is no field. */
const ORG_CHART = 'qzOrgChartLayout';
/** Needs other layouts or works on more than one container. */
const notByName = ['qzCompositeLayout', 'qzGraphLayout', 'qzSwimlaneLayout', ORG_CHART];

const create = <T extends ContainerLayout>(graph: Graph, name: string, ...options: any[]): T => {
  const type = layoutClasses.get(name);
  if (!type) throw new Error(`${name} is not loaded`);
  return new type(graph, ...options) as T;
};

const isOn = (style: StyleMap, key: string, fallback: 0 | 1): boolean => Number(style[key] ?? fallback) === 1;

const numberOf = (style: StyleMap, key: string, fallback: number): number => {
  const value = Number.parseFloat(style[key]);
  return Number.isNaN(value) ? fallback : value;
};

const setMargins = (layout: qzStackLayout, style: StyleMap): void => {
  for (const key of ['marginLeft', 'marginRight', 'marginTop', 'marginBottom'] as const) {
    layout[key] = numberOf(style, key, 0);
  }
  layout.allowGaps = isOn(style, 'allowGaps', 0);
};

const createStack = (graph: Graph, style: StyleMap): ContainerLayout => {
  const layout = create<qzStackLayout>(graph, 'qzStackLayout', true);
  layout.horizontal = isOn(style, 'horizontalStack', 1);
  layout.resizeParent = isOn(style, 'resizeParent', 1);
  layout.resizeParentMax = isOn(style, 'resizeParentMax', 1);
  layout.resizeLast = isOn(style, 'resizeLast', 0);
  layout.spacing = numberOf(style, 'stackSpacing', 0) || layout.spacing;
  layout.border = numberOf(style, 'stackBorder', 0) || layout.border;
  layout.fill = true;
  setMargins(layout, style);
  if (layout.allowGaps) layout.gridSize = numberOf(style, 'stackUnitSize', 20);
  return layout;
};

const createRack = (graph: Graph, style: StyleMap): ContainerLayout => {
  const layout = create<qzStackLayout>(graph, 'qzStackLayout', false);
  layout.gridSize = numberOf(style, 'rackUnitSize', getLoadedClass('qzRackContainer')?.unitSize ?? RACK_UNIT);
  layout.horizontal = isOn(style, 'horizontalRack', 0);
  layout.resizeParent = false;
  layout.fill = true;
  setMargins(layout, style);
  return layout;
};

const createTree = (graph: Graph, style: StyleMap): ContainerLayout => {
  const layout = create<qzCompactTreeLayout>(graph, 'qzCompactTreeLayout');
  layout.horizontal = isOn(style, 'horizontalTree', 1);
  layout.resizeParent = isOn(style, 'resizeParent', 1);
  layout.sortEdges = isOn(style, 'sortEdges', 0);
  layout.groupPadding = numberOf(style, 'parentPadding', 20);
  layout.levelDistance = numberOf(style, 'treeLevelDistance', 30);
  layout.maintainParentLocation = true;
  layout.edgeRouting = false;
  layout.resetEdges = false;
  return layout;
};

const createFlow = (graph: Graph, style: StyleMap): ContainerLayout => {
  const orientation = style['flowOrientation'] ?? qzConstants.DIRECTION_EAST;
  const layout = create<qzHierarchicalLayout>(graph, 'qzHierarchicalLayout', orientation);
  layout.resizeParent = isOn(style, 'resizeParent', 1);
  layout.parentBorder = numberOf(style, 'parentPadding', 20);
  layout.maintainParentLocation = true;
  for (const key of [
    'intraCellSpacing',
    'interRankCellSpacing',
    'interHierarchySpacing',
    'parallelEdgeSpacing',
  ] as const) {
    layout[key] = numberOf(style, key, layout[key]);
  }
  return layout;
};

/** What a container's style "childLayout" stands for. */
export const containerLayouts = new Map<string, (graph: Graph, style: StyleMap) => ContainerLayout>([
  ['stackLayout', createStack],
  ['treeLayout', createTree],
  ['flowLayout', createFlow],
  ['circleLayout', graph => create(graph, 'qzCircleLayout')],
  ['organicLayout', graph => create(graph, 'qzFastOrganicLayout')],
  ['rack', createRack],
]);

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
    manager.hasLayout = cell => (this.getCellStyle(cell, false)['childLayout'] ?? 'none') !== 'none';
    manager.getLayout = (cell, eventName) => this.createChildLayout(cell, eventName);
    this.layoutManager = manager;
  },

  /** A new layout for the children of a cell, set up from its style. */
  createChildLayout(cell: qzCell | null, eventName?: string): ContainerLayout | null {
    if (!cell) return null;
    const style = this.getCellStyle(cell);
    const name = style['childLayout'];
    // A rack keeps its devices in their places even while it is folded.
    if (name !== 'rack') {
      if (this.isCellCollapsed(cell)) return null;
      // While sizes are passed outwards, only containers inside others matter.
      const isOutermost = !this.layoutManager?.hasLayout(this.model.getParent(cell));
      if (eventName === qzEvent.BEGIN_UPDATE && isOutermost) return null;
    }
    if (typeof name === 'string' && name.startsWith('[')) return this.createLayoutFromList(name);
    return containerLayouts.get(name)?.(this, style) ?? null;
  },

  /** The layouts of a list in JSON, one after the other. */
  createLayoutFromList(text: string): ContainerLayout | null {
    try {
      return create(this, 'qzCompositeLayout', this.createLayouts(JSON.parse(text)));
    } catch (error) {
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
declare module './Graph' {
  interface Graph extends Layouts {}
}
extend(Graph, layouts);

Graph.layoutNames = [...layoutClasses.keys()].filter(name => !notByName.includes(name));
