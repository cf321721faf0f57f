import { extend, feature, wrap } from '../../../core/compose';
import { transaction } from '../../../core/model/transaction';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzCellEditor } from '../../../core/view/qzCellEditor';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';
import { wrapInGraph } from '../wrapInGraph';
import { getSelectedMarkup } from './copiedMarkup';
import { readTextsOfShapes } from './copiedShapes';
import { isTooLong, readLines } from './copiedTexts';
import { getPastedMarkup } from './documentPictures';
import { inlineStyleSheets, PAGE_LOOK, removePageLook } from './inlineStyleSheets';
import { insertMarkup, insertText, joinLine, keepBlanksWhileTyping } from './insertingText';
import { parseLabel } from './labelContents';
import { cleanPastedText } from './pastedText';
import { showsSomething } from './showsSomething';

/** True for labels of markup, which are edited with their formats; all others are plain text. */
const isRich = (state: qzCellState | null): boolean => Number(state?.style['html'] ?? 0) === 1;

/** Whether line feeds in the markup start a line. */
export const keepsLineFeeds = (state: qzCellState): boolean => Number(state.style['nl2Br'] ?? 1) === 1;

const toBreaks = (markup: string): string => markup.replace(/\r\n|\n/g, '<br/>');

const isSameRange = (one: Range, other: Range): boolean =>
  one.startContainer === other.startContainer &&
  one.startOffset === other.startOffset &&
  one.endContainer === other.endContainer &&
  one.endOffset === other.endOffset;

/** Chromium writes the alignment of lists on lines that have left one. Those are aligned as the label is. */
function removeListAlignment(text: HTMLElement): void {
  for (const element of text.querySelectorAll<HTMLElement>('[style*="text-align: start"]:not(ul, ol)')) {
    element.style.removeProperty('text-align');
    if (!element.getAttribute('style')) element.removeAttribute('style');
  }
}

/** Labels with formats, and the texts that are nothing but their label. */
const labelEditor = feature<qzCellEditor>()({
  /** True while a label is edited with its formats. */
  isContentEditing(): boolean {
    return this.editingCell !== null && isRich(this.graph.view.getState(this.editingCell));
  },

  isTextSelected(): boolean {
    return !!window.getSelection()?.toString();
  },

  saveSelection(): Range[] | null {
    const selection = window.getSelection();
    if (!selection?.rangeCount) return null;
    return Array.from({ length: selection.rangeCount }, (_, i) => selection.getRangeAt(i));
  },

  restoreSelection(saved: Range[] | null | undefined): void {
    const selection = window.getSelection();
    if (!saved || !selection) return;
    // Selecting the same once more would drop the look that was chosen at the caret for what is typed next.
    const current = this.saveSelection() ?? [];
    const isSame = current.length === saved.length && current.every((range, i) => isSameRange(range, saved[i]));
    if (isSame && document.activeElement === this.textarea) return;
    selection.removeAllRanges();
    for (const range of saved) {
      // What has left the page can't be selected.
      if (range.startContainer.isConnected && range.endContainer.isConnected) selection.addRange(range);
    }
  },

  /** Puts a tab at the caret, as white space or as that many blanks. */
  insertTab(spaces?: number | null): void {
    const selection = window.getSelection();
    if (!selection?.rangeCount) return;
    const range = selection.getRangeAt(0);
    const tab = Graph.createTabNode(spaces);
    range.insertNode(tab);
    range.setStartAfter(tab);
    range.setEndAfter(tab);
    selection.removeAllRanges();
    selection.addRange(range);
  },

  /** Aligns the selected paragraphs, or with Shift the whole label. Vertical text only has one alignment. */
  alignText(align: string, event?: any): void {
    const state = this.editingCell && this.graph.view.getState(this.editingCell);
    if (!state) return;
    const { STYLE_TEXT_DIRECTION, DEFAULT_TEXT_DIRECTION } = qzConstants;
    const direction = String(state.style[STYLE_TEXT_DIRECTION] ?? DEFAULT_TEXT_DIRECTION ?? '');
    const isVertical = direction.startsWith('vertical-');
    const isAll = isVertical || (event != null && qzEvent.isShiftDown(event));
    const selection = window.getSelection();
    let isWhole = true;
    (this.graph as Graph).processElements(this.textarea, element => {
      if (isAll || selection?.containsNode(element, true)) {
        element.removeAttribute('align');
        element.style.textAlign = '';
      } else isWhole = false;
    });
    if (isWhole) this.setAlign(align);
    if (!isVertical) document.execCommand(`justify${align.toLowerCase()}`, false);
  },

  copyText(event: ClipboardEvent): void {
    if (!event.clipboardData || !this.writeSelectedText(event.clipboardData)) return;
    event.preventDefault();
    if (event.type === 'cut') document.execCommand('delete');
  },

  /** Gives what is selected with its own formats. Browsers add those of the page, such as the colour of the canvas. */
  writeSelectedText(data: DataTransfer): boolean {
    const { textarea } = this;
    const selection = window.getSelection();
    if (!textarea || !selection || selection.isCollapsed) return false;
    data.setData('text/plain', selection.toString());
    if (this.isContentEditing() && !this.codeViewMode) {
      data.setData('text/html', getSelectedMarkup(selection.getRangeAt(0), textarea));
    }
    return true;
  },

  /** Pasted text takes the look of the label; of its markup only what a label can hold is left. */
  pasteText(event: ClipboardEvent): void {
    const { clipboardData: data } = event;
    if (!data || data.files.length > 0) return;
    const isContent = this.isContentEditing() && !this.codeViewMode;
    const markup = isContent ? getPastedMarkup(data) : '';
    const plain = data.getData('text/plain');
    if (!markup && !plain) return;
    event.preventDefault();
    const text = readTextsOfShapes(plain) ?? readLines(plain);
    const content = markup && !(plain && isTooLong(markup)) ? parseLabel(inlineStyleSheets(markup, PAGE_LOOK)) : null;
    // Unlike changes of the elements, these commands can be undone while typing.
    if (!content && isTooLong(text)) this.graph.fireEvent(new qzEventObject('textRefused'));
    else if (content && (!plain || showsSomething(content))) {
      removePageLook(content);
      cleanPastedText(content);
      joinLine(content);
      insertMarkup(this.textarea!, content.innerHTML);
    } else insertText(this.textarea!, isContent ? text.replaceAll('\t', '\u2003') : text);
  },
});

