/*
 * Inserts a red, unfilled rectangle where the graph's bounds lie, then logs the cells whose shape
 * or text has a bounding box with NaN in it. The frame is an ordinary vertex of the open diagram.
 */
import type { qzRectangle } from '../../core/util/qzRectangle';
import type { EditorUi } from '../../editor/ui/EditorUi';

const isValid = (bounds: qzRectangle | null | undefined): boolean =>
  !bounds || [bounds.x, bounds.y, bounds.width, bounds.height].every(value => !Number.isNaN(value));

/** Frames what the view takes for the diagram's bounds, and finds cells that were painted nowhere. */
export function checkBounds(ui: EditorUi): void {
  const { graph } = ui.editor;
  const { view, model } = graph;
  const { x, y, width, height } = graph.getGraphBounds();
  const { scale, translate } = view;
  // The bounds are in view units, a vertex takes model units: at scale 2 with a translation of 10,
  // x = 100 becomes 100 / 2 - 10 = 40.
  const place = [x / scale - translate.x, y / scale - translate.y, width / scale, height / scale] as const;
  graph.insertVertex(null, null, '', ...place, 'fillColor=none;strokeColor=red;');
  const states = Object.values(model.cells ?? {}).flatMap(cell => view.getState(cell) ?? []);
  let invalid = 0;
  for (const { cell, shape, text } of states) {
    const parts = { shape, text };
    const wrong = Object.entries(parts).filter(([, part]) => !isValid(part?.boundingBox));
    for (const [name] of wrong) console.log(`invalid ${name}`, cell.getId());
    if (wrong.length) invalid++;
  }
  console.log('states checked', states.length, 'invalid', invalid);
}
