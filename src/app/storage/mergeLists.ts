/**
 * Brings a list together that several windows keep: each has read it as `base` at some time, and writes it whole. What
 * one of them has added stays, and what one has removed goes. Who writes later comes later.
 */
export function mergeLists<T>(base: T[], own: T[], latest: T[], getKey: (item: T) => string = JSON.stringify): T[] {
  const [before, mine, theirs] = [base, own, latest].map(list => new Set(list.map(getKey)));
  return [
    ...own.filter(item => before.has(getKey(item)) && theirs.has(getKey(item))),
    ...latest.filter(item => !before.has(getKey(item)) && !mine.has(getKey(item))),
    ...own.filter(item => !before.has(getKey(item))),
  ];
}
