import globe from '@tabler/icons/outline/world.svg?raw';
import { extend, feature } from '../../core/compose';
import type { MenuFactory } from '../../core/util/qzPopupMenu';
import { qzResources } from '../../core/util/qzResources';
import { App } from '../App/App';
import { createHeaderButton } from './panel';

const languageMenu = feature<App>()({
  /**
   * Adds a button for the menu "language" to a container. This edition has texts for one language and no such menu: the
   * button is for plug-ins that bring it.
   */
  addLanguageMenu(elt: HTMLElement, addLabel = false): HTMLElement | null {
    const menu = this.menus.get('language');
    if (!menu || !this.menubar) return null;
    const button = createHeaderButton('geLanguageButton', globe);
    button.title = button.ariaLabel = qzResources.get('language');
    if (addLabel) button.prepend(button.title);
    const fill: MenuFactory = (popup, parent) => menu.funct(popup, parent);
    this.menubar.addMenuHandler(button, fill);
    elt.append(button);
    return button;
  },
});

type LanguageMenu = typeof languageMenu;
declare module '../App/App' {
  interface App extends LanguageMenu {}
}
extend(App, languageMenu);
