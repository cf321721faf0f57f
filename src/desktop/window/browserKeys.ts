/** Keys with Ctrl that edit text; the browser's others would open its own windows and pages. */
const editingKeys = ['KeyA', 'KeyC', 'KeyV', 'KeyX', 'KeyY', 'KeyZ'];
/** Those that do so with Shift as well. With the others, the browser would open its tools for developers. */
const shiftedEditingKeys = ['KeyV', 'KeyZ'];
const formattingKeys = ['KeyB', 'KeyI', 'KeyU'];
/** Closing the window and showing it on the whole screen. */
const windowKeys = ['KeyW', 'F11'];

function isBrowserCommand({ code, ctrlKey, metaKey, altKey, shiftKey, target }: KeyboardEvent): boolean {
  if (windowKeys.includes(code)) return false;
  if (/^F\d/.test(code)) return true;
  if (!ctrlKey && !metaKey) return altKey && ['ArrowLeft', 'ArrowRight', 'Home', 'KeyD', 'KeyE', 'KeyF'].includes(code);
  if (!/^(Key|Digit|Numpad|Minus|Equal|Delete)/.test(code) || (code === 'Delete' && !shiftKey)) return false;
  const isFormatting = formattingKeys.includes(code) && !shiftKey && (target as HTMLElement).isContentEditable;
  return !(shiftKey ? shiftedEditingKeys : editingKeys).includes(code) && !isFormatting;
}

/** The editor looks at every key first; what it leaves must not reach the browser around it, but for the `wanted` ones. */
export function keepKeysFromBrowser(page: Window = window, wanted: string[] = []): void {
  page.addEventListener('keydown', event => {
    if (!wanted.includes(event.code) && isBrowserCommand(event)) event.preventDefault();
  });
}
