/** The sizes that the browser's command knows, and what each is in pixels. */
export const commandSizes: Record<string, number> = { 1: 10, 2: 13, 3: 16, 4: 18, 5: 24, 6: 32, 7: 48 };

/** What gives the next typed letter its size, by label editor. */
const awaiting = new WeakMap<HTMLElement, () => void>();

/** Gives the selected text of a label that is being edited a size in pixels, for which there is no command. */
export function sizeText(editor: HTMLElement, size: number): void {
  // The command leaves text alone that has its size already.
  const used = new Set([editor, ...editor.querySelectorAll('*')].map(element => getComputedStyle(element).fontSize));
  const mark = Object.entries(commandSizes).find(([, pixels]) => !used.has(`${pixels}px`))?.[0] ?? '7';
  const replaceMarks = (): void => {
    for (const font of editor.querySelectorAll<HTMLElement>(`font[size="${mark}"]`)) {
      font.removeAttribute('size');
      font.style.fontSize = `${size}px`;
    }
  };
  document.execCommand('fontSize', false, mark);
  replaceMarks();
  // At the caret, what is typed next gets the size that was chosen last.
  const former = awaiting.get(editor);
  if (former) editor.removeEventListener('input', former);
  if (!window.getSelection()?.isCollapsed) return;
  awaiting.set(editor, replaceMarks);
  editor.addEventListener('input', replaceMarks, { once: true });
}
