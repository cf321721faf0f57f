import { extend, feature, wrap } from '../../core/compose';
import { qzEventObject } from '../../core/util/qzEventObject';
import { Sidebar } from '../../editor/sidebar';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { qzSettings } from '../start/qzSettings';

/** What the window shows, as the user left it. */
const preferences = feature<EditorUi>()({
  /** Shows or hides the titles of shapes in the sidebar. Fires "sidebarTitlesChanged". */
  setSidebarTitles(value: boolean, remember = false): void {
    const { sidebar } = this;
    if (!sidebar || sidebar.sidebarTitles === value) return;
    sidebar.sidebarTitles = value;
    sidebar.refresh();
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

wrap(
  EditorUi.prototype,
  'createUi',
  previous =>
    function () {
      const { sidebarTitles } = qzSettings.settings;
      if (sidebarTitles != null) Sidebar.prototype.sidebarTitles = sidebarTitles;
      const formatWidth = qzSettings.getFormatWidth();
      if (formatWidth >= 0) this.formatWidth = formatWidth;
      previous.call(this);
      this.addListener('formatWidthChanged', () => {
        qzSettings.setFormatWidth(this.formatWidth);
        qzSettings.save();
      });
      this.addListener('sketchModeChanged', () => this.refreshSidebar());
      this.addListener('darkModeChanged', () => {
        if (!Editor.enableCssDarkMode) this.refreshSidebar();
      });
    },
);
