import { releaseEnds } from '../../../core/layout/edgeStyles';
import { qzLaneFlowLayout } from '../../../core/layout/qzLaneFlowLayout';
import { separateEdges } from '../../../core/layout/separateEdges';
import type { qzCell } from '../../../core/model/qzCell';
import type { Graph } from '../Graph';

/** The cells of a table that is a flow chart: rows are lanes, and columns are phases. Null for all other tables. */
export function getTaskCells(graph: Graph, table: qzCell | null): qzCell[] | null {
  if (!table || !graph.isTable(table) || graph.isCellCollapsed(table)) return null;
  const cells = graph.model.getChildCells(table, true).flatMap(row => graph.model.getChildCells(row, true));
  return cells.some(cell => graph.isSwimlane(cell)) ? cells : null;
}

/** A flow through the cells of one column, which get larger together with their row and their column. */
class PhaseLayout extends qzLaneFlowLayout {
  constructor(
    private readonly editorGraph: Graph,
    column: qzCell[],
  ) {
    super(editorGraph, column, true);
  }

  protected override setBreadth(cell: qzCell, _side: 'height', size: number): void {
    const missing = size - cell.geometry!.height;
    if (missing > 0) this.editorGraph.asContainer(cell).grow('bottom', missing);
  }

  protected override makeRoomUpTo(end: number, table: qzCell): void {
    const [first] = this.lanes;
    const missing = end - this.getInset(first, table, 'x') - first.geometry!.width;
    if (missing > 0) this.editorGraph.asContainer(first).grow('right', missing);
  }
}

/** Leads a flow through a swimlane table, phase by phase: each task stays in its cell. */
export function arrangeTasks(graph: Graph, table: qzCell, cells: qzCell[]): void {
  const columns: qzCell[][] = [];
  const columnsOfTasks = new Map<qzCell, number>();
  for (const cell of cells) {
    const index = graph.model.getChildCells(cell.parent, true).indexOf(cell);
    columns[index] = [...(columns[index] ?? []), cell];
    for (const task of graph.getChildVertices(cell)) columnsOfTasks.set(task, index);
  }
  const layouts = columns.map(column => new PhaseLayout(graph, column));
  // Rows can get higher for a later phase. The tasks stand in the middle of them in the end.
  for (let run = 0; run < 2; run++) for (const layout of layouts) layout.execute(table);

  const leadsOn = ({ source, target }: qzCell): boolean =>
    columnsOfTasks.has(target!) && columnsOfTasks.get(source!) !== columnsOfTasks.get(target!);
  const edges = [...columnsOfTasks.keys()].flatMap(task => graph.model.getOutgoingEdges(task).filter(leadsOn));
  releaseEnds(layouts[0], edges, columnsOfTasks);
  for (const edge of edges) layouts[0].setEdgePoints(edge, null);
  // Those that lead back to an earlier phase make way for the flow.
  const isBack = ({ source, target }: qzCell): boolean => columnsOfTasks.get(target!)! < columnsOfTasks.get(source!)!;
  edges.sort((a, b) => Number(isBack(b)) - Number(isBack(a)));
  separateEdges(layouts[0], edges, [...columnsOfTasks.keys()]);
}
