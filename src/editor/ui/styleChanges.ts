import type { qzCell } from '../../core/model/qzCell';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { EditorUi } from './EditorUi';

/** Tells panels, toolbar and the styles of new cells what was changed. `force`: also where new cells keep theirs. */
export function fireStyleChanged(
  ui: EditorUi,
  keys: string[],
  values: any[],
  cells: (qzCell | null)[],
  force?: boolean,
): void {
  ui.fireEvent(new qzEventObject('styleChanged', 'keys', keys, 'values', values, 'cells', cells, 'force', force));
}

/**
 * Sets style keys on cells in one step and tells about it; null removes a key. They count for whole labels, whatever was
 * formatted there while typing. Where formats of text only come along with others, `keepsAccents` leaves single words alone.
 */
export function changeStyles(
  ui: EditorUi,
  style: Record<string, string | number | null>,
  cells: qzCell[],
  { keepsAccents = false } = {},
): void {
  ui.editor.graph.formatCells(cells, style, keepsAccents);
  fireStyleChanged(ui, Object.keys(style), Object.values(style), cells);
}
