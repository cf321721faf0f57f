/** Lists of this length can be copied for each new item without anybody noticing. */
const SHORT = 8;

/**
 * The list with another item: for thousands of lists that stay short. A short one is given back as a new array that
 * has just the room it needs, where `push` makes room for 17.
 */
export function appendTo<T>(list: T[], item: T): T[] {
  if (list.length < SHORT) return list.concat([item]);
  list.push(item);
  return list;
}
