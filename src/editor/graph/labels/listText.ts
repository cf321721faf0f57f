/** Makes the selected lines of a label that is being edited a list with the browser's command, or lines again. */
export function listText(editor: HTMLElement, command: string): void {
  // Lists begin on the left anyway. Lines that leave one that says so would take this along.
  for (const list of editor.querySelectorAll<HTMLElement>('ul, ol')) {
    if (list.style.textAlign === 'left') list.style.textAlign = '';
  }
  document.execCommand(command);
}
