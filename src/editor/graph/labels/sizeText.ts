/** The sizes that the browser's command knows, and what each is in pixels. */
export const commandSizes: Record<string, number> = { 1: 10, 2: 13, 3: 16, 4: 18, 5: 24, 6: 32, 7: 48 };

/** The size that was chosen at a caret for what is typed next, and what gives it to that. */
interface NextSize {
  size: number;
  caret: Range;
  apply: () => void;
}
const nextSizes = new WeakMap<HTMLElement, NextSize>();

/** The size that the next typed letter gets because it was chosen at the caret; null when that has moved since. */
export function getNextSize(editor: HTMLElement): number | null {
  const next = nextSizes.get(editor);
  const selection = window.getSelection();
  if (!next || !selection?.isCollapsed) return null;
  const { startContainer, startOffset } = next.caret;
  return selection.anchorNode === startContainer && selection.anchorOffset === startOffset ? next.size : null;
}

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
    nextSizes.delete(editor);
  };
  const former = nextSizes.get(editor);
  if (former) editor.removeEventListener('input', former.apply);
  document.execCommand('fontSize', false, mark);
  replaceMarks();
  // At the caret, what is typed next gets the size that was chosen last.
  const selection = window.getSelection();
  if (!selection?.isCollapsed || !selection.rangeCount) return;
  nextSizes.set(editor, { size, caret: selection.getRangeAt(0).cloneRange(), apply: replaceMarks });
  editor.addEventListener('input', replaceMarks, { once: true });
}
