/** Tells the shapes of all pages apart: each page counts its own. */
export class ShapePageId {
  constructor(
    private readonly pageNumber: number,
    private readonly Id: number,
  ) {}

  getPageNumber(): number {
    return this.pageNumber;
  }

  getId(): number {
    return this.Id;
  }

  equals(other: unknown): boolean {
    return other instanceof ShapePageId && other.pageNumber === this.pageNumber && other.Id === this.Id;
  }

  hashCode(): number {
    return 100000 * this.pageNumber + this.Id;
  }
}
