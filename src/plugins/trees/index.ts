/*
 * Extends the editor's tree functions to shapes outside containers. isTreeCell decides by climbing
 * from a shape towards a marked root, and the wrapped methods for recognising, dragging and
 * folding nodes ask it in addition to their former rules. The menu entry and the hover icons use
 * the same test. At the end a palette entry offers a small tree whose root already bears the mark.
 */
import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzResources } from '../../core/util/qzResources';
import type { Trees } from '../../editor/trees';
import { extendContextMenu } from '../shared/menus';
import { addHoverIcons } from './qzIconSet';

const nodeStyle =
  'whiteSpace=wrap;html=1;align=center;treeFolding=1;treeMoving=1;' +
  'newEdgeStyle={"edgeStyle":"elbowEdgeStyle","startArrow":"none","endArrow":"none"};';
const edgeStyle = 'edgeStyle=elbowEdgeStyle;elbow=vertical;startArrow=none;endArrow=none;rounded=0;';

/**
 * Trees are edited where they stand, without a container around them: everything that edges lead to from a shape with
 * the attribute "treeRoot" grows, folds and moves as the trees of containers do.
 */
Kestle.loadPlugin(ui => {
  const { graph } = ui.editor;
  const { model } = graph;
  const trees: Trees | null = graph.trees;
  // Without the tree functions there is nothing to extend, so neither action nor palette is added.
  if (!trees) return;

  const isTreeCell = (cell: qzCell | null | undefined): boolean => {
    // Edges drawn by hand can form a ring; the set of visited nodes ends the climb when it comes
    // back to one of them.
    const visited = new Set<qzCell>();
    let node = model.isVertex(cell) ? cell! : null;
    while (node && !visited.has(node)) {
      if (node.getAttribute('treeRoot') === '1') return true;
      visited.add(node);
      node = trees.getParentNode(node);
    }
    return false;
  };
  wrap(trees, 'isTreeVertex', previous => cell => previous.call(trees, cell) || isTreeCell(cell));

  wrap(trees, 'isNodeTarget', previous => target => previous.call(trees, target) || isTreeCell(target));

  /** A drag takes the whole branch along. The edge that leads to it stays with its other end and follows. */
  wrap(graph.graphHandler, 'getCells', previous => (initialCell, cells) => {
    const moved = new Set(previous.call(graph.graphHandler, initialCell, cells));
    // Nodes for which hasLayoutParent holds are left to the previous result, with no edges removed
    // and no branch added.
    const nodes = [...moved].filter(cell => isTreeCell(cell) && !trees.hasLayoutParent(cell));
    // All removals come before the additions. If a parent and its child are dragged together, an
    // edge between them that belongs to the parent's subtree is put back by the next loop; the
    // reverse order would lose it.
    for (const node of nodes) for (const edge of graph.getIncomingTreeEdges(node)) moved.delete(edge);
    for (const node of nodes) for (const cell of graph.collectSubtree(node)) moved.add(cell);
    return [...moved];
  });

  wrap(
    graph,
    'foldCells',
    previous =>
      function (collapse, recurse, cells, checkFoldable, event) {
        // The others fold by themselves.
        const nodes = (cells ?? []).filter(cell => isTreeCell(cell) && !trees.isTreeFolding(cell));
        // Folding the branches and the usual folding share one transaction, so they form one
        // change of the model.
        return transaction(model, () => {
          for (const node of nodes) this.foldTreeCell(collapse, node);
          return previous.call(this, collapse, recurse, cells, checkFoldable, event);
        });
      },
  );

  ui.actions.addAction('selectSubtree', () => {
    const cell = graph.getSelectionCell();
    if (graph.isEnabled() && cell && graph.getSelectionCount() === 1) {
      graph.setSelectionCells([...graph.collectSubtree(cell)]);
    }
  });
  extendContextMenu(ui, 'selectSubtree', () => {
    const cell = graph.getSelectionCell();
    // isTreeCell is false without a cell, so the last test is reached only with one.
    return graph.getSelectionCount() === 1 && isTreeCell(cell) && graph.getOutgoingTreeEdges(cell!).length > 0;
  });
  addHoverIcons(ui, isTreeCell);

  const { sidebar } = ui;
  const createNode = (key: string, x: number, y: number): qzCell =>
    graph.createVertex(null, null, qzResources.get(key), x, y, 120, 60, nodeStyle);
  sidebar?.addPaletteFunctions('treesPlugin', qzResources.get('treesPlugin'), false, [
    () => {
      const root = createNode('treeRootNode', 75, 0);
      graph.setAttributeForCell(root, 'treeRoot', '1');
      // Two children 120 wide at 0 and 150 span 270, and 110 + 60 gives the height of 170 passed
      // below. The root at 75 has its middle at 135, half of that width.
      const children = [0, 150].map(x => createNode('treeChildNode', x, 110));
      const edges = children.map(child => {
        const edge = graph.createEdge(null, null, '', null, null, edgeStyle);
        // The root is the source and the child the target; isTreeCell depends on edges leading
        // away from the root.
        root.insertEdge(edge, true);
        child.insertEdge(edge, false);
        return edge;
      });
      const title = qzResources.get('treeOnCanvas');
      return sidebar.createVertexTemplateFromCells([...edges, root, ...children], 270, 170, title);
    },
  ]);
});
