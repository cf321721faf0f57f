import { qzConstants } from '../../../core/util/qzConstants';
import type { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';

/**
 * The colour behind an exported diagram: that of its page, and for a picture that must not be transparent at least that
 * of paper. Null for none.
 */
export function getPictureColor({ background }: Graph, theme: string, isTransparent?: boolean | null): string | null {
  if (isTransparent) return null;
  if (background && background !== qzConstants.NONE) return background;
  if (isTransparent !== false) return null;
  return theme === 'dark' && !Editor.enableCssDarkMode ? Editor.darkColor : '#ffffff';
}
