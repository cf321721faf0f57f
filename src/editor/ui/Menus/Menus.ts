import { defaults } from '../../../core/compose';
import type { EditorUi } from '../EditorUi';
import type { Menu } from './Menu';

/** A font by its name, or one that is loaded from an address. */
type DefaultFont = string | { fontFamily: string; fontUrl: string };

/** A font that the user has added. Without an address, the system has it. */
export interface CustomFont {
  name: string;
  url?: string | null;
}

/** All menus of a window by name. Later layers add menus or replace them by registering them again. */
export class Menus {
  menus: Record<string, Menu> = Object.create(null);

  /** What stands in the menubar, in this order. Names without a menu are left out. */
  defaultMenuItems!: string[];
  defaultFonts!: DefaultFont[];
  defaultFont!: string;
  defaultFontSize!: number;
  /** What the user has entered, to be offered again. */
  customFonts: CustomFont[] = [];
  customFontSizes: number[] = [];
  /** While a menu of the menubar is open, the pointer opens the others by passing over them. */
  autoPopup!: boolean;

  /** The dialog that last asked for a colour of cells. */
  colorDialog: any = null;
  /** Floating windows that commands have opened. */
  tagsWindow: any = null;
  findWindow: any = null;
  findReplaceWindow: any = null;

  constructor(readonly editorUi: EditorUi) {
    this.init();
  }

  /** Registers the editor's menus; each family of menus adds its own, see `defineMenus`. */
  init(): void {}

  put(name: string, menu: Menu): Menu {
    this.menus[name] = menu;
    return menu;
  }

  get(name: string): Menu | undefined {
    return this.menus[name];
  }
}

defaults(Menus, {
  defaultMenuItems: ['file', 'edit', 'view', 'arrange', 'extras', 'help'],
  defaultFonts: [
    'Helvetica',
    'Arial',
    'Verdana',
    'Tahoma',
    'Trebuchet MS',
    'Segoe UI',
    'Roboto',
    'Georgia',
    'Garamond',
    'Times New Roman',
    'Courier New',
  ],
  defaultFont: 'Helvetica',
  defaultFontSize: 12,
  autoPopup: true,
});
