/*
 * Opens and closes the lists of layers and tags below their toolbar buttons. Both toggles note
 * whether their own list is open, close whatever is open, and then open theirs unless it was the
 * one just closed. The lists lie in the body, not in the viewer's element, so closeMenus has to
 * remove them explicitly.
 */
import { extend, feature } from '../../core/compose';
import { fitIntoWindow } from '../../core/util/placeInWindow';
import type { TagsDialog } from '../../editor/graph/structure/tagsDialog';
import { GraphViewer } from './GraphViewer';

const font = '11px system-ui, sans-serif';

/** The lists that open below buttons of the toolbar. */
const menus = feature<GraphViewer>()({
  // One above the toolbar: in the larger view that is 2147483001, still below its tooltips at
  // 2147483002.
  openMenu(menu: HTMLElement, button: HTMLElement): void {
    const { left, bottom } = button.getBoundingClientRect();
    menu.classList.add('qzViewerMenu');
    Object.assign(menu.style, {
      zIndex: String(this.toolbarZIndex + 1),
      padding: '2px 0',
      border: '1px solid #d0d0d0',
      backgroundColor: '#eee',
      color: '#000',
      font,
      opacity: '0.85',
      // The menu is not part of what is dark: the viewer's element or the larger view around it.
      filter: this.element?.closest('.geDarkMode') ? 'invert(93%) hue-rotate(180deg)' : '',
    });
    menu.addEventListener('mouseleave', () => menu.remove());
    document.body.append(menu);
    // The menu has a size to measure only once it is in the page. It overlaps the button's lower
    // edge by 2 pixels.
    fitIntoWindow(menu, left - 1, bottom - 2);
    this.enterMenu(menu, button);
  },

  closeMenus(): void {
    this.layersMenu?.remove();
    this.layersMenu = null;
    // The tags menu is only taken out of the page and used again; the layers menu is built anew
    // each time.
    this.tagsMenu?.div.remove();
  },

  toggleLayersMenu(button: HTMLElement): void {
    const isOpen = this.layersMenu?.isConnected;
    this.closeMenus();
    const { graph } = this;
    if (isOpen || !graph) return;
    const menu = graph.createLayersDialog(() => this.layersChanged());
    // A container 300 high with a toolbar of 30 leaves 260; one of 100 would leave 60, so 80
    // applies.
    const room = graph.container!.clientHeight - this.toolbarHeight - 10;
    // Setting cssText wipes all inline styles, so it must precede openMenu, which adds its own.
    menu.style.cssText = `width:140px;overflow:hidden auto;max-height:${Math.max(80, room)}px`;
    this.layersMenu = menu;
    this.openMenu(menu, button);
  },

  toggleTagsMenu(button: HTMLElement): void {
    const isOpen = this.tagsMenu?.div.isConnected;
    this.closeMenus();
    if (isOpen || !this.graph) return;
    this.tagsMenu ??= this.graph.createTagsDialog(() => true);
    const { div, refresh } = this.tagsMenu;
    const list = div.getElementsByTagName('div')[0];
    if (list) list.style.position = '';
    div.style.cssText = 'width:120px;height:auto;max-height:160px;overflow:auto';
    this.openMenu(div, button);
    refresh();
  },
});

type Menus = typeof menus;
declare module './GraphViewer' {
  interface GraphViewer extends Menus {
    layersMenu: HTMLElement | null;
    /** Made when it is first opened. */
    tagsMenu: TagsDialog | null;
  }
}
extend(GraphViewer, menus);
