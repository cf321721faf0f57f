import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { type Condition, canAdd, type EditorSituation, hasCells, type Situation } from '../Actions/conditions';
import { findMissingCommands } from '../findMissingCommands';
import { EditorUi } from './EditorUi';
import { atStart } from './startSteps';

const hasLayers: Condition = ({ graph: { model } }) => model.getChildCount(model.getRoot()) > 1;

/** When menus inside other ones are available. */
const menuConditions: [condition: Condition, ...menus: string[]][] = [
  [({ isEnabled, cells }) => isEnabled && cells.length > 1, 'align', 'distribute'],
  [situation => hasCells(situation) && hasLayers(situation), 'moveToLayer'],
  [hasCells, 'line'],
  [canAdd, 'insert'],
];

const actionStates = feature<EditorUi>()({
  /**
   * Enables the commands that make sense now. Runs after every change, so only real changes reach menus and buttons.
   */
  updateActionStates(): void {
    const situation = this.getSituation();
    this.actions.update(situation);
    for (const [condition, ...menus] of menuConditions) {
      const isAvailable = condition(situation);
      for (const name of menus) this.menus.get(name)?.setEnabled(isAvailable);
    }
    this.updatePasteActionStates();
  },

  /** The same for the commands that a new step in the history concerns. */
  updateHistoryStates(): void {
    this.actions.update(this.getSituation(), ['undo', 'redo']);
  },

  /** What the conditions of commands go by. Later layers add to it. */
  getSituation(): Situation {
    const { graph } = this.editor;
    const selection = this.getSelectionState();
    // Locks stand in styles, and cells of one look have the same
    const hasLocked = selection.cells.some(cell => graph.isCellLocked(cell));
    const getFree = (cells: qzCell[]): qzCell[] =>
      hasLocked ? cells.filter(cell => !graph.isCellLocked(cell)) : cells;
    const situation: EditorSituation = {
      ui: this,
      graph,
      selection,
      cells: getFree(selection.cells),
      vertices: getFree(selection.vertices),
      edges: getFree(selection.edges),
      isEnabled: graph.isEnabled(),
      canAdd: graph.isEnabled() && !graph.isCellLocked(graph.getDefaultParent()),
      hasSelection: !graph.isSelectionEmpty(),
      isShown: this.diagramContainer?.style.visibility !== 'hidden',
    };
    return situation as Situation;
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

atStart({
  run: ui => {
    ui.editor.graph.addListener('enabledChanged', () => ui.updateActionStates());
    // All layers have added their commands and menus by then.
    if (urlParams.test === '1') setTimeout(() => EditorUi.debug('Missing commands', findMissingCommands(ui)));
  },
});
