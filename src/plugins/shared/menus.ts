import { wrap } from '../../core/compose';
import type { qzPopupMenu } from '../../core/util/qzPopupMenu';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** Adds commands at the end of a menu, as a group of their own. */
export function extendMenu({ menus }: EditorUi, name: string, ...commands: string[]): void {
  const menu = menus.get(name);
  if (!menu) return;
  wrap(
    menu,
    'funct',
    previous =>
      function (popup: qzPopupMenu, parent) {
        previous.call(this, popup, parent);
        menus.addMenuItems(popup, ['-', ...commands], parent);
      },
  );
}

/** Adds a command at the end of the context menu, where it is of use. */
export function extendContextMenu({ menus }: EditorUi, command: string, isUseful: () => boolean): void {
  wrap(
    menus,
    'createPopupMenu',
    previous =>
      function (menu, cell, event) {
        previous.call(this, menu, cell, event);
        if (isUseful()) this.addMenuItems(menu, ['-', command], null, event);
      },
  );
}
