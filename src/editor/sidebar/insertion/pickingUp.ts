/** Milliseconds after which a finger that rests on a shape has picked it up. */
const HOLD_TIME = 250;

/**
 * Fingers scroll the shapes up and down, and draw them out to the side. One that has rested on a shape, or has nothing to
 * scroll, takes it in any direction: on phones, the diagram mostly goes on below.
 */
export function letFingersPickUp(scroller: HTMLElement): void {
  let touchedAt = 0;
  scroller.addEventListener('touchstart', event => (touchedAt = event.timeStamp), { passive: true });
  const keepFromScrolling = (event: TouchEvent): void => {
    if (!event.cancelable || !(event.target as Element).closest('.geItem')) return;
    const isPickedUp = event.timeStamp - touchedAt >= HOLD_TIME || scroller.scrollHeight <= scroller.clientHeight;
    if (isPickedUp) event.preventDefault();
    // Once scrolling has begun, the browser asks no more
    else touchedAt = Number.POSITIVE_INFINITY;
  };
  scroller.addEventListener('touchmove', keepFromScrolling, { passive: false });
}
