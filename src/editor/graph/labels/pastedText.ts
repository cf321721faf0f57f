import { pictures } from '../../pictures';
import { Graph } from '../Graph';
import { isDark, isLight } from '../styles/readableColors';
import { makeOfficeLists } from './officeLists';

const TAB = 4;

const isElement = (node: Node): node is HTMLElement => node.nodeType === Node.ELEMENT_NODE;

/** A paragraph as the text editor of macOS writes it: one for each line. */
const isTypedLine = (node: Node | null): boolean => node?.nodeName === 'P' && (node as Element).className === 'p1';

/** Labels collapse white space, so tabs in them become elements that keep theirs. */
const replaceTabs = (element: Element): void => {
  const texts: Text[] = [];
  const walker = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  while (walker.nextNode()) texts.push(walker.currentNode as Text);
  for (const text of texts) {
    if (!text.data.includes('\t')) continue;
    const parts = text.data.split('\t').flatMap((part, i) => (i > 0 ? [Graph.createTabNode(TAB), part] : [part]));
    text.replaceWith(...parts.filter(part => part !== ''));
  }
};

const PREFORMATTED = 'pre, [style*="white-space: pre"], [style*="white-space:pre"]';

const BLOCKS = 'p, div, ul, ol, li, table, tbody, tr, td, th, h1, h2, h3, h4, h5, h6';
const isBlock = (node: Node | null): boolean => node !== null && isElement(node) && node.matches(BLOCKS);

/** Line feeds in a label start a line. In copied markup they and the blanks around them are only white space. */
const joinLines = (text: string): string => text.replace(/[\t ]*[\r\n][\t\r\n ]*/g, '\n');

const joinSourceLines = (node: Node): void => {
  if (isElement(node)) {
    for (const attribute of node.attributes) attribute.value = joinLines(attribute.value).replaceAll('\n', ' ');
  } else if (node.nodeValue && !node.parentElement?.closest(PREFORMATTED)) {
    let text = joinLines(node.nodeValue);
    // The text editor would make blanks beside blocks show, or put them into paragraphs and list items of their own.
    if (isBlock(node.previousSibling ?? node.parentNode)) text = text.replace(/^\n/, '');
    if (isBlock(node.nextSibling ?? node.parentNode)) text = text.replace(/\n$/, '');
    node.nodeValue = text.replaceAll('\n', ' ');
  }
};

/** A picture that only the program can read that it was copied from. */
const isOutOfReach = (node: Element): boolean =>
  node.nodeName === 'IMG' && /^(file|cid|blob):/i.test(node.getAttribute('src') ?? '');

const isBlack = (color: string): boolean => /^(black|windowtext|rgb\(0, 0, 0\))$/.test(color);
const isWhite = (color: string): boolean => /^(white|window|rgb\(255, 255, 255\))$/.test(color);
const isFilled = ({ style }: HTMLElement): boolean => !/^(|transparent|initial)$/.test(style.backgroundColor);

/** Browsers write this on what is copied, and with it all that its page says about text. */
const hasPageLook = ({ style }: HTMLElement): boolean => style?.cssText.includes('text-stroke-width');

/** From a dark page, light text comes with the dark behind it, which would lie as boxes on the paper. */
function removeDarkPage(element: HTMLElement): void {
  const { backgroundColor, color } = element.style;
  if (!isFilled(element) || !isDark(backgroundColor) || !isLight(color)) return;
  element.style.removeProperty('background');
  for (const part of [element, ...element.querySelectorAll<HTMLElement>('[style*="color"]')]) {
    if (!isFilled(part) && isLight(part.style.color)) part.style.removeProperty('color');
  }
}

/** Makes pasted markup look as if it had been typed into a label. */
export function cleanPastedText(content: Element): void {
  makeOfficeLists(content);
  Graph.removePasteFormatting(content.firstChild);
}

const pastedText = {
  /** Cleans a node and the siblings behind it in place. */
  removePasteFormatting(first: Node | null, ignoreTabs = false): void {
    for (let node = first, next: Node | null = null; node; node = next) {
      next = node.nextSibling;
      joinSourceLines(node);
      if (!isElement(node)) continue;
      if (isOutOfReach(node)) {
        node.remove();
        continue;
      }
      Graph.removePasteFormatting(node.firstChild, true);
      if (hasPageLook(node)) removeDarkPage(node);
      // Browsers add the white of the page, which would lie as a box on coloured shapes and on the grid, and its alignment.
      if (node.style && isWhite(node.style.backgroundColor)) node.style.removeProperty('background');
      if (node.style?.textAlign === 'start') node.style.removeProperty('text-align');
      // Bullets of presentations would lie on their text, and other things on the whole diagram.
      node.style?.removeProperty('position');
      // Black is what most programs write when no colour was chosen; here it would stay black in dark mode, as fills do.
      if (node.style && isBlack(node.style.color) && !isFilled(node)) node.style.removeProperty('color');
      if (!ignoreTabs) replaceTabs(node);
      if (node.nodeName === 'SPAN' && node.className === 'Apple-tab-span') {
        node.replaceWith(Graph.createTabNode(TAB));
      } else if (isTypedLine(node)) {
        const following = node.nextElementSibling;
        if (isTypedLine(following)) node.append(document.createElement('br'));
        node.replaceWith(...node.childNodes);
      }
    }
  },

  /** A tab, or as many blanks, in a label. */
  createTabNode(spaces?: number | null): HTMLElement {
    const tab = document.createElement('span');
    tab.style.whiteSpace = 'pre';
    tab.textContent = spaces == null ? '\t' : '\u00a0'.repeat(spaces);
    return tab;
  },

  /** A small picture in a list that removes its entry. */
  createRemoveIcon(title: string, onclick: (event: MouseEvent) => void): HTMLImageElement {
    const icon = document.createElement('img');
    icon.src = pictures.clear;
    icon.title = title;
    icon.alt = title;
    icon.setAttribute('width', '13');
    icon.setAttribute('height', '10');
    icon.style.cssText = 'margin-left: 4px; margin-bottom: -1px; cursor: pointer;';
    icon.addEventListener('click', onclick);
    return icon;
  },
};

type PastedText = typeof pastedText;
declare module '../Graph' {
  namespace Graph {
    let removePasteFormatting: PastedText['removePasteFormatting'];
    let createTabNode: PastedText['createTabNode'];
    let createRemoveIcon: PastedText['createRemoveIcon'];
  }
}
Object.assign(Graph, pastedText);
