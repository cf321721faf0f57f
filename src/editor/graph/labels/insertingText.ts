import { qzClient } from '../../../core/util/qzClient';
import { replaceElement, visitElements } from './labelContents';

/**
 * Firefox drops the blank between what is replaced and text of another format, so that two words become one. It leaves
 * blanks alone while all of them show. Returns what ends that.
 */
function keepBlanks({ style }: HTMLElement): () => void {
  const former = style.getPropertyValue('white-space-collapse');
  style.setProperty('white-space-collapse', 'preserve-spaces');
  return () => style.setProperty('white-space-collapse', former);
}

/** Browsers write a typed blank as a no-break space, and make that an ordinary one with the next letter. */
function isAfterTypedBlank({ anchorNode, anchorOffset }: Selection): boolean {
  return anchorNode?.nodeValue?.[anchorOffset - 1] === '\u00a0';
}

/** Letters that are typed into a label leave the blanks around them as they are. */
export function keepBlanksWhileTyping(editor: HTMLElement): void {
  if (!qzClient.IS_FF) return;
  editor.addEventListener('beforeinput', ({ inputType, data }) => {
    if (inputType !== 'insertText' || !data?.trim() || isAfterTypedBlank(getSelection()!)) return;
    editor.addEventListener('input', keepBlanks(editor), { once: true, capture: true });
  });
}

/** Puts text in the place of what is selected in a label. */
export function insertText(editor: HTMLElement, text: string): void {
  const end = qzClient.IS_FF ? keepBlanks(editor) : null;
  document.execCommand('insertText', false, text);
  end?.();
}

/** What breaks the line that it is put into. */
const BLOCKS = 'p, div, ul, ol, table, blockquote, pre, hr, h1, h2, h3, h4, h5, h6';

/**
 * A single paragraph goes on with the line that it comes into, also when others are wrapped around it, as by code editors.
 * Chromium does so itself, Firefox would break the line.
 */
export function joinLine(content: HTMLElement): void {
  const isInLine = !!getSelection()?.anchorNode?.nodeValue?.trim();
  const text = content.textContent.trim();
  const blocks = [...content.querySelectorAll(BLOCKS)];
  if (!isInLine || !blocks.every(block => block.matches('p, div') && block.textContent.trim() === text)) return;
  visitElements(
    content,
    block => {
      if (block.hasAttribute('style')) replaceElement(block);
      else block.replaceWith(...block.childNodes);
    },
    'p, div',
  );
}

/** Puts markup in the place of what is selected in a label. */
export function insertMarkup(editor: HTMLElement, markup: string): void {
  const known = new Set(editor.querySelectorAll('*'));
  const end = qzClient.IS_FF ? keepBlanks(editor) : null;
  document.execCommand('insertHTML', false, markup);
  end?.();
  // Firefox keeps the break that held the line open while it was empty, which then is one more line.
  if (qzClient.IS_FF) {
    const spare = [...editor.querySelectorAll('br')].filter(lineBreak => {
      const before = lineBreak.previousSibling;
      return known.has(lineBreak) && before instanceof Element && !known.has(before) && isBlock(before);
    });
    for (const lineBreak of spare) lineBreak.remove();
  }
  // What is typed next is no part of a link that has come at the end.
  const selection = getSelection()!;
  const link = selection.anchorNode?.parentElement?.closest('a');
  if (link && !known.has(link)) selection.collapse(link.parentNode, [...link.parentNode!.childNodes].indexOf(link) + 1);
}

const isBlock = (element: Element): boolean => !getComputedStyle(element).display.startsWith('inline');
