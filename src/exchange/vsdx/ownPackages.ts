/** The name of this program in the packages that it writes. */
export const ownApplication = 'Kestle';

/** Readers of packages set text a little wider than browsers: it is written smaller by this factor. */
export const textScale = 0.97;
