/**
 * Makes the selected lines of a label that is being edited a list with the browser's command, or lines again. The items
 * of a centred label would stand far from their bullets, so those of a new list begin beside them.
 */
export function listText(editor: HTMLElement, command: string): void {
  const getLists = (): HTMLElement[] => [...editor.querySelectorAll<HTMLElement>('ul, ol')];
  const others = new Set(getLists().filter(list => list.style.textAlign !== 'left'));
  // Lines that leave their list would take this along.
  for (const list of getLists()) if (!others.has(list)) list.style.textAlign = '';
  document.execCommand(command);
  for (const list of getLists()) {
    if (!others.has(list) && getComputedStyle(list).textAlign === 'center') list.style.textAlign = 'left';
  }
}
