import type { qzCell } from '../../core/model/qzCell';
import { hasVertices } from '../../editor/ui/Actions/conditions';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { GeometryDialog } from '../dialogs/GeometryDialog';

defineActions(({ ui, graph }) => ({
  'editGeometry...': {
    isAvailable: hasVertices,
    change: cells => {
      // Rows and cells of tables have the place and the size that their table gives them.
      const isFree = (cell: qzCell): boolean => graph.model.isVertex(cell) && !graph.isTablePart(cell);
      const vertices = graph.model.getTopmostCells(cells).filter(isFree);
      if (!vertices.length) return;
      const dialog = new GeometryDialog(ui, vertices);
      ui.openDialog(dialog.container, { width: 300 });
      dialog.init();
    },
  },
}));
