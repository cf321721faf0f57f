import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import type { qzShape } from '../../core/shape/qzShape';
import type { StyleMap } from '../../core/types';
import { qzConstants } from '../../core/util/qzConstants';
import { qzUtils } from '../../core/util/qzUtils';
import { qzCellEditor } from '../../core/view/qzCellEditor';
import type { qzCellState } from '../../core/view/qzCellState';
import type { qzGraph } from '../../core/view/qzGraph';
import { Graph } from '../graph';
import { hiddenTexts } from './drawing/hiddenTexts';

/**
 * Some widgets of user interfaces, such as calendars, paint a text that stands in their style: often a list with commas
 * between its items. Where such a cell has no label, the editor of labels is for that text. What reads or searches the texts of
 * cells asks `getPaintedText`, too.
 */

/** The style keys of these texts. */
const TEXTS = ['mainText', 'buttonText'];

type Values = Readonly<Record<string, unknown>>;

interface PaintingShape extends qzShape {
  getValues?(style: StyleMap): Values;
}

/** The shape of a cell as its class has it: cells of pages that aren't shown have no other one. */
const getShape = (graph: qzGraph, style: StyleMap): PaintingShape | null =>
  graph.cellRenderer.getShape(style[qzConstants.STYLE_SHAPE])?.prototype ?? null;

/** What the shape reads in its style, with what is usual where that says nothing. */
function getValues(graph: qzGraph, cell: qzCell): Values {
  const style = graph.getCurrentCellStyle(cell);
  return getShape(graph, style)?.getValues?.(style) ?? {};
}

function findTextKey(graph: qzGraph, cell: qzCell): string | null {
  if (!cell.vertex || graph.convertValueToString(cell)) return null;
  const properties = getShape(graph, graph.getCurrentCellStyle(cell))?.customProperties;
  const keys = TEXTS.filter(key => properties?.some(({ name }) => name === key));
  if (keys.length === 0) return null;
  const values = getValues(graph, cell);
  return keys.find(key => values[key]) ?? null;
}

/** The text that the shape of a cell paints in place of a label; null for all others. */
export function getPaintedText(graph: qzGraph, cell: qzCell): string | null {
  const key = findTextKey(graph, cell);
  return key && String(getValues(graph, cell)[key]);
}

const write = (graph: qzGraph, cell: qzCell, key: string, text: string): void => {
  // A ";" would begin another key of the style
  graph.setCellStyles(key, text.replace(/[\s;]+/g, ' ').trim(), [cell]);
};

export function setPaintedText(graph: qzGraph, cell: qzCell, text: string): void {
  const key = findTextKey(graph, cell);
  if (key) write(graph, cell, key, text);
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
      const text = getPaintedText(this, cell);
      if (text === null) return previous.call(this, cell, event);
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
      const { textSize, textColor } = getValues(this.graph, state.cell);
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
      if (key) hideText(this, state, String(getValues(this.graph, state.cell)[key]));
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
        write(this.graph, state.cell, key, text);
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
