import { wrap } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzConstants } from '../../../core/util/qzConstants';
import type { qzCellState } from '../../../core/view/qzCellState';
import { qzGraphView } from '../../../core/view/qzGraphView';
import { addRule } from '../rules';

const { STYLE_ALIGN, STYLE_VERTICAL_ALIGN, ALIGN_LEFT, ALIGN_RIGHT, ALIGN_TOP, ALIGN_BOTTOM } = qzConstants;

/** True for a label that nobody has moved away from the end of its line. */
const isAtEnd = ({ relative, x, y, width, height, offset }: qzGeometry): boolean =>
  relative && Math.abs(x) === 1 && y === 0 && width === 0 && height === 0 && !offset?.x && !offset?.y;

/** Some lines hold such a label themselves, at this distance. */
const OWN_DISTANCE = 3;
const hasOwnAtEnd = ({ edge }: qzCell, geometry: qzGeometry | null): boolean =>
  edge &&
  geometry !== null &&
  Math.abs(geometry.x) === 1 &&
  Math.abs(geometry.y) <= OWN_DISTANCE &&
  !geometry.offset?.x &&
  !geometry.offset?.y;

/** The alignment that takes a label away from the shape at the end of its line, and the one that takes it there. */
function getAlignments(edge: qzCellState, isSource: boolean): [key: string, away: string, towards: string] | null {
  const points = edge.absolutePoints ?? [];
  const [end, next] = isSource ? points : points.toReversed();
  if (!edge.cell.getTerminal(isSource) || !end || !next) return null;
  const [dx, dy] = [next.x - end.x, next.y - end.y];
  if (Math.abs(dx) >= Math.abs(dy)) {
    return dx > 0 ? [STYLE_ALIGN, ALIGN_LEFT, ALIGN_RIGHT] : [STYLE_ALIGN, ALIGN_RIGHT, ALIGN_LEFT];
  }
  return dy > 0 ? [STYLE_VERTICAL_ALIGN, ALIGN_TOP, ALIGN_BOTTOM] : [STYLE_VERTICAL_ALIGN, ALIGN_BOTTOM, ALIGN_TOP];
}

/** The alignment of a line's own label at its end, where that differs from its style. */
function getOwnCorrection(edge: qzCellState, geometry: qzGeometry): [string, string] | null {
  const alignments = getAlignments(edge, geometry.x < 0);
  if (!alignments) return null;
  const [key, away, towards] = alignments;
  return edge.view.graph.getCellStyle(edge.cell)[key] === towards ? [key, away] : null;
}

function alignOwnLabel(edge: qzCellState): void {
  const { cell, view } = edge;
  if (!hasOwnAtEnd(cell, cell.geometry)) return;
  const correction = getOwnCorrection(edge, cell.geometry!);
  // Always from the cell's own style: the line may have come from another side before
  edge.style = { ...view.graph.getCellStyle(cell), ...(correction && { [correction[0]]: correction[1] }) };
}

/** What a label with this place at the end of a line is aligned by instead of its own style; null for all others. */
function getCorrection(view: qzGraphView, label: qzCell, geometry = label.geometry): [string, string] | null {
  const { parent } = label;
  const edge = parent?.edge && geometry && isAtEnd(geometry) ? view.getState(parent) : null;
  const alignments = edge && getAlignments(edge, geometry!.x < 0);
  if (!alignments) return null;
  const [key, away, towards] = alignments;
  return view.graph.getCellStyle(label)[key] === towards ? [key, away] : null;
}

/**
 * Labels at the ends of lines, such as multiplicities, stand beside the shapes there, whichever sides the lines come to:
 * with the alignment of their style alone, they would lie on the texts of most.
 */
wrap(
  qzGraphView.prototype,
  'adaptStyle',
  previous =>
    function (state) {
      previous.call(this, state);
      alignOwnLabel(state);
      const { cell } = state;
      if (!cell.parent?.edge || !cell.geometry || !isAtEnd(cell.geometry)) return;
      // Always from the cell's own style: the line may have come from another side before
      const correction = getCorrection(this, cell);
      state.style = { ...this.graph.getCellStyle(cell), ...(correction && { [correction[0]]: correction[1] }) };
    },
);

wrap(
  qzGraphView.prototype,
  'updateEdgeState',
  previous =>
    function (state, geometry) {
      previous.call(this, state, geometry);
      alignOwnLabel(state);
    },
);

/** They stay on the side of the line to which their text runs, or that would cover the head of the line. */
wrap(
  qzGraphView.prototype,
  'getLabelPoint',
  previous =>
    function (state) {
      const point = previous.call(this, state);
      const { cell, absolutePoints: points } = state;
      if (!point || !points || !hasOwnAtEnd(cell, cell.geometry)) return point;
      const [from, to] = cell.geometry!.x < 0 ? points : points.slice(-2);
      const distance = 2 * cell.geometry!.y * this.scale;
      if (from!.y === to!.y && to!.x < from!.x) point.y -= distance;
      if (from!.x === to!.x && to!.y < from!.y) point.x += distance;
      return point;
    },
);

/** Labels that are moved away from there keep the alignment that they were seen with, or they would jump. */
addRule((graph, { geometries }) => {
  for (const [cell, before] of geometries) {
    if (hasOwnAtEnd(cell, before) && !hasOwnAtEnd(cell, cell.geometry)) {
      const edge = graph.view.getState(cell);
      const correction = edge && getOwnCorrection(edge, before!);
      if (correction) graph.setCellStyles(...correction, [cell]);
    }
    if (!cell.parent?.edge || !cell.geometry || isAtEnd(cell.geometry) || cell.geometry.width > 0) continue;
    const correction = getCorrection(graph.view, cell, before);
    if (correction) graph.setCellStyles(...correction, [cell]);
  }
});
