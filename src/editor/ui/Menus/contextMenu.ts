/*
 * Builds the context menu from groups of commands, which `addPopupMenuItems` adds from history
 * down to selection. The `isShow...` methods are switches: overriding them drops groups or moves
 * them to another place. Most groups go by the graph's selection, while the items for edges and
 * waypoints go by the cell under the pointer. One result outlasts the building of the menu:
 * `findWaypoint` stores the waypoint it found on the "removeWaypoint" action.
 */
import { extend, feature } from '../../../core/compose';
import { qzEdgeHandler } from '../../../core/handler/qzEdgeHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { qzResources } from '../../../core/util/qzResources';
import { defineMenus } from './defineMenus';
import { Menus } from './Menus';

/**
 * The diagram's context menu, with the commands of all layers. It opens for the cell under the pointer, if there is one.
 * Commands get the event that opened the menu. Those that aren't available are left out, so conditions stand here only
 * where a command has a place in other menus at more times.
 */
const contextMenu = feature<Menus>()({
  createPopupMenu(menu: qzPopupMenu, cell: qzCell | null, evt: any): void {
    // The groups put "-" at their starts and ends without knowing their neighbours. The menu has
    // to merge those that meet, or drop those with nothing to divide.
    menu.smartSeparators = true;
    this.addPopupMenuItems(menu, cell, evt);
  },

  addPopupMenuItems(menu: qzPopupMenu, cell: qzCell | null, evt: any): void {
    if (this.isShowHistoryItems()) this.addPopupMenuHistoryItems(menu, cell, evt);
    this.addPopupMenuEditItems(menu, cell, evt);
    if (this.isShowStyleItems()) this.addPopupMenuStyleItems(menu, cell, evt);
    // With `isShowCellEditItems` off, `addPopupMenuEditItems` has already added these items. A
    // theme that turns that off turns this off as well, or they appear twice.
    if (this.isShowArrangeItems()) this.addPopupMenuArrangeItems(menu, cell, evt);
    this.addPopupMenuCellItems(menu, cell, evt);
    this.addPopupMenuSelectionItems(menu, cell, evt);
  },

  // Themes answer these

  isShowZoomItems(): boolean {
    return false;
  },
  isShowHistoryItems(): boolean {
    return true;
  },
  // When this is off, `addPopupMenuEditItems` adds the submenus of `addPopupMenuStyleMenus`
  // instead, and the line submenu is left out of the cell items.
  isShowStyleItems(): boolean {
    return true;
  },
  isShowArrangeItems(): boolean {
    return true;
  },
  // This decides more than its name says. When it is off, the arranging items move up to where
  // deleting was, deleting goes below the clipboard commands, and reversing, single steps in the
  // stacking order and the editing of one cell are left out.
  isShowCellEditItems(): boolean {
    return true;
  },

  addPopupMenuHistoryItems(menu: qzPopupMenu, _cell: qzCell | null, evt: any): void {
    // With a selection, undo and redo make way for the commands that concern it.
    if (!this.editorUi.editor.graph.isSelectionEmpty()) return;
    if (this.isShowZoomItems()) this.addMenuItems(menu, ['zoomIn', 'zoomOut', '-'], null, evt);
    this.addMenuItems(menu, ['undo', 'redo', '-'], null, evt);
  },

  addPopupMenuEditItems(menu: qzPopupMenu, cell: qzCell | null, evt: any): void {
    if (this.editorUi.editor.graph.isSelectionEmpty()) {
      this.addMenuItems(menu, ['pasteHere', '-', 'copyAsImage'], null, evt);
      return;
    }
    const isDirect = this.isShowCellEditItems();
    if (isDirect) this.addPopupDeleteItem(menu, cell, evt);
    else this.addPopupMenuArrangeItems(menu, cell, evt);
    this.addMenuItems(menu, ['-', 'cut', 'copy', 'copyAsImage', 'duplicate', '-'], null, evt);
    if (!isDirect) this.addPopupDeleteItem(menu, cell, evt);
    this.addMenuItems(menu, ['lockUnlock', '-'], null, evt);
    if (!this.isShowStyleItems()) this.addPopupMenuStyleMenus(menu, evt);
    this.addMenuItems(menu, ['enterGroup', 'mergeCells', 'unmergeCells'], null, evt);
  },

  /** Deleting stands out, and says how much it takes. */
  addPopupDeleteItem(menu: qzPopupMenu, _cell: qzCell | null, evt: any): void {
    const count = this.editorUi.editor.graph.getSelectionCount();
    // For three cells the number is added, as in "Delete (3)". For one the label is null, which
    // leaves the text to `addMenuItem`.
    const label = count > 1 ? `${qzResources.get('delete')} (${count})` : null;
    this.addMenuItem(menu, 'delete', null, evt, null, label)?.classList.add('geDangerItem');
  },

  /** Themes that leave the styles to a panel have room for these. */
  addPopupMenuStyleMenus(menu: qzPopupMenu, evt: any): void {
    const { cells, edges } = this.editorUi.getSelectionState();
    // After this exactly one cell is selected, so `edges` tells whether it is an edge.
    if (cells.length !== 1) return;
    this.addSubmenu('editCell', menu, null, qzResources.get('edit'));
    menu.addSeparator();
    if (edges.length === 0) return;
    this.addSubmenu('line', menu);
    // A missing geometry, missing points and an empty list of points all leave the item out.
    if (edges[0].getGeometry()?.points?.length) this.addMenuItems(menu, ['clearWaypoints'], null, evt);
  },

  addPopupMenuStyleItems(menu: qzPopupMenu, _cell: qzCell | null, evt: any): void {
    const count = this.editorUi.editor.graph.getSelectionCount();
    // A default style is taken from one cell, so two or more get neither item.
    if (count === 0) this.addMenuItems(menu, ['-', 'clearDefaultStyle'], null, evt);
    else if (count === 1) this.addMenuItems(menu, ['-', 'setAsDefaultStyle'], null, evt);
  },

  addPopupMenuArrangeItems(menu: qzPopupMenu, cell: qzCell | null, evt: any): void {
    const { graph } = this.editorUi.editor;
    const { model } = graph;
    const count = graph.getSelectionCount();
    if (count === 0) return;
    // A single shape would become a container, which hardly anybody looks for here.
    const isGroup = !!cell && !model.isEdge(cell) && !graph.isSwimlane(cell) && model.getChildCount(cell) > 0;
    if (count > 1 || isGroup) this.addMenuItems(menu, ['group', 'ungroup'], null, evt);
    const isOne = count === 1 && this.isShowCellEditItems();
    // For two or more cells `steps` is empty, and spreading it below adds nothing.
    const steps = isOne ? ['bringForward', 'sendBackward'] : [];
    const contents = ['-', '>align', '>distribute', '-', '>moveToLayer', '-', 'toFront', 'toBack', ...steps];
    // The list has names of submenus after ">", so it goes through `addContents` rather than
    // `addMenuItems`.
    this.addContents(menu, contents, null, evt);
  },

  addPopupMenuCellItems(menu: qzPopupMenu, cell: qzCell | null, evt: any): void {
    const { graph } = this.editorUi.editor;
    const { model } = graph;
    const state = graph.view.getState(cell);
    // The style below comes from the view's state, so a cell without one gets none of these items.
    if (!cell || !state) return;
    const isOnly = graph.getSelectionCount() === 1;
    const hasWaypoints = (model.getGeometry(cell)?.points?.length ?? 0) > 0;
    const canEdit = this.isShowCellEditItems();

    if (this.isShowStyleItems() && isOnly && model.isEdge(cell)) this.addContents(menu, ['-', '>line']);
    const { edgeStyle, shape } = state.style;
    if (model.isEdge(cell) && edgeStyle !== 'entityRelationEdgeStyle' && shape !== 'arrow') {
      // `findWaypoint` not only answers but also prepares the action, so it must run for the same
      // event that opened the menu.
      const isOnWaypoint = hasWaypoints && this.findWaypoint(cell, evt);
      if (canEdit) this.addMenuItem(menu, 'turn', null, evt, null, qzResources.get('reverse'));
      this.addMenuItems(menu, [isOnWaypoint ? 'removeWaypoint' : 'addWaypoint'], null, evt);
    }
    if (!isOnly || !canEdit) return;
    // Shapes get this item without having waypoints themselves; whether it shows is left to the
    // command.
    if (hasWaypoints || model.isVertex(cell)) this.addMenuItems(menu, ['-', 'clearWaypoints'], null, evt);
    this.addPopupMenuCellEditItems(menu, cell, evt);
  },

  /** Tells the command for removing a waypoint which one the menu was opened on, if it was on one. */
  findWaypoint(cell: qzCell, evt: any): boolean {
    const { graph } = this.editorUi.editor;
    const handler = graph.selectionCellsHandler.getHandler(cell);
    // The bends include both ends of the edge, so two or fewer mean that there is no waypoint
    // between them.
    if (!(handler instanceof qzEdgeHandler) || !handler.bends || handler.bends.length <= 2) return false;
    const event = graph.updateMouseEvent(new qzMouseEvent(evt));
    const index = handler.getHandleForEvent(event);
    // With four bends, 0 and 3 are the ends, so 1 and 2 are accepted. Null and negative values are
    // no waypoints either.
    if (index === null || index <= 0 || index >= handler.bends.length - 1) return false;
    // Faded handles stand for waypoints that are still to be made.
    const node = handler.bends[index]?.node;
    // Any opacity in the inline style counts as faded. A missing node gives undefined, which isn't
    // the empty string, and is refused too.
    if (node?.style.opacity !== '') return false;
    const action = this.editorUi.actions.get('removeWaypoint');
    // These fields stay on the action after the menu has closed, until the next waypoint found
    // replaces them. A search without result leaves them alone.
    if (action) Object.assign(action, { handler, index });
    return true;
  },

  addPopupMenuCellEditItems(menu: qzPopupMenu, cell: qzCell, evt: any, parent?: any): void {
    const { graph } = this.editorUi.editor;
    this.addMenuItems(menu, ['-', 'editStyle', 'editData', 'editLink'], parent, evt);
    // The image is looked up in the selection, but connection points depend on `cell`. The two
    // conditions agree as long as `cell` is the selected one.
    if (this.editorUi.getSelectionState().image) this.addMenuItems(menu, ['-', 'editImage', 'crop'], parent, evt);
    if (graph.isCellConnectable(cell)) this.addMenuItems(menu, ['editConnectionPoints'], parent, evt);
  },

  addPopupMenuSelectionItems(menu: qzPopupMenu, _cell: qzCell | null, evt: any): void {
    const items = this.editorUi.editor.graph.isSelectionEmpty()
      ? ['selectVertices', 'selectEdges', 'selectAll', '-', 'exitGroup', 'home']
      : [
          ...['addToScratchpad', '-'],
          ...['selectChildren', 'selectDescendants', 'selectConnections', '-', 'selectSiblings', 'selectParent'],
        ];
    this.addMenuItems(menu, ['-', ...items], null, evt);
  },
});

type ContextMenu = typeof contextMenu;
/**
 * This tells the compiler about the methods, and `extend` below adds them to the class. A feature
 * needs both.
 */
declare module './Menus' {
  interface Menus extends ContextMenu {}
}
extend(Menus, contextMenu);

defineMenus(menus => ({
  /** The same commands for the selected cell where the context menu keeps them in a submenu. */
  editCell: (menu, parent) => {
    const cell = menus.editorUi.editor.graph.getSelectionCell();
    // Filling a submenu brings no event along, so the commands get null here and have to work
    // without one.
    if (cell) menus.addPopupMenuCellEditItems(menu, cell, null, parent);
  },
}));
