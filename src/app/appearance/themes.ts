import { extend, feature } from '../../core/compose';
import { type Command, defineActions } from '../../editor/ui/Actions/defineActions';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import '../start/endpoints';
import { qzSettings } from '../start/qzSettings';

const isInline = urlParams.embedInline === '1';

declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** The theme in force. All that `Editor.themes` doesn't name have the classic window. */
    let currentTheme: string;
    /** Themes with another window: they differ in where menus, tools and panels stand. */
    let themes: string[];
  }
}
// Over another page, there is room for floating boxes only.
Editor.currentTheme = isInline ? 'sketch' : (uiTheme ?? '');
Editor.themes = ['simple', 'min', 'sketch'];

/** The other windows, and how to change from one to another, load when they are first needed. */
async function loadThemes(): Promise<void> {
  await import('../themes');
}

/** Loads what the first window of the page needs to be built besides the classic one. */
export function loadStartTheme(): Promise<unknown> | null {
  if (isInline) return Promise.all([loadThemes(), import('../embed/inline')]);
  return Editor.themes.includes(Editor.currentTheme) ? loadThemes() : null;
}

const themes = feature<EditorUi>()({
  isDefaultTheme(id: string): boolean {
    return !Editor.themes.includes(id);
  },

  /** Shows the window in another theme, now and from now on. */
  setCurrentTheme(value: string): void {
    if (this.themeSwitching) return;
    const { darkMode } = qzSettings.settings;
    qzSettings.setUi(value);
    // Naming a light theme would also choose the light colours.
    qzSettings.settings.darkMode = darkMode;
    qzSettings.save();
    loadThemes().then(
      () => this.doSetCurrentTheme(value),
      error => this.handleError(error),
    );
  },
});

type Themes = typeof themes;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Themes {}
}
extend(EditorUi, themes);

defineActions(({ ui }) => {
  const theme = (isSelected: () => boolean, getId: () => string): Command => ({
    isSelected,
    run: () => ui.setCurrentTheme(getId()),
  });
  const other = (id: string): Command =>
    theme(
      () => Editor.currentTheme === id,
      () => id,
    );
  return {
    classicTheme: theme(
      () => ui.isDefaultTheme(Editor.currentTheme),
      () => (Editor.isDarkMode() ? 'dark' : 'tessaly'),
    ),
    simpleTheme: other('simple'),
    minimalTheme: other('min'),
    sketchTheme: other('sketch'),
  };
});
