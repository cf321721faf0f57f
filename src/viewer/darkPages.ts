import { parseColor } from '../core/util/utils/parseColor';
import { isLight } from '../editor/graph/styles/readableColors';

const systemIsDark = window.matchMedia('(prefers-color-scheme: dark)');

/** The page around the element is dark at the moment. */
export function isDarkPlace(element: Element): boolean {
  for (let around: Element | null = element; around; around = around.parentElement) {
    const { backgroundColor } = getComputedStyle(around);
    const opacity = parseColor(backgroundColor)?.[3] ?? 0;
    if (opacity > 0.5) return !isLight(backgroundColor);
  }
  const { colorScheme } = getComputedStyle(element);
  if (!colorScheme.includes('dark')) return false;
  return !colorScheme.includes('light') || systemIsDark.matches;
}

/** Calls back when the page may have turned dark or light, as many do at the press of a button. */
export function watchPageColors(update: () => void): void {
  const { documentElement: root, body } = document;
  const observer = new MutationObserver(update);
  for (const element of [root, body]) {
    observer.observe(element, { attributes: true });
    element.addEventListener('transitionend', ({ target }) => {
      if (target === element) update();
    });
  }
  systemIsDark.addEventListener('change', update);
}
