import { qzClient } from '../../../core/util/qzClient';
import { atStart } from './startSteps';

/** What can scroll beside the canvas, whose labels are elements too. */
const parts = 'div:not([tabindex], .geDiagramContainer *, svg *)';
const controls = 'button, input, select, textarea, a[href], [tabindex]';

const isScroller = (element: HTMLElement): boolean =>
  (element.scrollHeight > element.clientHeight || element.scrollWidth > element.clientWidth) &&
  /auto|scroll/.test(getComputedStyle(element).overflow) &&
  element.querySelector(controls) !== null;

/**
 * In Firefox, Tab also stops at each element that scrolls. That shows no focus, and is of no use where the controls in
 * it scroll it anyway. While the focus is on its way, these elements take none.
 */
function passScrollers({ key }: KeyboardEvent): void {
  if (key !== 'Tab') return;
  const scrollers = [...document.querySelectorAll<HTMLElement>(parts)].filter(isScroller);
  for (const scroller of scrollers) scroller.tabIndex = -1;
  const restore = (): void => {
    for (const scroller of scrollers) scroller.removeAttribute('tabindex');
  };
  document.addEventListener('focusin', restore, { once: true });
}

atStart({
  run: ui => {
    if (!qzClient.IS_FF) return;
    document.addEventListener('keydown', passScrollers, true);
    ui.destroyFunctions?.push(() => document.removeEventListener('keydown', passScrollers, true));
  },
});
