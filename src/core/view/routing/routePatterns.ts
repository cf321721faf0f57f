/**
 * How many bends join two sides when nothing is in the way: the rows are the side where the route starts, the columns
 * the side where it ends, both in the order west, north, east, south. The end lies up and to the right of the start;
 * the other three quadrants follow by turning the sides.
 */
export type RoutePattern = number;

export const routePatterns: readonly (readonly RoutePattern[])[] = [
  [2, 3, 4, 3],
  [1, 2, 3, 2],
  [2, 3, 2, 1],
  [3, 4, 3, 2],
];

/** The same for an end straight above the start, where it differs. */
export const inlineRoutePatterns: readonly (readonly (RoutePattern | null)[])[] = [
  [null, null, null, null],
  [3, 4, null, 0],
  [4, null, null, 3],
  [null, null, null, 4],
];
