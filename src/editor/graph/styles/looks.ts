import { drawingSettings } from '../drawingSettings';
import type { Graph } from '../Graph';

/** What the colour "default" and the paper look like on a light and on a dark page. */
export const getLookColors = (
  isDark: boolean,
): Pick<
  Graph,
  'defaultThemeName' | 'shapeForegroundColor' | 'shapeBackgroundColor' | 'defaultPageBackgroundColor'
> => ({
  defaultThemeName: isDark ? 'darkTheme' : 'default-style2',
  shapeForegroundColor: isDark ? drawingSettings.lightColor : '#000000',
  shapeBackgroundColor: isDark ? drawingSettings.darkColor : '#ffffff',
  defaultPageBackgroundColor: isDark ? drawingSettings.darkColor : '#ffffff',
});

export type Look = ReturnType<typeof getLookColors> & Pick<Graph, 'stylesheet'>;

/** True for a graph that is drawn for a dark page. */
export const isDrawnDark = ({ themes, defaultThemeName }: Graph): boolean =>
  !!themes && defaultThemeName === 'darkTheme';

/** The look that a graph has, or would have, on a light or on a dark page. */
export const getLook = (graph: Graph, isDark: boolean): Look => ({
  ...getLookColors(isDark),
  stylesheet: isDark === isDrawnDark(graph) ? graph.getStylesheet() : graph.getDefaultStylesheet(),
});

/** The user's own colour of the grid is meant for the look that the graph has. */
export const getGridColor = (graph: Graph, isDark: boolean): string => {
  const { gridColor, defaultGridColor, defaultDarkGridColor } = graph.view;
  if (isDark === isDrawnDark(graph)) return gridColor;
  return isDark ? defaultDarkGridColor : defaultGridColor;
};
