import { createIcon } from '../dialogs/elements';

/** A button of the header. It takes no focus from a text that is being edited. */
export function createHeaderButton(className: string, icon?: string): HTMLButtonElement {
  const button = document.createElement('button');
  button.type = 'button';
  button.className = className;
  button.addEventListener('pointerdown', event => event.preventDefault());
  button.addEventListener('mousedown', event => event.preventDefault());
  if (icon) button.append(createIcon(icon));
  return button;
}

/**
 * A panel that drops down from a button, and goes with the next click elsewhere or when another one opens. `fill` runs
 * each time that it opens.
 */
export function createPanel(
  button: HTMLButtonElement,
  className: string,
  fill: (panel: HTMLElement) => void,
): HTMLElement {
  const panel = document.createElement('div');
  panel.className = `geHeaderPanel ${className}`;
  panel.popover = 'auto';
  panel.addEventListener('beforetoggle', event => {
    if (event.newState !== 'open') return;
    const { bottom, right } = button.getBoundingClientRect();
    panel.style.top = `${bottom + 6}px`;
    panel.style.right = `${Math.max(8, document.documentElement.clientWidth - right)}px`;
    panel.replaceChildren();
    fill(panel);
  });
  button.popoverTargetElement = panel;
  button.ariaHasPopup = 'dialog';
  document.body.append(panel);
  return panel;
}

export function togglePanel(panel: HTMLElement, state?: boolean): void {
  // Panels of a window that is gone can't open any more.
  if (panel.isConnected) panel.togglePopover(state);
}
