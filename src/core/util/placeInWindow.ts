/**
 * Puts an element of the body at a point of the window. The page decides where the body's elements count from: the
 * body may be centred, positioned or moved.
 */
export function placeInWindow(element: HTMLElement, left: number, top: number): void {
  const { style } = element;
  Object.assign(style, { position: 'absolute', left: '0', top: '0' });
  const origin = element.getBoundingClientRect();
  Object.assign(style, { left: `${left - origin.left}px`, top: `${top - origin.top}px` });
}

/** The same, but as far left and up as all of the element needs to be in sight. */
export function fitIntoWindow(element: HTMLElement, left: number, top: number): void {
  placeInWindow(element, 0, 0);
  const { clientWidth, clientHeight } = document.scrollingElement ?? document.documentElement;
  const limit = (place: number, length: number, room: number): number => Math.max(0, Math.min(place, room - length));
  placeInWindow(element, limit(left, element.offsetWidth, clientWidth), limit(top, element.offsetHeight, clientHeight));
}
