import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { toPlainNumber } from '../../../core/util/typedSigns';
import { getNextSize } from '../../graph/labels/sizeText';
import { Editor } from '../../ui/Editor';
import { letterCommands, watchCaret } from '../../ui/letterFormats';
import { readNumber, roundTo, showText } from '../fieldTexts';
import type { PropertyRecord } from '../properties/PropertyRecord';
import { TextFormatPanel } from './TextFormatPanel';

/** Toggles that are on when the cursor stands in such an element. */
const tags: Record<string, string[]> = {
  orderedlist: ['OL'],
  unorderedlist: ['UL'],
};

/** A computed value may be the wanted one with a prefix, such as "-webkit-center". */
const matches = (value: string, wanted: string): boolean => value === wanted || value.endsWith(`-${wanted}`);

const blockProperties: [name: string, dispName: string][] = [
  ['margin-top', 'Space Above'],
  ['margin-bottom', 'Space Below'],
  ['padding-left', 'Left Indent'],
  ['text-indent', 'First Line Indent'],
];

const isInline = (node: Node | null): node is Node =>
  node !== null &&
  node.nodeName !== 'BR' &&
  !(node instanceof Element && !getComputedStyle(node).display.startsWith('inline'));

/** Puts the line that a part of the text stands in into a block of its own. */
function wrapLine(editor: HTMLElement, part: Node): HTMLElement {
  let first = part;
  while (first.parentNode && first.parentNode !== editor) first = first.parentNode;
  let last = first;
  while (isInline(first.previousSibling)) first = first.previousSibling;
  while (isInline(last) && isInline(last.nextSibling)) last = last.nextSibling;
  // At the end of a block, a break begins no other line.
  if (isInline(last) && last.nextSibling?.nodeName === 'BR') last = last.nextSibling;
  const block = document.createElement('div');
  const end = last.nextSibling;
  editor.insertBefore(block, first);
  while (block.nextSibling && block.nextSibling !== end) block.append(block.nextSibling);
  return block;
}

