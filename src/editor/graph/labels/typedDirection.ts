import { wrap } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { isRightToLeft } from '../../../core/shape/qzText/qzText';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzCellEditor } from '../../../core/view/qzCellEditor';
import { Graph } from '../Graph';

const { STYLE_TEXT_DIRECTION, TEXT_DIRECTION_AUTO } = qzConstants;

/** Gives labels that come from a text without formats the direction that typed ones get. */
export function directLabels(graph: Graph, cells: qzCell[]): void {
  const isFree = (cell: qzCell): boolean => !graph.getCurrentCellStyle(cell)[STYLE_TEXT_DIRECTION];
  const directed = cells.filter(cell => isRightToLeft(graph.getLabel(cell)) && isFree(cell));
  graph.setCellStyles(STYLE_TEXT_DIRECTION, TEXT_DIRECTION_AUTO, directed);
}

/** Arabic and Hebrew sentences end at the left: without a direction, their full stop stands before the first word. */
wrap(
  Graph.prototype,
  'labelChanged',
  previous =>
    function (cell, value, event) {
      // Those that other programs have written so stay as they are
      const isFirst = isRightToLeft(value) && !isRightToLeft(this.getLabel(cell));
      const isFree = isFirst && !this.getCurrentCellStyle(cell)[STYLE_TEXT_DIRECTION];
      return transaction(this.model, () => {
        const changed = previous.call(this, cell, value, event);
        if (isFree) this.setCellStyles(STYLE_TEXT_DIRECTION, TEXT_DIRECTION_AUTO, [cell]);
        return changed;
      });
    },
);

/** The text runs so from its first letter on. */
wrap(
  qzCellEditor.prototype,
  'updateTextAreaStyle',
  previous =>
    function (state) {
      previous.call(this, state);
      const direction = state.style[STYLE_TEXT_DIRECTION] || null;
      const isFree = direction === null && !isRightToLeft(this.graph.getLabel(state.cell));
      if (isFree || direction === TEXT_DIRECTION_AUTO) this.textarea!.dir = 'auto';
    },
);
