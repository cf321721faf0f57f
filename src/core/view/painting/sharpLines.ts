/** At 100 %, the usual lines run half a unit beside their places, through the middle of pixels. So they do at other scales. */
export const getLineShift = (scale: number): number => (Math.max(1, Math.round(scale)) % 2) / 2 - scale / 2;

const CLASS = 'qzSeenFromAfar';

let isKnown = false;

/** Tells the page how wide lines are there: those of the usual width have no attribute for it. */
function addStyle(): void {
  if (isKnown) return;
  isKnown = true;
  const style = document.createElement('style');
  style.textContent =
    `.${CLASS} > g > :not([stroke-width]) { stroke-width: var(--pixel); }` +
    `.${CLASS} > g > [stroke-width="2"] { stroke-width: max(2px, var(--pixel)); }`;
  document.head.append(style);
}

/** Keeps the lines of the shapes in a pane at least a pixel wide where its scale would make them thinner. */
export function keepLinesVisible(pane: Element & ElementCSSInlineStyle, scale: number): void {
  const isSmaller = scale < 1;
  if (isSmaller) addStyle();
  if (isSmaller || pane.classList.contains(CLASS)) pane.classList.toggle(CLASS, isSmaller);
  if (isSmaller) pane.style.setProperty('--pixel', `${1 / scale}px`);
}
