import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzGraph } from './qzGraph';

/** Starts and ends the editing of labels in their place. */
const editing = feature<qzGraph>()({
  /**
   * The selected cell whose label is edited when none is named: of several, the largest shape, such as the table among its
   * chairs. Of equal ones it is the first.
   */
  getSelectedLabelCell(): qzCell | null {
    let result = this.getSelectionCell();
    let largest = 0;
    for (const cell of this.getSelectionCells()) {
      const area = cell.vertex && cell.geometry ? cell.geometry.width * cell.geometry.height : 0;
      if (area <= largest) continue;
      result = cell;
      largest = area;
    }
    return result;
  },

  /** Edits the label of the selected cell. */
  startEditing(event?: Event | null, initialText?: string | null): void {
    this.startEditingAtCell(null, event, initialText);
  },

  /** Edits the label of a cell, by default the selected one, unless its label may not be changed. */
  startEditingAtCell(cell?: qzCell | null, event?: Event | null, initialText?: string | null): void {
    if (event && qzEvent.isMultiTouchEvent(event)) return;
    const target = cell ?? this.getSelectedLabelCell();
    if (!target || !this.isCellEditable(target)) return;
    // Commands of menus come while another label is still edited: what was typed there is kept
    this.stopEditing(false);
    this.fireEvent(new qzEventObject(qzEvent.START_EDITING, 'cell', target, 'event', event));
    this.cellEditor.startEditing(target, event, initialText);
    if (this.isEditing()) this.fireEvent(new qzEventObject(qzEvent.EDITING_STARTED, 'cell', target, 'event', event));
  },

  /** Ends editing. The typed text becomes the label unless `cancel` is set. */
  stopEditing(cancel = false): void {
    if (!this.isEditing()) return;
    this.cellEditor.stopEditing(cancel);
    this.fireEvent(new qzEventObject(qzEvent.EDITING_STOPPED, 'cancel', cancel));
  },

  /** True while a label, or that of the given cell, is edited. */
  isEditing(cell?: qzCell | null): boolean {
    const edited = this.cellEditor?.getEditingCell() ?? null;
    return cell ? edited === cell : edited !== null;
  },

  /** Lets the handlers give up what the user has begun. */
  escape(event?: Event | null): void {
    this.fireEvent(new qzEventObject(qzEvent.ESCAPE, 'event', event));
  },
});

type Editing = typeof editing;
declare module './qzGraph' {
  interface qzGraph extends Editing {}
}
extend(qzGraph, editing);
