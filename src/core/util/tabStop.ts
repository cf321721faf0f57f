/** Elements lie in one row when the one begins above the middle of the other. */
const isBelow = (element: DOMRect, other: DOMRect): boolean => element.top > other.top + other.height / 2;

const getMiddle = ({ left, right }: DOMRect): number => (left + right) / 2;

/** The element that an arrow key leads to; in the rows above and below, the one that lies straight ahead. */
function findNext(items: HTMLElement[], current: HTMLElement, key: string): HTMLElement | undefined {
  const index = items.indexOf(current);
  if (key === 'ArrowRight') return items[index + 1];
  if (key === 'ArrowLeft') return items[index - 1];
  if (key === 'Home') return items[0];
  if (key === 'End') return items.at(-1);
  if (key !== 'ArrowUp' && key !== 'ArrowDown') return undefined;
  const isDown = key === 'ArrowDown';
  const from = current.getBoundingClientRect();
  const places = new Map(items.map(item => [item, item.getBoundingClientRect()]));
  const isAhead = (place: DOMRect): boolean => (isDown ? isBelow(place, from) : isBelow(from, place));
  const ahead = items.filter(item => isAhead(places.get(item)!));
  const first = isDown ? ahead[0] : ahead.at(-1);
  if (!first) return undefined;
  const row = places.get(first)!;
  const getDistance = (item: HTMLElement): number => Math.abs(getMiddle(places.get(item)!) - getMiddle(from));
  return ahead
    .filter(item => !isBelow(places.get(item)!, row) && !isBelow(row, places.get(item)!))
    .reduce((best, item) => (getDistance(item) < getDistance(best) ? item : best));
}

/**
 * Makes many elements one stop of the Tab key, which leads past all of them; the arrow keys lead from one to the next.
 * `selector` finds the elements inside their group, which may change at any time. Menubars have arrow keys of their own.
 */
export function makeTabStop(group: HTMLElement, selector: string, hasArrowKeys = true): void {
  const getItems = (): HTMLElement[] =>
    [...group.querySelectorAll<HTMLElement>(selector)].filter(item => item.offsetParent !== null);
  const setReachable = (isReachable: (item: HTMLElement) => boolean): void => {
    for (const item of group.querySelectorAll<HTMLElement>(selector)) item.tabIndex = isReachable(item) ? 0 : -1;
  };
  // From outside, Tab reaches the first one, and from behind the last one.
  group.addEventListener('focusin', ({ target }) => {
    if ((target as Element).matches(selector)) setReachable(item => item === target);
  });
  group.addEventListener('focusout', ({ relatedTarget }) => {
    if (!group.contains(relatedTarget as Node | null)) setReachable(() => true);
  });
  if (!hasArrowKeys) return;
  group.addEventListener('keydown', event => {
    const { target, altKey, ctrlKey, metaKey, shiftKey } = event;
    if (event.defaultPrevented || altKey || ctrlKey || metaKey || shiftKey) return;
    const item = target as HTMLElement;
    const next = item.matches(selector) ? findNext(getItems(), item, event.key) : undefined;
    if (!next) return;
    next.focus();
    next.scrollIntoView({ block: 'nearest', inline: 'nearest' });
    event.preventDefault();
  });
}
