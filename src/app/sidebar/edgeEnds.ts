/*
 * Takes over a sidebar click in one case: the only selected cell is an unlocked edge without a
 * target, and the clicked entry starts with a vertex. A clone of that vertex is placed at the
 * edge's end, made its target in one model transaction, then selected and shown. Other clicks go
 * to the previous handler unchanged.
 */
import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzEvent } from '../../core/util/qzEvent';
import { qzEventObject } from '../../core/util/qzEventObject';
import { Sidebar } from '../../editor/sidebar/Sidebar';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** Puts the shape where the edge ends and connects them. */
function attach(ui: EditorUi, edge: qzCell, shape: qzCell, event: Event): void {
  const { graph } = ui.editor;
  const { model, view } = graph;
  transaction(model, () => {
    const points = view.getState(edge)?.absolutePoints;
    const end = points?.[points.length - 1];
    if (end && shape.geometry) {
      // View coordinates are turned back into model ones before the shape is centred: at scale 1
      // without translation, an end at x = 200 and a width of 40 give 180.
      shape.geometry.x = end.x / view.scale - view.translate.x - shape.geometry.width / 2;
      shape.geometry.y = end.y / view.scale - view.translate.y - shape.geometry.height / 2;
    }
    graph.addCell(shape, graph.getDefaultParent());
    model.setTerminal(edge, shape, false);
    if (!qzEvent.isShiftDown(event)) graph.fireEvent(new qzEventObject('cellsInserted', 'cells', [shape]));
  });
}

/** A shape that is clicked while an edge with a free end is selected is what the edge leads to. */
wrap(
  Sidebar.prototype,
  'itemClicked',
  previous =>
    function (cells, source, event, elt) {
      const { graph } = this.editorUi.editor;
      const selected = graph.getSelectionCount() === 1 ? graph.getSelectionCell() : null;
      const isFreeEnd = selected && graph.model.isEdge(selected) && !graph.model.getTerminal(selected, false);
      const canInsert = graph.isEnabled() && !graph.isCellLocked(graph.getDefaultParent());
      if (!isFreeEnd || !cells?.[0]?.vertex || !canInsert || graph.isCellLocked(selected)) {
        previous.call(this, cells, source, event, elt);
        return;
      }
      // A clone is moved and connected, so the palette's own cell keeps its geometry for the next
      // click.
      const shape = graph.cloneCell(cells[0]);
      try {
        attach(this.editorUi, selected, shape, event);
      } catch (error) {
        this.editorUi.handleError(error);
      }
      graph.selectAndShow([shape]);
    },
);
