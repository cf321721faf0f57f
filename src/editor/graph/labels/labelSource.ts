import { extend, feature, wrap } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzCellEditor } from '../../../core/view/qzCellEditor';
import { TypingHistory } from '../../../core/view/qzCellEditor/TypingHistory';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';
import { keepsLineFeeds } from './labelEditor';

/** What the editor showed before the source: it comes back as it was when the source hasn't changed. */
interface RichView {
  source: string;
  history: TypingHistory | null;
  content: Node[];
  selection: Range[] | null;
}

interface SourceFields {
  /** The editor shows the markup of the label as text. */
  codeViewMode?: boolean;
  switchSelectionState?: RichView | null;
}

declare module '../../../core/view/qzCellEditor/qzCellEditor' {
  interface qzCellEditor extends SourceFields {}
}

/** The room for the source of labels whose cells have no size of their own. */
const SOURCE_SIZE = { width: 160, height: 60 };
/** Room for the border of the element, on both sides together. */
const BORDER = 4;

const sourceLook = {
  fontFamily: 'monospace',
  fontSize: '12px',
  fontWeight: 'normal',
  fontStyle: 'normal',
  lineHeight: '1.4',
  textDecoration: 'none',
  textAlign: 'left',
  writingMode: '',
  color: 'CanvasText',
  backgroundColor: 'Canvas',
  boxShadow: '0 0 0 1px GrayText',
};

/** The box for the source: over the cell, or where its label stands when it has no size. */
const getSourceBounds = (state: qzCellState, scale: number): qzRectangle => {
  const bounds = new qzRectangle(state.x, state.y, state.width, state.height);
  if (bounds.width !== 0 || bounds.height !== 0) return bounds;
  bounds.width = SOURCE_SIZE.width * scale;
  bounds.height = SOURCE_SIZE.height * scale;
  const align = state.style[qzConstants.STYLE_ALIGN] ?? qzConstants.ALIGN_CENTER;
  const valign = state.style[qzConstants.STYLE_VERTICAL_ALIGN] ?? qzConstants.ALIGN_MIDDLE;
  const margin = state.text?.margin ?? qzUtils.getAlignmentAsPoint(align, valign);
  bounds.x += margin.x * bounds.width;
  bounds.y += margin.y * bounds.height;
  return bounds;
};

const toMarkup = (source: string, state: qzCellState): string =>
  Graph.sanitizeHtml(keepsLineFeeds(state) ? source.replace(/\n/g, '<br/>') : source, true);

/** The markup of a label as text that can be edited. */
const labelSource = feature<qzCellEditor>()({
  /** Switches between the formatted label and its markup. */
  toggleViewMode(): void {
    const element = this.textarea;
    const state = this.editingCell && this.graph.view.getState(this.editingCell);
    if (!element || !state) return;
    if (this.codeViewMode) this.showFormatted(element, state);
    else this.showSource(element);
    this.resize();
    element.focus({ preventScroll: true });
  },

  showSource(element: HTMLElement): void {
    const source = Graph.sanitizeHtml(element.innerHTML, true);
    const { history } = this;
    history?.pause();
    this.switchSelectionState = { source, history, content: [...element.childNodes], selection: this.saveSelection() };
    this.codeViewMode = true;
    this.clearOnChange = false;
    element.textContent = source;
    element.className = 'qzCellEditor qzPlainTextEditor geSourceEditor';
    Object.assign(element.style, sourceLook);
    // The source has steps of its own; for the formatted text they are a single one
    this.history = history && new TypingHistory(element, this);
  },

  showFormatted(element: HTMLElement, state: qzCellState): void {
    const previous = this.switchSelectionState;
    const source = qzUtils.extractTextWithWhitespace(element.childNodes);
    this.codeViewMode = false;
    this.switchSelectionState = null;
    element.className = 'qzCellEditor geContentEditable';
    element.style.boxShadow = '';
    this.history?.pause();
    this.updateTextAreaStyle(state);
    if (previous?.source === source) {
      element.replaceChildren(...previous.content);
      this.restoreSelection(previous.selection);
    } else {
      element.innerHTML = toMarkup(source, state);
    }
    this.history = previous?.history ?? null;
    this.history?.resume();
  },

  /** Lays the source over the cell, in a box that scrolls. */
  resizeSource(element: HTMLElement, state: qzCellState): void {
    const { scale } = this.graph.view;
    const bounds = getSourceBounds(state, scale);
    const { style } = element;
    Object.assign(style, {
      position: 'absolute',
      width: `${Math.round((bounds.width - BORDER) / scale)}px`,
      height: `${Math.round((bounds.height - BORDER) / scale)}px`,
      minWidth: '',
      minHeight: '',
      boxSizing: 'border-box',
      padding: '2px 4px',
      whiteSpace: 'pre-wrap',
      wordWrap: 'break-word',
      overflow: 'auto',
    });
    // Scroll bars must not cover the text.
    const barHeight = element.offsetHeight - element.clientHeight;
    const barWidth = element.offsetWidth - element.clientWidth;
    if (barHeight > 0) {
      const height = Math.round(bounds.height / scale) + barHeight;
      style.height = `${height}px`;
      bounds.height = height * scale;
    }
    if (barWidth > 0) {
      const width = Math.round(bounds.width / scale) + barWidth;
      style.width = `${width}px`;
      bounds.width = width * scale;
    }
    style.left = `${Math.round(bounds.x)}px`;
    style.top = `${Math.round(bounds.y)}px`;
    qzUtils.setPrefixedStyle(style, 'transformOrigin', '0 0');
    qzUtils.setPrefixedStyle(style, 'transform', `scale(${scale},${scale})`);
    this.bounds = bounds;
  },
});

type LabelSource = typeof labelSource;
declare module '../../../core/view/qzCellEditor/qzCellEditor' {
  interface qzCellEditor extends LabelSource {}
}
extend(qzCellEditor, labelSource);

wrap(
  qzCellEditor.prototype,
  'resize',
  previous =>
    function () {
      const element = this.textarea;
      if (!element) return;
      const state = this.codeViewMode && this.editingCell ? this.graph.view.getState(this.editingCell) : null;
      if (state) {
        this.resizeSource(element, state);
        return;
      }
      element.style.height = '';
      element.style.overflow = '';
      previous.call(this);
    },
);

/** The source looks the same whatever becomes of its label. */
wrap(
  qzCellEditor.prototype,
  'updateTextAreaStyle',
  previous =>
    function (state) {
      if (!this.codeViewMode) previous.call(this, state);
    },
);

/** An edit that ends in the source view stores what its markup means. */
wrap(
  qzCellEditor.prototype,
  'stopEditing',
  previous =>
    function (cancel) {
      const { view } = this.graph;
      const cell = this.codeViewMode && !cancel ? this.editingCell : null;
      if (cell) this.showFormatted(this.textarea!, view.getState(cell) ?? view.createState(cell));
      previous.call(this, cancel);
      this.codeViewMode = false;
      this.switchSelectionState = null;
    },
);

wrap(
  qzCellEditor.prototype,
  'getStoredText',
  previous =>
    function () {
      const copy = previous.call(this);
      const state = this.codeViewMode && this.editingCell ? this.graph.view.getState(this.editingCell) : null;
      if (state) copy.innerHTML = toMarkup(qzUtils.extractTextWithWhitespace(copy.childNodes), state);
      return copy;
    },
);
