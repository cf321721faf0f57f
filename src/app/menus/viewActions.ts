/*
 * Defines commands that switch panels, tabs and other parts of the window, and that set the
 * language of the diagram. Most pair a check of the present state with a function that turns it
 * around, reading the state from the window or the settings each time. The choices for search and
 * the start screen are saved at once, while the language is only set on Graph.
 */
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../../editor/graph';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { Editor } from '../../editor/ui/Editor';
import { FilenameDialog } from '../../editor/ui/FilenameDialog';
import type { App } from '../App/App';
import { qzSettings } from '../start/qzSettings';

const SEARCH = 'search';

/** What the window shows beside the diagram. */
defineActions(({ ui, graph }) => {
  const app = ui as App;
  // The palette can be displayed inside a hidden panel, so both are checked: with the panel
  // closed, search counts as not shown, and running the command opens it.
  const isSearchShown = (): boolean =>
    app.isShapesPanelVisible() && app.sidebar?.palettes[SEARCH]?.[0].style.display !== 'none';

  return {
    search: {
      isSelected: isSearchShown,
      run: () => {
        // Read before showPalette, which changes the state that the check looks at.
        const isShown = !isSearchShown();
        app.sidebar?.showPalette(SEARCH, isShown);
        if (isShown) app.showSidebar();
        qzSettings.settings.search = isShown;
        qzSettings.save();
      },
    },
    scratchpad: isLocalStorage
      ? {
          isSelected: () => app.scratchpad !== null,
          run: () => {
            // Only switching on brings up the sidebar; switching off leaves it as it is.
            if (!app.scratchpad) app.showSidebar();
            app.toggleScratchpad();
          },
        }
      : null,
    addToScratchpad: {
      isAvailable: ({ hasSelection }) => hasSelection,
      run: event => app.addSelectionToScratchpad(event),
    },

    pageTabs: {
      isSelected: () => app.tabContainerHeight > 0,
      // A height of 0 means that the tabs are hidden, so this asks for the opposite of the present
      // state.
      run: () => app.setTabContainerVisible(app.tabContainerHeight === 0),
    },

    showStartScreen: {
      isSelected: () => qzSettings.getShowStartScreen(),
      run: () => {
        qzSettings.setShowStartScreen(!qzSettings.getShowStartScreen());
        qzSettings.save();
      },
    },

    /** For languages that the menu of languages doesn't list. */
    'languageCode...': () => {
      // " de " becomes "de" and turns translation on, while blank input becomes null and turns it
      // off. The refresh redraws the diagram with the new choice.
      const apply = (code: string): void => {
        Graph.diagramLanguage = code.trim() || null;
        Graph.translateDiagram = Graph.diagramLanguage !== null;
        graph.refresh();
      };
      const [ok, label] = [qzResources.get('ok'), qzResources.get('languageCode')];
      const dialog = new FilenameDialog(app, Graph.diagramLanguage ?? '', ok, apply, label);
      app.openDialog(dialog.container, { width: 340 });
      dialog.init();
    },

    clearDefaultStyle: {
      run: () => {
        app.clearDefaultStyle();
        if (Editor.sketchMode) app.setSketchMode?.(false);
      },
    },
  };
});
