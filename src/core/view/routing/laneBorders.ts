import type { RouteEnd } from './RouteEnd';
import type { Route } from './RouteSearch';

/** Lines closer than this can't be told from each other. */
const NEARBY = 3;
/** How far a line keeps from a border. */
const BESIDE = 10;

/**
 * Moves the segments that run along the border of a lane or group around the ends: nobody could follow the edge there. They
 * go towards its start, into the lane that it comes from, or else to the other side, if there is nothing in the way.
 */
export function leaveBorders(route: Route, start: RouteEnd, end: RouteEnd, isClear: (way: Route) => boolean): Route {
  if (route.bends.length < 4) return route;
  const holders = [...start.getHolders(), ...end.getHolders()];
  if (holders.length === 0) return route;
  const { from, to } = route;
  let way = route;
  for (let i = 0; i + 3 < route.bends.length; i += 2) {
    const places = [from.x, from.y, ...way.bends, to.x, to.y];
    const [x0, y0, x1, y1] = way.bends.slice(i);
    const isLevel = Math.abs(y1 - y0) < Math.abs(x1 - x0);
    const axis = isLevel ? 1 : 0;
    const line = isLevel ? y0 : x0;
    const isAlong = holders.some(({ left, right, top, bottom }) => {
      const [low, high] = isLevel ? [left, right] : [top, bottom];
      const [a, b] = isLevel ? [x0, x1] : [y0, y1];
      const isBeside = (isLevel ? [top, bottom] : [left, right]).some(border => Math.abs(border - line) < NEARBY);
      return isBeside && Math.max(a, b) > low && Math.min(a, b) < high;
    });
    if (!isAlong) continue;
    const [before, after] = [places[i + axis] - line, places[i + 6 + axis] - line];
    const shift = Math.sign(before) * Math.min(BESIDE, Math.abs(before) / 2, Math.abs(after) / 2);
    const move = (by: number): Route => ({
      ...way,
      bends: way.bends.map((place, j) => (j === i + axis || j === i + 2 + axis ? place + by : place)),
    });
    way = [shift, -shift, shift / 2, -shift / 2].map(move).find(isClear) ?? way;
  }
  return way;
}