/** Keeps the panel in step with the text at the cursor. */
const textCursor = feature<TextFormatPanel>()({
  followTextCursor(): void {
    const { textarea } = this.editorUi.editor.graph.cellEditor;
    if (!textarea) return;
    watchCaret(textarea, () => {
      if (this.container.isConnected && this.format.panel === this) this.updateTextState();
    });
  },

  updateTextState(): void {
    const { graph } = this.editorUi.editor;
    const element = graph.getSelectedEditingElement();
    const editor = graph.cellEditor.textarea;
    if (!element || !editor?.contains(element)) return;
    const css = getComputedStyle(element);
    const font = getComputedStyle(graph.getSelectedFontElement() ?? element);
    for (const name of letterCommands) this.setPressed(name, document.queryCommandState(name));
    const start = css.direction === 'rtl' ? 'right' : 'left';
    const align = css.textAlign === 'start' ? start : css.textAlign;
    for (const name of ['left', 'center', 'right']) this.setPressed(name, matches(align, name));
    this.setPressed('justifyfull', matches(align, 'justify'));
    for (const [name, tagNames] of Object.entries(tags)) {
      this.setPressed(
        name,
        tagNames.some(tag => this.hasElement(element, tag)),
      );
    }
    this.showTextFont(font.fontFamily);
    const next = getNextSize(editor);
    this.showTextSize(next === null ? font.fontSize : `${next}px`);
    this.showTextColor?.();
    this.showTextTable(element);
    this.showTextBlock(this.findTextBlock(element));
  },

  /** True when the cursor is in an element with this tag, or when all that is selected is one. */
  hasElement(element: HTMLElement, tag: string): boolean {
    const { graph } = this.editorUi.editor;
    if (graph.getParentByName(element, tag, graph.cellEditor.textarea)) return true;
    let only: Element | null = element;
    while (only && only.nodeName !== tag) only = only.childNodes.length === 1 ? only.firstElementChild : null;
    return only !== null;
  },

  showTextFont(fontFamily: string): void {
    const name = this.container.querySelector('.geFontFamilyName');
    const shown = qzUtils.getCssFontFamily(fontFamily);
    // Replacing a text in the page ends the browser's undo step, which would then hold a single letter.
    if (!name || name.textContent === shown) return;
    name.textContent = shown;
    name.parentElement!.setAttribute('aria-description', shown);
  },

  showTextSize(fontSize: string): void {
    const input = this.container.querySelector<HTMLInputElement>('.geFontSizeField');
    if (!input || document.activeElement === input) return;
    const size = fontSize.endsWith('px') ? roundTo(Number.parseFloat(fontSize), 2) : qzConstants.DEFAULT_FONTSIZE;
    showText(input, `${size} ${Editor.fontSizeUnit}`);
  },

  /** The paragraph, list entry or other block that holds the cursor. */
  findTextBlock(element: HTMLElement): HTMLElement {
    const { textarea } = this.editorUi.editor.graph.cellEditor;
    let block = element;
    while (block !== textarea && getComputedStyle(block).display === 'inline' && block.parentElement) {
      block = block.parentElement;
    }
    return block;
  },

  /** Adds the section for the block, which is filled for the one at the cursor. */
  addTextBlock(): void {
    this.textBlockSection = this.createPanel();
    this.container.append(this.textBlockSection);
  },

  /** The block at the cursor, to be changed. What the editor itself has is gone when editing stops. */
  takeTextBlock(): HTMLElement {
    const editor = this.editorUi.editor.graph.cellEditor.textarea!;
    const { textPart } = this;
    if (this.textBlock === editor && textPart && textPart !== editor && editor.contains(textPart)) {
      this.format.moveText(() => {
        this.textBlock = wrapLine(editor, textPart);
      });
    }
    return this.textBlock!;
  },

  showTextBlock(block: HTMLElement): void {
    const { anchorNode = null, anchorOffset = 0 } = window.getSelection() ?? {};
    const isWhole = anchorNode === this.editorUi.editor.graph.cellEditor.textarea;
    this.textPart = isWhole ? (anchorNode?.childNodes[anchorOffset] ?? anchorNode?.lastChild) : anchorNode;
    const section = this.textBlockSection;
    if (!section || block === this.textBlock || section.contains(document.activeElement)) return;
    this.textBlock = block;
    section.replaceChildren();
    const row = this.createRow(this.createTitle(qzResources.get('lineheight')));
    const write = (text: string): void => {
      const value = readNumber(text, true);
      // A factor, unlike a share, also counts for larger text in the block
      this.takeTextBlock().style.lineHeight = Number.isNaN(value) ? '' : String(roundTo(value, 2));
    };
    this.addGenericInput(row, '', 16, 52, () => this.getLineHeight(this.textBlock!), write).ariaLabel =
      qzResources.get('lineheight');
    section.append(row);
    const records = blockProperties.map(([name, dispName]): [string, PropertyRecord] => [
      name,
      this.createBlockProperty(name, dispName),
    ]);
    this.addProperties(section, new Map(records), this.selection);
  },

  /** The line height as a factor of the font size; empty where there is none. */
  getLineHeight(block: HTMLElement): number | '' {
    if (block.style.lineHeight.endsWith('%')) return Number.parseFloat(block.style.lineHeight) / 100;
    const { lineHeight, fontSize } = getComputedStyle(block);
    if (lineHeight.endsWith('px')) return roundTo(Number.parseFloat(lineHeight) / Number.parseFloat(fontSize), 2);
    const value = Number.parseInt(lineHeight, 10);
    return Number.isNaN(value) ? '' : value;
  },

  /** A length in the block's own style. */
  createBlockProperty(name: string, dispName: string): PropertyRecord {
    const getValue = (): string => getComputedStyle(this.textBlock!).getPropertyValue(name);
    return {
      name,
      dispName,
      type: 'string',
      getValue,
      valueChanged: (value, input) => {
        const text = toPlainNumber(value);
        this.takeTextBlock().style.setProperty(name, /^-?[\d.]+$/.test(text) ? `${text}px` : text);
        if (input instanceof HTMLInputElement) showText(input, getValue());
      },
    };
  },
});

type TextCursor = typeof textCursor;
declare module './TextFormatPanel' {
  interface TextFormatPanel extends TextCursor {
    textBlock?: HTMLElement;
    /** Where in the text the cursor is. */
    textPart?: Node | null;
    textBlockSection?: HTMLElement;
  }
}
extend(TextFormatPanel, textCursor);
