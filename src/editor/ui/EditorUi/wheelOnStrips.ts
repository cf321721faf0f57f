import { atStart } from './startSteps';

/** Rows that narrow windows have no room for. They hide their scroll bars. */
const strips = '.geMenubar, .geToolbar, .geTabScroller';

/** Most wheels only turn up and down. */
function scrollSideways(event: WheelEvent): void {
  const strip = (event.target as Element).closest(strips);
  if (strip && !event.deltaX && !event.ctrlKey) strip.scrollLeft += event.deltaY;
}

atStart({
  run: ui => ui.container.addEventListener('wheel', scrollSideways, { passive: true }),
});
