import { qzResources } from '../../core/util/qzResources';
import type { Menubar } from '../../editor/ui/Menubar';
import type { MenuElement } from '../../editor/ui/Menus/items';

/** What stands in a theme's window instead of the menubar and the toolbar. Each theme makes its parts once. */
export interface ThemeParts {
  /** Holds the others. */
  wrapper: HTMLElement;
  mainMenu: HTMLElement;
  /** The buttons that insert shapes. */
  picker: HTMLElement;
  footer: HTMLElement;
  /** Where the state of the document is told, and where buttons of the page around the editor stand. */
  status: HTMLElement;
}

export function createGroup(className: string, ...content: (Node | null)[]): HTMLElement {
  const group = document.createElement('div');
  group.className = className;
  group.append(...content.filter(node => node !== null));
  return group;
}

/** A button that opens a registered menu. The arrow keys go from it to the other menus of its menubar. */
export function createMenuButton(
  menubar: Menubar,
  name: string,
  icon: string,
  { before = null, className = '' }: { before?: Node | null; className?: string } = {},
): MenuElement {
  const { menus } = menubar.editorUi;
  const menu = menus.get(name)!;
  const elt = menubar.addMenu('', (popup, parent) => menu.funct(popup, parent), before);
  elt.title = elt.ariaLabel = qzResources.get(name);
  elt.append(createGroup(`geSprite geSprite-${icon}`));
  menus.menuCreated(menu, elt, `geButton ${className}`);
  return elt;
}

/** The class of buttons that are named beside their icons. Narrow windows show only the icons. */
export const namedButton = 'geNamedButton';

export function createName(name: string): HTMLElement {
  const label = createGroup('geButtonName');
  label.textContent = name;
  return label;
}
