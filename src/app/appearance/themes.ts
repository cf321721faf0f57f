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

/** How long the window fades, in milliseconds. */
const FADE = 150;

/** Where the diagram is on the screen. */
interface ScrollState {
  x: number;
  y: number;
  tx: number;
  ty: number;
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
    this.doSetCurrentTheme(value);
  },

  /**
   * Changes the window to another theme while it fades out and in again, and calls `post` at the end. False when that
   * theme looks the same, so that nothing happens. While a change is under way, others are ignored.
   */
  doSetCurrentTheme(value: string, delay?: number | null, post?: () => void): boolean {
    delay ??= FADE;
    const former = Editor.currentTheme;
    const isSame = value === former || (this.isDefaultTheme(value) && this.isDefaultTheme(former));
    if (this.themeSwitching) return !isSame;
    Editor.currentTheme = value;
    if (isSame) return false;
    this.themeSwitching = true;
    const giveUp = (error: unknown): void => {
      Editor.currentTheme = former;
      this.handleError(error);
    };
    const change = (): Promise<void> => this.fadeToTheme(value, delay).then(post, error => this.handleError(error));
    loadThemes()
      .then(change, giveUp)
      .finally(() => {
        this.themeSwitching = false;
      });
    return true;
  },

  saveScrollState(): ScrollState {
    const { diagramContainer: area, editor } = this;
    const { x, y } = area.getBoundingClientRect();
    const { translate } = editor.graph.view;
    return { x: area.scrollLeft - x, y: area.scrollTop - y, tx: translate.x, ty: translate.y };
  },

  /** Shows the diagram at the same place of the screen, although the canvas has another place and size. */
  restoreScrollState({ x, y, tx, ty }: ScrollState): void {
    const { diagramContainer: area, editor } = this;
    const place = area.getBoundingClientRect();
    const { translate, scale } = editor.graph.view;
    area.scrollTo(x + place.x + (translate.x - tx) * scale, y + place.y + (translate.y - ty) * scale);
  },
});

type Themes = typeof themes;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Themes {
    themeSwitching: boolean;
  }
}
extend(EditorUi, themes);
EditorUi.prototype.themeSwitching = false;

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
