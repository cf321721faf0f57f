import type { EditorUi } from './EditorUi';

/** Escape closes a dialog, also one that a click beside it doesn't; what would be lost is asked about first. */
export function closeByEscape(ui: EditorUi, container: HTMLElement, isChanged: () => boolean): void {
  const close = (): void => ui.hideDialog(true, true);
  container.addEventListener('keydown', event => {
    if (event.key !== 'Escape' || event.defaultPrevented) return;
    event.preventDefault();
    event.stopPropagation();
    if (isChanged()) ui.confirmDiscarding(close);
    else close();
  });
}
