/** Far enough to measure, and upwards, where nothing that is moved out of the page makes it scroll. */
const measuredLength = 100;

/**
 * Puts an element of the body at a point of the window. The page decides where the body's elements count from, and how
 * large their pixels are: the body may be centred, positioned, moved or zoomed.
 */
export function placeInWindow(element: HTMLElement, left: number, top: number): void {
  const { style } = element;
  Object.assign(style, { position: 'absolute', left: '0', top: '0' });
  const origin = element.getBoundingClientRect();
  style.top = `-${measuredLength}px`;
  const scale = (origin.top - element.getBoundingClientRect().top) / measuredLength || 1;
  Object.assign(style, { left: `${(left - origin.left) / scale}px`, top: `${(top - origin.top) / scale}px` });
}

/** The same, but as far left and up as all of the element needs to be in sight. */
export function fitIntoWindow(element: HTMLElement, left: number, top: number): void {
  placeInWindow(element, 0, 0);
  const { clientWidth, clientHeight } = document.scrollingElement ?? document.documentElement;
  const { width, height } = element.getBoundingClientRect();
  const limit = (place: number, length: number, room: number): number => Math.max(0, Math.min(place, room - length));
  placeInWindow(element, limit(left, width, clientWidth), limit(top, height, clientHeight));
}
