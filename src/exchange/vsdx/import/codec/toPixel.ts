/** The pixel in which a point lies; what is missing only by the rounding of its file counts as there. */
export const toPixel = (value: number): number => Math.floor(Math.round(value * 100) / 100);
