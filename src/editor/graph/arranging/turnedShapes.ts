import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../Graph';

/** Gives a shape that is turned by a quarter its sides the other way round, about its middle. */
function swapSides(graph: Graph, cell: qzCell): void {
  const geometry = cell.geometry!.clone();
  const { width, height } = geometry;
  Object.assign(geometry, {
    x: geometry.x + (width - height) / 2,
    y: geometry.y + (height - width) / 2,
    width: height,
    height: width,
  });
  graph.model.setGeometry(cell, geometry);
}

/** Turns the points at which edges are pinned to a shape by a quarter, forwards or backwards. */
function turnPins(graph: Graph, cell: qzCell, isForwards: boolean): void {
  for (const edge of graph.model.getEdges(cell)) {
    const state = new qzCellState(graph.view, edge, graph.getCellStyle(edge));
    for (const isSource of [true, false]) {
      if (graph.model.getTerminal(edge, isSource) !== cell) continue;
      const pin = graph.getConnectionConstraint(state, null, isSource);
      if (!pin.point) continue;
      const { x, y } = pin.point;
      const [dx, dy] = [pin.dx ?? 0, pin.dy ?? 0];
      pin.point = isForwards ? new qzPoint(1 - y, x) : new qzPoint(y, 1 - x);
      [pin.dx, pin.dy] = isForwards ? [-dy, dx] : [dy, -dx];
      graph.setConnectionConstraint(edge, cell, isSource, pin);
    }
  }
}

/**
 * Layouts take shapes for upright. So those among the cells that are turned by a quarter are made upright ones that look
 * the same. What this gives turns them again, wherever they stand by then.
 */
export function standUpright(graph: Graph, cells: qzCell[]): () => void {
  const turned = cells
    .map(cell => ({ cell, rotation: getRotation(graph, cell) }))
    .filter(({ cell, rotation }) => {
      const { flipH, flipV } = graph.getCurrentCellStyle(cell);
      const isMirrored = Number(flipH ?? 0) === 1 || Number(flipV ?? 0) === 1;
      return rotation % 180 === 90 && cell.geometry?.relative === false && !isMirrored;
    });
  const turn = (isBack: boolean): void => {
    for (const { cell, rotation } of turned) {
      swapSides(graph, cell);
      graph.setCellStyles(qzConstants.STYLE_ROTATION, isBack ? rotation : 0, [cell]);
      turnPins(graph, cell, (rotation === 90) !== isBack);
    }
  };
  turn(false);
  return () => turn(true);
}
