import { defineActions } from '../../editor/ui/Actions/defineActions';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import { AboutDialog } from '../dialogs/AboutDialog';
import { ShortcutsDialog } from '../dialogs/ShortcutsDialog';

defineActions(({ ui }) => ({
  'keyboardShortcuts...': () => ui.showDialog(new ShortcutsDialog(ui).container, 1100, null, true, true),
  'about...': () => ui.showDialog(new AboutDialog(ui).container, 320, null, true, true),
}));

defineMenus(() => ({
  help: [
    'keyboardShortcuts',
    'quickStart',
    'support',
    '-',
    'about',
    ...(urlParams.test === '1' ? ['-', '>testDevelop'] : []),
  ],
}));
