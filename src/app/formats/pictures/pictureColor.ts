import { qzConstants } from '../../../core/util/qzConstants';
import type { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';

/**
 * The colour behind an exported diagram: that of its page, and for a picture that must not be transparent at least that
 * of paper. Null for none.
 */
export function getPictureColor(graph: Graph, isTransparent?: boolean | null, theme?: string | null): string | null {
  const { background } = graph;
  if (isTransparent) return null;
  if (background && background !== qzConstants.NONE) return background;
  if (isTransparent !== false) return null;
  const isDark = theme ? theme === 'dark' : graph.defaultThemeName === 'darkTheme';
  return isDark && !Editor.enableCssDarkMode ? Editor.darkColor : '#ffffff';
}
