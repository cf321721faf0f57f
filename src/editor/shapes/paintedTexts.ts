import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzUtils } from '../../core/util/qzUtils';
import { qzCellEditor } from '../../core/view/qzCellEditor';
import type { qzCellState } from '../../core/view/qzCellState';
import type { qzGraph } from '../../core/view/qzGraph';
import { Graph } from '../graph';
import { hiddenTexts } from './drawing/hiddenTexts';

/**
 * Some widgets of user interfaces, such as calendars, paint a text that stands in their style: often a list with commas
 * between its items. Where such a cell has no label, the editor of labels is for that text.
 */

/** The style keys of these texts. */
const TEXTS = ['mainText', 'buttonText'];

type Values = Readonly<Record<string, unknown>>;

/** What the shape reads in its style, with what is usual where that says nothing. */
const getValues = ({ shape, style }: qzCellState): Values =>
  (shape as { getValues?(style: qzCellState['style']): Values } | null)?.getValues?.(style) ?? {};

function findTextKey(graph: qzGraph, cell: qzCell): string | null {
  const state = graph.view.getState(cell);
  if (!state?.shape || graph.convertValueToString(cell)) return null;
  const values = getValues(state);
  const canChange = (key: string): boolean => !!state.shape?.customProperties?.some(({ name }) => name === key);
  return TEXTS.find(key => values[key] && canChange(key)) ?? null;
}

/** The key of the text that is being edited. It stays so when everything is erased. */
const editedKeys = new WeakMap<qzCellEditor, string>();

/** What is being typed covers the text of the shape, which is not painted meanwhile. */
function hideText({ graph }: qzCellEditor, state: qzCellState, text: string | null): void {
  const { shape } = state;
  if (!shape || (hiddenTexts.get(shape) ?? null) === text) return;
  if (text === null) hiddenTexts.delete(shape);
  else hiddenTexts.set(shape, text);
  graph.cellRenderer.doRedrawShape(state);
}

wrap(
  Graph.prototype,
  'getEditingValue',
  previous =>
    function (cell, event) {
      const key = findTextKey(this, cell);
      if (!key) return previous.call(this, cell, event);
      const text = String(getValues(this.view.getState(cell)!)[key]);
      return this.isMarkupLabel(cell) ? qzUtils.htmlEntities(text, false) : text;
    },
);

const { prototype } = qzCellEditor;

wrap(
  prototype,
  'getInitialValue',
  previous =>
    function (state, trigger) {
      const key = findTextKey(this.graph, state.cell);
      if (key) editedKeys.set(this, key);
      return previous.call(this, state, trigger);
    },
);

wrap(
  prototype,
  'updateTextAreaStyle',
  previous =>
    function (state) {
      previous.call(this, state);
      if (!findTextKey(this.graph, state.cell)) return;
      const { textSize, textColor } = getValues(state);
      const { style } = this.textarea!;
      if (textSize) style.fontSize = `${textSize}px`;
      // Some have a colour for each item
      if (textColor) style.color = String(textColor).split(',')[0];
    },
);

wrap(
  prototype,
  'hideLabel',
  previous =>
    function (state) {
      previous.call(this, state);
      const key = editedKeys.get(this);
      if (key) hideText(this, state, String(getValues(state)[key]));
    },
);

wrap(
  prototype,
  'applyValue',
  previous =>
    function (state, value) {
      const key = editedKeys.get(this);
      if (!key) previous.call(this, state, value);
      else {
        const text = qzUtils.extractTextWithWhitespace([...this.textarea!.childNodes]);
        // A ";" would begin another key of the style
        this.graph.setCellStyles(key, text.replace(/[\s;]+/g, ' ').trim(), [state.cell]);
      }
    },
);

wrap(
  prototype,
  'stopEditing',
  previous =>
    function (cancel) {
      const state = this.editingCell && this.graph.view.getState(this.editingCell);
      try {
        previous.call(this, cancel);
      } finally {
        editedKeys.delete(this);
        if (state) hideText(this, state, null);
      }
    },
);
