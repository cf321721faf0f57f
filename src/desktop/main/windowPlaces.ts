import type { WorkArea } from '../platform/AppWindow';
import type { WindowPlace } from './settings';

/** Where the first window of a new user stands. */
const firstPlace = { width: 1400, height: 900 };

/** How far a window stands right of and below another one, so that both can be seen. */
const step = 32;

/** The system puts a title above a window. Its height doesn't count that, nor does its place where X shows the windows. */
const titleHeight = 40;

/** Whether a point lies on a display that is there now. */
export const isWithinDisplayBounds = (areas: WorkArea[], x: number, y: number): boolean =>
  areas.some(area => x >= area.x && x < area.x + area.width && y >= area.y && y < area.y + area.height);

/** Has the browser open its first window where the last one was left. It knows how to fit that into today's displays. */
export function getPlaceFlags(place: WindowPlace | null): string[] {
  const { width, height } = place ?? firstPlace;
  return [`--window-size=${width},${height}`, ...(place ? [`--window-position=${place.left},${place.top}`] : [])];
}

/**
 * A place like that of another window, but exactly on none: rather elsewhere than smaller. Windows that fill the display make
 * room for two others. If more did, they would get smaller and smaller, and stay so at the next start.
 */
export function findFreePlace(model: WindowPlace, taken: WindowPlace[], areas: WorkArea[]): WindowPlace {
  const area = areas.find(area => isWithinDisplayBounds([area], model.left, model.top)) ?? areas[0];
  const isNear = (a: number, b: number): boolean => Math.abs(a - b) < step * 0.75;
  const isFree = ({ left, top }: WindowPlace): boolean =>
    !taken.some(other => isNear(other.left, left) && isNear(other.top, top));
  // A window can be near two places of a row.
  const steps = Array.from({ length: 2 * taken.length + 1 }, (_, index) => index * step);
  const diagonal = (left: number, top: number): WindowPlace[] =>
    steps.map(step => ({ ...model, left: left + step, top: top + step }));
  const fit = (place: WindowPlace): WindowPlace => ({
    ...place,
    width: Math.min(model.width, area.x + area.width - place.left),
    height: Math.min(model.height, area.y + area.height - titleHeight - place.top),
  });
  const free = [...diagonal(model.left, model.top), ...diagonal(area.x, area.y + titleHeight)].filter(isFree).map(fit);
  const findAsLarge = (leastWidth: number, leastHeight: number): WindowPlace | undefined =>
    free.find(({ width, height }) => width >= leastWidth && height >= leastHeight);
  return (
    findAsLarge(model.width, model.height) ??
    findAsLarge(area.width - 2 * step, area.height - titleHeight - 2 * step) ??
    model
  );
}
