import { paletteFamilies } from '../editor/sidebar/families';
import type { EditorUi } from '../editor/ui/EditorUi';

/** Cells of shapes that weren't known when they were drawn. */
function redrawUnknownShapes({ editor: { graph } }: EditorUi): void {
  const states = [...graph.view.getStates().map.values()];
  const isOutdated = ({ style, shape }: (typeof states)[number]): boolean => {
    const shapeClass = graph.cellRenderer.getShape(style.shape);
    return !!shapeClass && !!shape && shape.constructor !== shapeClass;
  };
  if (states.some(isOutdated)) graph.refresh();
}

/**
 * Shapes and palettes for special fields are many, and most windows open without them. They come into a window that
 * stands already.
 */
export async function addShapeLibrary(ui: EditorUi): Promise<void> {
  const known = paletteFamilies.length;
  await import('../stencils/library');
  redrawUnknownShapes(ui);
  await import('../palettes/library');
  ui.sidebar?.addFamilies(paletteFamilies.slice(known));
}
