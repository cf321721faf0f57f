import { parseColor } from '../core/util/utils/parseColor';
import { isLight } from '../editor/graph/styles/readableColors';

const systemIsDark = window.matchMedia('(prefers-color-scheme: dark)');

/** Elements may lie in the shadow of another one. */
const getParent = (element: Element): Element | null =>
  element.parentElement ?? (element.getRootNode() as Partial<ShadowRoot>).host ?? null;

/** The page around the element is dark at the moment. */
export function isDarkPlace(element: Element): boolean {
  for (let around: Element | null = element; around; around = getParent(around)) {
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

/** What lies around those elements. */
const surroundings = new WeakSet<EventTarget>();
const observer = new MutationObserver(updateAll);

function watchSurroundings(element: Element): void {
  for (let around = getParent(element); around; around = getParent(around)) {
    surroundings.add(around);
    observer.observe(around, { attributes: true });
  }
}

/** Whoever comes into the page, or into sight, may have other surroundings than before. */
const arrivals = new ResizeObserver(entries => {
  for (const { target } of entries) {
    watchSurroundings(target);
    updates.get(target)?.();
  }
});

let isWatching = false;

function watchPage(): void {
  if (isWatching) return;
  isWatching = true;
  observer.observe(document.head, { attributes: true, childList: true, characterData: true, subtree: true });
  // Style sheets that come from elsewhere
  document.head.addEventListener('load', updateAll, true);
  document.addEventListener('transitionend', ({ target }) => {
    if (target && surroundings.has(target)) updateAll();
  });
  systemIsDark.addEventListener('change', updateAll);
}

/** Calls back when the page around the element may have turned dark or light, as many do at the press of a button. */
export function watchPageColors(element: Element, update: () => void): void {
  if (!updates.has(element)) elements.add(new WeakRef(element));
  updates.set(element, update);
  watchPage();
  watchSurroundings(element);
  arrivals.observe(element);
}
