import { extend, feature } from '../../core/compose';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzRectangle } from '../../core/util/qzRectangle';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { createMinimalBar } from './minimalBar';
import type { ThemeParts } from './parts';
import { createSimpleBar } from './simpleBar';
import { createSketchBoxes } from './sketchBoxes';

const createParts: Record<string, (ui: EditorUi) => ThemeParts> = {
  simple: createSimpleBar,
  min: createMinimalBar,
  sketch: createSketchBoxes,
};
/** Themes whose canvas has the whole width, with the panels in windows over it. */
const isFloating = (theme: string): boolean => theme === 'sketch' || (theme === 'min' && EditorUi.windowed);
/** Themes that start with an empty canvas, without grid and pages. */
const freeThemes = ['simple', 'sketch'];

const switching = feature<EditorUi>()({
  async fadeToTheme(value: string, delay: number): Promise<void> {
    const { editor, container } = this;
    const duration = this.allowAnimation ? delay : 0;
    const fade = (opacity: number[]): Animation | null =>
      duration ? container.animate({ opacity }, { duration, fill: 'both', easing: 'ease-in-out' }) : null;
    const leaving = fade([1, 0]);
    await leaving?.finished;
    try {
      const goOnTyping = editor.graph.cellEditor.rememberEdit();
      editor.graph.stopEditing(false);
      const position = this.saveScrollState();
      this.switchTheme(value);
      this.fireEvent(new qzEventObject('currentThemeChanged'));
      editor.fireEvent(new qzEventObject('statusChanged'));
      editor.graph.refreshLook();
      this.restoreScrollState(position);
      goOnTyping();
    } finally {
      const coming = fade([0, 1]);
      leaving?.cancel();
      await coming?.finished;
      coming?.cancel();
    }
  },

  /** Rebuilds the window around the canvas. Panels that are open stay open. */
  switchTheme(value: string): void {
    const [hasFormat, hasShapes] = [this.isFormatPanelVisible(), this.isShapesPanelVisible()];
    this.hideCurrentMenu();
    this.hideShapePicker();
    this.updateDefaultStyles();
    this.switchThemeConstants(value);
    this.showThemeParts(value);
    this.floatPanels(isFloating(value));
    this.toggleFormatPanel(hasFormat);
    this.toggleShapesPanel(hasShapes);
    this.refresh();
  },

  /** Puts the bars of a theme into the window, and the status of the document into them. */
  showThemeParts(value: string): void {
    this.themeParts?.wrapper.remove();
    const create = Object.hasOwn(createParts, value) ? createParts[value] : null;
    this.madeThemeParts ??= {};
    if (create) this.madeThemeParts[value] ??= create(this);
    const parts = this.madeThemeParts[value] ?? null;
    this.themeParts = parts;
    this.buttonContainer = parts?.status.parentElement ?? null;
    this.sketchPickerMenuElt = parts?.picker ?? null;
    if (parts) this.container.dataset.theme = value;
    else delete this.container.dataset.theme;
    // Tab leads from it to the panels and the canvas.
    if (parts) this.container.prepend(parts.wrapper);
    (parts?.status ?? this.menubar!.container).append(this.statusContainer!);
    if (this.format) this.format.showCloseButton = !isFloating(value);
  },

  /** What new diagrams start with, and what commands do in this theme. */
  switchThemeConstants(value: string): void {
    const { graph } = this.editor;
    const { defaultEdgeLength, defaultGridEnabled, defaultPageVisible } = Graph.prototype;
    const isFree = freeThemes.includes(value);
    this.menus.autoPopup = !isFree;
    Editor.fitWindowBorders = isFree ? new qzRectangle(60, 30, 30, 30) : null;
    graph.defaultEdgeLength = isFree && !Editor.config?.defaultEdgeLength ? 120 : defaultEdgeLength;
    graph.defaultGridEnabled = defaultGridEnabled && (!isFree || urlParams.grid !== undefined);
    graph.defaultPageVisible = defaultPageVisible && (!isFree || urlParams.pv !== undefined);
  },
});

type Switching = typeof switching;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Switching {
    /** What the theme in force shows instead of the menubar and the toolbar; null in the classic window. */
    themeParts: ThemeParts | null;
    /** What the window has built for its themes so far, by theme. */
    madeThemeParts?: Record<string, ThemeParts>;
    sketchPickerMenuElt: HTMLElement | null;
  }
  namespace EditorUi {
    /** The minimal theme has its panels in windows, not at the sides. */
    let windowed: boolean;
  }
}
extend(EditorUi, switching);
EditorUi.windowed = true;
Object.assign(EditorUi.prototype, { themeParts: null, sketchPickerMenuElt: null });

/** A window that starts in one of these themes. */
atStart({
  after: ['pages', 'rulers'],
  run: ui => {
    if (!ui.menubar || ui.isDefaultTheme(Editor.currentTheme)) return;
    ui.switchTheme(Editor.currentTheme);
    ui.openFirstPanels();
  },
});
