import { extend, feature } from '../../../core/compose';
import { findLinks } from '../../../core/layout/links';
import { fitParent } from '../../../core/layout/placeCells';
import { qzBranchLabelsLayout } from '../../../core/layout/qzBranchLabelsLayout';
import { qzGraphLayout } from '../../../core/layout/qzGraphLayout';
import { qzLaneFlowLayout } from '../../../core/layout/qzLaneFlowLayout';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { Change } from '../../../core/util/qzUndoableEdit';
import { qzEffects } from '../../../core/view/qzEffects';
import type { ContainerLayout } from '../../../core/view/qzLayoutManager';
import type { Graph } from '../../graph';
import { findLanes, getInnermostLanes } from '../../graph/arranging/lanes';
import { layoutClasses } from '../../graph/arranging/layoutClasses';
import { arrangeTasks, getTaskCells } from '../../graph/arranging/swimlaneTables';
import { standUpright } from '../../graph/arranging/turnedShapes';
import { arrangeUpright } from '../../graph/arranging/UprightLayout';
import { watchGrowth } from '../../graph/containers/growingByContents';
import { rememberMessages } from '../../shapes/arrangedMessages';
import { getChosenCells } from '../Editor/formerSelections';
import { showHandles } from '../showHandles';
import { EditorUi } from './EditorUi';

/** With more changes than this, an animation would only stutter. */
const animatedChanges = 1000;

/** Room between a tree and the frame of its container. */
const TREE_PADDING = 10;

const isTreeContainer = (graph: Graph, cell: qzCell): boolean =>
  graph.getCurrentCellStyle(cell)['containerType'] === 'tree';

/** Whether some of the cells are connected with each other, or what is in them is. */
const hasLinks = (graph: Graph, cells: qzCell[]): boolean =>
  [...findLinks(new qzGraphLayout(graph), cells).values()].some(links => links.length > 0);

/** The lanes of a pool, or the cells of a swimlane table, through which a flow leads; null for everything else. */
const getSections = (graph: Graph, cell: qzCell | null): qzCell[] | null =>
  getInnermostLanes(graph, cell)?.cells ?? getTaskCells(graph, cell);

function leadFlow(graph: Graph, pool: qzCell, sections: qzCell[]): void {
  const lanes = findLanes(graph, pool);
  if (lanes) {
    new qzLaneFlowLayout(graph, sections, lanes.axis.place === 'y').execute(pool);
    // Pools of older documents don't do so by themselves.
    lanes.layout.execute(pool);
  } else arrangeTasks(graph, pool, sections);
  new qzBranchLabelsLayout(graph).execute(pool);
}

/** Whether an automatic layout can arrange what a cell holds. */
function holdsDiagram(graph: Graph, cell: qzCell): boolean {
  const { model } = graph;
  const sections = getSections(graph, cell);
  if (isTreeContainer(graph, cell)) return true;
  if (!sections && graph.layoutManager?.hasLayout(cell)) return false;
  const parents = sections ?? [cell];
  const content = parents.flatMap(parent => model.getChildVertices(parent));
  return hasLinks(graph, content);
}

/** The pool or the table through which a flow leads that a cell belongs to. */
function findPool(graph: Graph, cell: qzCell): qzCell | null {
  let pool = cell.parent;
  while (pool && !getSections(graph, pool)) pool = pool.parent;
  // One that is a lane itself has only a part of the flow
  while (pool && findLanes(graph, pool.parent)?.cells.includes(pool)) pool = pool.parent;
  return pool;
}

const joinLayouts = (graph: Graph, list: ContainerLayout[]): qzGraphLayout => {
  const CompositeLayout: any = layoutClasses.get('qzCompositeLayout')!;
  return new CompositeLayout(graph, list);
};

