import { defaults } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzText } from '../../shape/qzText';
import { isCommandWhileComposing } from '../../util/inputMethod';
import { labelMarkup } from '../../util/labelMarkup';
import { qzClient } from '../../util/qzClient';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import type { qzGraph } from '../qzGraph';
import { TypingHistory } from './TypingHistory';

/** Parts of a label that are more than lines of plain text. */
const FORMATTED = ':not(div, br), [style], [align]';

/** Where the text, or the caret of an empty one, is in an element that may be wider than the window. */
function getTextBox(element: HTMLElement): DOMRect {
  const range = document.createRange();
  range.selectNodeContents(element);
  if (range.toString()) return range.getBoundingClientRect();
  const { x, y, width, height } = element.getBoundingClientRect();
  const share = { left: 0, right: 1 }[element.dataset.align ?? ''] ?? 0.5;
  return new DOMRect(x + share * width, y, 0, height);
}

/**
 * Edits the label of a cell where it stands. An editable element lies exactly over the hidden label; at the end
 * its text becomes the label in one undoable change. Each edit has an element and a history of its own.
 */
export class qzCellEditor {
  graph: qzGraph;

  // The edit in progress
  textarea: HTMLElement | null = null;
  editingCell: qzCell | null = null;
  /** The event that started editing. */
  trigger: Event | null = null;
  /** The markup that the element began with, as the element itself writes it. */
  initialValue: string | null = null;
  /** An alignment that the cell has got already. */
  private keptAlign: string | null = null;
  /** The element shows the placeholder of an empty label, which goes with the first keystroke. */
  clearOnChange = false;
  /** The cell's label, or one made for a cell that has none. */
  textShape: qzText | null = null;
  /** The node of the label while it is hidden. */
  textNode: ElementCSSInlineStyle | null = null;
  /** An alignment chosen during the edit, to become the cell's. */
  align: string | null = null;
  /** What undo and redo do while typing. */
  history: TypingHistory | null = null;
  modified!: boolean;
  bounds: qzRectangle | null = null;

  // Settings
  /** The element follows its text in size while the user types. */
  autoSize!: boolean;
  selectText!: boolean;
  /** The element is turned like the label. */
  rotateText!: boolean;
  emptyLabelText!: string;
  /** Escape discards the text. Otherwise it keeps it, and Shift+Escape discards. */
  escapeCancelsEditing!: boolean;
  zIndex!: number;
  minResize!: qzRectangle;
  /** Editing ends when the element loses the focus. */
  blurEnabled!: boolean;

  private readonly keepHandler = (): void => this.keepText();
  /** The keys that follow are meant for what has been selected. */
  private readonly selectionHandler = (): void => {
    const { model, selectionModel } = this.graph;
    if (!selectionModel.cells.some(cell => model.isAncestor(cell, this.editingCell))) this.graph.stopEditing(false);
  };
  changeHandler: (() => void) | null;
  zoomHandler: (() => void) | null;

  constructor(graph: qzGraph) {
    this.graph = graph;
    this.changeHandler = () => this.followLabel();
    this.zoomHandler = () => this.followLabel();
    graph.model.addListener(qzEvent.BEFORE_EDIT, this.keepHandler);
    graph.model.addListener(qzEvent.CHANGE, this.changeHandler);
    graph.selectionModel.addListener(qzEvent.CHANGE, this.selectionHandler);
    // All labels have been painted anew, in other colours when the window became dark.
    graph.addListener(qzEvent.REFRESH, this.changeHandler);
    for (const name of [qzEvent.SCALE, qzEvent.TRANSLATE, qzEvent.SCALE_AND_TRANSLATE, qzEvent.UP, qzEvent.DOWN]) {
      graph.view.addListener(name, this.zoomHandler);
    }
    if (graph.container) qzEvent.addListener(graph.container, 'scroll', this.zoomHandler);
  }

