import { extend, feature } from '../../../core/compose';
import { type MenuFactory, qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { EditorUi } from './EditorUi';

/** One menu is open at a time. It closes when anything else in the page is pressed. */
const popupMenus = feature<EditorUi>()({
  /** Records the open menu. A press on `elt`, which opened it, is left to that element. */
  setCurrentMenu(menu: qzPopupMenu, elt?: HTMLElement | null): void {
    if (this.currentMenu !== menu) this.hideCurrentMenu();
    this.currentMenu = menu;
    this.currentMenuElt = elt ?? null;
    const closeOutside = (event: Event): void => {
      const target = event.target as Element;
      if (target.closest?.('.qzPopupMenu')) return;
      if (this.currentMenu === menu && this.currentMenuElt?.contains(target)) return;
      document.removeEventListener('pointerdown', closeOutside, true);
      if (this.currentMenu === menu) this.hideCurrentMenu();
    };
    document.addEventListener('pointerdown', closeOutside, true);
  },

  /** Forgets the open menu, which is closing. */
  resetCurrentMenu(): void {
    this.currentMenu = null;
    this.currentMenuElt = null;
  },

  hideCurrentMenu(): void {
    const menu = this.currentMenu;
    this.resetCurrentMenu();
    menu?.hideMenu();
  },

  /** Opens a menu of its own at a position on the page. */
  showPopupMenu(fn: MenuFactory, x: number, y: number, event?: Event): void {
    this.editor.graph.popupMenuHandler?.hideMenu();
    this.hideCurrentMenu();
    const menu = new qzPopupMenu(fn);
    menu.div.classList.add('geMenubarMenu');
    menu.smartSeparators = true;
    menu.showDisabled = true;
    menu.autoExpand = true;
    menu.hideMenu = () => {
      qzPopupMenu.prototype.hideMenu.call(menu);
      menu.destroy();
      if (this.currentMenu === menu) this.resetCurrentMenu();
    };
    menu.popup(x, y, null, event);
    this.setCurrentMenu(menu);
  },
});

type PopupMenus = typeof popupMenus;
declare module './EditorUi' {
  interface EditorUi extends PopupMenus {
    currentMenu: qzPopupMenu | null;
    /** What opened the menu. */
    currentMenuElt: HTMLElement | null;
  }
}
extend(EditorUi, popupMenus);
Object.assign(EditorUi.prototype, { currentMenu: null, currentMenuElt: null });
