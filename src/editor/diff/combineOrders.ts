import { idOf } from './diffCells';
import type { PatchDraft } from './PatchDraft';

/** Whether what is in both lists has the same order there. */
function isInOrder(list: string[], other: string[]): boolean {
  const [known, wanted] = [new Set(list), new Set(other)];
  const expected = other.filter(id => known.has(id));
  return list.filter(id => wanted.has(id)).every((id, i) => id === expected[i]);
}

/**
 * The siblings of both versions in one order, also those that only one has: they stay behind the ones that they follow there.
 * Where both have arranged them anew, the user's order counts.
 */
export function combineOrder(former: string[], own: string[], theirs: string[]): string[] {
  const [order, other] = isInOrder(own, former) && !isInOrder(theirs, former) ? [theirs, own] : [own, theirs];
  const known = new Set(order);
  const followers = new Map<string, string[]>();
  let previous = '';
  for (const id of other) {
    if (known.has(id)) previous = id;
    else followers.set(previous, [...(followers.get(previous) ?? []), id]);
  }
  return ['', ...order].flatMap(id => [id, ...(followers.get(id) ?? [])]).slice(1);
}

/** Arranges siblings among which both have added, removed or moved some. */
export function combineOrders(draft: PatchDraft): void {
  const { former, present, stored } = draft.versions;
  for (const id of Object.keys(stored)) {
    const versions = [former, present, stored].map(cells => cells[id]?.cell);
    if (!versions.every(cell => cell?.children?.length)) continue;
    const orders = versions.map(cell => cell.children!.map(idOf));
    const [before, own, theirs] = orders.map(order => order.join());
    if (own === before || theirs === before || own === theirs) continue;
    const order = combineOrder(orders[0], orders[1], orders[2]);
    draft.arrange(order.filter(child => draft.stays(child) && draft.getParent(child) === id));
  }
}