  /** Creates the element of an edit. */
  init(): void {
    const element = document.createElement('div');
    element.className = 'qzCellEditor';
    element.contentEditable = 'true';
    element.style.zIndex = String(this.zIndex);
    this.textarea = element;
    this.installListeners(element);
  }

  installListeners(element: HTMLElement): void {
    qzEvent.addListener(element, 'blur', event => {
      if (this.blurEnabled) this.focusLost(event);
    });
    qzEvent.addListener(element, 'keydown', (event: KeyboardEvent) => {
      if (isCommandWhileComposing(event)) this.finishComposition();
      // Escape also closes the suggestions of an input method.
      else if (event.isComposing) return;
      const isCommit = event.key === 'F2' || (event.key === 'Enter' && (event.ctrlKey || event.metaKey));
      if (event.key !== 'Escape' && !isCommit) return;
      this.graph.stopEditing(!isCommit && (this.escapeCancelsEditing || event.shiftKey));
      qzEvent.consume(event);
    });
    qzEvent.addListener(element, 'beforeinput', () => {
      if (!this.clearOnChange) return;
      this.clearOnChange = false;
      if (element.innerHTML === this.getEmptyLabelText(this.editingCell)) element.replaceChildren();
      this.history?.restart();
    });
    qzEvent.addListener(element, 'input', () => {
      this.modified = true;
      if (this.autoSize) this.resize();
    });
  }

  /** What an input method has written so far becomes text like any other, for a command that acts on it. */
  private finishComposition(): void {
    const { blurEnabled } = this;
    this.blurEnabled = false;
    this.textarea!.blur();
    this.textarea!.focus({ preventScroll: true });
    this.blurEnabled = blurEnabled;
  }

  focusLost(_event?: Event): void {
    this.graph.stopEditing(false);
  }

  /** Edits the cell's label, beginning with `initialText` in place of the label when given. */
  startEditing(cell: qzCell, trigger?: Event | null, initialText?: string | null): void {
    this.stopEditing(true);
    this.align = null;
    if (!this.textarea) this.init();
    this.graph.tooltipHandler?.hideTooltip();

    const { view, cellRenderer } = this.graph;
    const state = view.getState(cell);
    if (!state) return;
    const element = this.textarea!;
    this.updateTextAreaStyle(state);
    element.innerHTML = labelMarkup.sanitize(this.getInitialValue(state, trigger) ?? '');
    this.initialValue = element.innerHTML;
    if (element.innerHTML === '' || element.innerHTML === '<br>') {
      element.innerHTML = this.getEmptyLabelText(cell);
      this.clearOnChange = true;
    } else {
      this.clearOnChange = element.innerHTML === this.getEmptyLabelText(cell);
    }
    this.modified = false;
    this.textShape = state.text ?? cellRenderer.createTextShape(state, '', cellRenderer.getLabelDialect(state, ''));
    this.editingCell = cell;
    this.trigger = trigger ?? null;

    // The keys that are typed next belong to the label, however long the rest of the page takes. Only a press still has
    // effects of its own on focus and selection; but on iOS the keyboard shows for nothing but a focus set at once.
    if (qzClient.IS_IOS || !trigger?.type.endsWith('down') || !(trigger instanceof MouseEvent))
      this.showElement(initialText);
    else
      window.setTimeout(() => this.editingCell === cell && this.textarea === element && this.showElement(initialText));
  }

