import { keepSize, scaleWithElement } from './scaledParts';

const className = 'qzViewerPrinted';

/**
 * Paper is narrower than most windows. What shows in an element becomes smaller with it there, instead of being cut off.
 * The elements tell all that this needs, so it also does for viewers of other copies of the script.
 */
function fitToPaper(): void {
  const places = '.qzViewer:not(.qzViewerResponsive, .qzViewerLightbox) > .qzViewerDiagram';
  for (const place of document.querySelectorAll(places)) {
    const { clientWidth, clientHeight } = place;
    if (!clientWidth || !clientHeight) continue;
    scaleWithElement(place, `0 0 ${clientWidth} ${clientHeight}`);
    place.parentElement!.classList.add(className);
  }
}

function fitToWindow(): void {
  for (const element of document.querySelectorAll(`.${className}`)) {
    element.classList.remove(className);
    for (const place of element.querySelectorAll(':scope > .qzViewerDiagram')) keepSize(place);
  }
}

window.addEventListener('beforeprint', fitToPaper);
window.addEventListener('afterprint', fitToWindow);
