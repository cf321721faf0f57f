import { qzEvent } from '../../core/util/qzEvent';
import type { MenuFactory } from '../../core/util/qzPopupMenu';
import { makeTabStop } from '../../core/util/tabStop';
import type { EditorUi } from './EditorUi';
import type { MenuElement } from './Menus/items';

const isBefore = (a: Node, b: Node): boolean => (a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0;

/** The row of menus at the top of a window. F10 leads there, the arrow keys from one menu to the next. */
export class Menubar {
  /** Themes show some of them among other buttons, outside the container. */
  private readonly entries: MenuElement[] = [];

  constructor(
    readonly editorUi: EditorUi,
    readonly container: HTMLElement,
  ) {
    makeTabStop(container, '[aria-haspopup="menu"]', false);
    const onKeyDown = (event: KeyboardEvent): void => this.handleKey(event);
    document.addEventListener('keydown', onKeyDown);
    editorUi.destroyFunctions?.push(() => document.removeEventListener('keydown', onKeyDown));
  }

  private handleKey(event: KeyboardEvent): void {
    const ui = this.editorUi;
    // Themes hide menubars, or single menus in narrow windows.
    const entries = this.entries
      .filter(entry => entry.enabled !== false && entry.offsetParent !== null)
      .sort((a, b) => (isBefore(a, b) ? -1 : 1));
    if (!entries.length) return;
    const current = entries.indexOf((ui.currentMenuElt ?? document.activeElement) as MenuElement);
    const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key];
    if (event.key === 'F10' && !event.shiftKey) {
      ui.hideCurrentMenu();
      entries[0]?.focus();
    } else if (current >= 0 && step) {
      const isOpen = ui.currentMenu !== null;
      // Where a menu stands among other buttons, it stays open: the next one is somewhere else.
      const row = isOpen ? entries.filter(entry => entry.parentElement === entries[current].parentElement) : entries;
      const next = row.at((row.indexOf(entries[current]) + step) % row.length)!;
      if (next !== entries[current]) {
        ui.hideCurrentMenu();
        next.focus();
        if (isOpen) next.click();
      }
    } else if (current >= 0 && ['ArrowDown', 'Enter', ' '].includes(event.key)) {
      entries[current].click();
    } else {
      return;
    }
    event.preventDefault();
  }

  /** Adds an entry; `clickFn` runs before its menu opens, and keeps it closed by consuming the click. */
  addMenu(
    label: string,
    funct?: MenuFactory | null,
    before?: Node | null,
    clickFn?: ((event: Event) => void) | null,
  ): MenuElement {
    const elt: MenuElement = document.createElement('a');
    elt.className = 'geItem';
    elt.role = 'button';
    elt.tabIndex = 0;
    elt.ariaHasPopup = 'menu';
    elt.textContent = label;
    this.addMenuHandler(elt, funct, clickFn);
    this.container.insertBefore(elt, before ?? null);
    this.entries.push(elt);
    return elt;
  }

  addMenuHandler(elt: MenuElement, funct?: MenuFactory | null, clickFn?: ((event: Event) => void) | null): void {
    if (!funct) return;
    const ui = this.editorUi;
    /** A press on the entry whose menu is open only closes it. */
    let show = true;
    const isOtherOpen = (): boolean => ui.currentMenuElt !== elt && this.entries.includes(ui.currentMenuElt!);

    const open = (event: Event): void => {
      clickFn?.(event);
      if (!qzEvent.isConsumed(event) && show && elt.enabled !== false) this.openMenu(elt, funct, event);
      qzEvent.consume(event);
    };
    elt.addEventListener('mousemove', event => {
      if (!ui.menus.autoPopup || !isOtherOpen()) return;
      ui.hideCurrentMenu();
      show = true;
      open(event);
    });
    elt.addEventListener('pointerdown', event => {
      if (!ui.menus.autoPopup && isOtherOpen() && qzEvent.isMouseEvent(event)) ui.hideCurrentMenu();
      show = ui.currentMenu === null;
      if (!show) ui.hideCurrentMenu();
      // The text that is edited keeps the focus.
      event.preventDefault();
    });
    elt.addEventListener('mousedown', event => event.preventDefault());
    elt.addEventListener('click', event => {
      open(event);
      show = true;
    });
  }

  /** The entry shows which menu is open. */
  private openMenu(elt: MenuElement, funct: MenuFactory, event: Event): void {
    const ui = this.editorUi;
    const { left, bottom } = elt.getBoundingClientRect();
    ui.showPopupMenu(funct, left + window.scrollX, bottom + window.scrollY, event, elt);
    elt.ariaExpanded = 'true';
    ui.currentMenu?.addListener(qzEvent.HIDE, () => {
      elt.ariaExpanded = 'false';
    });
  }
}
