import { extend, feature } from '../../../core/compose';
import { fitParent } from '../../../core/layout/placeCells';
import type { qzGraphLayout } from '../../../core/layout/qzGraphLayout';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { Change } from '../../../core/util/qzUndoableEdit';
import { qzEffects } from '../../../core/view/qzEffects';
import type { ContainerLayout } from '../../../core/view/qzLayoutManager';
import type { Graph } from '../../graph';
import { layoutClasses } from '../../graph/arranging/layoutClasses';
import { watchGrowth } from '../../graph/edges/makingWay';
import { showHandles } from '../showHandles';
import { EditorUi } from './EditorUi';

/** With more changes than this, an animation would only stutter. */
const animatedChanges = 1000;

/** Room around what a layout has placed, in pixels. */
const MARGIN = 20;

/** Room between a tree and the frame of its container. */
const TREE_PADDING = 10;

const isTreeContainer = (graph: Graph, cell: qzCell): boolean =>
  graph.getCurrentCellStyle(cell)['containerType'] === 'tree';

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
    const area = graph.getRoughBounds(graph.getSelectionCells()) ?? graph.getGraphBounds();
    if (area.width > 0) graph.scrollRectToVisible(qzRectangle.fromRectangle(area).grow(MARGIN));
  },

  /**
   * Where automatic layouts arrange cells: in the container that the selected ones share, or else on the page. A tree in
   * a container of its own is meant, too, when that is selected or when nothing else on the page is connected.
   */
  getLayoutParent(): qzCell {
    const { graph } = this.editor;
    const { model } = graph;
    const page = graph.getDefaultParent();
    const selected = graph.getSelectionCells().filter(cell => model.isVertex(cell));
    const shown = selected.length > 0 ? selected : graph.getChildVertices(page);
    const trees = shown.filter(cell => isTreeContainer(graph, cell));
    const isConnected = shown.some(cell => model.getEdgeCount(cell) > 0);
    if (trees.length === 1 && !isConnected && selected.length < 2) return trees[0];
    const [parent, ...others] = new Set(selected.map(cell => cell.parent!));
    if (!parent || others.length > 0 || !model.isVertex(parent)) return page;
    // A flow leads through all lanes of its pool: a layout of one of them would tear it apart.
    for (let next: qzCell | null = parent; next; next = next.parent)
      if (graph.layoutManager?.hasLayout(next)) return page;
    return parent;
  },

  /**
   * Lets a layout arrange the selected cells or, without a selection, all. A container is as large as its tree then, and
   * what lies behind it makes way.
   */
  runLayout(layout: qzGraphLayout): void {
    const { graph } = this.editor;
    const parent = this.getLayoutParent();
    const makeWay = watchGrowth(graph, parent);
    layout.execute(parent, graph.isSelectionEmpty() ? null : graph.getSelectionCells());
    if (isTreeContainer(graph, parent)) fitParent(layout, parent, TREE_PADDING, false);
    makeWay();
  },

  /** Runs layouts one after the other as a single one. */
  executeLayouts(list: ContainerLayout[], post?: (() => void) | null): void {
    const CompositeLayout: any = layoutClasses.get('qzCompositeLayout')!;
    this.executeLayout(() => this.runLayout(new CompositeLayout(this.editor.graph, list)), true, post);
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
