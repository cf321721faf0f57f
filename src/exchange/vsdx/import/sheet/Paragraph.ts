/** A paragraph of a shape's text: its pieces with the formats and fields that they belong to. */
export class Paragraph {
  /**
   * These three lists run in parallel: the same index in each means the same piece. They must grow
   * together, which addText sees to.
   */
  readonly values: string[] = [];
  readonly charIndices: (string | null)[] = [];
  readonly fields: (string | null)[] = [];

  constructor(
    text: string,
    charIndex: string | null,
    readonly paraIndex: string | null,
    field: string | null,
  ) {
    // The first piece takes the same way as later ones, so no paragraph is created without a
    // piece.
    this.addText(text, charIndex, field);
  }

  addText(text: string, charIndex: string | null, field: string | null): void {
    this.values.push(text);
    this.charIndices.push(charIndex);
    this.fields.push(field);
  }

  getParagraphIndex(): string | null {
    return this.paraIndex;
  }

  numValues(): number {
    return this.values.length;
  }

  /**
   * Indices must stay below numValues(); beyond it the result is undefined, whatever the type
   * says.
   */
  getValue(index: number): string {
    return this.values[index];
  }

  getChar(index: number): string | null {
    return this.charIndices[index];
  }

  getField(index: number): string | null {
    return this.fields[index];
  }
}
