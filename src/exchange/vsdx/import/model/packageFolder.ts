/** The folder of a package that holds the drawing. */
export const packageFolder = 'visio';
