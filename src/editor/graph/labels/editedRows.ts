import { wrap } from '../../../core/compose';
import { qzCellEditor } from '../../../core/view/qzCellEditor';
import { getFillBehindText } from '../styles/readableColors';
import { wrapInGraph } from '../wrapInGraph';
import { isCutOff } from './visibleLines';

// Rows below make way for longer texts when these are complete, and outlines follow theirs. Until then, the text covers
// them, as it does with all around it in a diagram that is seen from afar.
wrapInGraph(
  qzCellEditor.prototype,
  'getBackgroundColor',
  previous =>
    function (state) {
      const { graph } = this;
      const color = previous.call(this, state);
      const isGrowing = graph.isAutoSizeCell(state.cell) && (state.style['strokeColor'] ?? 'none') !== 'none';
      if (color || !(isGrowing || this.isEnlarged(state) || isCutOff(graph, state.cell))) return color;
      return getFillBehindText(graph, state.cell, state.style) ?? graph.defaultPageBackgroundColor;
    },
);

wrap(
  qzCellEditor.prototype,
  'getSpareWidth',
  previous =>
    function () {
      return previous.call(this) + 10;
    },
);
