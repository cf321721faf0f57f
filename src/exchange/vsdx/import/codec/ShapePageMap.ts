import type { ShapePageId } from '../sheet/ShapePageId';

interface Entry<T> {
  id: ShapePageId;
  value: T;
}

/** Finds what belongs to a shape by the numbers of its page and its own. */
export class ShapePageMap<T> {
  private readonly pages = new Map<number, Map<number, Entry<T>>>();

  get(id: ShapePageId): T | null {
    return this.pages.get(id.getPageNumber())?.get(id.getId())?.value ?? null;
  }

  set(id: ShapePageId, value: T): void {
    const page = this.pages.get(id.getPageNumber()) ?? new Map<number, Entry<T>>();
    this.pages.set(id.getPageNumber(), page.set(id.getId(), { id, value }));
  }

  /** Page by page, in the order in which they came. */
  *[Symbol.iterator](): IterableIterator<Entry<T>> {
    for (const page of this.pages.values()) yield* page.values();
  }
}
