import { atStart } from './startSteps';

/**
 * The buttons at the side of a mouse lead back and forward in browsers, and mean nothing in a diagram: a hand that closes
 * firmly on the mouse would move what lies below it.
 */
function ignoreSideButtons(event: PointerEvent): void {
  if (event.pointerType === 'mouse' && event.button > 2) event.stopImmediatePropagation();
}

atStart({
  run: ui => {
    window.addEventListener('pointerdown', ignoreSideButtons, true);
    ui.destroyFunctions?.push(() => window.removeEventListener('pointerdown', ignoreSideButtons, true));
  },
});
