import { extend, feature } from '../../../core/compose';
import { qzEvent } from '../../../core/util/qzEvent';
import { type MenuFactory, qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { EditorUi } from './EditorUi';

/** One menu is open at a time. It closes when anything else in the page is pressed, or the user goes to another window. */
const popupMenus = feature<EditorUi>()({
  /** Records the open menu and what opened it. */
  setCurrentMenu(menu: qzPopupMenu, elt?: HTMLElement | null): void {
    if (this.currentMenu !== menu) this.hideCurrentMenu();
    this.currentMenu = menu;
    this.currentMenuElt = elt ?? null;
    menu.div.ariaLabel = elt ? elt.ariaLabel || elt.title || elt.textContent : null;
    let isOpen = true;
    const forget = (): void => {
      isOpen = false;
      document.removeEventListener('pointerdown', press, true);
      window.removeEventListener('blur', close);
      menu.removeListener(forget);
    };
    const close = (): void => {
      // By now, the same menu may have closed and opened elsewhere.
      if (!isOpen) return;
      forget();
      if (this.currentMenu === menu) this.hideCurrentMenu();
    };
    const press = (event: Event): void => {
      const target = event.target as Element;
      if (target.closest?.('.qzPopupMenu')) return;
      // What opened the menu has to see that it is open: then the click doesn't open it again. So has the canvas, whose own
      // menu opens by a tap.
      const isTapOnCanvas = qzEvent.isTouchEvent(event) && this.diagramContainer.contains(target);
      if (isTapOnCanvas || elt?.contains(target)) setTimeout(close);
      else close();
    };
    document.addEventListener('pointerdown', press, true);
    window.addEventListener('blur', close);
    menu.addListener(qzEvent.HIDE, forget);
    // The next key is meant for what a command from the bars has done to the diagram.
    const isInBar = !!elt && !elt.contains(this.diagramContainer) && !elt.closest('.geSidebarContainer, .qzWindow');
    if (isInBar) menu.addListener('chosen', () => document.activeElement === elt && this.returnFocus());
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

  /** Opens a menu of its own at a position on the page. `elt` is the element that opens it and closes it again. */
  showPopupMenu(fn: MenuFactory, x: number, y: number, event?: Event, elt?: HTMLElement): void {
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
    // A long menu scrolls rather than cover the element above it, under the pointer.
    const room = window.innerHeight - (y - window.scrollY) - 10;
    if (elt && room > window.innerHeight / 2) menu.div.style.maxHeight = `${room}px`;
    menu.popup(x, y, null, event);
    this.setCurrentMenu(menu, elt);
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
