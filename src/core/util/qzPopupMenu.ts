import { defaults } from '../compose';
import { handleMenuKey, isByKeys, markFirstRow } from './menuKeys';
import { qzEvent } from './qzEvent';
import { qzEventObject } from './qzEventObject';
import { qzEventSource } from './qzEventSource';
import { qzUtils } from './qzUtils';

type ItemFunction = (event: any) => void;
/** A row of the menu, or nothing for the menu itself. */
type ParentItem = HTMLElement | qzPopupMenu | null | undefined;

/** Fills a menu; `parent` is handed on to `addItem`. The context menu gets a cell there. */
export type MenuFactory = (menu: qzPopupMenu, parent?: any, event?: any) => void;

/** The menu itself or one of its submenus. */
export interface MenuLevel {
  div: HTMLElement;
  rows: HTMLElement;
  /** The row whose submenu is open. */
  openRow: HTMLElement | null;
  /** A separator that waits for the next item. */
  isSeparated: boolean;
}

/** Pause before a submenu opens or gives way to another, so that the pointer can cross other rows to reach it. */
const SUBMENU_DELAY = 150;

const createLevel = (className: string, zIndex: number): MenuLevel => {
  const div = document.createElement('div');
  div.className = className;
  div.role = 'menu';
  div.style.zIndex = String(zIndex);
  const table = document.createElement('table');
  const rows = document.createElement('tbody');
  table.role = rows.role = 'none';
  table.append(rows);
  div.append(table);
  // The text that is edited keeps its selection
  div.addEventListener('mousedown', event => {
    if (!(event.target as Element).closest('input, textarea, select')) event.preventDefault();
  });
  div.addEventListener('contextmenu', event => event.preventDefault());
  return { div, rows, openRow: null, isSeparated: false };
};

/** A menu that floats above the page. It is filled each time that it is shown. */
export class qzPopupMenu extends qzEventSource {
  factoryMethod: MenuFactory | null;
  div!: HTMLElement;
  zIndex!: number;
  enabled!: boolean;
  /** Separators only stand between items. */
  smartSeparators!: boolean;
  /** For whoever fills the menu: disabled items are greyed instead of left out. */
  showDisabled!: boolean;
  /** Submenus open when the pointer rests on their item. */
  autoExpand!: boolean;
  /** Without them, the menu only has icons. */
  labels!: boolean;
  /** For whoever fills the menu: shortcuts are shown as tooltips. */
  hideShortcuts!: boolean;
  itemCount!: number;

  protected root: MenuLevel | null = null;
  private submenus = new Map<HTMLElement, MenuLevel>();
  /** Rows with a choice of their own get the keys first, and tell whether they have used them. */
  readonly rowKeys = new Map<HTMLElement, (event: KeyboardEvent) => boolean>();
  /** What the enabled rows do. */
  private readonly actions = new Map<HTMLElement, ItemFunction | null>();
  private readonly onKeyDown = (event: KeyboardEvent): void => handleMenuKey(this, event);
  /** Whoever zooms the page to read the menu goes on in it. */
  private readonly onResize = (): void => {
    if (this.root) this.hideSubmenu(this.root);
    qzUtils.fit(this.div);
    const focused = document.activeElement;
    if (this.div.contains(focused)) focused!.scrollIntoView({ block: 'nearest' });
  };
  private pressedRow: HTMLElement | null = null;
  private thread: number | null = null;
  /** What had the keyboard before the menu. */
  private opener: HTMLElement | null = null;

  constructor(factoryMethod?: MenuFactory | null) {
    super();
    this.factoryMethod = factoryMethod ?? null;
    if (factoryMethod) this.init();
  }

  init(): void {
    this.root = createLevel('qzPopupMenu', this.zIndex);
    this.div = this.root.div;
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    this.enabled = value;
  }

