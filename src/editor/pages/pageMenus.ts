/*
 * Fills the menus for choosing, changing and moving pages. The entry of the page on view opens
 * `currentPage` as a submenu, which in turn opens `movePage`. Entries call the operations of the
 * `ui`, and a lightbox offers nothing but the choice of a page.
 */
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../ui/Editor';
import { defineMenus } from '../ui/Menus/defineMenus';
import type { DiagramPage } from './DiagramPage';

/** The pages of the document, and what can be done with the one on view. */
defineMenus(menus => {
  const ui = menus.editorUi;
  const { graph } = ui.editor;

  // The second of three pages might read `second (2/3) [id-second]`.
  const describe = (page: DiagramPage, index: number): string => {
    const id = page.getId();
    return `${page.getName()} (${index + 1}/${ui.pages!.length})${id ? ` [${id}]` : ''}`;
  };

  return {
    pages: (menu, parent) => {
      const isOnlyRead = graph.isLightboxView();
      if (!isOnlyRead) {
        const insert = (): void => ui.tryAndHandle(() => ui.insertPage());
        menu.addItem(qzResources.get('insertPage'), null, insert, parent, null, graph.isEnabled());
        menu.addSeparator(parent);
      }
      ui.pages?.forEach((page, index) => {
        const label = ui.getShortPageName(page);
        const isCurrent = page === ui.currentPage;
        const item =
          isCurrent && !isOnlyRead
            ? menus.addSubmenu('currentPage', menu, parent, label)
            : menu.addItem(label, null, () => ui.selectPage(page), parent);
        item.title = describe(page, index);
        if (isCurrent) menu.addCheckmark(item, Editor.checkmarkImage);
      });
    },

    currentPage: (menu, parent) => {
      const page = ui.currentPage;
      if (!page) return;
      menu.addItem(`${qzResources.get('rename')}...`, null, () => ui.renamePage(page), parent);
      menu.addItem(qzResources.get('delete'), null, () => ui.removePage(page), parent);
      // With a single page the submenu would be empty.
      if (ui.pages!.length > 1) menus.addSubmenu('movePage', menu, parent, qzResources.get('move'));
      menu.addSeparator(parent);
      menu.addItem(qzResources.get('duplicate'), null, () => ui.duplicatePage(page), parent);
    },

    movePage: (menu, parent) => {
      const current = ui.getSelectedPageIndex()!;
      ui.pages?.forEach((page, index) => {
        if (index === current) return;
        const label = qzResources.get(index < current ? 'beforePage' : 'afterPage', [ui.getShortPageName(page)]);
        // The index serves as the target unchanged, because the moved page is taken out first. In
        // A, B, C, moving A with index 2 puts it after C, and moving C with index 0 puts it before
        // A.
        menu.addItem(label, null, () => ui.movePage(current, index), parent);
      });
    },
  };
});
