import { qzCodec } from '../../core/io/qzCodec';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import type { Graph } from '../../editor/graph';
import { directLabels } from '../../editor/graph/labels/typedDirection';
import { findFreePlace } from '../../editor/sidebar/insertion/freePlace';
import { workOnMany } from '../../editor/ui/busyWork';
import type { EditorUi } from '../../editor/ui/EditorUi';

/**
 * Lets `draw` fill an empty diagram and gives what is in it then. Layouts and sizes of labels work there, and nothing
 * that the user has drawn gets in their way.
 */
export async function drawAside(ui: EditorUi, draw: (graph: Graph) => void | Promise<void>): Promise<qzCell[]> {
  const graph = ui.createTemporaryGraph(ui.editor.graph.getStylesheet());
  document.body.append(graph.container!);
  // Nobody looks at it: layouts bring the view up to date when they need it
  graph.graphModelChanged = changes => graph.followChanges(changes);
  try {
    await draw(graph);
    directLabels(graph, graph.model.getDescendants(graph.getDefaultParent()));
    const cells = graph.getChildCells(graph.getDefaultParent());
    for (const cell of cells) cell.removeFromParent();
    return cells;
  } finally {
    graph.container?.remove();
    graph.destroy();
  }
}

/** From the corner of a page to what is drawn on it. */
const MARGIN = 40;

/** The text of a diagram of its own with cells that were drawn aside. */
export function encodeDrawing(ui: EditorUi, cells: qzCell[]): string {
  const { graph } = ui.editor;
  const { x, y } = graph.getBoundingBoxFromGeometry(cells, true) ?? { x: MARGIN, y: MARGIN };
  for (const cell of cells) cell.geometry?.translate(MARGIN - x, MARGIN - y);
  return qzUtils.getXml(new qzCodec().encode(graph.copyToModel(cells)));
}

export interface Placement {
  /** Where the top left corner comes; without it, the cells go into the middle of what is shown, or beside what is there. */
  at?: qzPoint | null;
  /** The cells follow the styles that new shapes have now. */
  withCurrentStyles?: boolean;
  /** Runs once the cells are there. */
  done?: (() => void) | null;
}

/** Adds cells that were drawn aside to the diagram and shows them, as one step of the history. */
export function insertDrawing(ui: EditorUi, cells: qzCell[], { at, withCurrentStyles, done }: Placement = {}): void {
  const { graph } = ui.editor;
  const bounds = graph.getBoundingBoxFromGeometry(cells, true);
  if (!bounds) return;
  const { x, y } = at ?? findFreePlace(graph, bounds, true);
  for (const cell of cells) cell.geometry?.translate(x - bounds.x, y - bounds.y);
  workOnMany(ui, cells.length, () => {
    transaction(graph.model, () => {
      graph.addCells(cells);
      if (withCurrentStyles) graph.fireEvent(new qzEventObject('cellsInserted', 'cells', cells));
    });
    ui.selectInserted(cells);
    done?.();
  });
}
