/** Makes the selected lines of a label that is being edited a list with the browser's command, or lines again. */
export function listText(editor: HTMLElement, command: string): void {
  // Lists begin on the left anyway. Lines that leave one that says so would take this along.
  for (const list of editor.querySelectorAll<HTMLElement>('ul, ol')) {
    if (list.style.textAlign === 'left') list.style.textAlign = '';
  }
  const selection = window.getSelection();
  const before = selection?.isCollapsed ? countLettersBefore(editor, selection) : 0;
  document.execCommand(command);
  // Chromium puts the caret before the text of a new item.
  if (selection && countLettersBefore(editor, selection) < before) placeAfter(editor, selection, before);
}

function countLettersBefore(editor: HTMLElement, { focusNode, focusOffset }: Selection): number {
  if (!focusNode) return 0;
  const range = document.createRange();
  range.setStart(editor, 0);
  range.setEnd(focusNode, focusOffset);
  return range.toString().length;
}

function placeAfter(editor: HTMLElement, selection: Selection, letters: number): void {
  const texts = document.createTreeWalker(editor, NodeFilter.SHOW_TEXT);
  let left = letters;
  for (let text = texts.nextNode() as Text | null; text; text = texts.nextNode() as Text | null) {
    if (left <= text.length) {
      selection.collapse(text, left);
      return;
    }
    left -= text.length;
  }
}
