import { wrap } from '../../../core/compose';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzCellRenderer } from '../../../core/view/qzCellRenderer';
import { Graph } from '../Graph';
import { keepTextReadable } from '../styles/readableColors';
import { placeBullets } from './listBullets';

/** Labels become elements of the page: their markup is made safe, and text that isn't markup is shown as it is. */
wrap(
  qzCellRenderer.prototype,
  'getLabelValue',
  previous =>
    function (state) {
      const value = previous.call(this, state);
      const { graph } = state.view;
      if (typeof value !== 'string' || !graph.isHtmlLabel(state.cell)) return value;
      if (String(state.style['html'] ?? 0) === '1') {
        const markup = placeBullets(Graph.sanitizeHtml(value));
        return keepTextReadable(graph as Graph, state.cell, state.style, markup);
      }
      return /[&<>"'\t]/.test(value) ? qzUtils.htmlEntities(value, false) : value;
    },
);
