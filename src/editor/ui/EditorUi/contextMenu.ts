/*
 * Ties the graph's popup menu handler to the menus of the window: their factory fills it, and its
 * show and hide events set and clear the current menu. Opening without a pointer goes through the
 * same handler, with a place worked out from what is held or selected. The start step sets this up
 * unless the graph is standalone.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { EditorUi } from './EditorUi';
import { atStart } from './startSteps';

const contextMenu = feature<EditorUi>()({
  /** Lets the menus fill the diagram's context menu, and closes it as the other menus of the window. */
  initContextMenu(): void {
    const { graph } = this.editor;
    const { popupMenuHandler, container } = graph;
    graph.isMenuOpen = () => this.currentMenu !== null;
    popupMenuHandler.factoryMethod = (menu: qzPopupMenu, cell: qzCell | null, event: unknown) =>
      this.menus.createPopupMenu(menu, cell, event);
    popupMenuHandler.autoExpand = true;
    popupMenuHandler.addListener(qzEvent.SHOW, () => this.setCurrentMenu(popupMenuHandler, container!));
    popupMenuHandler.addListener(qzEvent.HIDE, () => {
      // Another menu may have become the current one before this one hides; that one has to stay.
      if (this.currentMenu === popupMenuHandler) this.resetCurrentMenu();
    });
  },

  /** Opens the menu without the pointer: on the held handle, in the middle of the selected cell, or of the canvas. */
  openContextMenu(): void {
    const { graph } = this.editor;
    const { popupMenuHandler: menu, view } = graph;
    const { left, top, width, height } = this.diagramContainer.getBoundingClientRect();
    const { scrollLeft, scrollTop } = this.diagramContainer;
    const cell = graph.getSelectionCell();
    const state = view.getState(cell);
    // A centre that is scrolled out of view moves to the nearest edge: with a width of 800, 950
    // becomes 800 and -20 becomes 0.
    const place = (center: number, size: number): number => Math.min(Math.max(center, 0), size);
    const middle = this.heldHandle?.getPlace() ?? (state && new qzPoint(state.getCenterX(), state.getCenterY()));
    const x = middle ? place(middle.x - scrollLeft, width) : width / 2;
    const y = middle ? place(middle.y - scrollTop, height) : height / 2;
    // The trigger counts from the start of the scrolled content, the event from the window: a
    // centre at 500, scrolled by 300 in a container at 100, gives 500 and 300.
    Object.assign(menu, { triggerX: x + scrollLeft, triggerY: y + scrollTop });
    const event = new MouseEvent('contextmenu', { clientX: left + x, clientY: top + y });
    menu.popup(event.clientX, event.clientY, cell, event);
  },
});

type ContextMenu = typeof contextMenu;
declare module './EditorUi' {
  interface EditorUi extends ContextMenu {}
}
extend(EditorUi, contextMenu);

atStart({
  run: ui => {
    if (!ui.editor.graph.standalone) ui.initContextMenu();
  },
});
