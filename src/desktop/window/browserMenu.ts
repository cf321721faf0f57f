import { textField } from '../../editor/ui/EditorKeyHandler';

/** Outside of texts, the browser's menu would offer to load the window anew, or to save and print its page. */
export function keepBrowserMenuFromWindow(): void {
  window.addEventListener('contextmenu', event => {
    const target = event.target as HTMLElement;
    if (!target.isContentEditable && !target.matches(textField)) event.preventDefault();
  });
}
