/*
 * Gives an editor window and its graph their tree behaviour at start. One Trees object is stored
 * on the graph, and methods of the graph, its cell editor, the sidebar and the window are wrapped
 * around it. The wrappers widen or redirect what they are given, call the previous method and,
 * where needed, link or place its result in the same transaction. They sit on single objects, so
 * graphs without this step keep their former methods.
 */
import { extend, feature, wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzConstants } from '../../core/util/qzConstants';
import { Graph } from '../graph';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { atStart } from '../ui/EditorUi/startSteps';
import { extendKeys } from './commands';
import { Trees } from './Trees';

declare module '../graph/Graph' {
  interface Graph {
    /** Null where trees are not edited. */
    trees: Trees | null;
    /** The cells that move together with a cell. */
    getSubtree(cell: qzCell): qzCell[];
  }
}
// The default that `graph.trees?.` and the rule for growing containers rely on; addTrees covers it
// with an own value on one graph.
Graph.prototype.trees = null;

/** Nodes that are added, removed, copied and moved stay connected, or go together. */
function keepTreesConnected(graph: Graph, trees: Trees): void {
  const { model, view } = graph;
  graph.getSubtree = cell => trees.getSubtree(cell);
  graph.getCellsForClipboard = isCut => trees.getCellsForClipboard(isCut);

  wrap(
    graph,
    'connectVertex',
    previous =>
      function (source, direction, length, event, forceClone, ignoreCellAt, target) {
        // Whoever has chosen another shape gets that one
        if (!target && trees.isTreeVertex(source)) {
          // A node that can't grow yields an empty list instead of falling through, or else the
          // previous method would still add a shape. Length, event and clone options have no
          // effect here.
          return trees.canGrow(source) ? trees.addNeighbour(source, direction) : [];
        }
        return previous.call(this, source, direction, length, event, forceClone, ignoreCellAt, target);
      },
  );

  wrap(
    graph,
    'removeCells',
    previous =>
      function (cells, includeEdges = true) {
        // Folded branches come first, so that addAllEdges also finds the edges of hidden nodes.
        // Without includeEdges, cells named by the caller go on without passing getDeletableCells.
        const given = this.addFoldedBranches(cells ?? this.getDeletableCells(this.getSelectionCells()));
        const all = includeEdges ? this.getDeletableCells(this.addAllEdges(given)) : given;
        return previous.call(this, trees.getRemovedCells(all), includeEdges);
      },
  );

  wrap(
    graph,
    'duplicateCells',
    previous =>
      function (cells, append) {
        const originals = trees.getCopiedCells(this.addFoldedBranches(cells ?? this.getSelectionCells()));
        return transaction(model, () => {
          const copies = previous.call(this, originals, append);
          trees.linkCopies(originals, copies, parentNode => parentNode);
          return copies;
        });
      },
  );

  wrap(
    graph,
    'moveCells',
    previous =>
      function (cells, dx = 0, dy = 0, clone = false, target = null, event, mapping) {
        if (!cells?.length) return cells;
        const moved = trees.getMovedCells(cells);
        const node = trees.isNodeTarget(target) ? target : null;
        const container = node ? trees.getContainer(node, moved) : target;
        // The pointer's distance stays in force when nothing is dropped on a node, when the node
        // is itself the container, or when getDropDistance has no answer.
        const distance = (node && container !== node && trees.getDropDistance(node, moved)) || { x: dx, y: dy };
        return transaction(model, () => {
          // The branch unfolds, or else the moved cells would be the only ones on view of all that hang there.
          if (node && this.isCellCollapsed(node)) this.foldTreeCell(false, node);
          // Read before previous.call and linkMovedCells change the cells; settleBelow gets them
          // at the end, once the result is linked.
          const links = node ? trees.getLinks(moved) : [];
          const result = previous.call(this, moved, distance.x, distance.y, clone, container, event, mapping);
          // With 3 cells moved and 2 returned, the result can't be matched to the cells, so it is
          // neither linked to the node nor settled below it.
          const isWhole = result.length === moved.length;
          if (node && isWhole) trees.linkMovedCells(result, node);
          if (clone) {
            // A copy that is put into another container begins a tree of its own
            trees.linkCopies(moved, result, (parentNode, original) =>
              node || (target && target !== model.getParent(original)) ? node : parentNode,
            );
          }
          if (node && isWhole) trees.settleBelow(node, result, links);
          return result;
        });
      },
  );

  wrap(
    graph,
    'cellSizeUpdated',
    previous =>
      function (cell, ignoreChildren) {
        const isNode = trees.isTreeVertex(cell) && !trees.hasLayoutParent(cell) && view.getState(cell);
        // Size and direction must be known before the label changes the cell: getTreeDirection
        // compares the end of the parent edge with the cell's borders. Without a view state,
        // before stays null and only the previous method acts.
        const before = isNode ? this.getCellGeometry(cell) : null;
        const growth = trees.getTreeDirection(cell);
        transaction(model, () => {
          previous.call(this, cell, ignoreChildren);
          if (before) trees.keepDistances(cell, before, growth);
        });
      },
  );

  wrap(
    graph.cellEditor,
    'isGrowingLeft',
    previous =>
      function (cell) {
        // For a node 80 wide with its centre at x = 100, a parent edge ending at x = 140 means
        // growth to the west. Roots keep the previous answer.
        const isChild = trees.isTreeVertex(cell) && trees.getParentEdge(cell) && !trees.hasLayoutParent(cell);
        return isChild ? trees.getTreeDirection(cell) === qzConstants.DIRECTION_WEST : previous.call(this, cell);
      },
  );

  wrap(
    graph,
    'isFollowed',
    previous =>
      function (cell) {
        return previous.call(this, cell) || trees.isFollowedByContainer(cell);
      },
  );

  wrap(
    graph,
    'isValidDropTarget',
    previous =>
      function (target, cells, event) {
        return previous.call(this, target, cells, event) || trees.isValidNodeTarget(target, cells);
      },
  );
}

