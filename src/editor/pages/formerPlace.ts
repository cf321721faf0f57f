import type { DiagramPage } from './DiagramPage';

/**
 * Where a page comes back among the others, given all pages as they were when it left its place. Somebody else may have
 * moved, added or removed some since: it stands behind the same page as before or, if that is gone, as near as can be.
 */
export function findFormerPlace(pages: DiagramPage[], former: DiagramPage[], page: DiagramPage): number {
  const place = former.indexOf(page);
  const before = former.slice(0, place).findLast(other => pages.includes(other));
  if (before) return pages.indexOf(before) + 1;
  const behind = former.slice(place + 1).find(other => pages.includes(other));
  return behind ? pages.indexOf(behind) : pages.length;
}
