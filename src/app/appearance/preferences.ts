/*
 * Connects options of the window with the stored settings in both directions. The wrapped
 * `createUi` puts stored values in place before the window is built and listens to the event of
 * each remembered option, at which the current value is read and saved. The page format is fetched
 * later, when a graph asks for its initial one, and the visibility of the page tabs is saved by
 * the method that changes it. Changes of theme, sketch mode or colours also redraw the sidebar.
 */
import { extend, feature, wrap } from '../../core/compose';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { qzEventSource } from '../../core/util/qzEventSource';
import { qzRectangle } from '../../core/util/qzRectangle';
import { ColorDialog } from '../../editor/dialogs/ColorDialog';
import { Graph } from '../../editor/graph';
import { Sidebar } from '../../editor/sidebar';
import { Editor } from '../../editor/ui/Editor';
import '../../editor/pages';
import { EditorUi } from '../../editor/ui/EditorUi';
import { qzSettings } from '../start/qzSettings';

/** What the window shows, as the user left it. */
const preferences = feature<EditorUi>()({
  /** Shows or hides the titles of shapes in the sidebar. Fires "sidebarTitlesChanged". */
  setSidebarTitles(value: boolean, remember = false): void {
    const { sidebar } = this;
    // Without a sidebar, or when the value is already in force, nothing is redrawn, saved or
    // fired.
    if (!sidebar || sidebar.sidebarTitles === value) return;
    sidebar.sidebarTitles = value;
    sidebar.refresh();
    // Without `remember`, the change isn't written to the settings.
    if (remember) {
      qzSettings.settings.sidebarTitles = value;
      qzSettings.save();
    }
    this.fireEvent(new qzEventObject('sidebarTitlesChanged'));
  },

  /** Shapes in the sidebar have the colours and the drawing style of the diagram. */
  refreshSidebar(): void {
    this.sidebar?.refresh();
    this.restoreOpenLibraries();
  },
});

type Preferences = typeof preferences;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Preferences {}
}
extend(EditorUi, preferences);

/** A setting that follows an option of the window, and gives it back at the next start. */
interface RememberedOption {
  source: (ui: EditorUi) => qzEventSource;
  event: string;
  read: (ui: EditorUi) => unknown;
  /** Not for what is asked for where it is needed. */
  restore?: (ui: EditorUi, value: any) => void;
}

/**
 * Each key is also the name of the setting. `pageFormat` has no `restore`, since
 * `getInitialPageFormat` reads it.
 */
const rememberedOptions: Record<string, RememberedOption> = {
  autosave: {
    source: ui => ui.editor,
    event: 'autosaveChanged',
    read: ui => ui.editor.autosave,
    restore: (ui, value) => {
      ui.editor.autosave = value;
    },
  },
  unit: {
    source: ui => ui.editor.graph.view,
    event: 'unitChanged',
    read: ui => ui.editor.graph.view.unit,
    restore: (ui, value) => {
      ui.editor.graph.view.unit = value;
    },
  },
  pageFormat: {
    source: ui => ui,
    event: 'pageFormatChanged',
    read: ui => ui.editor.graph.pageFormat,
  },
  createTarget: {
    source: ui => ui,
    event: 'copyConnectChanged',
    read: ui => ui.editor.graph.connectionHandler.createTarget,
    restore: (ui, value) => ui.editor.graph.connectionHandler.setCreateTarget(value),
  },
  animations: {
    source: ui => ui,
    event: 'animationsChanged',
    read: ui => ui.allowAnimation,
    restore: (ui, value) => {
      ui.allowAnimation = value;
    },
  },
  customFonts: {
    source: ui => ui,
    event: 'customFontsChanged',
    read: ui => ui.menus.customFonts,
    restore: (ui, value) => {
      // A copy, so that the menus don't start out sharing the array of the settings.
      ui.menus.customFonts = [...value];
    },
  },
  recentColors: {
    source: ui => ui,
    event: 'recentColorsChanged',
    read: () => ColorDialog.recentColors,
    restore: (_ui, value) => {
      // The list belongs to the dialog class, so it is the same for all windows of the page.
      // Entries become text whatever type was stored.
      ColorDialog.recentColors = value.map(String);
    },
  },
  formatWidth: {
    source: ui => ui,
    event: 'formatWidthChanged',
    read: ui => ui.formatWidth,
    restore: (ui, value) => {
      // Zero is a valid width; a negative number is dropped and the width stays as it was.
      if (value >= 0) ui.formatWidth = value;
    },
  },
};

wrap(
  Graph.prototype,
  'getInitialPageFormat',
  previous =>
    function () {
      // A missing format leaves both sizes undefined, which fails the comparison just as 0 does.
      // So 850 by 1100 gives a rectangle of that size, while 850 by 0 falls back to the former
      // method, as does a graph with a `defaultPageFormat`.
      const { width, height } = qzSettings.settings?.pageFormat ?? {};
      return this.defaultPageFormat || !(width > 0 && height > 0)
        ? previous.call(this)
        : new qzRectangle(0, 0, width, height);
    },
);

wrap(
  EditorUi.prototype,
  'createUi',
  previous =>
    function () {
      const { settings } = qzSettings;
      // Set on the prototype before the former `createUi` runs, so a sidebar built after this has
      // the value from its first drawing on.
      if (settings.sidebarTitles != null) Sidebar.prototype.sidebarTitles = settings.sidebarTitles;
      for (const [name, { source, event, read, restore }] of Object.entries(rememberedOptions)) {
        // Only null and undefined count as not stored; false and 0 are restored. The listener is
        // added afterwards, so an event fired by restoring this option doesn't save it again.
        if (settings[name] != null) restore?.(this, settings[name]);
        source(this).addListener(event, () => {
          // Other windows may have written settings, which are then read anew.
          qzSettings.settings[name] = read(this);
          qzSettings.save();
        });
      }
      // Has to come before the window is built. A missing setting leaves the height alone.
      if (settings.pages === false) this.tabContainerHeight = 0;
      previous.call(this);
      // Added after the window is built, so changes during that time don't redraw the sidebar.
      for (const name of ['sketchModeChanged', 'currentThemeChanged']) {
        this.addListener(name, () => this.refreshSidebar());
      }
      this.addListener('darkModeChanged', () => {
        if (!Editor.enableCssDarkMode) this.refreshSidebar();
      });
    },
);

wrap(
  EditorUi.prototype,
  'setTabContainerVisible',
  previous =>
    function (visible) {
      previous.call(this, visible);
      qzSettings.settings.pages = visible;
      qzSettings.save();
    },
);
