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

/** What to do for elements when the page changes its colours. Pages may replace the elements of their diagrams often. */
const updates = new WeakMap<Element, () => void>();
const elements = new Set<WeakRef<Element>>();

function updateAll(): void {
  for (const reference of elements) {
    const element = reference.deref();
    if (element) updates.get(element)!();
    else elements.delete(reference);
  }
}

let isWatching = false;

function watchPage(): void {
  if (isWatching) return;
  isWatching = true;
  const { documentElement: root, body } = document;
  const observer = new MutationObserver(updateAll);
  for (const element of [root, body]) {
    observer.observe(element, { attributes: true });
    element.addEventListener('transitionend', ({ target }) => {
      if (target === element) updateAll();
    });
  }
  systemIsDark.addEventListener('change', updateAll);
}

/** Calls back when the page around the element may have turned dark or light, as many do at the press of a button. */
export function watchPageColors(element: Element, update: () => void): void {
  if (!updates.has(element)) elements.add(new WeakRef(element));
  updates.set(element, update);
  watchPage();
}
