/*
 * Builds a bar of four groups in a row: menus, insert buttons, commands with the zoom menu, and
 * status. One menubar serves the menus, the two added buttons and the insert menu.
 */
import type { EditorUi } from '../../editor/ui/EditorUi';
import { createGroup, createMenuButton, type ThemeParts } from './parts';
import { fillPicker } from './picker';

/** One row with the menus and what is needed most. Narrow windows have one button for all menus. */
export function createSimpleBar(ui: EditorUi): ThemeParts {
  const toolbar = ui.toolbar!;
  const mainMenu = createGroup('geMenubar geMainMenu');
  const menubar = ui.menus.createMenubar(mainMenu);
  // Taken before buttons are added, so both get the same neighbour and the panels button precedes
  // the main one. Without menus it is undefined, which defaults to null.
  const [before] = mainMenu.children;
  createMenuButton(menubar, 'viewPanels', 'viewpanels', { before });
  createMenuButton(menubar, 'diagram', 'mainmenu', { before, className: 'geAllMenus' });
  const picker = createGroup('gePicker');
  fillPicker(menubar, picker, ['insertText', 'insertEdge', 'insertFreehand'], false);
  const footer = createGroup('geFooterMenu');
  toolbar.addItems(['undo', 'redo', 'delete'], footer);
  toolbar.addSeparator(footer);
  toolbar.addZoomMenu(footer);
  const status = createGroup('geThemeStatus');
  const wrapper = createGroup('geThemeBar', mainMenu, picker, footer, status);
  return { wrapper, mainMenu, picker, footer, status };
}
