import { qzRectangle } from '../../core/util/qzRectangle';

const GAP = 10;

const isInside = (box: qzRectangle, area: qzRectangle): boolean =>
  box.x >= area.x &&
  box.y >= area.y &&
  box.x + box.width <= area.x + area.width &&
  box.y + box.height <= area.y + area.height;

export const overlaps = (a: qzRectangle, b: qzRectangle): boolean =>
  a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;

/** The shares of the others that the place covers, summed up. */
const getCover = ({ x, y, width, height }: qzRectangle, others: qzRectangle[]): number =>
  others.reduce((sum, other) => {
    const shared = [
      Math.min(x + width, other.x + other.width) - Math.max(x, other.x),
      Math.min(y + height, other.y + other.height) - Math.max(y, other.y),
    ];
    return shared.every(length => length > 0) ? sum + (shared[0] * shared[1]) / (other.width * other.height) : sum;
  }, 0);

/**
 * The place in an area that is nearest to the wanted one and touches none of the others. Where there is no room for that, it
 * leaves as much of them in sight as it can; null when the area itself is too small.
 */
export function findFreePlace(box: qzRectangle, area: qzRectangle, others: qzRectangle[]): qzRectangle | null {
  const { x, y, width, height } = box;
  // Such a place begins or ends at another box or at the edge of the area.
  const columns = [
    ...[x, area.x, area.x + area.width - width],
    ...others.flatMap(o => [o.x - width - GAP, o.x + o.width + GAP]),
  ];
  const rows = [
    ...[y, area.y, area.y + area.height - height],
    ...others.flatMap(o => [o.y - height - GAP, o.y + o.height + GAP]),
  ];
  const distance = (place: qzRectangle): number => Math.abs(place.x - x) + Math.abs(place.y - y);
  const places = columns
    .flatMap(left => rows.map(top => new qzRectangle(left, top, width, height)))
    .filter(place => isInside(place, area))
    .map(place => ({ place, cover: getCover(place, others) }));
  places.sort((a, b) => a.cover - b.cover || distance(a.place) - distance(b.place));
  return places[0]?.place ?? null;
}
