import type { ShapePageId } from '../sheet/ShapePageId';

/** Finds what belongs to a shape by the numbers of its page and its own. */
export class ShapePageMap<T> {
  private readonly entries = new Map<string, { id: ShapePageId; value: T }>();

  private static getKey(id: ShapePageId): string {
    return `${id.getPageNumber()} ${id.getId()}`;
  }

  get(id: ShapePageId): T | null {
    return this.entries.get(ShapePageMap.getKey(id))?.value ?? null;
  }

  set(id: ShapePageId, value: T): void {
    this.entries.set(ShapePageMap.getKey(id), { id, value });
  }

  /** In the order in which they came. */
  [Symbol.iterator](): IterableIterator<{ id: ShapePageId; value: T }> {
    return this.entries.values();
  }
}
