/** At 100 %, the usual lines run half a unit beside their places, through the middle of pixels. So they do at other scales. */
export const getLineShift = (scale: number): number => (Math.max(1, Math.round(scale)) % 2) / 2 - scale / 2;

const CLASS = 'qzZoomed';

let isKnown = false;

/**
 * Tells the page how wide lines are there. Those of the usual width have no attribute for it, and the margin in which such a
 * line can be hit has 9 units.
 */
function addStyle(): void {
  if (isKnown) return;
  isKnown = true;
  const style = document.createElement('style');
  style.textContent = `
    .${CLASS} > g > :not([stroke-width]) { stroke-width: max(var(--thin, 1px), var(--pixel)); }
    .${CLASS} > g > [stroke-width="2"] { stroke-width: max(2px, var(--pixel)); }
    .${CLASS} > g > [stroke-width="9"][visibility="hidden"] { stroke-width: calc(1px + 8 * var(--pixel)); }`;
  document.head.append(style);
}

/** Keeps the usual lines of the shapes in a pane at least a pixel wide, and lets the pointer miss them by as much as ever. */
export function fitLines(pane: Element & ElementCSSInlineStyle, scale: number): void {
  const isZoomed = scale !== 1;
  if (isZoomed) addStyle();
  if (isZoomed || pane.classList.contains(CLASS)) pane.classList.toggle(CLASS, isZoomed);
  if (isZoomed) pane.style.setProperty('--pixel', `${1 / scale}px`);
}
