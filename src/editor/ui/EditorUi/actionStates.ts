import { extend, feature } from '../../../core/compose';
import { type EditorSituation, hasCells, type Situation } from '../Actions/conditions';
import { canAddCells } from '../Actions/defineActions';
import { findMissingCommands } from '../findMissingCommands';
import { EditorUi } from './EditorUi';
import { atStart } from './startSteps';

const actionStates = feature<EditorUi>()({
  /**
   * Enables the commands that make sense now. Runs after every change, so only real changes reach menus and buttons.
   */
  updateActionStates(): void {
    const situation = this.getSituation();
    this.actions.update(situation);
    const { isEnabled, cells } = situation;
    for (const name of ['align', 'distribute']) this.menus.get(name)?.setEnabled(isEnabled && cells.length > 1);
    this.menus.get('line')?.setEnabled(hasCells(situation));
    this.menus.get('insert')?.setEnabled(situation.canAdd);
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
    const { cells, vertices, edges } = selection;
    const situation: EditorSituation = {
      ui: this,
      graph,
      selection,
      cells,
      vertices,
      edges,
      isEnabled: graph.isEnabled(),
      canAdd: canAddCells(graph),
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
