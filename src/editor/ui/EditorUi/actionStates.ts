import { extend, feature, wrap } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { Graph } from '../../graph';
import { findMissingCommands } from '../findMissingCommands';
import { EditorUi } from './EditorUi';
import type { SelectionState } from './selectionState';

/** What decides whether a command is available. Cells that are locked don't count among those of the selection. */
interface Situation extends Pick<SelectionState, 'cells' | 'vertices' | 'edges'> {
  ui: EditorUi;
  graph: Graph;
  selection: SelectionState;
  /** The diagram can be edited. */
  isEnabled: boolean;
  /** The layer on which the user works can be edited, too. */
  canAdd: boolean;
  /** Anything is selected, be it locked. */
  hasSelection: boolean;
}

type Condition = (situation: Situation) => boolean;

const hasCells: Condition = ({ isEnabled, cells }) => isEnabled && cells.length > 0;
const hasVertices: Condition = ({ isEnabled, vertices }) => isEnabled && vertices.length > 0;
const hasOneCell: Condition = ({ isEnabled, cells }) => isEnabled && cells.length === 1;
const hasEdges: Condition = ({ isEnabled, edges, selection }) =>
  isEnabled && (edges.length > 0 || selection.connections);
const isInGroup = (graph: Graph, cell: qzCell): boolean => graph.model.isVertex(graph.model.getParent(cell));
const canFold = ({ isEnabled, vertices, graph }: Situation, collapse: boolean): boolean =>
  isEnabled && vertices.some(cell => graph.isCellCollapsed(cell) !== collapse && graph.isCellFoldable(cell, collapse));
/** Cells of different lanes can't be grouped: a group lies in one of them. */
const haveSiblings = (cells: qzCell[]): boolean => new Set(cells.map(cell => cell.parent)).size < cells.length;

/** When each command is available. Commands that aren't listed always are. */
const conditions: [condition: Condition, ...actions: string[]][] = [
  [({ isEnabled, ui }) => isEnabled && ui.canUndo(), 'undo'],
  [({ isEnabled, ui }) => isEnabled && ui.canRedo(), 'redo'],

  [({ hasSelection }) => hasSelection, 'copy', 'selectConnections'],
  [({ isEnabled, hasSelection }) => isEnabled && hasSelection, 'copyAsText', 'copyData', 'copyStyle', 'lockUnlock'],
  [({ isEnabled, ui }) => isEnabled && ui.copiedValue != null, 'pasteData'],
  [situation => hasCells(situation) && situation.ui.copiedStyle != null, 'pasteStyle'],
  [situation => hasVertices(situation) && situation.ui.copiedSize != null, 'pasteSize'],
  [({ isEnabled, vertices }) => isEnabled && vertices.length === 1, 'copySize'],

  [
    hasCells,
    'cut',
    'delete',
    'deleteAll',
    'deleteLabels',
    'duplicate',
    'editStyle',
    'toFront',
    'toBack',
    'bringForward',
    'sendBackward',
  ],
  [hasCells, 'turn', 'flipH', 'flipV', 'snapToGrid', 'setAsDefaultStyle'],
  [hasCells, 'fillColor', 'strokeColor', 'gradientColor', 'shadow'],
  [hasCells, 'solid', 'dashed', 'dotted', 'sharp', 'rounded', 'curved', 'toggleRounded'],
  [hasCells, 'bold', 'italic', 'underline', 'strikethrough', 'fontColor', 'backgroundColor'],
  [hasCells, 'formattedText', 'wordWrap', 'subscript', 'superscript'],
  [situation => hasCells(situation) && !situation.graph.isEditing(), 'removeFormat'],
  [hasOneCell, 'edit', 'editLink', 'editTooltip', 'addWaypoint', 'removeWaypoint'],
  [hasVertices, 'autosize', 'rotation', 'collapsible'],
  [situation => canFold(situation, true), 'collapse'],
  [situation => canFold(situation, false), 'expand'],
  [hasEdges, 'clearWaypoints', 'clearAnchors'],

  [({ isEnabled }) => isEnabled, 'editData', 'link', 'pageSetup', 'collapseExpand', 'pageScale'],
  [({ ui }) => ui.diagramContainer?.style.visibility !== 'hidden', 'findReplace'],
  [({ isEnabled }) => isEnabled, 'guides', 'connectionArrows', 'connectionPoints', 'copyConnect', 'shadowVisible'],
  [({ canAdd }) => canAdd, 'image', 'insertImage', 'insertLink', 'import'],
  [situation => hasOneCell(situation) && situation.selection.image, 'editImage'],
  [situation => hasOneCell(situation) && situation.selection.containsImage, 'crop'],
  [situation => hasOneCell(situation) && situation.vertices.length === 1, 'editConnectionPoints'],
  [
    situation => hasOneCell(situation) && !!situation.graph.view.getState(situation.cells[0])?.shape?.stencil,
    'editShape',
  ],

  [
    ({ isEnabled, cells, vertices, selection: { table, row, cell }, graph }) =>
      isEnabled &&
      !row &&
      !cell &&
      (cells.length > 1 ? haveSiblings(cells) : vertices.length === 1 && !table && !graph.isContainer(vertices[0])),
    'group',
  ],
  [
    ({ isEnabled, vertices, graph }) =>
      isEnabled &&
      vertices.some(
        cell =>
          (graph.model.getChildCount(cell) > 0 || graph.isContainer(cell)) &&
          !graph.isTable(cell) &&
          !graph.isTableRow(cell) &&
          !graph.isTableCell(cell),
      ),
    'ungroup',
  ],
  [
    ({ isEnabled, cells, selection, graph }) =>
      isEnabled && !selection.row && !selection.cell && cells.some(cell => isInGroup(graph, cell)),
    'removeFromGroup',
  ],
  [({ graph, vertices }) => vertices.length === 1 && graph.isValidRoot(vertices[0]), 'enterGroup'],
  [({ graph }) => graph.view.currentRoot !== null, 'exitGroup', 'home'],
  [({ isEnabled, vertices, cells }) => isEnabled && vertices.length === 2 && cells.length === 2, 'swap'],
  [({ vertices, edges, selection }) => vertices.length === 1 && !edges.length && selection.connections, 'explore'],
  [({ isEnabled, selection }) => isEnabled && selection.mergeCell !== undefined, 'mergeCells'],
  [
    ({ isEnabled, selection: { cell, style } }) =>
      isEnabled && cell && (Number(style.colspan) > 1 || Number(style.rowspan) > 1),
    'unmergeCells',
  ],

  [({ ui }) => !!ui.format, 'format'],
  [({ ui }) => !!ui.sidebar, 'toggleShapes'],
];