  /** Adds a row with an icon, a label and room for a shortcut. */
  addItem(
    title: string | null,
    image?: string | null,
    funct?: ItemFunction | null,
    parent?: ParentItem,
    iconCls?: string | null,
    enabled: boolean | null = true,
  ): HTMLTableRowElement {
    const level = this.getLevel(parent);
    if (level.isSeparated && level.rows.childElementCount > 0) this.appendSeparator(level);
    level.isSeparated = false;
    this.itemCount++;

    const row = document.createElement('tr');
    row.className = 'qzPopupMenuItem';
    row.role = 'menuitem';
    row.tabIndex = -1;
    const icon = row.insertCell();
    const label = row.insertCell();
    const shortcut = row.insertCell();
    icon.className = 'qzPopupMenuIcon';
    label.className = shortcut.className = 'qzPopupMenuItem';
    for (const cell of row.cells) cell.role = 'none';
    if (image) {
      const img = document.createElement('img');
      img.src = image;
      img.alt = '';
      icon.append(img);
    } else if (iconCls) {
      const sprite = document.createElement('div');
      sprite.className = iconCls;
      icon.append(sprite);
    }
    qzUtils.write(label, title ?? '');
    if (!this.labels) {
      label.hidden = shortcut.hidden = true;
      row.title = title ?? '';
    }
    level.rows.append(row);

    if (enabled === false) this.grey(row);
    else this.installListeners(level, row, funct ?? null);
    return row;
  }

  private installListeners(level: MenuLevel, row: HTMLElement, funct: ItemFunction | null): void {
    this.actions.set(row, funct);
    const mark = (event: PointerEvent): void => {
      this.setHover(level, row);
      // A finger that touches an item presses it too
      if (this.autoExpand && qzEvent.isMouseEvent(event)) this.schedule(() => this.expand(level, row));
    };
    // A menu that opens below a resting pointer is entered without a move: whoever uses its keys goes on where he is
    row.addEventListener('pointerenter', () => row.addEventListener('pointermove', mark, { once: true }));
    row.addEventListener('pointerleave', () => {
      if (level.openRow !== row) row.classList.remove('qzPopupMenuItemHover');
    });
    row.addEventListener('pointerdown', event => {
      this.pressedRow = row;
      this.setHover(level, row);
      this.schedule(null);
      this.expand(level, row);
      // The page closes menus when it is pressed
      event.stopPropagation();
    });
    row.addEventListener('pointerup', event => {
      const isChosen = this.pressedRow === row;
      this.pressedRow = null;
      event.stopPropagation();
      if (isChosen) this.choose(row, event);
    });
    qzEvent.keepTap(row);
  }

  /** Closes the menu and does what the row is for. */
  choose(row: HTMLElement, event: Event): void {
    const funct = this.actions.get(row);
    if (!funct || this.submenus.has(row)) return;
    this.hideMenu();
    funct(event);
    this.fireEvent(new qzEventObject('chosen'));
  }

  /** The rows of a level that can be chosen. */
  getChoices({ rows }: MenuLevel): HTMLElement[] {
    return [...rows.children].filter(row => this.actions.has(row as HTMLElement)) as HTMLElement[];
  }

  /** The menu and its open submenus, the deepest last. */
  getOpenLevels(): MenuLevel[] {
    const levels: MenuLevel[] = [];
    for (let level = this.root; level; level = level.openRow && this.submenus.get(level.openRow)!) levels.push(level);
    return levels;
  }

  /** Greys an item whose submenu has nothing to choose. */
  greyEmptyChoice(row: HTMLElement): void {
    const submenu = this.submenus.get(row);
    if (!submenu || this.getChoices(submenu).length > 0) return;
    this.submenus.delete(row);
    this.actions.delete(row);
    row.ariaHasPopup = row.ariaExpanded = null;
    this.grey(row);
  }

  private grey(row: HTMLElement): void {
    row.classList.add('qzDisabled');
    row.ariaDisabled = 'true';
  }

  setHover(level: MenuLevel, row: HTMLElement): void {
    for (const other of level.rows.querySelectorAll('.qzPopupMenuItemHover')) {
      if (other !== level.openRow) other.classList.remove('qzPopupMenuItemHover');
    }
    row.classList.add('qzPopupMenuItemHover');
  }

  private schedule(work: (() => void) | null): void {
    if (this.thread !== null) window.clearTimeout(this.thread);
    this.thread = work && window.setTimeout(work, SUBMENU_DELAY);
  }

  private getLevel(parent: ParentItem): MenuLevel {
    if (!(parent instanceof HTMLElement)) return this.root!;
    let level = this.submenus.get(parent);
    if (!level) {
      level = createLevel(this.div.className, this.zIndex + 1);
      this.submenus.set(parent, level);
      parent.classList.add('qzPopupMenuParent');
      parent.ariaHasPopup = 'menu';
      parent.ariaExpanded = 'false';
    }
    return level;
  }

  addSeparator(parent?: ParentItem, force = false): void {
    const level = this.getLevel(parent);
    if (this.smartSeparators && !force) level.isSeparated = true;
    else this.appendSeparator(level);
  }