const layouts = feature<EditorUi>()({
  /**
   * Runs an automatic layout as one step of the history, then `post`. Animated, the cells first glide to where they are
   * already: no transaction stays open meanwhile that other work would get into.
   */
  executeLayout(exec: () => void, animate?: boolean, post?: (() => void) | null): void {
    const { graph } = this.editor;
    const { model } = graph;
    const isPart = model.transactionDepth > 0;
    const show = (): void => {
      // Whoever has opened the transaction knows when the view shows the result
      if (!isPart) this.showArranged();
      post?.();
    };
    let changes: Change[] = [];
    try {
      transaction(model, () => {
        exec();
        changes = model.openEdit.changes;
      });
    } catch (error) {
      show();
      throw error;
    }
    const isAnimated = this.allowAnimation && animate && graph.isEnabled();
    if (!isAnimated || isPart || changes.length > animatedChanges) {
      show();
      return;
    }
    showHandles(graph, false);
    qzEffects.animateChanges(graph, changes, () => {
      showHandles(graph, true);
      show();
    });
  },

  /** Cells can have gone far from what the user was looking at. */
  showArranged(): void {
    const { graph } = this.editor;
    const selected = graph.getSelectionCells();
    graph.scrollCellsToVisible(selected.length > 0 ? selected : graph.getChildVertices(graph.getDefaultParent()));
  },

  /**
   * Where automatic layouts arrange cells: in the container that the selected ones share, or else on the page. What is in
   * containers is meant when these are selected, or when nothing else on the page is connected.
   */
  getLayoutParents(): qzCell[] {
    const { graph } = this.editor;
    const { model } = graph;
    const page = graph.getDefaultParent();
    const selected = getChosenCells(graph).filter(cell => model.isVertex(cell));
    const [parent, ...otherParents] = new Set(selected.map(cell => cell.parent!));
    const [pool, ...otherPools] = new Set(selected.map(cell => findPool(graph, cell)));
    const sections = getSections(graph, pool);
    if (pool && (parent === pool || selected.every(cell => sections!.includes(cell)))) return [pool];

    const shown = selected.length > 0 ? selected : graph.getChildVertices(page);
    // Messages between pools say nothing about where these stand.
    const others = shown.filter(cell => !getSections(graph, cell));
    const isConnected =
      selected.length > 0 ? others.some(cell => model.getEdgeCount(cell) > 0) : hasLinks(graph, others);
    const containers = isConnected ? [] : shown.filter(cell => holdsDiagram(graph, cell));
    if (containers.length > 0) return containers;

    // A flow leads through all lanes of its pool. Only who selects several steps of one lane means these alone.
    const isOneStep = selected.length === 1 && sections?.includes(parent);
    if (pool && otherPools.length === 0 && (isOneStep || otherParents.length > 0)) return [pool];
    const isShared = parent && otherParents.length === 0 && model.isVertex(parent);
    return [isShared && !graph.layoutManager?.hasLayout(parent) ? parent : page];
  },

  /**
   * Lets a layout arrange the selected cells or, without a selection, all. A container is as large as its tree then, and
   * what lies behind it makes way. Steps stay in their lanes, so all that a layout can do there is a flow along them.
   */
  runLayout(layout: qzGraphLayout): void {
    const { graph } = this.editor;
    const chosen = getChosenCells(graph);
    const selection = chosen.length > 0 ? [...chosen] : null;
    for (const parent of this.getLayoutParents()) {
      watchGrowth(graph, parent);
      const restoreMessages = rememberMessages(graph, parent);
      const sections = getSections(graph, parent);
      if (sections) {
        arrangeUpright(graph, parent, () => {
          const shapes = sections.flatMap(section => graph.getChildVertices(section));
          const turnAgain = standUpright(graph, shapes);
          leadFlow(graph, parent, sections);
          turnAgain();
        });
      } else {
        const turnAgain = standUpright(graph, graph.getChildVertices(parent));
        layout.execute(parent, selection);
        turnAgain();
      }
      restoreMessages();
      if (isTreeContainer(graph, parent)) fitParent(layout, parent, TREE_PADDING, false);
    }
  },

  /** Runs layouts one after the other as a single one. */
  executeLayouts(list: ContainerLayout[], post?: (() => void) | null): void {
    this.executeLayout(() => this.runLayout(joinLayouts(this.editor.graph, list)), true, post);
  },
});

type Layouts = typeof layouts;
declare module './EditorUi' {
  interface EditorUi extends Layouts {
    /** Layouts may animate. */
    allowAnimation: boolean;
  }
}
extend(EditorUi, layouts);
EditorUi.prototype.allowAnimation = true;