const actionStates = feature<EditorUi>()({
  /**
   * Enables the commands that make sense now. Runs after every change, so only real changes reach menus and buttons.
   */
  updateActionStates(): void {
    const { graph } = this.editor;
    const selection = this.getSelectionState();
    const situation: Situation = {
      ui: this,
      graph,
      selection,
      cells: selection.cells,
      vertices: selection.vertices,
      edges: selection.edges,
      isEnabled: graph.isEnabled(),
      canAdd: graph.isEnabled() && !graph.isCellLocked(graph.getDefaultParent()),
      hasSelection: !graph.isSelectionEmpty(),
    };
    for (const [condition, ...names] of conditions) {
      const isAvailable = condition(situation);
      for (const name of names) this.actions.get(name)?.setEnabled(isAvailable);
    }
    const { isEnabled, cells } = situation;
    for (const name of ['align', 'distribute']) this.menus.get(name)?.setEnabled(isEnabled && cells.length > 1);
    this.menus.get('line')?.setEnabled(hasCells(situation));
    this.menus.get('insert')?.setEnabled(situation.canAdd);
    this.updatePasteActionStates();
  },

  /** Typing in a label can be undone too. */
  canUndo(): boolean {
    return this.editor.graph.isEditing() || this.editor.undoManager.canUndo();
  },

  canRedo(): boolean {
    return this.editor.graph.isEditing() || this.editor.undoManager.canRedo();
  },

  /** A diagram is open and can be edited. */
  isDiagramActive(): boolean {
    return this.editor.graph.isEnabled();
  },
});

type ActionStates = typeof actionStates;
declare module './EditorUi' {
  interface EditorUi extends ActionStates {}
}
extend(EditorUi, actionStates);

wrap(
  EditorUi.prototype,
  'init',
  previous =>
    function () {
      previous.call(this);
      this.editor.graph.addListener('enabledChanged', () => this.updateActionStates());
      // All layers have added their commands and menus by then.
      if (urlParams.test === '1') setTimeout(() => EditorUi.debug('Missing commands', findMissingCommands(this)));
    },
);