  private showElement(initialText?: string | null): void {
    const element = this.textarea!;
    const { container, view } = this.graph;
    const state = view.getState(this.editingCell);
    if (!state || !container) return;
    this.hideLabel(state);
    container.appendChild(element);
    this.resize();
    if (qzClient.IS_IOS) {
      // Keeps the cell clear of the keyboard on the screen.
      container.scrollTop = Math.max(container.scrollTop, state.y + state.height - container.clientHeight / 3);
    }
    if (!this.isTextInSight()) element.scrollIntoView({ block: 'nearest', inline: 'nearest' });
    element.focus({ preventScroll: true });
    // Before the first step, so that who takes that back and types on replaces the text again
    if (initialText != null) window.getSelection()?.selectAllChildren(element);
    this.history = new TypingHistory(element, this);

    if (initialText != null) {
      // Text that takes the place of formatted text would get its formats.
      if (this.clearOnChange || element.querySelector(FORMATTED)) element.replaceChildren();
      this.clearOnChange = false;
      // Like typed text, so that an undo takes it back with what is typed next.
      document.execCommand('insertText', false, initialText);
    } else if (this.isSelectText() && element.innerHTML !== '' && !this.isPlaceholder()) {
      window.getSelection()?.selectAllChildren(element);
      // Users who then drag the pointer over some words want these. Browsers would take all of the text along.
      const forget = ({ button, shiftKey }: PointerEvent): void => {
        if (button === 0 && !shiftKey) window.getSelection()?.removeAllRanges();
      };
      element.addEventListener('pointerdown', forget, { once: true });
    }
  }

  private isTextInSight(): boolean {
    const container = this.graph.container!;
    const text = getTextBox(this.textarea!);
    const sight = container.getBoundingClientRect();
    const isBetween = (start: number, end: number, from: number, size: number): boolean =>
      start >= from && end <= from + size;
    return (
      isBetween(text.left, text.right, sight.left + container.clientLeft, container.clientWidth) &&
      isBetween(text.top, text.bottom, sight.top + container.clientTop, container.clientHeight)
    );
  }

  private isPlaceholder(): boolean {
    return this.clearOnChange && this.textarea!.innerHTML === this.getEmptyLabelText(this.editingCell);
  }

  /** Ends the edit. Unless it is cancelled, the text and a chosen alignment go to the cell. */
  stopEditing(cancel: boolean = false): void {
    const cell = this.editingCell;
    if (!cell) return;
    if (this.textNode) this.textNode.style.visibility = '';
    this.textNode = null;
    const { initialValue } = this;
    const { model, view } = this.graph;
    const element = this.textarea!;
    const isLost = cancel || !model.contains(cell);
    // The cell may have been hidden in the meantime, with its layer or its group: the text counts all the same
    const state = isLost ? null : (view.getState(cell) ?? view.createState(cell));
    this.history?.pause();
    this.history = null;

    this.initialValue = null;
    this.editingCell = null;
    this.textShape = null;
    this.trigger = null;
    this.bounds = null;
    element.blur();
    this.clearSelection();
    element.remove();
    if (this.clearOnChange && element.innerHTML === this.getEmptyLabelText(cell)) {
      element.replaceChildren();
      this.clearOnChange = false;
    }

    try {
      const isChanged = element.innerHTML !== initialValue || this.align !== this.keptAlign;
      if (state && isChanged) this.storeValue(state);
    } finally {
      qzEvent.release(element);
      this.textarea = null;
      this.align = null;
      this.keptAlign = null;
    }
  }

  /**
   * Makes the text so far the label, as a step of its own, while the user types on. This happens before anything else
   * changes the diagram: the cell may go with that, or its whole page.
   */
  keepText(): void {
    const { textarea: element, history } = this;
    const state = this.editingCell && this.graph.view.getState(this.editingCell);
    if (!element || !state || !history?.hasChanged()) return;
    const copy = this.getStoredText();
    if (copy.innerHTML === '' && this.isNothingButText(state)) return;
    this.initialValue = copy.innerHTML;
    this.keptAlign = this.align;
    history.restart();
    this.textarea = copy;
    try {
      this.storeValue(state);
    } finally {
      this.textarea = element;
    }
    this.followLabel();
    this.graph.fireEvent(new qzEventObject('textKept'));
  }

  /** Returns a function that goes on with this edit once the page, and with it the cell, has been read anew. */
  rememberEdit(): () => void {
    const id = this.editingCell?.getId();
    const selection = this.history?.readSelection() ?? null;
    return () => {
      const cell = id != null && !this.editingCell && this.graph.model.getCell(id);
      if (!cell) return;
      this.graph.startEditingAtCell(cell);
      this.history?.select(selection);
    };
  }

