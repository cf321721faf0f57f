/**
 * Runs a function at most once in `wait` milliseconds: the first call of a burst at once, and the last one after it, so
 * that its result stays.
 */
export function debounce<A extends unknown[]>(fn: (...args: A) => void, wait: number): (...args: A) => void {
  let last = Number.NEGATIVE_INFINITY;
  let pending: number | undefined;
  const run = (args: A): void => {
    last = performance.now();
    fn(...args);
  };
  return (...args) => {
    window.clearTimeout(pending);
    if (performance.now() - last > wait) run(args);
    else pending = window.setTimeout(run, wait, args);
  };
}
