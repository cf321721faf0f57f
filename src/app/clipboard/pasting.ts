import { extend, feature, wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzEvent } from '../../core/util/qzEvent';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { stepAside } from '../../editor/graph/arranging/visibleCopies';
import { isTooLong } from '../../editor/graph/labels/copiedTexts';
import { getPastedMarkup } from '../../editor/graph/labels/documentPictures';
import { showsSomething } from '../../editor/graph/labels/showsSomething';
import { estimateCells, workOnMany } from '../../editor/ui/busyWork';
import { getCopiedXml, isCutHere } from '../../editor/ui/EditorUi/clipboard';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { toStyleAddress } from '../../editor/ui/toStyleAddress';
import { isMiroData } from '../import/fileContents';
import { isPictureAddress } from '../import/imageCells';
import { toLabel, toPlainLabel } from '../import/textCells';

const encodedStart = encodeURIComponent('<qzGraphModel');
const encodedEnd = '%3E';
const lucidObjects = 'span[data-lucid-type="application/vnd.lucid.chart.objects"]';
const noBreakSpace = '\u00a0';

const decode = (text: string): string => {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
};

/** The text of a whole document that another program has taken for markup; null for other contents. */
function findDocument(source: HTMLElement): string | null {
  const text = (source.textContent ?? '').replaceAll(noBreakSpace, ' ').trim();
  return /^<(qzfile|qzGraphModel)[\s>][\s\S]*<\/\1>$/.test(text) ? text : null;
}

/** Some programs add something behind an encoded diagram. */
const cutBehindDiagram = (text: string): string => text.slice(0, text.lastIndexOf(encodedEnd) + encodedEnd.length);

/** The diagram that `copyCells` has written as this text; empty for other texts. */
export const decodeDiagram = (text: string): string =>
  text.startsWith(encodedStart) ? decode(cutBehindDiagram(text)) : '';

