import { defaults } from '../../../core/compose';
import { type MenuFactory, qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { qzResources } from '../../../core/util/qzResources';
import { makeTabStop } from '../../../core/util/tabStop';
import { dropDownImage } from '../../pictures';
import type { Action } from '../Action';
import type { EditorUi } from '../EditorUi';

/** A button or drop-down of the toolbar. Disabled ones ignore clicks. */
export type ToolbarItem = HTMLElement & { enabled: boolean; setEnabled(value: boolean): void };

interface EnabledSource {
  isEnabled(): boolean;
  addListener(name: string, listener: () => void): void;
}

/** Commands that open and close a part of the window. */
const panels = ['toggleShapes', 'format'];

/** The row of buttons and drop-downs below the menubar. While a label is edited it shows commands for its text. */
export class Toolbar {
  dropDownImage!: string;
  /** Backgrounds of toggles that are on and off; themes replace them. */
  selectedBackground!: string;
  unselectedBackground!: string;

  /** What stays in place when the toolbar shows other items. */
  staticElements: Element[] = [];
  /** The boxes of the items on show that tell the font and its size. */
  fontMenu: ToolbarItem | null = null;
  sizeMenu: ToolbarItem | null = null;
  /** The route and the shape of new edges. */
  edgeStyleMenu: ToolbarItem | null = null;
  edgeShapeMenu: ToolbarItem | null = null;
  zoomMenu: ToolbarItem | null = null;
  /** What tells the scale, in all bars of the window. */
  readonly zoomLabels: Element[] = [];
  /** Bold, italic and underline. */
  textToggles: (HTMLElement | null)[] = [];

  constructor(
    readonly editorUi: EditorUi,
    readonly container: HTMLElement,
  ) {
    makeTabStop(container, 'button');
    this.init();
  }

  /** Adds a button for each action, and a separator for each "-". Names without an action give null. */
  addItems(keys: string[], c?: HTMLElement | null, ignoreDisabled = false): (HTMLElement | null)[] {
    return keys.map(key =>
      key === '-' ? this.addSeparator(c) : this.addItem(`geSprite-${key.toLowerCase()}`, key, c, ignoreDisabled),
    );
  }

  addItem(sprite: string, key: string, c?: HTMLElement | null, ignoreDisabled = false): ToolbarItem | null {
    const action = this.editorUi.actions.get(key);
    if (!action) return null;
    const tooltip = action.shortcut ? `${action.label} (${action.shortcut})` : action.label;
    // Another layer may have put its own function into the action by the time of the click.
    const elt = this.addButton(sprite, tooltip, event => action.funct(event, event), c);
    if (!ignoreDisabled) this.followState(elt, action);
    if (panels.includes(key)) this.tellWhetherOpen(elt, action);
    return elt;
  }

  /** The panel is seen, but not heard of. */
  private tellWhetherOpen(elt: HTMLElement, panel: Action): void {
    const update = (): void => {
      elt.ariaExpanded = String(panel.isSelected());
    };
    elt.addEventListener('focus', update);
    elt.addEventListener('click', update);
  }

  addButton(
    sprite: string,
    tooltip: string | null,
    funct: (event: MouseEvent) => unknown,
    c: HTMLElement | null = this.container,
  ): ToolbarItem {
    const elt = this.createItem('geButton', tooltip);
    elt.append(this.createSprite(sprite));
    this.addClickHandler(elt, funct);
    (c ?? this.container).append(elt);
    return elt;
  }

  addSeparator(c: HTMLElement | null = this.container): HTMLElement {
    const elt = document.createElement('div');
    elt.className = 'geSeparator';
    (c ?? this.container).append(elt);
    return elt;
  }

  /** A drop-down with a menu that is registered under a name; null when there is none. */
  addMenu(
    label: string,
    tooltip: string | null,
    showLabels: boolean,
    name: string,
    c?: HTMLElement | null,
    showAll = false,
    ignoreState = false,
  ): ToolbarItem | null {
    const menu = this.editorUi.menus.get(name);
    if (!menu) return null;
    const elt = this.addMenuFunction(
      label,
      tooltip,
      showLabels,
      (popup, parent) => menu.funct(popup, parent),
      c,
      showAll,
    );
    if (!ignoreState) this.followState(elt, menu);
    return elt;
  }

  addMenuFunction(
    label: string,
    tooltip: string | null,
    showLabels: boolean,
    funct: MenuFactory,
    c: HTMLElement | null = this.container,
    showAll = false,
  ): ToolbarItem {
    const elt = this.createItem('geLabel', tooltip);
    elt.ariaHasPopup = 'menu';
    elt.append(this.createLabel(label));
    this.appendDropDownImageHtml(elt);
    this.addMenuHandler(elt, showLabels, funct, showAll);
    (c ?? this.container).append(elt);
    return elt;
  }

  /** A drop-down with the grid on which the size of a new table is chosen. */
  addTableDropDown(): ToolbarItem {
    const elt = this.addMenuFunction('', qzResources.get('table'), false, menu =>
      this.editorUi.menus.addInsertTableCellItem(menu),
    );
    this.addDropDownArrow(elt, 'geSprite-table', 40, 62, -2, 0, 32, -2);
    const insert = this.editorUi.menus.get('insert');
    if (insert) this.followState(elt, insert);
    return elt;
  }

  /** Makes a drop-down show a sprite instead of a label. */
  addDropDownArrow(
    menu: HTMLElement,
    sprite: string,
    width: number,
    atlasWidth: number,
    left?: number | null,
    top?: number | null,
    atlasDelta?: number | null,
    atlasLeft?: number | null,
  ): void {
    left ??= 0;
    top ??= 0;
    atlasDelta ??= 32;
    atlasLeft ??= 0;
    const { compactUi } = this.editorUi;
    const picture = this.createSprite(sprite);
    picture.style.marginLeft = `${compactUi ? left : atlasLeft}px`;
    picture.style.marginTop = `${top}px`;
    menu.style.width = `${compactUi ? width - 10 : atlasWidth - atlasDelta}px`;
    menu.replaceChildren(picture);
    this.appendDropDownImageHtml(menu);
  }

  appendDropDownImageHtml(elt: HTMLElement): void {
    const arrow = document.createElement('div');
    arrow.className = 'geDropDownArrow';
    arrow.style.mask = `url("${this.dropDownImage}") center / contain no-repeat`;
    elt.append(arrow);
  }

  setFontName(value: string): void {
    this.setBox(this.fontMenu, value, 'geFontName');
  }

  setFontSize(value: string | number): void {
    this.setBox(this.sizeMenu, value, 'geFontSize');
  }

  private setBox(elt: ToolbarItem | null, value: string | number, className: string): void {
    if (!elt || (elt.firstElementChild?.classList.contains(className) && elt.textContent === String(value))) return;
    const text = this.createLabel(String(value));
    text.classList.add(className);
    elt.replaceChildren(text);
    this.appendDropDownImageHtml(elt);
  }

  /** Shows whether what a button toggles is on. */
  setSelected(elt: HTMLElement | null, value: boolean): void {
    if (!elt) return;
    elt.ariaPressed = String(value);
    elt.style.background = value ? this.selectedBackground : this.unselectedBackground;
  }

  private createItem(className: string, tooltip: string | null): ToolbarItem {
    const elt = document.createElement('button') as HTMLElement as ToolbarItem;
    elt.setAttribute('type', 'button');
    elt.className = className;
    // A picture has its name from there, while a text is one: it tells the scale, the font or the page.
    if (tooltip) elt.title = tooltip;
    elt.enabled = true;
    elt.setEnabled = value => {
      elt.enabled = value;
      elt.classList.toggle('qzDisabled', !value);
      elt.ariaDisabled = String(!value);
    };
    return elt;
  }

  private createLabel(text: string): HTMLElement {
    const label = document.createElement('div');
    label.className = 'geLabelText';
    label.textContent = text;
    return label;
  }

  private createSprite(sprite: string): HTMLElement {
    const picture = document.createElement('div');
    picture.className = `geSprite ${sprite}`;
    return picture;
  }

  private followState(elt: ToolbarItem, source: EnabledSource): void {
    const update = (): void => elt.setEnabled(source.isEnabled());
    source.addListener('stateChanged', update);
    update();
  }

  addClickHandler(elt: HTMLElement, funct: (event: MouseEvent) => unknown): void {
    // The label that is edited keeps the keyboard, or gets it back from a field of the format panel.
    elt.addEventListener('mousedown', event => {
      event.preventDefault();
      this.editorUi.format?.returnToText();
    });
    elt.addEventListener('click', event => {
      event.preventDefault();
      event.stopPropagation();
      if ((elt as ToolbarItem).enabled === false) return;
      try {
        funct(event);
      } catch (error) {
        this.editorUi.handleError(error);
      }
    });
  }

  /** Opens a menu below the element. A press on the element of an open menu closes it. */
  addMenuHandler(elt: HTMLElement, showLabels: boolean, funct: MenuFactory, showAll = false): void {
    let show = true;
    elt.addEventListener('pointerdown', () => {
      show = this.editorUi.currentMenuElt !== elt;
    });
    this.addClickHandler(elt, event => {
      if (show) this.openMenu(elt, showLabels, funct, showAll, event);
      show = true;
    });
  }

  private openMenu(
    elt: HTMLElement,
    showLabels: boolean,
    funct: MenuFactory,
    showAll: boolean,
    event: MouseEvent,
  ): void {
    const { editorUi } = this;
    editorUi.editor.graph.popupMenuHandler.hideMenu();
    const menu = new qzPopupMenu(funct);
    menu.div.classList.add('geToolbarMenu');
    menu.smartSeparators = true;
    menu.showDisabled = showAll;
    menu.labels = showLabels;
    menu.autoExpand = true;
    menu.hideMenu = () => {
      qzPopupMenu.prototype.hideMenu.call(menu);
      if (editorUi.currentMenu === menu) editorUi.resetCurrentMenu();
      menu.destroy();
    };
    const { left, bottom } = elt.getBoundingClientRect();
    menu.popup(left + window.scrollX, bottom + window.scrollY, null, event);
    // Room for the scroll bar beside the icons
    if (!showLabels && menu.div.scrollHeight > menu.div.clientHeight) menu.div.style.width = '40px';
    editorUi.setCurrentMenu(menu, elt);
  }

  hideMenu(): void {
    this.editorUi.hideCurrentMenu();
  }

  destroy(): void {
    this.hideMenu();
  }
}

defaults(Toolbar, {
  dropDownImage,
  selectedBackground: 'var(--ui-selected)',
  unselectedBackground: '',
});
