import type { qzCell } from '../../../core/model/qzCell';
import { isOn } from '../../../core/util/isOn';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../Graph';
import { measureLines } from './textLines';

interface NameTab {
  /** The style key with the width. */
  key: string;
  defaultWidth: number;
  /** Beside a name: a tab may have a cut corner, or begin beside the corner of its shape. */
  spacing: number;
}

const FRAME: NameTab = { key: 'width', defaultWidth: 60, spacing: 20 };
const PACKAGE: NameTab = { ...FRAME, key: 'tabWidth' };
const STATE: NameTab = { key: 'tabWidth', defaultWidth: 130, spacing: 26 };

const tabs = new Map([
  ['umlFrame', FRAME],
  ['qzgraph.sysml.compState', STATE],
  ['qzgraph.sysml.region', { ...STATE, defaultWidth: 70 }],
]);

/** The tab in which the name of a frame, package or state stands. */
function getNameTab(graph: Graph, cell: qzCell): NameTab | undefined {
  const { shape, labelInHeader } = graph.getCurrentCellStyle(cell);
  return shape === 'folder' && isOn(labelInHeader ?? 0) ? PACKAGE : tabs.get(String(shape));
}

/** Remembers how wide the tab for a name has to be. What it gives makes the tab follow a longer name. */
export function watchNameTab(graph: Graph, cell: qzCell): (() => void) | null {
  const tab = getNameTab(graph, cell);
  if (!tab) return null;
  const { key, defaultWidth, spacing } = tab;
  const measure = (): number => {
    const { width } = graph.getCellGeometry(cell)!;
    return Math.min(width, Math.ceil(measureLines(graph, cell, width, false).length) + spacing);
  };
  const before = measure();
  return () => {
    const width = qzUtils.getNumber(graph.getCellStyle(cell), key, defaultWidth);
    const needed = measure();
    // A tab that had got its width from a name also follows a shorter one.
    if (needed > width || before === width) graph.setCellStyles(key, needed, [cell]);
  };
}
