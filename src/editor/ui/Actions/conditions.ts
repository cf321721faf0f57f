import type { Graph } from '../../graph';
import type { EditorUi } from '../EditorUi';
import type { SelectionState } from '../EditorUi/selectionState';

/** What the editor knows. The cells are those that are selected, except for locked ones. */
export interface EditorSituation extends Pick<SelectionState, 'cells' | 'vertices' | 'edges'> {
  ui: EditorUi;
  graph: Graph;
  selection: SelectionState;
  /** The diagram can be edited. */
  isEnabled: boolean;
  /** The layer on which the user works can be edited, too. */
  canAdd: boolean;
  /** Anything is selected, be it locked. */
  hasSelection: boolean;
  /** The diagram is on view. */
  isShown: boolean;
}

/** What decides whether a command is available. Later layers add to it by what they know, see `EditorUi.getSituation`. */
export interface Situation extends EditorSituation {}

export type Condition = (situation: Situation) => boolean;

export const isEnabled: Condition = situation => situation.isEnabled;
export const canAdd: Condition = situation => situation.canAdd;
export const isShown: Condition = situation => situation.isShown;
export const hasCells: Condition = ({ isEnabled, cells }) => isEnabled && cells.length > 0;
export const hasOneCell: Condition = ({ isEnabled, cells }) => isEnabled && cells.length === 1;
export const hasVertices: Condition = ({ isEnabled, vertices }) => isEnabled && vertices.length > 0;
export const hasEdges: Condition = ({ isEnabled, edges, selection }) =>
  isEnabled && (edges.length > 0 || selection.connections);
/** Cells that are only locked against changes of themselves can be removed and copied. */
export const hasRemovable: Condition = ({ isEnabled, selection }) => isEnabled && selection.cells.length > 0;
/** Locked cells count here, too. */
export const hasSelection: Condition = ({ isEnabled, hasSelection }) => isEnabled && hasSelection;