const pasting = feature<EditorUi>()({
  /** Pastes a diagram; false for any other text. */
  pasteDiagram(evt: ClipboardEvent, xml: string): boolean {
    if (!this.isCompatibleString(xml)) return false;
    workOnMany(this, estimateCells(xml), () => {
      this.pasteXml(xml, true, true, evt, false);
      this.showPasted();
    });
    qzEvent.consume(evt);
    return true;
  },

  /**
   * Pastes what an event brings, or with `useEvent` off what has arrived in the element. An event that only brings plain
   * text is left alone: the text is to come through the element.
   */
  pasteCells(evt: ClipboardEvent, realElt: HTMLElement, useEvent = false, pasteAsLabel = false): void {
    if (qzEvent.isConsumed(evt)) return;
    let elt: HTMLElement | null = realElt;
    let isHtml = false;
    const data = evt.clipboardData;
    if (useEvent && data) {
      const plain = data.getData('text/plain');
      const isDiagram = isMiroData(plain) || (plain.startsWith(encodedStart) && this.isCompatibleString(decode(plain)));
      const markup = getPastedMarkup(data);
      // Reading the markup of a table with thousands of rows would only keep the user waiting.
      const isPlainBetter = isDiagram || (!!plain && isTooLong(markup));
      elt = isPlainBetter ? null : this.parseHtmlData(markup, pasteAsLabel && this.isTextTarget());
      const isAddress = elt?.getAttribute('data-type') === 'text/plain';
      // Browsers also offer text without any format as markup.
      isHtml = !isAddress && !!elt?.querySelector(':not(meta)');
      const isEmpty = !elt || !(showsSomething(elt) || elt.querySelector(lucidObjects));
      const isBetter = !isEmpty && (isAddress || isHtml) && !isTooLong(elt!.innerHTML);
      if (isEmpty || (plain && !isBetter)) elt = null;
      if (!elt) {
        if (!plain) realElt.textContent = noBreakSpace;
        return;
      }
    }
    const lucid = elt.querySelector(lucidObjects);
    this.tryAndHandle(() => {
      if (lucid) this.pasteLucidObjects(evt, lucid.getAttribute('data-lucid-content'));
      else this.pasteContent(evt, elt, useEvent, pasteAsLabel, isHtml);
    });
    realElt.textContent = noBreakSpace;
  },

  pasteLucidObjects(evt: Event, json: string | null): void {
    if (!json) return;
    this.convertLucidChart(json, xml => this.pasteXml(xml, false, true));
    qzEvent.consume(evt);
  },

  pasteContent(evt: Event, elt: HTMLElement, useEvent: boolean, pasteAsLabel: boolean, isHtml: boolean): void {
    // biome-ignore lint/performance/useDomNodeTextContent: browsers paste lines as elements
    let text = isHtml ? (findDocument(elt) ?? elt.innerHTML) : elt.innerText.trim();
    if (/%3Cqz/.test(text)) text = cutBehindDiagram(text);
    const candidate = decode(elt.querySelector('span')?.textContent?.trim() || text);
    const isKnown = this.isCompatibleString(candidate) || isMiroData(candidate);
    if (isKnown) text = candidate;
    if (text) {
      const paste = (xml: string): unknown => this.pasteXml(xml, pasteAsLabel, isKnown, evt, isHtml);
      if (isMiroData(text)) this.convertMiro(text, paste);
      else paste(text);
      qzEvent.consume(evt);
    } else if (!useEvent) this.rememberPaste(null);
  },

  /** Makes a diagram text of what other programs have copied; any other text stays as it is. */
  convertPasted(text: string): Promise<string> {
    return new Promise((resolve, reject) => {
      if (isMiroData(text)) this.convertMiro(text, resolve, reject);
      else if (this.isLucidChartData(text)) this.convertLucidChart(text, resolve, reject);
      else resolve(text);
    });
  },

  /**
   * Inserts a text where pasted things go, and selects what comes of it. Null when it went into a selected cell. For the
   * event of the keys, the cells also go into the containers that are there; commands may move them first.
   */
  pasteXml(xml: string, pasteAsLabel = false, compat = false, evt?: Event | null, html = true): qzCell[] | null {
    const { graph } = this.editor;
    const isRepeated = graph.lastPasteXml === xml;
    if (isRepeated) graph.pasteCounter++;
    else this.rememberPaste(xml);
    let offset = graph.pasteCounter * graph.gridSize;
    const isBack = !isRepeated && xml === getCopiedXml() && isCutHere(graph);
    const insert = (add: () => qzCell[]): qzCell[] => {
      const cells = transaction(graph.model, () => {
        const selected = graph.getSelectionCells();
        const added = add();
        if (!isBack) stepAside(graph, added);
        return evt ? graph.settlePasted(added, selected) : added;
      });
      if (cells.length > 0) graph.setSelectionCells(cells);
      return cells;
    };
    let cells: qzCell[] | null;
    if (compat || this.isCompatibleString(xml)) {
      cells = insert(() => this.importXml(xml, offset, offset));
    } else if (pasteAsLabel && this.pasteAsLabel(xml, html, evt)) {
      cells = null;
    } else {
      const point = graph.getInsertPoint();
      if (graph.isMouseInsertPoint()) {
        offset = 0;
        if (isRepeated && graph.pasteCounter > 0) graph.pasteCounter--;
      }
      // Texts that are collected one after the other stand below each other
      const last = offset === 0 && this.isPastedTextSelected() ? this.pastedText!.bounds : null;
      const isCovering = last !== null && qzUtils.contains(last, point.x, point.y);
      const bounds = isCovering ? last : new qzRectangle(point.x + offset, point.y + offset);
      const bottom = bounds.y + bounds.height;
      cells = insert(() => this.insertTextAt(xml, bounds.x, bottom, html));
      const size = cells[0]?.geometry;
      if (size) bounds.add({ x: bounds.x, y: bottom, width: size.width, height: size.height });
      this.pastedText = size ? { selection: graph.selectionModel.cells, bounds } : null;
    }
    // In an open transaction, the view doesn't know them yet
    if (graph.model.transactionDepth === 0) this.showPasted();
    return cells;
  },

  showPasted(): void {
    const { graph } = this.editor;
    const cell = graph.getSelectionCell();
    if (!cell) return;
    graph.scrollCellToVisible(cell);
    this.hoverIcons?.update(graph.view.getState(cell));
  },

  /** True while what pasting a text has made is still selected. */
  isPastedTextSelected(): boolean {
    return this.editor.graph.selectionModel.cells === this.pastedText?.selection;
  },

  /**
   * Whether the selection is one cell that takes pasted text. A text that is still selected since it was pasted doesn't:
   * texts that are collected one after the other replace none.
   */
  isTextTarget(): boolean {
    return this.editor.graph.getSelectionCount() === 1 && !this.isPastedTextSelected();
  },

  /** Makes a text the label, or the picture, of the only selected cell. False when that would change nothing. */
  pasteAsLabel(text: string, html: boolean, evt?: Event | null): boolean {
    const { graph } = this.editor;
    if (!this.isTextTarget()) return false;
    const cell = graph.getStartEditingCell(graph.getSelectionCell()!, evt);
    const { shape, image } = graph.getCurrentCellStyle(cell);
    const isPicture = isPictureAddress(text) && shape === 'image';
    const shown = graph.isLink(text) ? graph.getLinkTitle(text) : text;
    const label = (graph.isMarkupLabel(cell) ? toLabel : toPlainLabel)(shown, html);
    if ((isPicture ? image === text : graph.getLabel(cell) === label) || graph.isCellLocked(cell)) return false;
    transaction(graph.model, () => {
      if (isPicture) {
        graph.setCellStyles('image', toStyleAddress(text), [cell]);
        return;
      }
      graph.labelChanged(cell, label);
      if (graph.isLink(text)) graph.setLinkForCell(cell, text);
    });
    graph.setSelectionCell(cell);
    return true;
  },
});

type Pasting = typeof pasting;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Pasting {
    /** The selection that pasting a text has made, and where that lies with the texts that were pasted before. */
    pastedText: { selection: qzCell[]; bounds: qzRectangle } | null;
  }
}
extend(EditorUi, pasting);
EditorUi.prototype.pastedText = null;

// Menus learn only the text on the clipboard: objects in its markup become the text of a file that holds them.
wrap(
  EditorUi.prototype,
  'findDiagramInHtml',
  previous =>
    function (html) {
      const objects = this.parseHtmlData(html)?.querySelector(lucidObjects)?.getAttribute('data-lucid-content');
      return objects ? JSON.stringify({ state: objects }) : previous.call(this, html);
    },
);
