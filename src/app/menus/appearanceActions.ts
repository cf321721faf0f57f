/*
 * Defines the commands for light, dark and automatic colours, for inverted diagrams and for high
 * contrast. Each command reads its state from the application or the editor when asked and keeps
 * no copy, so menus stay right when something else changes the mode.
 */
import { DarkModeColorsWindow } from '../../editor/dialogs/DarkModeColorsWindow';
import { type Command, defineActions } from '../../editor/ui/Actions/defineActions';
import { Editor } from '../../editor/ui/Editor';
import type { App } from '../App/App';
import type { DarkMode } from '../appearance/darkMode';
import { getContrastSheet } from '../appearance/highContrast';
import { qzSettings } from '../start/qzSettings';

declare module '../App/App' {
  interface App {
    darkModeColorsWindow: DarkModeColorsWindow | null;
  }
}

/** The colours of the window. */
defineActions(({ ui }) => {
  const app = ui as App;
  // Automatic mode is asked first, as the window is also light or dark while it is on. Otherwise
  // either of the two dark states counts as dark.
  const getMode = (): DarkMode => (app.isAutoDarkMode(true) ? 'auto' : Editor.isDarkMode() || Editor.cssDarkMode);
  const mode = (value: DarkMode): Command => ({
    isSelected: () => getMode() === value,
    run: () => app.setAndPersistDarkMode(value),
  });

  return {
    autoMode: mode('auto'),
    lightMode: mode(false),
    darkMode: mode(true),

    /** Inverts diagrams with all their colours, also those that users have chosen for a light page. */
    improveContrast: {
      isSelected: () => Editor.enableCssDarkMode,
      run: () => app.setCssDarkModeEnabled(!Editor.enableCssDarkMode),
    },

    /** For colours in a diagram that look wrong on a dark page. */
    'darkModeColors...': {
      isAvailable: () => Editor.cssDarkMode,
      run: () => {
        // Built on first use and kept in the application afterwards. A page 1400 wide gives 880 as
        // the first number; later calls don't work it out again.
        app.darkModeColorsWindow ??= new DarkModeColorsWindow(app, document.body.offsetWidth - 520, 80, 240, 156);
        app.darkModeColorsWindow.window.setVisible(true);
      },
    },

    highContrast: getContrastSheet()
      ? {
          isSelected: () => app.isHighContrast(),
          run: () => {
            app.setHighContrast(!app.isHighContrast());
            // Read back after the switch, so that the settings store the state now in force.
            qzSettings.settings.highContrast = app.isHighContrast();
            qzSettings.save();
          },
        }
      : null,
  };
});
