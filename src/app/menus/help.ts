/*
 * Registers the two dialogs of the help menu and lists that menu's entries, some of which are
 * commands defined elsewhere.
 */
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import { AboutDialog } from '../dialogs/AboutDialog';
import { ShortcutsDialog } from '../dialogs/ShortcutsDialog';

defineActions(({ ui }) => ({
  'keyboardShortcuts...': () => ui.openDialog(new ShortcutsDialog(ui).container, { width: 1252 }),
  'about...': () => ui.openDialog(new AboutDialog(ui).container, { width: 320 }),
}));

/** For those who work on the program. */
const developerTools = [
  ...['-', 'desktopResetZoom', 'desktopZoomIn', 'desktopZoomOut', '-', 'openDevTools'],
  ...['-', '>testDevelop'],
];

// The developer tools need test=1 in the address; otherwise the empty list leaves "about" as the
// last entry.
defineMenus(() => ({
  help: ['keyboardShortcuts', 'quickStart', 'support', '-', 'about', ...(urlParams.test === '1' ? developerTools : [])],
}));
