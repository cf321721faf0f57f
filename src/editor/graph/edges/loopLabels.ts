import { wrap } from '../../../core/compose';
import { qzConnectionHandler } from '../../../core/handler/qzConnectionHandler';
import { qzConstants } from '../../../core/util/qzConstants';

/**
 * New lines from a shape to itself run at its right. Their labels begin there and go on to the right: in the middle of
 * the line, a longer one would cover the shape.
 */
wrap(
  qzConnectionHandler.prototype,
  'insertEdge',
  previous =>
    function (source, target, event) {
      const edge = previous.call(this, source, target, event);
      const isPinned = /(exit|entry)X=/.test(edge.getStyle() ?? '');
      if (source && source === target && !isPinned) {
        this.graph.setCellStyles(qzConstants.STYLE_ALIGN, qzConstants.ALIGN_LEFT, [edge]);
      }
      return edge;
    },
);
