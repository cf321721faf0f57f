import type { SelectionState } from '../ui/EditorUi/selectionState';

/** True when both tell about the same cells. */
export const isSameSelection = (a: SelectionState, b: SelectionState): boolean =>
  a === b || (a.cells.length === b.cells.length && a.cells.every((cell, i) => cell === b.cells[i]));
