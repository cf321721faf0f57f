import { qzEvent } from './qzEvent';
import type { MenuLevel, qzPopupMenu } from './qzPopupMenu';

const HOVER = '.qzPopupMenuItemHover';

type MenuKey = (menu: qzPopupMenu, level: MenuLevel, event: KeyboardEvent) => boolean;

const isText = (element: Element | null): boolean =>
  element instanceof HTMLElement && (element.isContentEditable || element.matches('input, textarea'));

/** Long menus scroll. The text that is edited keeps the focus, and with it what is selected there. */
const mark = (menu: qzPopupMenu, level: MenuLevel, row: HTMLElement | undefined): void => {
  if (!row) return;
  menu.setHover(level, row);
  row.scrollIntoView({ block: 'nearest' });
  if (!isText(document.activeElement)) row.focus({ preventScroll: true });
};

/** Marks the row that lies some rows further, round the ends. */
const move =
  (step: 1 | -1): MenuKey =>
  (menu, level) => {
    const rows = menu.getChoices(level);
    const current = rows.findIndex(row => row.matches(HOVER));
    const next = current < 0 && step < 0 ? rows.length - 1 : (current + step + rows.length) % rows.length;
    mark(menu, level, rows[next]);
    return true;
  };

const markEnd =
  (index: 0 | -1): MenuKey =>
  (menu, level) => {
    mark(menu, level, menu.getChoices(level).at(index));
    return true;
  };

const openSubmenu: MenuKey = (menu, level, event) => {
  const row = level.rows.querySelector<HTMLElement>(HOVER);
  if (!row?.matches('.qzPopupMenuParent')) return false;
  menu.expand(level, row);
  return markEnd(0)(menu, menu.getOpenLevels().at(-1)!, event);
};

const closeSubmenu: MenuKey = menu => {
  const parent = menu.getOpenLevels().at(-2);
  const row = parent?.openRow;
  if (!row) return false;
  menu.hideSubmenu(parent);
  menu.setHover(parent, row);
  return true;
};

const choose: MenuKey = (menu, level, event) => {
  const row = level.rows.querySelector<HTMLElement>(HOVER);
  if (row && !openSubmenu(menu, level, event)) menu.choose(row, event);
  return true;
};

const keys: Record<string, MenuKey> = {
  ArrowDown: move(1),
  ArrowUp: move(-1),
  Home: markEnd(0),
  End: markEnd(-1),
  ArrowRight: openSubmenu,
  ArrowLeft: closeSubmenu,
  Enter: choose,
  ' ': choose,
  Escape: menu => {
    menu.hideMenu();
    return true;
  },
};

const modifiers = ['Shift', 'Control', 'Alt', 'AltGraph', 'Meta', 'CapsLock'];

/** Whether an event that opens a menu comes from the keyboard: the browser makes clicks of its keys. */
export const isByKeys = (event?: Partial<PointerEvent> | null): boolean =>
  !!event && ['click', 'contextmenu', 'keydown'].includes(event.type ?? '') && !event.pointerType && !event.detail;

/** Whoever opens a menu by keys goes on from its first row. */
export function markFirstRow(menu: qzPopupMenu): void {
  const level = menu.getOpenLevels().at(-1)!;
  mark(menu, level, menu.getChoices(level)[0]);
}

/** An open menu takes the keys that lead through it; fields inside it keep theirs. */
export function handleMenuKey(menu: qzPopupMenu, event: KeyboardEvent): void {
  if (event.key !== 'Escape' && (event.target as Element).closest?.('.qzPopupMenu input, .qzPopupMenu select')) return;
  const level = menu.getOpenLevels().at(-1)!;
  const row = level.rows.querySelector<HTMLElement>(HOVER);
  if (row && menu.rowKeys.get(row)?.(event)) {
    qzEvent.consume(event);
    return;
  }
  if (!Object.hasOwn(keys, event.key)) {
    // Such as the shortcut that is read here: it does its work, after which the menu would be out of date.
    const isInside = (event.target as Element).closest?.('.qzPopupMenu');
    if (!isInside && !modifiers.includes(event.key)) menu.hideMenu();
    return;
  }
  const isDone = keys[event.key](menu, level, event);
  // Where the key leads nowhere, a menubar may have another menu. It never moves what is selected in the diagram.
  qzEvent.consume(event, true, isDone);
}
