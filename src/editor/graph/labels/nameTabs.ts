import type { qzCell } from '../../../core/model/qzCell';
import { isOn } from '../../../core/util/isOn';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../Graph';
import { measureLines } from './textLines';

/** Beside a name: its tab may have a cut corner. */
const SPACING = 20;
const DEFAULT_WIDTH = 60;

/** The style key with the width of the tab in which the name of a frame or package stands. */
function getWidthKey(graph: Graph, cell: qzCell): 'width' | 'tabWidth' | null {
  const { shape, labelInHeader } = graph.getCurrentCellStyle(cell);
  if (shape === 'umlFrame') return 'width';
  return shape === 'folder' && isOn(labelInHeader ?? 0) ? 'tabWidth' : null;
}

/** Remembers how wide the tab of a frame or package has to be. What it gives makes the tab follow a longer name. */
export function watchNameTab(graph: Graph, cell: qzCell): (() => void) | null {
  const key = getWidthKey(graph, cell);
  if (!key) return null;
  const measure = (): number => {
    const { width } = graph.getCellGeometry(cell)!;
    return Math.min(width, Math.ceil(measureLines(graph, cell, width, false).length) + SPACING);
  };
  const before = measure();
  return () => {
    const width = qzUtils.getNumber(graph.getCellStyle(cell), key, DEFAULT_WIDTH);
    const needed = measure();
    // A tab that had got its width from a name also follows a shorter one.
    if (needed > width || before === width) graph.setCellStyles(key, needed, [cell]);
  };
}
