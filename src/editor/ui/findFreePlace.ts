import { qzRectangle } from '../../core/util/qzRectangle';

const GAP = 10;

const isInside = (box: qzRectangle, area: qzRectangle): boolean =>
  box.x >= area.x &&
  box.y >= area.y &&
  box.x + box.width <= area.x + area.width &&
  box.y + box.height <= area.y + area.height;

export const overlaps = (a: qzRectangle, b: qzRectangle): boolean =>
  a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;

/** The place in an area that is nearest to the wanted one and touches none of the others; null when there is none. */
export function findFreePlace(box: qzRectangle, area: qzRectangle, others: qzRectangle[]): qzRectangle | null {
  const { x, y, width, height } = box;
  // A free place that is as near as possible begins or ends at another box or at the edge of the area.
  const columns = [x, area.x + area.width - width, ...others.flatMap(o => [o.x - width - GAP, o.x + o.width + GAP])];
  const rows = [y, area.y, ...others.flatMap(o => [o.y - height - GAP, o.y + o.height + GAP])];
  const distance = (place: qzRectangle): number => Math.abs(place.x - x) + Math.abs(place.y - y);
  const free = columns
    .flatMap(left => rows.map(top => new qzRectangle(left, top, width, height)))
    .filter(place => isInside(place, area) && !others.some(other => overlaps(place, other)));
  return free.sort((a, b) => distance(a) - distance(b))[0] ?? null;
}
