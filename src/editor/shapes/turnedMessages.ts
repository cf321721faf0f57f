import type { FormerCells } from '../../core/model/FormerCells';
import type { qzCell } from '../../core/model/qzCell';
import type { Graph } from '../graph';
import { addRule } from '../graph/rules';
import { isLevel } from './levelMessages';
import { getReach } from './messages';

const PINS = ['exitX', 'entryX'] as const;

function getLeft(cell: qzCell | null): number {
  let left = 0;
  for (let part = cell; part; part = part.parent) left += part.geometry?.x ?? 0;
  return left;
}

const getMiddle = (cell: qzCell): number => getLeft(cell) + cell.geometry!.width / 2;

/** Whether an edge was a message between participants, which may have left their life lines since. */
const wasMessage = (graph: Graph, edge: qzCell, former: FormerCells): boolean =>
  [edge.source, edge.target].every(end => {
    const state = graph.view.getState(end);
    return state !== null && getReach(state, former.getParent(state.cell)) !== null;
  }) && isLevel(graph, edge);

/** Pins a message to the other sides of its bars, and brings its bend between them. */
function turnMessage(graph: Graph, message: qzCell, wasToRight: boolean): void {
  const style = graph.getCellStyle(message);
  for (const [i, key] of PINS.entries()) {
    const side = wasToRight === (i === 0) ? 1 : 0;
    if (Number(style[key] ?? Number.NaN) === side) graph.setCellStyles(key, 1 - side, [message]);
  }
  if (message.geometry?.points?.length !== 1) return;
  const geometry = message.geometry.clone();
  geometry.points![0].x = (getMiddle(message.source!) + getMiddle(message.target!)) / 2 - getLeft(message.parent);
  graph.model.setGeometry(message, geometry);
}

/** Messages that are pinned to bars go on arriving at the near sides when participants change places. */
addRule((graph, former) => {
  const { model, view } = graph;
  const edges = new Set<qzCell>();
  for (const cell of new Set([...former.geometries.keys(), ...former.parents.keys()])) {
    if (cell.edge || !view.getState(cell) || !model.contains(cell)) continue;
    for (const part of model.getDescendants(cell)) {
      for (const edge of part.edges ?? []) {
        const style = view.getState(edge)?.style;
        if (style && PINS.some(key => style[key] != null)) edges.add(edge);
      }
    }
  }
  for (const edge of edges) {
    const { source, target } = edge;
    const [from, to] = [source, target].map(end => view.getState(end));
    if (!source || !target || !from || !to) continue;
    const wasToRight = from.getCenterX() < to.getCenterX();
    // Few edges turn, so that is asked first
    const hasTurned = wasToRight !== getMiddle(source) < getMiddle(target);
    if (hasTurned && wasMessage(graph, edge, former)) turnMessage(graph, edge, wasToRight);
  }
});