type LabelEditor = typeof labelEditor;
declare module '../../../core/view/qzCellEditor/qzCellEditor' {
  interface qzCellEditor extends LabelEditor {}
}
extend(qzCellEditor, labelEditor);

const { prototype } = qzCellEditor;

wrap(
  prototype,
  'installListeners',
  previous =>
    function (element) {
      previous.call(this, element);
      for (const name of ['copy', 'cut']) qzEvent.addListener(element, name, event => this.copyText(event));
      qzEvent.addListener(element, 'paste', event => this.pasteText(event));
      qzEvent.addListener(element, 'dragstart', ({ dataTransfer }: DragEvent) => {
        if (dataTransfer) this.writeSelectedText(dataTransfer);
      });
      keepBlanksWhileTyping(element);
    },
);

wrapInGraph(
  prototype,
  'startEditing',
  previous =>
    function (cell, trigger, initialText) {
      const start = this.graph.getStartEditingCell(cell, trigger);
      previous.call(this, start, trigger, initialText);
      if (!this.textarea || this.editingCell !== start) return;
      const kind = this.isContentEditing() ? 'geContentEditable' : 'qzPlainTextEditor';
      this.textarea.className = `qzCellEditor ${kind}`;
      this.graph.setSelectionCell(start);
    },
);

wrap(
  prototype,
  'getInitialValue',
  previous =>
    function (state, trigger) {
      if (!isRich(state)) return previous.call(this, state, trigger);
      const label = this.graph.getEditingValue(state.cell, trigger);
      return Graph.sanitizeHtml(keepsLineFeeds(state) ? label.replace(/\n/g, '<br/>') : label, true);
    },
);

wrap(
  prototype,
  'getCurrentValue',
  previous =>
    function (state) {
      if (!isRich(state)) return previous.call(this, state);
      removeListAlignment(this.textarea!);
      const markup = Graph.sanitizeHtml(this.textarea!.innerHTML, true);
      if (!keepsLineFeeds(state)) return markup.replace(/\r\n|\n/g, '');
      const label = toBreaks(markup);
      // A break at the very end shows no empty line, a paragraph does.
      return label.replace(/<br\s*\/?>$/, '<div><br/></div>');
    },
);

wrapInGraph(
  prototype,
  'isNothingButText',
  () =>
    function (state) {
      const { graph } = this;
      const isAlone = graph.model.getChildCount(state.cell) === 0;
      return isAlone && graph.isTransparentState(state) && graph.isCellDeletable(state.cell);
    },
);

wrap(
  prototype,
  'applyValue',
  previous =>
    function (state, value) {
      transaction(this.graph.model, () => {
        previous.call(this, state, value);
        if (value === '' && this.isNothingButText(state)) this.graph.removeCells([state.cell], false);
      });
    },
);
