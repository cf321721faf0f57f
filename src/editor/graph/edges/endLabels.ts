import { wrap } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import { qzConstants } from '../../../core/util/qzConstants';
import type { qzCellState } from '../../../core/view/qzCellState';
import { qzGraph } from '../../../core/view/qzGraph';
import { qzGraphView } from '../../../core/view/qzGraphView';

const { STYLE_ALIGN, STYLE_VERTICAL_ALIGN, ALIGN_LEFT, ALIGN_RIGHT, ALIGN_TOP, ALIGN_BOTTOM } = qzConstants;

/** True for a label that nobody has moved away from the end of its line. */
const isAtEnd = ({ relative, x, y, width, height, offset }: qzGeometry): boolean =>
  relative && Math.abs(x) === 1 && y === 0 && width === 0 && height === 0 && !offset?.x && !offset?.y;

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

/** What a label at the end of a line is aligned by instead of its own style; null for all that stay as they are. */
function getCorrection(view: qzGraphView, label: qzCell): [key: string, alignment: string] | null {
  const { parent, geometry } = label;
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
  'updateVertexState',
  previous =>
    function (state, geometry) {
      if (state.cell.parent?.edge && isAtEnd(geometry)) {
        // Always from the cell's own style: the line may have come from another side before
        const style = this.graph.getCellStyle(state.cell);
        const correction = getCorrection(this, state.cell);
        state.style = correction ? { ...style, [correction[0]]: correction[1] } : style;
      }
      previous.call(this, state, geometry);
    },
);

/** Labels that are moved away from there keep the alignment that they were seen with, or they would jump. */
wrap(
  qzGraph.prototype,
  'cellsMoved',
  previous =>
    function (cells, ...where) {
      const corrections = (cells ?? []).flatMap(cell => {
        const correction = getCorrection(this.view, cell);
        return correction ? [{ cell, correction }] : [];
      });
      transaction(this.model, () => {
        previous.call(this, cells, ...where);
        for (const { cell, correction } of corrections) {
          if (!isAtEnd(cell.geometry!)) this.setCellStyles(...correction, [cell]);
        }
      });
    },
);