/** What is dropped beside a node with loose edges begins there. */
function connectDroppedEdges({ sidebar }: EditorUi, trees: Trees): void {
  const { model } = trees.graph;
  if (!sidebar) return;
  wrap(sidebar as { dropAndConnect(source: qzCell, ...args: any[]): qzCell[] }, 'dropAndConnect', previous => {
    return function (source, ...args) {
      return transaction(model, () => {
        const dropped = previous.call(this, source, ...args);
        if (!trees.isTreeVertex(source)) return dropped;
        for (const edge of dropped) {
          // Edges that already have a source keep it.
          if (!model.isEdge(edge) || model.getTerminal(edge, true)) continue;
          const geometry = model.getGeometry(edge)?.clone();
          if (geometry) {
            // The bends and the loose start belong to the place of the drop, so they go before the
            // source is set. The clone leaves the present geometry untouched until setGeometry
            // records the change.
            geometry.points = geometry.sourcePoint = null;
            model.setGeometry(edge, geometry);
          }
          model.setTerminal(edge, source, true);
        }
        return dropped;
      });
    };
  });
}

/** When a single branch gets a layout, the others make room for it. */
function separateArrangedBranches(ui: EditorUi, trees: Trees): void {
  wrap(
    ui,
    'runLayout',
    previous =>
      function (layout) {
        // With no cell or several selected, the layout runs as before.
        const [node, ...others] = trees.graph.getSelectionCells();
        const run = (): void => previous.call(this, layout);
        if (node && others.length === 0) trees.arrangeBranch(node, run);
        else run();
      },
  );
}

const treeEditing = feature<EditorUi>()({
  /** Lets users of this window edit trees. Called once. */
  addTrees(): void {
    // A second call would wrap the wrappers, and each tree step would run twice.
    const { graph } = this.editor;
    const trees = new Trees(graph);
    graph.trees = trees;
    keepTreesConnected(graph, trees);
    connectDroppedEdges(this, trees);
    separateArrangedBranches(this, trees);
    extendKeys(this, trees);
  },
});

type TreeEditing = typeof treeEditing;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends TreeEditing {}
}
extend(EditorUi, treeEditing);

atStart({
  run: ui => {
    const { editor } = ui;
    // A chromeless window gets trees only if it is editable; otherwise graph.trees stays null.
    if (!editor.isChromelessView() || editor.editable) ui.addTrees();
  },
});
