import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { StyleMap } from '../../../core/types';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../graph';
import { isLineDrawing } from '../../graph/styles/lineDrawings';
import { alignmentStyles } from '../../graph/styles/styleKeys';

/** Takes the look of a cell for others. */
export function copyStyle(graph: Graph, cell: qzCell): StyleMap {
  const style = graph.getShownStyle(cell);
  const copied: StyleMap = {};
  graph.copyCellStyles([cell], Object.keys(style), Object.values(style), copied, copied);
  // A resolved style leaves out what is switched off, which would mean the colours of the theme to others.
  for (const key of graph.model.isEdge(cell) ? ['strokeColor'] : ['strokeColor', 'fillColor']) {
    copied[key] ??= qzConstants.NONE;
  }
  return copied;
}

/** Gives cells a copied look, which also takes away what the copied cell didn't have. */
export function pasteStyle(graph: Graph, style: StyleMap, cells: qzCell[]): void {
  const withoutLine: StyleMap = { ...style };
  delete withoutLine['strokeColor'];
  const isInvisible = style['strokeColor'] === qzConstants.NONE;
  // Lines are round unless they say otherwise, and nobody would find one without a colour.
  const edgeStyle: StyleMap = { rounded: 0, ...(isInvisible ? withoutLine : style) };
  const kept = [...graph.edgeStyles, ...(style['align'] == null ? alignmentStyles : [])];
  const missing = graph.cellStyles.filter(key => style[key] == null && !kept.includes(key));
  transaction(graph.model, () => {
    for (const cell of cells) {
      const ownAlignment = graph.getOwnAlignment(cell);
      const removed = missing.filter(key => !ownAlignment.includes(key));
      const vertexStyle = isInvisible && isLineDrawing(graph, cell) ? withoutLine : style;
      graph.changeCellStyles([cell], text =>
        removed.reduce<string>(
          (rest, key) => (rest.includes(`${key}=`) ? qzUtils.setStyle(rest, key, null) : rest),
          text ?? '',
        ),
      );
      graph.pasteCellStyles([cell], vertexStyle, edgeStyle, true, true);
      const texts = graph.getTextParts(cell);
      if (texts.length > 0) graph.pasteStyle(style, texts, graph.textStyles);
    }
    graph.unifyLabels(cells, graph.cellStyles, true);
  });
}
