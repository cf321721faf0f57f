/*
 * Shows a text to copy or an error message in a modal dialog above the page. Both kinds build
 * their content and buttons and leave the frame, the ways to close it and the clean-up to one
 * shared function. Each call makes a new dialog, which leaves the document once it is closed.
 */
import { qzResources } from '../qzResources';

const button = (label: string, click: () => void): HTMLButtonElement => {
  const element = document.createElement('button');
  element.type = 'button';
  element.textContent = label;
  element.style.cssText = 'font:inherit;padding:4px 12px';
  element.addEventListener('click', click);
  return element;
};

/** Shows content above the page, in the colours of the page, until the user closes it. */
const open = (content: HTMLElement, width: number, buttons: HTMLButtonElement[]): HTMLDialogElement => {
  const dialog = document.createElement('dialog');
  dialog.style.cssText =
    `box-sizing:border-box;width:${width}px;max-width:90vw;padding:16px;border:1px solid GrayText;` +
    'border-radius:8px;background:Canvas;color:CanvasText;font:13px/1.5 var(--ui-font,system-ui,sans-serif)';
  const row = document.createElement('div');
  row.style.cssText = 'display:flex;justify-content:flex-end;gap:8px;margin-top:12px';
  row.append(...buttons);
  dialog.append(content);
  if (buttons.length > 0) dialog.append(row);

  // Escape and a press beside the window close it too
  dialog.addEventListener('pointerdown', event => {
    // A press on the backdrop has the dialog itself as its target, but so has one on its padding.
    // Only the coordinates tell them apart.
    const { left, right, top, bottom } = dialog.getBoundingClientRect();
    const inside = event.clientX >= left && event.clientX <= right && event.clientY >= top && event.clientY <= bottom;
    if (event.target === dialog && !inside) dialog.close();
  });
  // Runs for buttons, Escape and presses outside alike, so closed dialogs do not pile up in the
  // page.
  dialog.addEventListener('close', () => dialog.remove());
  // `showModal` throws for a dialog that is not in the document, so this comes first.
  document.body.append(dialog);
  dialog.showModal();
  return dialog;
};

/** Shows text that the user can copy. */
export const showText = (text: string): void => {
  const area = document.createElement('textarea');
  area.readOnly = true;
  area.value = text;
  area.style.cssText =
    'display:block;box-sizing:border-box;width:100%;height:50vh;resize:none;font:12px/1.4 monospace;' +
    'background:Field;color:FieldText;border:1px solid GrayText;border-radius:4px;padding:8px';
  const copy = button(qzResources.get('copy'), () => {
    // The command copies what is selected, and the user may have changed the selection since the
    // window opened.
    area.select();
    document.execCommand('copy');
  });
  // The button uses `dialog` before it is assigned; this works because the function reads it only
  // on a click, after `open` has returned.
  const dialog = open(area, 720, [copy, button(qzResources.get('close'), () => dialog.close())]);
  area.select();
};

export const showError = (message: string, width: number, hasClose: boolean): void => {
  const text = document.createElement('div');
  text.setAttribute('role', 'alert');
  text.style.cssText = 'white-space:pre-wrap;overflow-wrap:break-word';
  // Set as text, so markup in a message is shown and not run; `pre-wrap` keeps its line breaks.
  text.textContent = message;
  const close = button(qzResources.get('close'), () => dialog.close());
  // Without the button, Escape or a press outside still closes the window.
  const dialog = open(text, width, hasClose ? [close] : []);
};
