import { extend, feature } from '../../../core/compose';
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { qzResources } from '../../../core/util/qzResources';
import type { Action } from '../Action';
import { Editor } from '../Editor';
import { Menubar } from '../Menubar';
import type { MenuContents } from './defineMenus';
import type { Menu } from './Menu';
import { Menus } from './Menus';

/** The cells of a menu's row. */
const [LABEL, SHORTCUT] = [1, 2];

/** An element of the window that opens a menu, such as an entry of the menubar. */
export interface MenuElement extends HTMLElement {
  enabled?: boolean;
}

/** Turns commands and menus into items. */
const items = feature<Menus>()({
  /** Adds a command, or nothing where it doesn't exist or isn't available. */
  addMenuItem(
    menu: qzPopupMenu,
    key: string,
    parent?: any,
    trigger?: any,
    sprite?: string | null,
    label?: string | null,
  ): HTMLTableRowElement | null {
    const action = this.editorUi.actions.get(key);
    if (!action?.visible || !(menu.showDisabled || action.isEnabled())) return null;
    const run = (event: Event): void => {
      try {
        action.funct(trigger, event);
      } catch (error) {
        this.editorUi.handleError(error);
      }
    };
    const item = menu.addItem(label ?? action.label, null, run, parent, sprite, action.isEnabled());
    if (action.toggleAction) {
      item.role = 'menuitemcheckbox';
      item.ariaChecked = 'false';
      if (action.isSelected()) menu.addCheckmark(item, Editor.checkmarkImage);
    }
    this.addShortcut(item, action, menu.hideShortcuts);
    if (action.help) this.addLinkToItem(item, action.help);
    return item;
  },

  /** A help sign for the pointer alone: entries of menus hold nothing that keys lead to. */
  createHelpLink(help: string | (() => void)): HTMLElement {
    const link = document.createElement('span');
    this.editorUi.makeHelpSign(link, help);
    link.ariaHidden = 'true';
    // Its release chooses no entry.
    link.addEventListener('pointerup', event => event.stopPropagation());
    return link;
  },

  /** Puts a help sign behind the text of an entry. */
  addLinkToItem(item: HTMLElement | null, help: string | (() => void)): void {
    item?.children[LABEL].append(this.createHelpLink(help));
  },

  addMenuItems(
    menu: qzPopupMenu,
    names: string[],
    parent?: any,
    trigger?: any,
    sprites?: (string | null)[] | null,
  ): void {
    names.forEach((name, i) => {
      if (name === '-') menu.addSeparator(parent);
      else this.addMenuItem(menu, name, parent, trigger, sprites?.[i]);
    });
  },

  /** The same for lists that also name submenus. */
  addContents(menu: qzPopupMenu, contents: MenuContents, parent?: any, trigger?: any): void {
    for (const entry of contents) {
      if (entry.startsWith('>')) this.addSubmenu(entry.slice(1), menu, parent);
      else this.addMenuItems(menu, [entry], parent, trigger);
    }
  },

  addShortcut(item: HTMLElement, action: Action, asTooltip = false): void {
    if (!action.shortcut) return;
    if (asTooltip) item.title = action.shortcut;
    else item.children[SHORTCUT].append(action.shortcut);
  },

  /** Adds a menu inside another one. Nothing is added for a menu that has nothing to offer. */
  addSubmenu(name: string, menu: qzPopupMenu, parent?: any, label?: string | null): HTMLTableRowElement | null {
    const entry = this.get(name);
    if (!entry || !(menu.showDisabled || entry.isEnabled())) return null;
    const item = menu.addItem(label ?? qzResources.get(name), null, null, parent, null, entry.isEnabled());
    const { itemCount } = menu;
    this.addMenu(name, menu, item);
    if (menu.itemCount > itemCount) {
      menu.greyEmptyChoice(item);
      return item;
    }
    const previous = item.previousElementSibling;
    item.remove();
    menu.itemCount--;
    if (previous?.classList.contains('qzPopupMenuSeparator')) {
      previous.remove();
      menu.addSeparator(parent);
    }
    return null;
  },

  /** Fills a popup menu, or the submenu of one of its items, with a registered menu. */
  addMenu(name: string, popupMenu: qzPopupMenu, parent?: any): void {
    this.get(name)?.execute(popupMenu, parent);
  },

  /** Marks the choice that what is selected has already: by a tick, or by its ground where a picture has that place. */
  showPresent(menu: qzPopupMenu, item: HTMLTableRowElement, isPresent: boolean): void {
    if (!isPresent) return;
    if (item.cells[0].childElementCount === 0) {
      menu.addCheckmark(item, Editor.checkmarkImage);
      return;
    }
    item.role = 'menuitemcheckbox';
    item.ariaChecked = 'true';
  },

  /** Leaves only the icon of an item; its label becomes the tooltip. */
  showIconOnly(item: HTMLTableRowElement): HTMLTableRowElement {
    item.title = item.cells[LABEL].textContent ?? '';
    item.cells[LABEL].hidden = item.cells[SHORTCUT].hidden = true;
    return item;
  },

  /** Keeps an element in step with the menu that it opens. */
  menuCreated(menu: Menu, elt: MenuElement | null, className = 'geItem'): void {
    if (!elt) return;
    const update = (): void => {
      elt.enabled = menu.isEnabled();
      elt.className = elt.enabled ? className : `${className} qzDisabled`;
      elt.ariaDisabled = String(!elt.enabled);
    };
    update();
    menu.addListener('stateChanged', update);
  },

  createMenubar(container: HTMLElement): Menubar {
    const menubar = new Menubar(this.editorUi, container);
    for (const name of this.defaultMenuItems) {
      const menu = this.get(name);
      if (!menu) continue;
      const elt = menubar.addMenu(qzResources.get(name), (popup, parent) => menu.funct(popup, parent));
      this.menuCreated(menu, elt);
    }
    return menubar;
  },
});

type Items = typeof items;
declare module './Menus' {
  interface Menus extends Items {}
}
extend(Menus, items);
