/**
 * Once a field has held a fraction, engines keep each of its numbers in an object of its own, with 12 bytes. For the places
 * of thousands of cells, that is several megabytes. Whole numbers stay in the field itself if it has held something else,
 * too: so call this with a first object of a class.
 */
export function keepWholeNumbers(sample: Record<keyof any, any>, fields: string[]): void {
  for (const field of fields) sample[field] = null;
}

/** A whole number that comes from a calculation with fractions would count as one. */
export const toWhole = (value: number): number => (value === (value | 0) ? value | 0 : value);