  private appendSeparator(level: MenuLevel): void {
    const row = document.createElement('tr');
    row.className = 'qzPopupMenuSeparator';
    row.role = 'separator';
    const cell = row.insertCell();
    cell.colSpan = 3;
    const line = document.createElement('hr');
    cell.role = line.role = 'none';
    cell.append(line);
    level.rows.append(row);
  }

  /** Marks an item as switched on. The image is drawn in the colour of the text. */
  addCheckmark(item: HTMLElement, image: string): void {
    item.role = 'menuitemcheckbox';
    item.ariaChecked = 'true';
    const mark = document.createElement('div');
    mark.className = 'qzPopupMenuCheck';
    mark.style.setProperty('mask-image', `url("${image.replace(/["\\]/g, '\\$&')}")`);
    item.firstElementChild!.replaceChildren(mark);
  }

  /** Opens the submenu of a row, or just closes that of another one. */
  expand(level: MenuLevel, row: HTMLElement): void {
    if (level.openRow === row) return;
    this.hideSubmenu(level);
    const submenu = this.submenus.get(row);
    if (!submenu || !row.isConnected) return;
    level.openRow = row;
    row.classList.add('qzPopupMenuItemHover');
    row.ariaExpanded = 'true';

    const { div } = submenu;
    div.ariaLabel = row.textContent;
    div.style.left = div.style.top = '0';
    document.body.append(div);
    const item = row.getBoundingClientRect();
    const content = submenu.rows.getBoundingClientRect();
    const frame = div.getBoundingClientRect();
    const { x, y } = qzUtils.getDocumentScrollOrigin(document);
    const isRoomRight = item.right + frame.width <= document.documentElement.clientWidth;
    const left = isRoomRight ? item.right : Math.max(0, item.left - frame.width);
    // The first item lies beside the one that it belongs to
    div.style.left = `${left + x}px`;
    div.style.top = `${item.top - (content.top - frame.top) + y}px`;
    qzUtils.fit(div);
  }

  hideSubmenu(level: MenuLevel): void {
    const row = level.openRow;
    if (!row) return;
    level.openRow = null;
    row.classList.remove('qzPopupMenuItemHover');
    row.ariaExpanded = 'false';
    const submenu = this.submenus.get(row)!;
    this.hideSubmenu(submenu);
    if (submenu.div.contains(document.activeElement)) row.focus({ preventScroll: true });
    submenu.div.remove();
  }

  /** Fills the menu anew and shows it at a position on the page. An empty menu doesn't show. */
  popup(x: number, y: number, cell?: any, event?: any): void {
    if (!this.root || !this.factoryMethod) return;
    this.clear();
    this.div.style.left = `${x}px`;
    this.div.style.top = `${y}px`;
    this.factoryMethod(this, cell, event);
    if (this.itemCount === 0) return;
    this.showMenu();
    qzUtils.fit(this.div);
    if (isByKeys(event)) markFirstRow(this);
    this.fireEvent(new qzEventObject(qzEvent.SHOW));
  }

  private clear(): void {
    this.schedule(null);
    if (this.root) {
      this.hideSubmenu(this.root);
      this.root.rows.replaceChildren();
      this.root.isSeparated = false;
    }
    this.submenus.clear();
    this.actions.clear();
    this.rowKeys.clear();
    this.itemCount = 0;
  }

  isMenuShowing(): boolean {
    return this.div?.isConnected === true;
  }

  showMenu(): void {
    this.opener = document.activeElement as HTMLElement | null;
    document.body.append(this.div);
    document.addEventListener('keydown', this.onKeyDown, true);
    window.addEventListener('resize', this.onResize);
  }

  private removeListeners(): void {
    document.removeEventListener('keydown', this.onKeyDown, true);
    window.removeEventListener('resize', this.onResize);
  }

  hideMenu(): void {
    this.schedule(null);
    this.removeListeners();
    if (!this.root) return;
    this.hideSubmenu(this.root);
    if (!this.div.isConnected) return;
    if (this.div.contains(document.activeElement)) this.opener?.focus({ preventScroll: true });
    this.div.remove();
    this.fireEvent(new qzEventObject(qzEvent.HIDE));
  }

  destroy(): void {
    this.removeListeners();
    this.clear();
    this.div?.remove();
    this.root = null;
  }
}

defaults(qzPopupMenu, {
  zIndex: 10006,
  enabled: true,
  smartSeparators: false,
  showDisabled: false,
  autoExpand: false,
  labels: true,
  hideShortcuts: false,
  itemCount: 0,
});
