/*
 * Creates vertices and edges from a size, a style and an optional point, and registers commands
 * for the basic shapes, an edge and a text. Both exported functions build a cell and pass it to
 * insertCell, which adds it, selects it and prepares it for further work. The commands give no
 * point, so their place comes from findFreePlace.
 */
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { transaction } from '../../core/model/transaction';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { findFreePlace } from '../../editor/sidebar/insertion/freePlace';
import { canAdd } from '../../editor/ui/Actions/conditions';
import { type Command, defineActions } from '../../editor/ui/Actions/defineActions';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** Adds a cell to the layer on which the user works, and lets them go on with it. */
function insertCell(ui: EditorUi, cell: qzCell): qzCell {
  const { graph } = ui.editor;
  // Adding, the event and the sizing share one transaction, so that a single undo takes all of
  // them back.
  transaction(graph.model, () => {
    graph.addCell(cell);
    // Listeners may change the new cell here, for instance its style. The size is computed
    // afterwards, so that it fits the final look.
    graph.fireEvent(new qzEventObject('cellsInserted', 'cells', [cell]));
    if (graph.model.isVertex(cell) && graph.isAutoSizeCell(cell)) graph.updateCellSize(cell);
  });
  // Editing starts last, once the cell is selected and the canvas has the focus; focusing the
  // canvas later would take the focus from the text.
  graph.selectAndShow([cell]);
  graph.container?.focus({ preventScroll: true });
  if (graph.editAfterInsert) graph.startEditingAtCell(cell);
  // The end of a touch would take the arrows away again.
  setTimeout(() => ui.hoverIcons?.update(graph.view.getState(cell)));
  return cell;
}

/** Without a point, cells come into the middle of what is shown, or beside what is there. */
export function insertVertex(
  ui: EditorUi,
  value: string,
  width: number,
  height: number,
  style: string,
  point?: qzPoint,
): qzCell {
  const { x, y } = point ?? findFreePlace(ui.editor.graph, new qzRectangle(0, 0, width, height));
  const cell = new qzCell(value, new qzGeometry(x, y, width, height), style);
  cell.vertex = true;
  return insertCell(ui, cell);
}

export function insertEdge(ui: EditorUi, length: number, style: string, point?: qzPoint): qzCell {
  // An edge is placed like a box without height, since it is drawn as a level line.
  const { x, y } = point ?? findFreePlace(ui.editor.graph, new qzRectangle(0, 0, length, 0));
  const geometry = new qzGeometry(0, 0, length, 0);
  geometry.relative = true;
  // True sets the source and false the target. With x = 100 and a length of 160, the ends lie at
  // 100 and 260 on the same height.
  geometry.setTerminalPoint(new qzPoint(x, y), true);
  geometry.setTerminalPoint(new qzPoint(x + length, y), false);
  const edge = new qzCell('', geometry, style);
  edge.edge = true;
  return insertCell(ui, edge);
}

/** The shapes that can be inserted without the sidebar. */
const shapes: Record<string, [style: string, width: number, height: number]> = {
  insertRectangle: ['whiteSpace=wrap;html=1;', 120, 60],
  insertEllipse: ['ellipse;whiteSpace=wrap;html=1;', 120, 80],
  insertRhombus: ['rhombus;whiteSpace=wrap;html=1;', 80, 80],
  insertNote: ['shape=note;whiteSpace=wrap;html=1;backgroundOutline=1;size=20;', 140, 160],
};

/**
 * With autosize=1, the 60 by 30 given for a text are only a start: insertCell can fit the cell to
 * its label.
 */
const textStyle =
  'text;html=1;align=center;verticalAlign=middle;resizable=0;points=[];autosize=1;strokeColor=none;fillColor=none;';

defineActions(({ ui, graph }) => {
  const inserting = (run: () => void): Command => ({ isAvailable: canAdd, run });
  // Each table row becomes a pair of name and command, which Object.fromEntries turns into entries
  // of the result.
  const actions = Object.entries(shapes).map(([name, [style, width, height]]) => [
    name,
    inserting(() => insertVertex(ui, '', width, height, style)),
  ]);
  return {
    ...Object.fromEntries(actions),
    insertEdge: inserting(() => insertEdge(ui, 160, graph.createCurrentEdgeStyle())),
    insertText: inserting(() => {
      const cell = insertVertex(ui, qzResources.get('text'), 60, 30, textStyle);
      // A text is opened for typing even when editAfterInsert is off, so that its placeholder can
      // be replaced at once.
      graph.startEditingAtCell(cell);
    }),
  };
});
