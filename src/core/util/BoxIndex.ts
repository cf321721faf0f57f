import type { qzRectangle } from './qzRectangle';

/** Side of the squares that the diagram is divided into. */
const TILE = 256;
/** A box over more squares than this is kept in a list that every search reads. */
const MAX_TILES = 36;
/** Keeps the keys of squares with negative coordinates apart. */
const ROW = 2 ** 25;

/** Finds things by the boxes that they cover. A box may change only while its owner isn't in the index. */
export class BoxIndex<T extends { box: qzRectangle }> {
  /** A set would take four times as much for the few things on a square. */
  private tiles = new Map<number, T[]>();
  private large = new Set<T>();

  add(item: T): void {
    const keys = keysOf(item.box);
    if (!keys) this.large.add(item);
    for (const key of keys ?? []) {
      const tile = this.tiles.get(key);
      if (tile) tile.push(item);
      else this.tiles.set(key, [item]);
    }
  }

  delete(item: T): void {
    this.large.delete(item);
    for (const key of keysOf(item.box) ?? []) {
      const tile = this.tiles.get(key);
      const index = tile?.indexOf(item) ?? -1;
      if (index >= 0) tile!.splice(index, 1);
    }
  }

  /** Takes many things out: mostly, one look at all squares is less work than a search for each thing. */
  deleteAll(items: readonly T[]): void {
    if (items.length < this.tiles.size / 8) {
      for (const item of items) this.delete(item);
      return;
    }
    const gone = new Set(items);
    for (const item of items) this.large.delete(item);
    for (const [key, tile] of this.tiles) {
      const left = tile.filter(item => !gone.has(item));
      if (left.length > 0) this.tiles.set(key, left);
      else this.tiles.delete(key);
    }
  }

  clear(): void {
    this.tiles.clear();
    this.large.clear();
  }

  /** All whose box meets an area or touches it. */
  find(area: qzRectangle): Set<T> {
    const found = new Set<T>();
    this.some(area, item => !found.add(item));
    return found;
  }

  /** Whether a test says so of one of them. It may see the same one several times. Makes no list: there are many searches. */
  some(area: qzRectangle, test: (item: T) => boolean): boolean {
    for (const item of this.large) if (meets(item.box, area) && test(item)) return true;
    const { left, top, right, bottom } = tilesOf(area);
    if ((right - left + 1) * (bottom - top + 1) > this.tiles.size) {
      for (const tile of this.tiles.values()) if (isOneOf(tile, area, test)) return true;
      return false;
    }
    for (let column = left; column <= right; column++) {
      for (let row = top; row <= bottom; row++) {
        const tile = this.tiles.get(column * ROW + row);
        if (tile && isOneOf(tile, area, test)) return true;
      }
    }
    return false;
  }
}

const isOneOf = <T extends { box: qzRectangle }>(
  items: readonly T[],
  area: qzRectangle,
  test: (item: T) => boolean,
): boolean => {
  for (const item of items) if (meets(item.box, area) && test(item)) return true;
  return false;
};

const meets = (a: qzRectangle, b: qzRectangle): boolean =>
  a.x <= b.x + b.width && a.x + a.width >= b.x && a.y <= b.y + b.height && a.y + a.height >= b.y;

const tilesOf = (box: qzRectangle): { left: number; top: number; right: number; bottom: number } => ({
  left: Math.floor(box.x / TILE),
  top: Math.floor(box.y / TILE),
  right: Math.floor((box.x + box.width) / TILE),
  bottom: Math.floor((box.y + box.height) / TILE),
});

/** The keys of the squares under a box; null when there are too many of them. */
function keysOf(box: qzRectangle): number[] | null {
  const { left, top, right, bottom } = tilesOf(box);
  // The condition is negated so that it also holds for boxes that aren't numbers.
  if (!((right - left + 1) * (bottom - top + 1) <= MAX_TILES)) return null;
  const keys: number[] = [];
  for (let column = left; column <= right; column++) {
    for (let row = top; row <= bottom; row++) keys.push(column * ROW + row);
  }
  return keys;
}
