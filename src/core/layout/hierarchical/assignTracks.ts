/** Lines between two ranks that come from one place, or go to one place. */
interface Net {
  /** Where the lines come from above. */
  from: number[];
  /** Where they go to below. */
  to: number[];
}

const CROSSING = 1;
/** Lines that run on each other can't be told apart. */
const OVERLAP = 20;
const SAME = 1;
/** Lines on one track keep apart, so that they don't seem to be one. */
const APART = 15;

interface Bar extends Net {
  left: number;
  right: number;
}

const isInside = (bar: Bar, x: number): boolean => x > bar.left + SAME && x < bar.right - SAME;

const doOverlap = (a: Bar, b: Bar): boolean => a.left < b.right + APART && b.left < a.right + APART;

/** What it costs to let one net turn above another one. */
function cost(upper: Bar, lower: Bar): number {
  let sum = 0;
  for (const x of lower.from) if (isInside(upper, x)) sum += CROSSING;
  for (const x of upper.to) {
    if (isInside(lower, x)) sum += CROSSING;
    if (lower.from.some(from => Math.abs(x - from) < SAME)) sum += OVERLAP;
  }
  return sum;
}

/** Joins lines that come from one place, and of the others those that go to one place. */
export function joinLines<T extends { from: number; to: number }>(lines: T[]): (Net & { lines: T[] })[] {
  const key = Math.round;
  const counts = new Map<number, number>();
  for (const { from } of lines) counts.set(key(from), (counts.get(key(from)) ?? 0) + 1);
  const nets = new Map<string, Net & { lines: T[] }>();
  for (const line of lines) {
    const { from, to } = line;
    const name = counts.get(key(from)) === 1 ? `to ${key(to)}` : `from ${key(from)}`;
    const net = nets.get(name) ?? { from: [], to: [], lines: [] };
    nets.set(name, net);
    net.from.push(from);
    net.to.push(to);
    net.lines.push(line);
  }
  return [...nets.values()];
}

/**
 * Between two ranks, lines turn aside and turn down again. Gives each net the height where it does so, counted in
 * tracks from above, so that they don't run on each other and cross as little as possible.
 */
export function assignTracks(nets: Net[]): { tracks: number[]; count: number } {
  const bars = nets.map(({ from, to }): Bar => {
    const xs = [...from, ...to];
    const bar = { from: [...new Set(from)], to: [...new Set(to)] };
    return { ...bar, left: Math.min(...xs), right: Math.max(...xs) };
  });
  const order: number[] = [];
  bars.forEach((bar, i) => {
    // Tries all places in the order, from the last one upwards.
    let place = order.length;
    let best = 0;
    let sum = 0;
    for (let j = order.length - 1; j >= 0; j--) {
      const other = bars[order[j]];
      if (doOverlap(bar, other)) sum += cost(bar, other) - cost(other, bar);
      if (sum < best) [best, place] = [sum, j];
    }
    order.splice(place, 0, i);
  });

  const first = stack(bars, order);
  const count = first.reduce((a, b) => Math.max(a, b + 1), 0);
  const last = stack(bars, order.reverse());
  // A bar with room above and below lies in the middle of it.
  return { tracks: first.map((track, i) => (track + count - 1 - last[i]) / 2), count };
}

/** The first track for each bar, in this order, behind all that it overlaps. */
function stack(bars: Bar[], order: number[]): number[] {
  const tracks = new Array<number>(bars.length).fill(0);
  order.forEach((i, at) => {
    for (let k = 0; k < at; k++) {
      if (doOverlap(bars[i], bars[order[k]])) tracks[i] = Math.max(tracks[i], tracks[order[k]] + 1);
    }
  });
  return tracks;
}
