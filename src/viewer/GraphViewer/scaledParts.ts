/** The parts of a drawing: what lies behind the cells, the cells, and what lies above them. */
const getParts = (place: Element): SVGSVGElement[] => [...place.querySelectorAll<SVGSVGElement>(':scope > svg')];

/**
 * Lets all parts of a drawing become larger and smaller with their element. A transform takes cells to their place in the
 * window; it has to be within their part for that.
 */
export function scaleWithElement(place: Element, viewBox: string): void {
  for (const part of getParts(place)) {
    part.setAttribute('viewBox', viewBox);
    const { transform } = part.style;
    const cells = part.querySelector<SVGGElement>(':scope > g');
    if (!cells || !transform || transform === 'none') continue;
    cells.style.transform = transform;
    Object.assign(part.style, { transform: 'none', width: '', height: '', clip: '' });
  }
}

export function keepSize(place: Element): void {
  for (const part of getParts(place)) {
    part.removeAttribute('viewBox');
    const cells = part.querySelector<SVGGElement>(':scope > g');
    if (!cells || part.style.transform !== 'none') continue;
    Object.assign(part.style, { transform: cells.style.transform, width: '1px', height: '1px' });
    cells.style.transform = '';
  }
}
