/*
 * Fills the insert menu with commands for shapes, edges, texts and images, then with two submenus.
 */
import type { qzPopupMenu } from '../../core/util/qzPopupMenu';
import { qzResources } from '../../core/util/qzResources';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';

/** What can be added without the sidebar. */
defineMenus(menus => ({
  insert: (menu: qzPopupMenu, parent) => {
    menus.addContents(
      menu,
      [
        ...['insertRectangle', 'insertEllipse', 'insertRhombus', '-'],
        ...['insertEdge', 'insertNote', '-'],
        ...['insertText', 'insertLink', '-'],
        ...['createShape', 'insertFreehand', '-'],
        ...['insertImage', 'insertTemplate', '-'],
        '>table',
      ],
      parent,
    );
    // The submenus are added by separate calls because their titles come from other resource keys
    // than their names. They follow the contents above, after the table submenu.
    menus.addSubmenu('insertLayout', menu, parent, qzResources.get('layout'));
    menus.addSubmenu('insertAdvanced', menu, parent, qzResources.get('advanced'));
  },
}));
