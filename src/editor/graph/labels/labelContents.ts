import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { convertHtmlToText } from '../../../core/util/convertHtmlToText';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

const textKeys = [
  'fontSource',
  'fontFamily',
  'fontSize',
  'fontStyle',
  'fontColor',
  'labelBorderColor',
  'labelBackgroundColor',
];

let labelDocument: Document | undefined;

/** The elements of a label, in one that belongs to no page: nothing in it is shown, run or loaded. */
export const parseLabel = (markup: string): HTMLElement => {
  labelDocument ??= document.implementation.createHTMLDocument();
  const element = labelDocument.createElement('div');
  element.innerHTML = Graph.sanitizeHtml(markup);
  return element;
};

/** Gives an element another tag. */
export function replaceElement(element: Element, tagName = 'span'): HTMLElement {
  const replacement = element.ownerDocument.createElement(tagName);
  for (const { name, value } of [...element.attributes].reverse()) replacement.setAttribute(name, value);
  replacement.innerHTML = element.innerHTML;
  element.replaceWith(replacement);
  return replacement;
}

/** What is inside comes first: a visitor that replaces an element takes along what it has become. */
export function visitElements(content: HTMLElement, visitor: (element: HTMLElement) => void, tagName = '*'): void {
  for (const element of [...content.querySelectorAll<HTMLElement>(tagName)].reverse()) visitor(element);
}

/** Reading and changing what is inside labels: their plain text and the elements of their markup. */
const labelContents = feature<Graph>()({
  /** True for a label that is markup, not only one that wraps. */
  isMarkupLabel(cell: qzCell): boolean {
    return String(this.getCurrentCellStyle(cell)['html'] ?? 0) === '1';
  },

  /** All label texts as one line, for searching. */
  getIndexableText(cells?: qzCell[] | null): string {
    const { model } = this;
    const texts = (cells ?? model.getDescendants(model.getRoot()))
      .filter(cell => model.isVertex(cell) || model.isEdge(cell))
      .map(cell => {
        const label = this.getLabel(cell);
        const text =
          this.isMarkupLabel(cell) && /[<&]/.test(label)
            ? qzUtils.extractTextWithWhitespace(parseLabel(label).childNodes)
            : label;
        // biome-ignore lint/suspicious/noControlCharactersInRegex: each of them separates words
        return text.replace(/[\x00-\x1f\x7f-\x9f]|\s+/g, ' ').trim();
      });
    return texts.filter(text => text !== '').join(' ');
  },

  /** Lets the visitor change the elements of markup labels, by default of those in the selection. */
  updateLabelElements(
    cells: qzCell[] | null | undefined,
    visitor: (element: HTMLElement) => void,
    tagName?: string | null,
  ): void {
    transaction(this.model, () => {
      for (const cell of cells ?? this.getSelectionCells()) {
        const label = this.isMarkupLabel(cell) ? this.convertValueToString(cell) : '';
        if (label === '') continue;
        const content = parseLabel(label);
        visitElements(content, visitor, tagName ?? undefined);
        if (content.innerHTML !== label) this.cellLabelChanged(cell, content.innerHTML);
      }
    });
  },

  /** Gives an element another tag, by default "span". */
  replaceElement(element: Element, tagName = 'span'): HTMLElement {
    return replaceElement(element, tagName);
  },

  /** Makes a markup label a plain one and says whether it was one. Optionally its font settings go too. */
  removeTextStyleForCell(cell: qzCell, removeStyles = false): boolean {
    const isMarkup = this.isMarkupLabel(cell);
    transaction(this.model, () => {
      if (isMarkup) {
        const former = this.convertValueToString(cell);
        let label = former;
        if (String(this.getCurrentCellStyle(cell)['nl2Br'] ?? 1) !== '0') {
          label = label.replace(/\n/g, '').replace(/<br\s*.?>/gi, '\n');
        }
        const text = convertHtmlToText(label);
        if (text !== former) this.cellLabelChanged(cell, text);
      }
      if (removeStyles) for (const key of textKeys) this.setCellStyles(key, null, [cell]);
    });
    return isMarkup;
  },
});

type LabelContents = typeof labelContents;
declare module '../Graph' {
  interface Graph extends LabelContents {}
}
extend(Graph, labelContents);