  /** What the label would be if typing ended now. */
  getTypedValue(state: qzCellState): string | null {
    const element = this.textarea;
    if (!element) return null;
    this.textarea = this.getStoredText();
    try {
      this.prepareTextarea();
      return this.getCurrentValue(state);
    } finally {
      this.textarea = element;
    }
  }

  /** The text as it is to be stored, in an element of its own. */
  getStoredText(): HTMLElement {
    return this.textarea!.cloneNode(true) as HTMLElement;
  }

  private storeValue(state: qzCellState): void {
    const { model } = this.graph;
    this.prepareTextarea();
    const value = this.getCurrentValue(state);
    // Where nothing was and nothing is, browsers may have left a line break
    const isStillEmpty = value === '' && !this.graph.getEditingValue(state.cell, this.trigger);
    model.beginUpdate();
    try {
      if (value != null && !isStillEmpty) this.applyValue(state, value);
      if (this.align != null) this.graph.setCellStyles(qzConstants.STYLE_ALIGN, this.align, [state.cell]);
    } finally {
      model.endUpdate();
    }
  }

  clearSelection(): void {
    window.getSelection()?.removeAllRanges();
  }

  /** Drops the break that browsers keep after the last line. */
  prepareTextarea(): void {
    const last = this.textarea!.lastChild;
    if (last?.nodeName === 'BR') last.remove();
  }

  getInitialValue(state: qzCellState, trigger?: Event | null): string | null {
    const text = qzUtils.htmlEntities(this.graph.getEditingValue(state.cell, trigger), false);
    return qzUtils.replaceTrailingNewlines(text, '<div><br></div>').replace(/\n/g, '<br>');
  }

  getCurrentValue(_state: qzCellState): string | null {
    const text = qzUtils.extractTextWithWhitespace(Array.from(this.textarea!.childNodes));
    // Browsers write a typed space as a no-break space where it would not show otherwise. Rows of them are meant.
    return text.replace(/(?<![ \u00a0])\u00a0(?![ \u00a0])/g, ' ');
  }

  applyValue(state: qzCellState, value: string): void {
    this.graph.labelChanged(state.cell, value, this.trigger);
  }

  /** True for a cell that goes when its text is empty at the end. */
  isNothingButText(_state: qzCellState): boolean {
    return false;
  }

  getEmptyLabelText(_cell?: qzCell | null): string {
    return this.emptyLabelText;
  }

  getEditingCell(): qzCell | null {
    return this.editingCell;
  }

  isEventSource(event: Event): boolean {
    return this.textarea?.contains(qzEvent.getSource(event)) ?? false;
  }

  isSelectText(): boolean {
    return this.selectText;
  }

  /** Ends everything without storing the text. */
  destroy(): void {
    const { model, view, container, selectionModel } = this.graph;
    this.history?.pause();
    this.history = null;
    if (this.textarea) {
      qzEvent.release(this.textarea);
      this.textarea.remove();
      this.textarea = null;
    }
    model.removeListener(this.keepHandler);
    selectionModel.removeListener(this.selectionHandler);
    if (this.changeHandler) {
      model.removeListener(this.changeHandler);
      this.graph.removeListener(this.changeHandler);
    }
    if (this.zoomHandler) {
      view.removeListener(this.zoomHandler);
      if (container) qzEvent.removeListener(container, 'scroll', this.zoomHandler);
    }
    this.changeHandler = null;
    this.zoomHandler = null;
  }
}

defaults(qzCellEditor, {
  modified: false,
  autoSize: true,
  selectText: true,
  rotateText: true,
  emptyLabelText: qzClient.IS_FF ? '<br>' : '',
  escapeCancelsEditing: true,
  zIndex: 1,
  minResize: new qzRectangle(0, 0, 0, 20),
  blurEnabled: false,
});
