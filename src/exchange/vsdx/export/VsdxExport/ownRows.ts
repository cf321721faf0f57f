/*
 * Adds a User section to shapes whose drawing alone doesn't tell what their cell was. Its rows
 * hold the style of the cell, or a mark for an edge with children, or the colour of the paper, and
 * where needed the label and the folded content. Cells to which none of the conditions applies get
 * no section.
 */
import { extend, feature } from '../../../../core/compose';
import { qzCodec } from '../../../../core/io/qzCodec';
import type { qzCell } from '../../../../core/model/qzCell';
import { qzGraphModel } from '../../../../core/model/qzGraphModel';
import { Graph } from '../../../../editor/graph';
import { MAX_ROW_LENGTH, ownRows } from '../../ownRows';
import type { SheetElement } from '../SheetDocument';
import { createElement, createTextValue, sortChildren } from '../sheetElements';
import { isPaper } from './backgroundLayer';
import { VsdxExport } from './VsdxExport';

/** Cells that hold or arrange others, and the rows among these. */
const isContainer = (graph: Graph, cell: qzCell): boolean =>
  [graph.isContainer, graph.isStack, graph.isTable, graph.isStackChild, graph.isTablePart].some(is =>
    is.call(graph, cell),
  );

/** A cell in a model of its own, as a text. */
function pack({ model }: Graph, cell: qzCell): string {
  const copy = new qzGraphModel();
  // A new model already has a root with one layer, which takes the copy. Cloning with the children
  // leaves the model of the page untouched.
  copy.add(copy.getChildAt(copy.getRoot(), 0), model.cloneCells([cell], true)[0]);
  return Graph.compressNode(new qzCodec().encode(copy)!);
}

/** Keeps what can't be told from the drawing of a cell. */
const rows = feature<VsdxExport>()({
  addOwnRow(cell: qzCell, graph: Graph, shape: SheetElement): void {
    // Edges count only if they have children, and the tests of the state are for vertices alone.
    const isGroup = cell.getChildCount() > 0;
    const isEdge = cell.edge && isGroup;
    const state = cell.vertex && graph.view.getState(cell);
    const hasFormulas = state && this.canvas.showsFormulas(state);
    const isDrawn = state && this.canvas.drawnStates.has(state);
    if (!isEdge && !hasFormulas && !isDrawn && !isPaper(cell) && !isContainer(graph, cell)) return;
    const { ownerDocument: doc } = shape;
    const section = createElement(doc, 'Section', { N: 'User' });
    const add = (name: string, value: string): void => {
      const row = createElement(doc, 'Row', { N: name });
      row.append(createTextValue(doc, value));
      section.append(row);
    };
    // The first case that fits wins, so an edge with children gets the mark and not its style. The
    // paper exists only where the graph has a background, so its colour is set here.
    if (isEdge) add(ownRows.edge, '1');
    else if (isPaper(cell)) add(ownRows.paper, graph.background!);
    else add(isGroup ? ownRows.groupStyle : ownRows.style, cell.getStyle() ?? '');
    if (hasFormulas) add(ownRows.label, graph.convertValueToString(cell));
    // Content that is too long is left out as a whole, since a part of a compressed text couldn't
    // be unpacked.
    const content = isGroup && cell.isCollapsed() ? pack(graph, cell) : '';
    if (content && content.length <= MAX_ROW_LENGTH) add(ownRows.folded, content);
    shape.append(section);
    sortChildren(shape);
  },
});

type Rows = typeof rows;
declare module './VsdxExport' {
  interface VsdxExport extends Rows {}
}
extend(VsdxExport, rows);
