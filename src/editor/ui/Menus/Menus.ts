import type { EditorUi } from '../EditorUi';
import type { Menu } from './Menu';

/** All menus of a window by name. Later layers add menus or replace them by registering them again. */
export class Menus {
  menus: Record<string, Menu> = Object.create(null);

  constructor(readonly editorUi: EditorUi) {
    this.init();
  }

  /** Registers the editor's menus; each family of menus wraps it in a file of its own. */
  init(): void {}

  put(name: string, menu: Menu): Menu {
    this.menus[name] = menu;
    return menu;
  }

  get(name: string): Menu | undefined {
    return this.menus[name];
  }
}
