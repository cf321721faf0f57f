import { wrap } from '../../../core/compose';
import { Menu, type MenuFunction } from './Menu';
import { Menus } from './Menus';

/**
 * What a menu holds, in order: names of commands, "-" between groups, and names of other menus after a ">", which
 * become submenus.
 */
export type MenuContents = string[];

/** Adds menus to every window: lists of commands, or functions that fill the menu each time it opens. */
export function defineMenus(create: (menus: Menus) => Record<string, MenuContents | MenuFunction>): void {
  wrap(
    Menus.prototype,
    'init',
    previous =>
      function () {
        previous.call(this);
        for (const [name, contents] of Object.entries(create(this))) {
          const fill: MenuFunction = Array.isArray(contents)
            ? (menu, parent) => this.addContents(menu, contents, parent)
            : contents;
          this.put(name, new Menu(fill));
        }
      },
  );
}
