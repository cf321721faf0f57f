/** Keys with Ctrl that edit text; the browser's others would open its own windows and pages. */
const editingKeys = ['A', 'C', 'V', 'X', 'Y', 'Z'];
/** Those that do so with Shift as well. With the others, the browser would open its tools for developers. */
const shiftedEditingKeys = ['V', 'Z'];
const formattingKeys = ['B', 'I', 'U'];
/** Closing the window and showing it on the whole screen. */
const windowKeys = ['W', 'F11'];

const signs: Record<number, string> = { 187: '+', 189: '-' };

/** Browsers know most keys by what the user's keyboard writes with them, wherever they are: many have other places for A or Z. */
function getName({ keyCode, code }: KeyboardEvent): string {
  const isLetterOrDigit = keyCode >= 48 && keyCode <= 90;
  return isLetterOrDigit ? String.fromCharCode(keyCode) : (signs[keyCode] ?? code);
}

function isBrowserCommand(event: KeyboardEvent): boolean {
  const { ctrlKey, metaKey, altKey, shiftKey, target } = event;
  const name = getName(event);
  if (windowKeys.includes(name)) return false;
  if (/^F\d/.test(name)) return true;
  if (!ctrlKey && !metaKey) return altKey && ['ArrowLeft', 'ArrowRight', 'Home', 'D', 'E', 'F'].includes(name);
  if (!/^([A-Z0-9+-]|Numpad.*|Delete)$/.test(name) || (name === 'Delete' && !shiftKey)) return false;
  const isFormatting = formattingKeys.includes(name) && !shiftKey && (target as HTMLElement).isContentEditable;
  return !(shiftKey ? shiftedEditingKeys : editingKeys).includes(name) && !isFormatting;
}

/** The editor looks at every key first; what it leaves must not reach the browser around it, but for the `wanted` ones. */
export function keepKeysFromBrowser(page: Window = window, wanted: string[] = []): void {
  const keep = (event: KeyboardEvent): void => {
    if (!wanted.includes(getName(event)) && isBrowserCommand(event)) event.preventDefault();
  };
  page.addEventListener('keydown', keep);
  // Dialogs let no key out of them.
  const keepInDialog = (event: KeyboardEvent): void => {
    if ((event.target as Element).closest?.('.geDialog')) keep(event);
  };
  page.addEventListener('keydown', keepInDialog, true);
}
