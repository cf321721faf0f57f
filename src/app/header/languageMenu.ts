import { extend, feature } from '../../core/compose';
import type { MenuFactory } from '../../core/util/qzPopupMenu';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { App } from '../App/App';
import { createHeaderButton } from './panel';

const languageMenu = feature<App>()({
  /**
   * Adds a button for the menu "language" to the lower right of a container. Windows are in Russian and have no such
   * menu: the button is for plug-ins that bring it.
   */
  addLanguageMenu(elt: HTMLElement, addLabel = false, right = addLabel ? 24 : 22): HTMLElement | null {
    const menu = this.menus.get('language');
    if (!menu || !this.menubar) return null;
    const button = createHeaderButton('geLanguageButton');
    button.title = button.ariaLabel = qzResources.get('language');
    button.style.right = `${right}px`;
    const image = document.createElement('img');
    image.className = 'geAdaptiveAsset';
    image.src = Editor.globeImage;
    image.alt = '';
    button.append(...(addLabel ? [button.title] : []), image);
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
