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

  /** What belongs to the shapes of a page, in the order in which it came. */
  getPage(pageNumber: number): Iterable<Entry<T>> {
    return this.pages.get(pageNumber)?.values() ?? [];
  }
}
