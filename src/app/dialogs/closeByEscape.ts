import type { App } from '../App';

/** Escape also closes a dialog that a click beside it doesn't; what would be lost is asked about first. */
export function closeByEscape(app: App, container: HTMLElement, isChanged: () => boolean): void {
  const close = (): void => app.hideDialog(true, true);
  container.addEventListener('keydown', event => {
    if (event.key !== 'Escape' || event.defaultPrevented) return;
    event.preventDefault();
    event.stopPropagation();
    if (isChanged()) app.confirmDiscarding(close);
    else close();
  });
}
