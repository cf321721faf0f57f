import { qzRectangle } from '../../core/util/qzRectangle';
import { takesText } from './KeyWatch';

/** Bars of the browser that come and go are lower than any keyboard, in pixels. */
const MIN_HEIGHT = 120;

/** What a keyboard on the screen leaves free of an area. Browsers lay it over the page, whose size stays as it is. */
export function keepClearOfKeyboard(area: qzRectangle): qzRectangle {
  const sight = window.visualViewport;
  if (!sight || document.documentElement.clientHeight - sight.height * sight.scale < MIN_HEIGHT) return area;
  const top = Math.max(area.y, sight.offsetTop);
  const bottom = Math.min(area.y + area.height, sight.offsetTop + sight.height);
  return new qzRectangle(area.x, top, area.width, bottom - top);
}

/** Calls the listener whenever the keyboard comes or goes or the page moves above it, until the returned function is called. */
export function listenToKeyboard(listener: () => void): () => void {
  const stop = new AbortController();
  for (const name of ['resize', 'scroll']) window.visualViewport?.addEventListener(name, listener, stop);
  return () => stop.abort();
}

/**
 * A dialog gives the keyboard to its first field. On a screen, that would cover much of a high one, where users rather
 * choose than type: it comes when they tap the field.
 */
export function letKeyboardWait(dialog: HTMLElement): void {
  const pressed = new AbortController();
  const { signal } = pressed;
  const holdBack = ({ target }: Event): void => {
    if (!takesText(target) || dialog.offsetHeight < window.innerHeight * 0.4) return;
    const { inputMode } = target;
    target.inputMode = 'none';
    target.addEventListener('pointerdown', () => (target.inputMode = inputMode), { once: true });
  };
  dialog.addEventListener('focusin', holdBack, { signal });
  dialog.addEventListener('pointerdown', () => pressed.abort(), { capture: true, signal });
}
