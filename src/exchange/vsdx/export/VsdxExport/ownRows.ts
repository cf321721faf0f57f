import { extend, feature } from '../../../../core/compose';
import type { qzCell } from '../../../../core/model/qzCell';
import type { Graph } from '../../../../editor/graph';
import { ownRows } from '../../ownRows';
import type { SheetElement } from '../SheetDocument';
import { createElement, createTextValue, sortChildren } from '../sheetElements';
import { VsdxExport } from './VsdxExport';

/** Cells that hold or arrange others, and the rows among these. */
const isContainer = (graph: Graph, cell: qzCell): boolean =>
  [graph.isContainer, graph.isStack, graph.isTable, graph.isStackChild, graph.isTablePart].some(is =>
    is.call(graph, cell),
  );

/** Keeps what can't be told from the drawing of a cell. */
const rows = feature<VsdxExport>()({
  addOwnRow(cell: qzCell, graph: Graph, shape: SheetElement): void {
    const isGroup = cell.getChildCount() > 0;
    const isEdge = cell.edge && isGroup;
    if (!isEdge && !isContainer(graph, cell)) return;
    const { ownerDocument: doc } = shape;
    const row = createElement(doc, 'Row', {
      N: isEdge ? ownRows.edge : isGroup ? ownRows.groupStyle : ownRows.style,
    });
    row.append(createTextValue(doc, isEdge ? '1' : (cell.getStyle() ?? '')));
    const section = createElement(doc, 'Section', { N: 'User' });
    section.append(row);
    shape.append(section);
    sortChildren(shape);
  },
});

type Rows = typeof rows;
declare module './VsdxExport' {
  interface VsdxExport extends Rows {}
}
extend(VsdxExport, rows);
