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
