import { extend, feature } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import type { DiagramPage } from './DiagramPage';

/** Where a dragged tab comes from; null while none is dragged. */
let draggedFrom: number | null = null;

/** Nothing but tabs takes this kind of data. */
const dataType = 'application/x-page';

const positionOf = (tab: HTMLElement): number => [...tab.parentElement!.children].indexOf(tab);

/** One page's tab: it selects, renames, moves and opens the menu of the page. */
const pageTab = feature<EditorUi>()({
  createTabForPage(page: DiagramPage, pageNumber: number): HTMLElement {
    const tab = this.createTab();
    tab.role = 'tab';
    const name = page.getName() || qzResources.get('untitled');
    tab.title = `${name} (${page.getId()}) [${pageNumber}]`;
    tab.ariaLabel = name;
    // Screen readers would spell the id in place of it.
    tab.setAttribute('aria-description', qzResources.get('pageKeys'));
    const label = document.createElement('div');
    label.className = 'geTabLabel';
    label.textContent = name;
    tab.append(label);
    this.addTabListeners(page, tab);
    this.makeTabDraggable(tab);
    return tab;
  },

  addTabListeners(page: DiagramPage, tab: HTMLElement): void {
    const { graph } = this.editor;
    tab.addEventListener('contextmenu', event => event.preventDefault());
    tab.addEventListener('dblclick', event => {
      this.renamePage(page);
      event.preventDefault();
    });
    const button = document.createElement('span');
    button.className = 'geTabMenuButton';
    if (graph.isEnabled()) tab.append(button);

    let hadMenu = false;
    let wasCurrent = false;
    const visit = (): void => {
      this.scrollToPage(page);
      if (graph.isMouseDown || wasCurrent) return;
      this.pressedTab = { page, tab };
      this.selectPage(page);
      if (page === this.currentPage) return;
      // It can't be shown, and a message lies above the tab that would be released.
      this.pressedTab = null;
      this.updateTabContainer();
    };
    tab.addEventListener('pointerdown', event => {
      hadMenu = this.currentMenuElt === tab;
      wasCurrent = page === this.currentPage;
      // A finger may be about to scroll the strip. It is not released on the tab then.
      if (qzEvent.isMouseEvent(event)) visit();
    });
    tab.addEventListener('keydown', event => this.pressTabKey(page, event));
    tab.addEventListener('pointerup', event => {
      const isTouch = !qzEvent.isMouseEvent(event);
      if (isTouch) visit();
      this.pressedTab = null;
      // Pressing again what has opened the menu only closes it.
      const isMenuButton = wasCurrent && !hadMenu && (isTouch || event.target === button);
      if (graph.isEnabled() && !graph.isMouseDown && (isMenuButton || qzEvent.isPopupTrigger(event))) {
        this.showTabMenu(this.createPageMenu(page), event, tab);
      }
      // The strip is built anew for another page, so no click follows that would do this.
      this.returnFocus();
      event.preventDefault();
    });
  },

  /** Enter shows the page, or the menu of the one on view. */
  pressTabKey(page: DiagramPage, event: KeyboardEvent): void {
    const isEnter = event.key === 'Enter' || event.key === ' ';
    const isForMenu = event.key === 'ContextMenu' || (event.key === 'F10' && event.shiftKey);
    if (isEnter && page !== this.currentPage) this.selectPage(page);
    else if (!this.editor.graph.isEnabled()) return;
    else if (isEnter || isForMenu)
      this.showTabMenu(this.createPageMenu(page), event, event.currentTarget as HTMLElement);
    else if (event.key === 'F2') this.renamePage(page);
    else if (event.key === 'Delete') this.removePage(page);
    else return;
    event.preventDefault();
  },

  /** Dropping a tab on another one moves the page there. Nothing else can be dropped on tabs. */
  makeTabDraggable(tab: HTMLElement): void {
    tab.draggable = true;
    tab.addEventListener('dragstart', event => {
      if (!this.editor.graph.isEnabled()) {
        event.preventDefault();
        return;
      }
      draggedFrom = positionOf(tab);
      event.dataTransfer?.setData(dataType, '');
    });
    tab.addEventListener('dragend', () => {
      draggedFrom = null;
      this.pressedTab = null;
      this.returnFocus();
    });
    const mark = (side: 'before' | 'after' | null): void => {
      tab.classList.toggle('geDropBefore', side === 'before');
      tab.classList.toggle('geDropAfter', side === 'after');
    };
    tab.addEventListener('dragleave', () => mark(null));
    tab.addEventListener('dragover', event => {
      if (draggedFrom !== null && event.dataTransfer) {
        event.dataTransfer.dropEffect = 'move';
        const target = positionOf(tab);
        mark(target === draggedFrom ? null : target < draggedFrom ? 'before' : 'after');
      }
      event.preventDefault();
      event.stopPropagation();
    });
    tab.addEventListener('drop', event => {
      const [start, target] = [draggedFrom, positionOf(tab)];
      // The strip is built anew, and an element that is gone gets no end of its drag.
      draggedFrom = null;
      this.pressedTab = null;
      mark(null);
      if (start !== null && start !== target) this.movePage(start, target);
      this.returnFocus();
      event.preventDefault();
      event.stopPropagation();
    });
  },

  createPageMenu(page: DiagramPage): (menu: any, parent?: any) => void {
    return (menu, parent) => {
      const add = (key: string, action: () => void, suffix = ''): void =>
        menu.addItem(qzResources.get(key) + suffix, null, action, parent);
      add('duplicate', () => this.duplicatePage(page));
      menu.addSeparator(parent);
      if (page === this.currentPage && this.pages!.length > 1) {
        this.menus.addSubmenu('movePage', menu, parent, qzResources.get('move'));
      }
      add('delete', () => this.removePage(page));
      add('rename', () => this.renamePage(page), '...');
    };
  },
});

type PageTab = typeof pageTab;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends PageTab {}
}
extend(EditorUi, pageTab);
