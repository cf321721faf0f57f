/*
 * Exports the open diagram to XML through a canvas that counts saves and restores, and logs that
 * count around each shape. A shape that pairs them leaves at the depth at which it entered, so the
 * first one with differing numbers, or one drawn within it, is the place to look.
 */
import { qzImageExport } from '../../core/canvas/qzImageExport';
import { qzXmlCanvas2D } from '../../core/canvas/qzXmlCanvas2D';
import { qzLog } from '../../core/util/qzLog';
import { qzUtils } from '../../core/util/qzUtils';
import type { EditorUi } from '../../editor/ui/EditorUi';

const BORDER = 1;

/** Follows how shapes paint themselves, to find one that doesn't restore what it saves. */
class TracedCanvas extends qzXmlCanvas2D {
  /**
   * Saves that are still open: 0 at the start, and 0 again at the end if all were restored.
   */
  depth = 0;

  override save(): void {
    this.depth++;
    super.save();
  }

  override restore(): void {
    this.depth--;
    super.restore();
  }
}

class TracedExport extends qzImageExport {
  override drawShape(...[state, canvas]: Parameters<qzImageExport['drawShape']>): void {
    const { depth } = canvas as unknown as TracedCanvas;
    const name = state.shape?.constructor.name;
    qzLog.debug('enter', name, depth);
    super.drawShape(state, canvas);
    qzLog.debug('leave', name, (canvas as unknown as TracedCanvas).depth);
  }
}

export function traceExport(ui: EditorUi): void {
  const { graph } = ui.editor;
  const { x, y } = graph.view.toModelUnits(graph.getGraphBounds());
  const root = qzUtils.createXmlDocument().createElement('output');
  const canvas = new TracedCanvas(root);
  // Moves the diagram's corner to the border: bounds that start at x = 20 are shifted by 1 - 20 =
  // -19 and so start at 1.
  canvas.translate(Math.floor(BORDER - x), Math.floor(BORDER - y));
  canvas.scale(1);
  new TracedExport().drawState(graph.view.getState(graph.model.root), canvas);
  qzLog.show();
  qzLog.debug(qzUtils.getPrettyXml(root), 'depth', canvas.depth);
}
