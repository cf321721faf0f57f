import { extend, feature, wrap } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { EditorUi } from './EditorUi';

const contextMenu = feature<EditorUi>()({
  /** Lets the menus fill the diagram's context menu, and closes it as the other menus of the window. */
  initContextMenu(): void {
    const { popupMenuHandler, container } = this.editor.graph;
    popupMenuHandler.factoryMethod = (menu: qzPopupMenu, cell: qzCell | null, event: unknown) =>
      this.menus.createPopupMenu(menu, cell, event);
    popupMenuHandler.autoExpand = true;
    popupMenuHandler.addListener(qzEvent.SHOW, () => this.setCurrentMenu(popupMenuHandler, container!));
    popupMenuHandler.addListener(qzEvent.HIDE, () => {
      if (this.currentMenu === popupMenuHandler) this.resetCurrentMenu();
    });
  },
});

type ContextMenu = typeof contextMenu;
declare module './EditorUi' {
  interface EditorUi extends ContextMenu {}
}
extend(EditorUi, contextMenu);

wrap(
  EditorUi.prototype,
  'init',
  previous =>
    function () {
      previous.call(this);
      if (!this.editor.graph.standalone) this.initContextMenu();
    },
);
