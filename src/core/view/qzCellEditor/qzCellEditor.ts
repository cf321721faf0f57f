import type { qzCell } from '../../model/qzCell';
import type { qzText } from '../../shape/qzText';
import type { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import type { qzGraph } from '../qzGraph';

/** Edits the label of a cell where it stands. */
export class qzCellEditor {
  graph: qzGraph;
  textarea: HTMLElement | null = null;
  editingCell: qzCell | null = null;
  trigger: Event | null = null;
  initialValue: string | null = null;
  clearOnChange = false;
  textShape: qzText | null = null;
  textNode: (Element & ElementCSSInlineStyle) | null = null;
  align: string | null = null;
  modified = false;
  bounds: qzRectangle | null = null;

  constructor(graph: qzGraph) {
    this.graph = graph;
  }
}

export interface qzCellEditor {
  startEditing(cell: qzCell, trigger?: Event | null, initialText?: string | null): void;
  stopEditing(cancel?: boolean): void;
  setAlign(align: string): void;
  resize(): void;
  getInitialValue(state: qzCellState, trigger?: Event | null): string | null;
  getCurrentValue(state: qzCellState): string | null;
  applyValue(state: qzCellState, value: string): void;
  getEditingCell(): qzCell | null;
  isEventSource(event: Event): boolean;
  destroy(): void;
}
