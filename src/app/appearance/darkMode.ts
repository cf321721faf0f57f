import { extend, feature, wrap } from '../../core/compose';
import { qzGraphHandler } from '../../core/handler/qzGraphHandler';
import type { StyleMap } from '../../core/types';
import { qzEventObject } from '../../core/util/qzEventObject';
import { isSameButForLook } from '../../core/view/styleDifferences';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import '../start/endpoints';
import { qzSettings } from '../start/qzSettings';

/** Dark, light, or whatever the system is at the moment. */
export type DarkMode = boolean | 'auto';

const systemScheme = window.matchMedia('(prefers-color-scheme: dark)');

/** Themes that are dark or light by themselves; the others look alike in both. */
const pairedThemes = { dark: 'dark', light: 'tessaly' };
const unpairedThemes = ['atlas', 'min', 'sketch', 'simple'];

/**
 * Makes the page dark or light. The style sheets do the rest: they know both values of every colour. With
 * `enableCssDarkMode`, diagrams are drawn as for a light page and inverted too.
 */
export function showDarkMode(isDark: boolean): void {
  const isInverted = isDark && Editor.enableCssDarkMode;
  Editor.darkMode = isDark && !isInverted;
  Editor.cssDarkMode = isInverted;
  const { classList } = document.documentElement;
  classList.toggle('geDarkMode', isDark);
  classList.toggle('geCssDarkMode', isInverted);
}

const isDarkNow = (): boolean => Editor.isDarkMode() || Editor.cssDarkMode;

const isAutoDarkMode = (ignoreUrl: boolean): boolean =>
  (!ignoreUrl && urlParams.dark === 'auto') || qzSettings.settings.darkMode === 'auto';

/** What the user has chosen for the whole window, before there is one. */
export function isDarkAtStart(): boolean {
  if (isAutoDarkMode(false)) return systemScheme.matches;
  return uiTheme === 'dark' || qzSettings.settings.darkMode === true;
}

/** Configurations may give the dark mode a theme of its own. */
const areSameButForLook = (former: Record<string, StyleMap>, styles: Record<string, StyleMap>): boolean =>
  Object.keys(styles).every(name => former[name] && isSameButForLook(former[name], styles[name]));

const darkMode = feature<EditorUi>()({
  isAutoDarkMode(ignoreUrl = false): boolean {
    return isAutoDarkMode(ignoreUrl);
  },

  /** Shows the window and its diagram dark or light. Fires "darkModeChanged". */
  setDarkMode(value: boolean): void {
    showDarkMode(value);
    const { graph } = this.editor;
    const former = { ...graph.stylesheet.styles };
    EditorUi.setGraphDarkMode(graph, this.diagramContainer, Editor.isDarkMode());
    if (graph.container && areSameButForLook(former, graph.stylesheet.styles)) graph.refreshLook();
    else if (graph.container) graph.refresh();
    this.fireEvent(new qzEventObject('darkModeChanged'));
  },

  setAndPersistDarkMode(value: DarkMode): void {
    this.setDarkMode(value === 'auto' ? systemScheme.matches : value);
    qzSettings.settings.darkMode = value;
    qzSettings.save();
    if (urlParams.ui || value === 'auto' || unpairedThemes.includes(qzSettings.getUi())) return;
    qzSettings.setUi(value ? pairedThemes.dark : pairedThemes.light);
  },

  /** Lets the style sheet darken diagrams, or draws them with the colours of the dark theme. The mode stays. */
  setCssDarkModeEnabled(value: boolean): void {
    const isDark = isDarkNow();
    if (isDark) this.setDarkMode(false);
    Editor.enableCssDarkMode = value;
    qzSettings.settings.enableCssDarkMode = value;
    qzSettings.save();
    this.setDarkMode(isDark);
    this.fireEvent(new qzEventObject('cssDarkModeEnabledChanged'));
  },

  followSystemScheme(): void {
    const follow = (): void => {
      if (this.isAutoDarkMode()) this.setDarkMode(systemScheme.matches);
    };
    systemScheme.addEventListener('change', follow);
    this.destroyFunctions?.push(() => systemScheme.removeEventListener('change', follow));
  },

  /** All windows of the program look alike, whichever of them the mode is chosen in. */
  followOtherWindows(): void {
    const follow = ({ key }: StorageEvent): void => {
      if (key !== qzSettings.key || !qzSettings.takeOver('darkMode')) return;
      const isDark = this.isAutoDarkMode() ? systemScheme.matches : qzSettings.settings.darkMode === true;
      if (isDark !== isDarkNow()) this.setDarkMode(isDark);
    };
    window.addEventListener('storage', follow);
    this.destroyFunctions?.push(() => window.removeEventListener('storage', follow));
  },
});

type DarkModeFeature = typeof darkMode;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends DarkModeFeature {}
  namespace EditorUi {
    let setGraphDarkMode: typeof setGraphDarkModeOf;
  }
}
extend(EditorUi, darkMode);

/** The setting with the colour that the user has chosen for the grid in this mode. */
const getGridSetting = (isDark: boolean): string => (isDark ? 'darkGridColor' : 'gridColor');

/** Gives a graph, and all that are made later, the colours of one mode. */
function setGraphDarkModeOf(graph: Graph, container: HTMLElement | null, isDark: boolean): void {
  const isInline = urlParams.embedInline === '1';
  const background = isDark ? Editor.darkColor : '#ffffff';
  const look = {
    defaultPageBackgroundColor: isInline ? 'transparent' : background,
    defaultPageBorderColor: isDark ? '#000000' : '#ffffff',
    shapeBackgroundColor: background,
    shapeForegroundColor: isDark ? Editor.lightColor : '#000000',
    defaultThemeName: isDark ? 'darkTheme' : 'default-style2',
  };
  const { view, graphHandler } = graph;
  const usualGridColor = isDark ? view.defaultDarkGridColor : view.defaultGridColor;
  view.gridColor = qzSettings.settings?.[getGridSetting(isDark)] ?? usualGridColor;
  const previewColor = isDark ? '#cccccc' : 'black';
  if (graphHandler) graphHandler.previewColor = previewColor;
  qzGraphHandler.prototype.previewColor = previewColor;
  if (container) container.style.backgroundColor = look.defaultPageBackgroundColor;
  Object.assign(graph, look);
  graph.loadStylesheet();
  Object.assign(Graph.prototype, look);
}
EditorUi.setGraphDarkMode = setGraphDarkModeOf;

wrap(
  EditorUi.prototype,
  'createUi',
  previous =>
    function () {
      const { enableCssDarkMode } = qzSettings.settings;
      if (enableCssDarkMode != null && Editor.config?.enableCssDarkMode === undefined) {
        Editor.enableCssDarkMode = enableCssDarkMode;
      }
      this.setDarkMode(isDarkAtStart());
      this.addListener('gridColorChosen', () => {
        qzSettings.settings[getGridSetting(Editor.isDarkMode())] = this.editor.graph.view.gridColor;
        qzSettings.save();
      });
      previous.call(this);
      this.followSystemScheme();
      this.followOtherWindows();
    },
);
