import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { StyleMap } from '../../../core/types';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../graph';

/** A label inside of a shape is aligned in it, one beside it leans against it: the same values would move it away. */
const alignments = ['align', 'verticalAlign'];

function hasLabelBeside(graph: Graph, cell: qzCell): boolean {
  const { labelPosition, verticalLabelPosition } = graph.getCellStyle(cell);
  return (labelPosition ?? 'center') !== 'center' || (verticalLabelPosition ?? 'middle') !== 'middle';
}

const withoutAlignment = (style: StyleMap): StyleMap =>
  Object.fromEntries(Object.entries(style).filter(([key]) => !alignments.includes(key)));

/** Takes the look of a cell for others. */
export function copyStyle(graph: Graph, cell: qzCell): StyleMap {
  const style = graph.getShownStyle(cell);
  const copied: StyleMap = {};
  graph.copyCellStyles([cell], Object.keys(style), Object.values(style), copied, copied);
  // A resolved style leaves out what is switched off, which would mean the colours of the theme to others.
  for (const key of graph.model.isEdge(cell) ? ['strokeColor'] : ['strokeColor', 'fillColor']) {
    copied[key] ??= qzConstants.NONE;
  }
  return hasLabelBeside(graph, cell) ? withoutAlignment(copied) : copied;
}

/** Gives cells a copied look, which also takes away what the copied cell didn't have. */
export function pasteStyle(graph: Graph, style: StyleMap, cells: qzCell[]): void {
  const kept = [...alignments, ...graph.edgeStyles];
  const missing = graph.cellStyles.filter(key => style[key] == null && !kept.includes(key));
  // Lines are round unless they say otherwise, and nobody would find one without a colour.
  const edgeStyle: StyleMap = { rounded: 0, ...style };
  if (edgeStyle.strokeColor === qzConstants.NONE) delete edgeStyle.strokeColor;
  transaction(graph.model, () => {
    graph.changeCellStyles(cells, text =>
      missing.reduce<string>(
        (rest, key) => (rest.includes(`${key}=`) ? qzUtils.setStyle(rest, key, null) : rest),
        text ?? '',
      ),
    );
    for (const cell of cells) {
      const vertexStyle = hasLabelBeside(graph, cell) ? withoutAlignment(style) : style;
      graph.pasteCellStyles([cell], vertexStyle, edgeStyle, true, true);
    }
    graph.unifyLabels(cells, graph.cellStyles, true);
  });
}
