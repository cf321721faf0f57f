import { atStart } from './startSteps';

/**
 * Browsers ask an element about a drop by `dragenter` first, and by `dragover` only when the pointer moves on within it. The
 * last step of a quick drag leads onto another element, so the answer to the second question holds for the first one too.
 */
function askEntered(event: DragEvent): void {
  if (!event.defaultPrevented && !event.target!.dispatchEvent(new DragEvent('dragover', event))) event.preventDefault();
}

atStart({
  run: ui => {
    document.addEventListener('dragenter', askEntered);
    ui.destroyFunctions?.push(() => document.removeEventListener('dragenter', askEntered));
  },
});
