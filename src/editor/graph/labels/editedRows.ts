import { wrap } from '../../../core/compose';
import { qzCellEditor } from '../../../core/view/qzCellEditor';
import type { Graph } from '../Graph';
import { getFillBehindText } from '../styles/readableColors';
import { isCutOff } from './visibleLines';

// The rows below make way for longer texts when these are complete. Until then, the text covers them.
wrap(
  qzCellEditor.prototype,
  'getBackgroundColor',
  previous =>
    function (state) {
      const graph = this.graph as Graph;
      const color = previous.call(this, state);
      if (color || !isCutOff(graph, state.cell)) return color;
      return getFillBehindText(graph, state.cell, state.style) ?? graph.defaultPageBackgroundColor;
    },
);
