import { extend, feature } from '../../../core/compose';
import { qzClient } from '../../../core/util/qzClient';
import { Graph } from '../Graph';
import { parseLabel } from './labelContents';

const getRange = (): Range | null => {
  const selection = window.getSelection();
  return selection?.rangeCount ? selection.getRangeAt(0) : null;
};

/** All nodes from one to another in document order, with what they hold. */
const getNodesBetween = (first: Node, last: Node, root: Node): Node[] => {
  const walker = root.ownerDocument!.createTreeWalker(root);
  walker.currentNode = first;
  const nodes: Node[] = [];
  for (let node: Node | null = first; node; node = walker.nextNode()) {
    nodes.push(node);
    if (node === last) break;
  }
  return nodes;
};

/** The one element that a command of the browser has added, if it is one. */
const findAdded = <T extends Element>(before: T[], after: T[]): T | null => {
  const known = new Set(before);
  return after.length === before.length + 1 ? (after.find(element => !known.has(element)) ?? null) : null;
};

/** The text that is selected while a label is edited, and what can be done with it. */
const selectedText = feature<Graph>()({
  /** Calls the visitor for all elements in an element, in document order. */
  processElements(element: Element | null | undefined, visitor: (element: HTMLElement) => void): void {
    for (const child of [...(element?.querySelectorAll<HTMLElement>('*') ?? [])]) visitor(child);
  },

  /** The nearest element with this name at or above the node; nothing above `stop` is looked at. */
  getParentByName(node: Node | null | undefined, name: string, stop?: Node | null): HTMLElement | null {
    for (let next = node ?? null; next; next = next === stop ? null : next.parentNode) {
      if (next.nodeName.toUpperCase() === name.toUpperCase()) return next as HTMLElement;
    }
    return null;
  },

  /** The node that holds the whole selection. */
  getSelectedElement(): Node | null {
    return getRange()?.commonAncestorContainer ?? null;
  },

  /** The element whose text format counts as that of the selection. */
  getSelectedEditingElement(): HTMLElement | null {
    let node = this.getSelectedElement();
    while (node && node.nodeType !== Node.ELEMENT_NODE) node = node.parentNode;
    const element = node as HTMLElement | null;
    const isWhole = element !== null && element === this.cellEditor.textarea;
    const only = isWhole && element.childElementCount === 1 ? element.firstElementChild : null;
    return only && only === element!.firstChild ? (only as HTMLElement) : element;
  },

  /** The element whose font the letter at the caret has, or the first one that is selected. */
  getSelectedFontElement(): HTMLElement | null {
    const element = this.getSelectedEditingElement();
    const range = getRange();
    if (!element || !range || range.collapsed) return element;
    const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
    for (let text = texts.nextNode() as Text | null; text; text = texts.nextNode() as Text | null) {
      const isBefore = text === range.startContainer && range.startOffset === text.length;
      if (text.length > 0 && !isBefore && range.intersectsNode(text)) return text.parentElement;
    }
    return element;
  },

  /** The paragraphs that the selection touches. */
  getSelectedTextBlocks(): HTMLElement[] {
    const editor = this.cellEditor.textarea;
    const range = getRange();
    const nodes: Node[] = [];
    if (range) {
      const { startContainer, endContainer, commonAncestorContainer: common } = range;
      for (let node = startContainer.parentNode; node && common.contains(node); node = node.parentNode) {
        nodes.unshift(node);
      }
      nodes.push(...getNodesBetween(startContainer, endContainer, common));
    }
    const blocks = new Set<HTMLElement>();
    for (const node of nodes) {
      for (let next: Node | null = node; next && next !== editor && editor?.contains(next); next = next.parentNode) {
        if (next.nodeType !== Node.ELEMENT_NODE || getComputedStyle(next as HTMLElement).display !== 'block') continue;
        blocks.add(next as HTMLElement);
        break;
      }
    }
    return [...blocks];
  },

  /** Puts markup in the place of the selection, without anything in it that could run. */
  pasteHtmlAtCaret(markup: string): void {
    const range = getRange();
    if (!range) return;
    range.deleteContents();
    const fragment = document.createDocumentFragment();
    fragment.append(...parseLabel(markup).childNodes);
    range.insertNode(fragment);
    range.collapse(false);
  },

  /** Adds a picture to the label that is being edited. */
  insertImage(source: string, width: number | string, height: number | string): void {
    const editor = this.cellEditor.textarea;
    if (!editor) return;
    const before = [...editor.getElementsByTagName('img')];
    document.execCommand('insertimage', false, source);
    const image = findAdded(before, [...editor.getElementsByTagName('img')]);
    // Unlike styles, attributes survive undo and redo while typing.
    image?.setAttribute('width', String(width));
    image?.setAttribute('height', String(height));
  },

  /** Makes the selected text a link; an empty address removes the link that it is in. */
  insertLink(value: string): void {
    const editor = this.cellEditor.textarea;
    if (!editor) return;
    const link = value.trim();
    if (!link) {
      document.execCommand('unlink', false);
      return;
    }
    if (Graph.sanitizeLink(link) === null) return;
    const before = [...editor.getElementsByTagName('a')];
    document.execCommand('createlink', false, link);
    if (!qzClient.IS_FF) return;
    // Firefox puts the new link around the old ones instead of replacing them.
    const added = findAdded(before, [...editor.getElementsByTagName('a')]);
    for (const inner of [...(added?.getElementsByTagName('a') ?? [])]) inner.replaceWith(...inner.childNodes);
  },
});

type SelectedText = typeof selectedText;
declare module '../Graph' {
  interface Graph extends SelectedText {}
}
extend(Graph, selectedText);
