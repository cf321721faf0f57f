import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzConstants } from '../../core/util/qzConstants';
import { qzEvent } from '../../core/util/qzEvent';
import { hasSelection } from '../ui/Actions/conditions';
import { type Command, defineActions } from '../ui/Actions/defineActions';
import type { EditorUi } from '../ui/EditorUi';
import { isPressed } from '../ui/shortcuts';
import type { Trees } from './Trees';

const [TAB, ENTER] = [9, 13];

const arrowKeys: Record<number, string> = {
  37: qzConstants.DIRECTION_WEST,
  38: qzConstants.DIRECTION_NORTH,
  39: qzConstants.DIRECTION_EAST,
  40: qzConstants.DIRECTION_SOUTH,
};

type Relatives = 'selectChildren' | 'selectDescendants' | 'selectParent' | 'selectSiblings';

/**
 * Selecting the relatives of a node. Menus offer those that there are in the tree; keys also go by which cell lies in
 * which, with Control only by that.
 */
defineActions(({ graph }) => {
  const getCell = (): qzCell | null => (graph.getSelectionCount() === 1 ? graph.getSelectionCell() : null);
  const isNode = (): boolean => graph.trees?.isTreeVertex(getCell()) ?? false;
  const hasParent = (): boolean => isNode() && graph.trees!.getParentEdge(getCell()!) !== null;
  const hasChildren = (): boolean => {
    const cell = getCell();
    return cell !== null && graph.getOutgoingTreeEdges(cell).length > 0;
  };
  const relatives = (name: Relatives, letter: string, areThere: () => boolean): Command => ({
    keys: [`Alt+Shift+${letter}`, `Ctrl+Alt+Shift+${letter}`],
    isAvailable: ({ isEnabled }) => isEnabled && areThere(),
    needs: hasSelection,
    run: event => graph.trees?.[name](event),
  });

  return {
    selectChildren: relatives('selectChildren', 'C', () => isNode() && hasChildren()),
    selectDescendants: relatives('selectDescendants', 'D', hasChildren),
    selectSiblings: relatives('selectSiblings', 'S', hasParent),
    selectParent: relatives('selectParent', 'P', hasParent),
    selectConnections: { isAvailable: () => !isNode() && graph.model.getEdgeCount(getCell()) > 0 },
  };
});

/** Adds the node that a key means, and lets the user write its label. False if the key means none. */
function growByKey(ui: EditorUi, trees: Trees, event: KeyboardEvent): boolean {
  const { graph } = trees;
  const cell = graph.getSelectionCell()!;
  const { keyCode, shiftKey } = event;
  if ((keyCode !== TAB && keyCode !== ENTER) || !trees.getParentEdge(cell) || !trees.canGrow(cell)) return false;
  const added =
    keyCode === ENTER ? trees.addSibling(cell, !shiftKey) : shiftKey ? trees.addParent(cell) : trees.addChild(cell);
  const node = added.at(-1)!;
  graph.selectAndShow([node]);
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
    // They have to know whether Control is held, which other commands aren't told.
    const pressed = altKey && ui.actions.getKeyBindings().find(binding => isPressed(binding, event));
    if (pressed && pressed.action in trees) {
      ui.actions.get(pressed.action)!.funct(event);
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
