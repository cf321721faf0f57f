import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzResources } from '../../../core/util/qzResources';
import type { Graph } from '../../graph';
import { ArrangePanel } from './ArrangePanel';

interface TableButton {
  /** Resource key; in lower case the name of the icon. */
  name: string;
  inTable: (graph: Graph, cell: qzCell) => void;
  inStack: (graph: Graph, cell: qzCell) => void;
}

const columnButtons: TableButton[] = [
  {
    name: 'insertColumnBefore',
    inTable: (graph, cell) => graph.insertTableColumn(cell, true),
    inStack: (graph, cell) => graph.insertLane(cell, true),
  },
  {
    name: 'insertColumnAfter',
    inTable: (graph, cell) => graph.insertTableColumn(cell, false),
    inStack: (graph, cell) => graph.insertLane(cell, false),
  },
  {
    name: 'deleteColumn',
    inTable: (graph, cell) => graph.deleteTableColumn(cell),
    inStack: (graph, cell) => graph.deleteLane(cell),
  },
];

const rowButtons: TableButton[] = [
  {
    name: 'insertRowBefore',
    inTable: (graph, cell) => graph.insertTableRow(cell, true),
    inStack: (graph, cell) => graph.insertLane(cell, true),
  },
  {
    name: 'insertRowAfter',
    inTable: (graph, cell) => graph.insertTableRow(cell, false),
    inStack: (graph, cell) => graph.insertLane(cell, false),
  },
  {
    name: 'deleteRow',
    inTable: (graph, cell) => graph.deleteTableRow(cell),
    inStack: (graph, cell) => graph.deleteLane(cell),
  },
];

/** The pieces of a table, a row or a stack before a command, and where the selected part lies in one of them. */
interface Level {
  parent: qzCell;
  pieces: ReadonlySet<qzCell>;
  path: number[];
}

/** What a command has added, or the part of it beside the selected one. */
function findNewPart(levels: Level[]): qzCell | null {
  for (const { parent, pieces, path } of levels) {
    const added = parent.children?.find(child => child.vertex && !pieces.has(child));
    if (added) return path.reduce<qzCell | null>((piece, index) => piece?.getChildAt(index) ?? null, added);
  }
  return null;
}

/**
 * Runs a command for a part of a table or stack. What it adds is selected, to be named or filled. When it removes the part,
 * the one that takes its place is selected: the buttons stay under the pointer for the next.
 */
function runInPlace(graph: Graph, part: qzCell, run: () => void): void {
  const { model } = graph;
  const levels: Level[] = [];
  const addLevel = (parent: qzCell, path: number[]): void => {
    levels.push({ parent, pieces: new Set(parent.children), path });
  };
  const path: number[] = [];
  let place = part;
  while (graph.isTablePart(place) || (place === part && graph.isStackChild(place))) {
    const parent = model.getParent(place)!;
    addLevel(parent, [...path]);
    path.unshift(parent.getIndex(place));
    place = parent;
  }
  addLevel(part, []);
  if (graph.isTable(part) && part.children?.length) addLevel(part.children[0], []);
  run();
  const added = findNewPart(levels);
  if (added && model.isVisible(added)) graph.setSelectionCell(added);
  if (model.contains(part) || !model.contains(place)) return;
  for (const index of path) place = model.getChildAt(place, Math.min(index, model.getChildCount(place) - 1))!;
  // Merged cells cover others.
  if (model.isVisible(place)) graph.setSelectionCell(place);
}

const tables = feature<ArrangePanel>()({
  /** Rows and columns of tables, and lanes of stacks; hidden for other cells. */
  addTable(container: HTMLElement): HTMLElement {
    const { graph } = this.editorUi.editor;
    const { table, row, cell, mergeCell, style } = this.selection;
    const target = this.getTableTarget();
    const isTable = table || row || cell;
    const isStack = !isTable && (graph.isStack(target) || graph.isStackChild(target));
    container.hidden = !target || !(isTable || isStack);
    if (!target || container.hidden) return container;

    const groups = isTable ? [columnButtons, rowButtons] : [this.isVerticalStack(target) ? rowButtons : columnButtons];
    const line = this.createRow();
    for (const buttons of groups) {
      const group = document.createElement('div');
      group.className = 'geButtonGroup';
      for (const { name, inTable, inStack } of buttons) {
        const run = (): void => runInPlace(graph, target, () => (isTable ? inTable : inStack)(graph, target));
        this.editorUi.toolbar!.addButton(`geSprite-${name.toLowerCase()}`, qzResources.get(name), run, group);
      }
      this.styleButtons([...group.children] as HTMLElement[]);
      line.append(group);
    }
    container.append(this.createTitle(qzResources.get('table')), line);

    if (mergeCell) this.addActions(container, ['mergeCells']);
    else if (Number(style.colspan) > 1 || Number(style.rowspan) > 1) this.addActions(container, ['unmergeCells']);
    return container;
  },

  /** The table that the first selected cell belongs to. */
  getTableTarget(): qzCell | null {
    const { graph } = this.editorUi.editor;
    const target: qzCell | null = this.selection.vertices[0] ?? null;
    return (graph.getSelectionCount() > 1 && graph.getTableOf(target)) || target;
  },

  isVerticalStack(target: qzCell): boolean {
    const { graph } = this.editorUi.editor;
    const style = graph.isStack(target) ? this.selection.style : graph.getCellStyle(graph.model.getParent(target));
    return String(style.horizontalStack) === '0';
  },
});

type Tables = typeof tables;
declare module './ArrangePanel' {
  interface ArrangePanel extends Tables {}
}
extend(ArrangePanel, tables);
