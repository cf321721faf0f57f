import { wrap } from '../../core/compose';
import { qzConstants } from '../../core/util/qzConstants';
import { qzEvent } from '../../core/util/qzEvent';
import type { EditorUi } from '../ui/EditorUi';
import type { Trees } from './Trees';

const [TAB, ENTER] = [9, 13];

/** Together with Alt and Shift. Control means the same cells by containment. */
const altShiftActions: Record<number, string> = {
  67: 'selectChildren',
  68: 'selectDescendants',
  80: 'selectParent',
  83: 'selectSiblings',
};

const arrowKeys: Record<number, string> = {
  37: qzConstants.DIRECTION_WEST,
  38: qzConstants.DIRECTION_NORTH,
  39: qzConstants.DIRECTION_EAST,
  40: qzConstants.DIRECTION_SOUTH,
};

export function addTreeActions({ actions }: EditorUi, trees: Trees): void {
  for (const [code, name] of Object.entries(altShiftActions)) {
    const key = `Alt+Shift+${String.fromCharCode(Number(code))}`;
    actions.addAction(name, event => (trees as any)[name](event), true, null, key);
  }
}

/** Offers the relatives of the selected cell in the context menu. */
export function extendContextMenu({ menus }: EditorUi, trees: Trees): void {
  const { graph } = trees;
  wrap(
    menus,
    'createPopupMenu',
    previous =>
      function (menu, cell, event) {
        previous.call(this, menu, cell, event);
        if (graph.getSelectionCount() !== 1) return;
        const selected = graph.getSelectionCell()!;
        const isNode = trees.isTreeVertex(selected);
        const items = ['-'];
        if (graph.getOutgoingTreeEdges(selected).length > 0) {
          if (isNode) items.push('selectChildren');
          items.push('selectDescendants');
        }
        if (isNode) {
          if (trees.getParentEdge(selected)) items.push('-', 'selectSiblings', 'selectParent');
        } else if (graph.model.getEdgeCount(selected) > 0) {
          items.push('selectConnections');
        }
        this.addMenuItems(menu, items, null, event);
      },
  );
}

/** Adds the node that a key means, and lets the user write its label. False if the key means none. */
function growByKey(ui: EditorUi, trees: Trees, event: KeyboardEvent): boolean {
  const { graph } = trees;
  const cell = graph.getSelectionCell()!;
  const { keyCode, shiftKey } = event;
  if ((keyCode !== TAB && keyCode !== ENTER) || !trees.getParentEdge(cell) || !trees.canGrow(cell)) return false;
  const added =
    keyCode === ENTER ? trees.addSibling(cell, !shiftKey) : shiftKey ? trees.addParent(cell) : trees.addChild(cell);
  const node = added.at(-1)!;
  graph.setSelectionCell(node);
  graph.scrollCellToVisible(node);
  ui.hoverIcons?.update(graph.view.getState(node));
  graph.startEditingAtCell(node, event);
  return true;
}

/** Trees grow and are walked through by keys. */
export function extendKeys(ui: EditorUi, trees: Trees): void {
  const { graph } = trees;
  const handle = (event: KeyboardEvent): boolean => {
    const { keyCode, altKey, shiftKey } = event;
    const cell = graph.getSelectionCell();
    if (!graph.isEnabled() || graph.isEditing() || !cell || qzEvent.isConsumed(event)) return false;
    const action = altKey && shiftKey ? ui.actions.get(altShiftActions[keyCode]) : undefined;
    if (action) {
      action.funct(event);
      return true;
    }
    if (!trees.isTreeVertex(cell)) return false;
    if (growByKey(ui, trees, event)) return true;
    // With Alt and Shift, arrows add a node, as they do with any shape.
    if (!Object.hasOwn(arrowKeys, keyCode) || (altKey && shiftKey)) return false;
    trees.selectCell(cell, arrowKeys[keyCode]);
    return true;
  };
  wrap(
    ui,
    'onKeyDown',
    previous =>
      function (event) {
        try {
          if (handle(event)) qzEvent.consume(event);
        } catch (error) {
          this.handleError(error);
        }
        if (!qzEvent.isConsumed(event)) previous.call(this, event);
      },
  );
}
