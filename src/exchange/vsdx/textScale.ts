/** Readers of packages set text a little wider than browsers. */
export const textScale = 0.97;
