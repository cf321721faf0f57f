export const clamp = (value: number, min: number, max: number): number => Math.max(min, Math.min(max, value));

/** How much of a length "size" takes: a fraction of it, or with "fixedSize" that many units. */
export const share = (
  { size, fixedSize }: { size: number; fixedSize: boolean },
  length: number,
  { fraction = 1, fixed = 1 }: { fraction?: number; fixed?: number } = {},
): number => (fixedSize ? clamp(size, 0, length * fixed) : length * clamp(size, 0, fraction));
