import { wrap } from '../../../core/compose';
import { transaction } from '../../../core/model/transaction';
import { isRightToLeft } from '../../../core/shape/qzText/qzText';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzCellEditor } from '../../../core/view/qzCellEditor';
import type { qzCellState } from '../../../core/view/qzCellState';

const { STYLE_TEXT_DIRECTION, TEXT_DIRECTION_AUTO } = qzConstants;

/**
 * True for a label that nobody has given a direction. Arabic and Hebrew ones without it, as other programs write them,
 * stay as they are.
 */
const hasNoDirection = ({ style }: qzCellState, label: string | null): boolean =>
  !style[STYLE_TEXT_DIRECTION] && !isRightToLeft(label);

wrap(
  qzCellEditor.prototype,
  'updateTextAreaStyle',
  previous =>
    function (state) {
      previous.call(this, state);
      const isAuto = state.style[STYLE_TEXT_DIRECTION] === TEXT_DIRECTION_AUTO;
      if (isAuto || hasNoDirection(state, this.graph.getLabel(state.cell))) this.textarea!.dir = 'auto';
    },
);

/** Arabic and Hebrew sentences that are typed end at the left: their full stop stood before the first word. */
wrap(
  qzCellEditor.prototype,
  'applyValue',
  previous =>
    function (state, value) {
      const { graph } = this;
      const isFirst = hasNoDirection(state, graph.getLabel(state.cell)) && isRightToLeft(value);
      transaction(graph.model, () => {
        previous.call(this, state, value);
        if (isFirst) graph.setCellStyles(STYLE_TEXT_DIRECTION, TEXT_DIRECTION_AUTO, [state.cell]);
      });
    },
);
